#pragma once
// What a unit of the computer makes up its mind to do in its turn: it walks the graph of its name to an action, which leads it somewhere,
// and to whom it strikes there. AILogic carries that out, and asks again after the march. Nothing of it is left for the next turn.
#include "board/board_logic.h"

class Mind {
public:
    explicit Mind(Unit unit) : unit_(std::move(unit)) {}
    [[nodiscard]] PiecesLogic& unit() const { return *unit_; }

    // ---- the decision
    void excuteAi();
    [[nodiscard]] bool cheachAIState(const AILogicData& node); // may list enemies, and choose one of them
    void handleAIExtraAction(ExtraAction action);

    // ---- where that leads: its own tile to strike from where it stands, none to do nothing more
    [[nodiscard]] Tile aiDestination();
    [[nodiscard]] Tile aiTarget();                          // whom it strikes from where it stands now; none: it lets the enemy be
    [[nodiscard]] Unit getSurroundMinHpAttackPiece() const; // whom it hits when it may hit again

    ai_action m_curAiAction = ai_action_none;
    Tile m_aiMoveTarget;
    Unit m_aiAttackTarget;
    Unit m_aiTempObject; // the latest choice of a condition: an enemy, or a town of its own
    Units mAiTmpList;    // whom the latest condition has found; some more than once

private:
    [[nodiscard]] Tile getTileByJudgement();
    [[nodiscard]] Tile getTileToStrikeFrom(Tile enemy);
    [[nodiscard]] bool canRetreatAttack(Tile enemy);
    [[nodiscard]] Tile findBestTilePosToAttack(Tile enemy) const;
    [[nodiscard]] Tile getTileFromMoveList() const;
    [[nodiscard]] Tile getTileFromMoveListToRecoverMoral() const;
    [[nodiscard]] Tile getMoveEndTileForTarget(Tile target) const;
    [[nodiscard]] Tile getMoveEndTileForTargetSurround(Tile target) const;
    [[nodiscard]] Tile getHPLowestAtkTarget() const;

    Unit unit_;
};
