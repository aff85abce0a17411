// Where a unit of the computer goes for what it has decided to do, and whom it strikes there. Of several places it means the nearest one as
// the crow flies, and gets nearer to it on the ground: round a river, not up and down its bank. Of equal choices the first one counts.
#include "ai/judgement.h"
#include "ai/mind.h"
#include "units/piece_manager.h"

#include <set>

namespace {
Vec2 place(const Tile& tile) { return tile->node().position().xy(); }

template<class T, class Measure> T least(const std::vector<T>& list, Measure measure)
{
    const auto found = std::ranges::min_element(list, {}, measure);
    return found == list.end() ? T() : *found;
}

Tile nearest(const Tiles& tiles, const Tile& to)
{
    return least(tiles, [there = place(to)](const Tile& t) { return (place(t) - there).length(); });
}

template<class Test> Tiles tilesOf(const Units& pieces, Test test)
{
    Tiles tiles;
    for (const Unit& p : pieces)
        if (test(*p)) tiles.push_back(p->mBoardTileLogic);
    return tiles;
}

// The one with the fewest steps to the goal. Where no way leads there, the nearest one, which may be the unit's own tile.
Tile nearestByWay(const PiecesLogic& unit, Tiles from, const Tile& goal)
{
    if (from.empty()) return {};
    std::set<int> seen{goal->index()};
    for (Tiles ring{goal}, next; !ring.empty(); ring = std::exchange(next, {})) {
        Tiles found;
        std::ranges::copy_if(from, std::back_inserter(found), [&](const Tile& t) { return contains(ring, t); });
        if (!found.empty()) return nearest(found, goal);
        for (const Tile& tile : ring)
            for (const Tile& t : unit.mBoardLogic->getSurroundTiles(*tile))
                if (seen.insert(t->index()).second && canPass(unit, *t)) next.push_back(t);
    }
    from.push_back(unit.mBoardTileLogic);
    return nearest(from, goal);
}

Tile anyOf(const Tiles& tiles, BoardLogic& board) { return tiles[std::size_t(board.mRandom.range(0, int(tiles.size())))]; }

bool isOnTop(const PiecesLogic& p) { return p.mBoardTileLogic->mObjPiece == Unit(p); }

// ---------------------------------------------------------------- places on the map
// Empty ones of its own side that can heal it.
Tiles hospitals(const PiecesLogic& unit)
{
    return tilesOf(PieceManager::mInstance->getPieceDatasWithType(pieces_type_productBuilding, unit.CountryCamp()),
                   [&](const PiecesLogic& p) {
                       return p.canOccupied() && p.canBuji() && isOnTop(p) && (p.CountryCamp() == unit.CountryCamp() || p.occupyAble());
                   });
}

// Those of others that it can take; when they all belong to its own side by now, those with somebody in them.
Tiles prizes(const PiecesLogic& unit)
{
    const Units all = PieceManager::mInstance->getPieceDatasWithTypeByMismatchCamp(pieces_type_building, unit.CountryCamp());
    const Tiles foreign =
        tilesOf(all, [&](const PiecesLogic& p) { return p.canOccupied() && p.CountryCamp() != unit.CountryCamp() && p.isFreeFor(unit); });
    return foreign.empty() ? tilesOf(all, [](const PiecesLogic& p) { return p.canOccupied() && !isOnTop(p); }) : foreign;
}

// Towns of its side that raise troops and have room around them.
Tiles garrisons(const PiecesLogic& unit)
{
    const auto isFree = [](const Tile& t) { return !t->mObjPiece2 && (!t->mObjPiece || t->mObjPiece->isMapData()); };
    return tilesOf(PieceManager::mInstance->getPieceDatasWithType(pieces_type_productBuilding, unit.CountryCamp()),
                   [&](const PiecesLogic& p) {
                       constexpr int surroundings = 2;
                       if (!p.canProductAble()) return false;
                       Tiles around;
                       p.mBoardLogic->getSurroundTileIdxs(around, *p.mBoardTileLogic, surroundings);
                       return std::ranges::any_of(around, isFree);
                   });
}
}

// ---------------------------------------------------------------- where to
Tile Mind::aiDestination()
{
    PiecesLogic& unit = *unit_;
    const Tile here = unit.mBoardTileLogic;
    const auto towards = [&](const Tiles& places) { return places.empty() ? here : getMoveEndTileForTarget(nearest(places, here)); };
    switch (m_curAiAction) {
    case ai_action_attack: return getTileByJudgement();
    case ai_action_goattack:
    case ai_action_attack_dimian: return m_aiAttackTarget ? getTileToStrikeFrom(m_aiAttackTarget->mBoardTileLogic) : getTileFromMoveList();
    case ai_action_attack_buji: return towards(hospitals(unit));
    case ai_action_attack_zhanling: return towards(prizes(unit));
    case ai_action_move:
        if (m_aiMoveTarget) return m_aiMoveTarget;
        return m_aiTempObject ? getMoveEndTileForTarget(m_aiTempObject->mBoardTileLogic) : Tile();
    case ai_action_avoid: {
        const auto enemies = [&](const Tile& t) { return unit.mBoardLogic->getSurroundPiecesNumAtTileWithoutCamp(*t, unit.CountryCamp()); };
        const Tile quiet = least(unit.reachableTiles(), enemies);
        return quiet ? quiet : here;
    }
    case ai_action_toRecoveryMorale: m_aiAttackTarget = nullptr; return getTileFromMoveListToRecoverMoral();
    case ai_action_moveToTaregt: return m_aiMoveTarget ? getMoveEndTileForTarget(m_aiMoveTarget) : Tile();
    case ai_action_toProductBuildAround:
        if (const Tile town = nearest(garrisons(unit), here)) return getMoveEndTileForTargetSurround(town);
        m_aiAttackTarget = nullptr;
        return here;
    default: return {};
    }
}

// By what it gains and risks; whom the decision has chosen is worth more. It may strike another, or nobody.
Tile Mind::getTileByJudgement()
{
    Judgement::Aim aim = Judgement::aimOf(*unit_);
    if (aim.goals.empty()) return getTileFromMoveList();
    if (m_aiAttackTarget) aim.wanted = {m_aiAttackTarget->mBoardTileLogic};
    const Judgement::Order order = Judgement(*unit_->mBoardLogic, unit_->CountryCamp()).best(*unit_, aim);
    m_aiAttackTarget = order.target;
    return order.to;
}

// Before it strikes this one: a step back, a place to shoot from, a flank that a condition has found, or just nearer.
Tile Mind::getTileToStrikeFrom(Tile enemy)
{
    PiecesLogic& unit = *unit_;
    unit.clearAttackAbleList();
    unit.getAttackAbleList(unit.mBoardTileLogic, false);
    if (contains(unit.attackAbleTile, enemy)) return canRetreatAttack(enemy) ? m_aiMoveTarget : unit.mBoardTileLogic;
    if (unit.getAttackDistance() > 1 && unit.canAttackAfterMove())
        if (const Tile best = findBestTilePosToAttack(enemy)) m_aiMoveTarget = best;
    return m_aiMoveTarget ? m_aiMoveTarget : nearestByWay(unit, unit.reachableTiles(), enemy);
}

bool Mind::canRetreatAttack(Tile enemy)
{
    PiecesLogic& unit = *unit_;
    if (unit.getAttackDistance() <= 1 || !unit.canAttackAfterMove() || unit.IsMoved()) return false;
    const std::array<int, 6> around = BoardLogic::getSurroundTileIdxs(*unit.mBoardTileLogic);
    const auto direction = std::size_t(std::ranges::find(around, enemy->index()) - around.begin());
    if (direction == around.size()) return false;
    for (const std::size_t away : {2, 3, 4})
        if (const Tile back = unit.mBoardLogic->getTileDataByIdx(around[(direction + away) % 6]);
            back && contains(unit.reachableTiles(), back)) {
            m_aiMoveTarget = back;
            return true;
        }
    return false;
}

// As far away as it can still hit him.
Tile Mind::findBestTilePosToAttack(Tile enemy) const
{
    PiecesLogic& unit = *unit_;
    Tiles around;
    unit.mBoardLogic->getSurroundTileIdxs(around, *enemy, unit.getAttackDistance());
    std::ranges::stable_sort(around, std::greater(), [&](const Tile& t) { return BoardLogic::getDistanceByTile(*t, *enemy); });
    for (const Tile& tile : around) {
        if (!contains(unit.reachableTiles(), tile)) continue;
        unit.clearAttackAbleList();
        unit.getAttackAbleListAtOtherTile(tile, false);
        if (contains(unit.attackAbleTile, enemy)) return tile;
    }
    return {};
}

// ---------------------------------------------------------------- without a target
// Nearer to whoever it can fight, or to what it can take.
Tile Mind::getTileFromMoveList() const
{
    PiecesLogic& unit = *unit_;
    const Tiles& reachable = unit.reachableTiles();
    if (reachable.empty()) return {};
    const Tiles enemies = tilesOf(PieceManager::mInstance->getPieceDatasByMismatchCamp(unit.CountryCamp()), [&](const PiecesLogic& e) {
        return e.CountryIdx() >= 0 && !e.isDiLei() && unit.canHit(e) && (e.canBattleAble() || isPrize(e, unit));
    });
    if (enemies.empty()) return anyOf(reachable, *unit.mBoardLogic);
    return nearestByWay(unit, reachable, nearest(enemies, unit.mBoardTileLogic));
}

Tile Mind::getTileFromMoveListToRecoverMoral() const
{
    const Tiles& reachable = unit_->reachableTiles();
    if (reachable.empty()) return {};
    const Tiles sources = tilesOf(PieceManager::mInstance->getPieceDatasByCamp(unit_->CountryCamp()),
                                  [](const PiecesLogic& p) { return p.CountryIdx() >= 0 && (p.isBuildPiece() || p.GeneralIdx() >= 0); });
    if (sources.empty()) return anyOf(reachable, *unit_->mBoardLogic);
    return getMoveEndTileForTarget(nearest(sources, unit_->mBoardTileLogic));
}

// Who has arrived stays, and so does who can't get any nearer.
Tile Mind::getMoveEndTileForTarget(Tile target) const
{
    Tiles ends = unit_->reachableTiles();
    ends.insert(ends.begin(), unit_->mBoardTileLogic);
    return nearestByWay(*unit_, ends, target);
}

Tile Mind::getMoveEndTileForTargetSurround(Tile target) const
{
    Tiles beside = unit_->reachableTiles();
    std::erase(beside, target);
    return nearestByWay(*unit_, beside, target);
}

// ---------------------------------------------------------------- whom
Tile Mind::aiTarget()
{
    constexpr ai_action peaceful[] = {ai_action_none, ai_action_attack_buji, ai_action_attack_zhanling, ai_action_attack_daiji,
                                      ai_action_toRecoveryMorale};
    constexpr float tooWeak = .4f;
    PiecesLogic& unit = *unit_;
    if (unit.IsAttack() || (unit.IsMoved() && !unit.canAttackAfterMove())) return {};
    if (std::ranges::find(peaceful, m_curAiAction) != std::end(peaceful) && unit.getCurHp() / unit.getMaxHp() < tooWeak) return {};
    unit.clearAttackAbleList();
    unit.getAttackAbleList(unit.mBoardTileLogic, false);
    if (!stands(m_aiAttackTarget)) return m_curAiAction == ai_action_attack ? Tile() : getHPLowestAtkTarget();
    const Tile target = m_aiAttackTarget->mBoardTileLogic;
    return contains(unit.attackAbleTile, target) ? target : Tile();
}

Tile Mind::getHPLowestAtkTarget() const
{
    return least(unit_->attackAbleTile, [](const Tile& t) { return t->mObjPiece->getCurHp(); });
}

Unit Mind::getSurroundMinHpAttackPiece() const
{
    Tiles targets = unit_->attackAbleTile;
    const Tile here = unit_->mBoardTileLogic;
    if (unit_->isPao()) std::erase_if(targets, [&](const Tile& t) { return BoardLogic::getDistanceByTile(*t, *here) <= 1; });
    const Tile weakest = least(targets, [](const Tile& t) { return t->mObjPiece->getCurHp(); });
    return weakest ? weakest->mObjPiece : Unit();
}
