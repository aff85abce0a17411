#pragma once
// Plays the computer's units and producing buildings, one after the other; stands beside the board. What a unit decides lies in its Mind;
// what takes time runs here, since the unit may fall in it.
#include "ai/judgement.h"
#include "engine/scene/frame_share.h"

#include <set>

namespace zem {

class AILogic : public Component {
public:
    void onCreate() override;
    void onDestroy() override;

    static inline Handle<AILogic> s_instance;
    [[nodiscard]] static Unit getCurrentActivePieces(); // who acts; none between two of them

    // After so many seconds, plays all units of the country and hands the turn on. In the player's own country these are the units that
    // the computer plays for him.
    void startControl(int countryId, float delay);
    void recodeSkipAiState() { m_skipAIEftRecode = m_skipAIEft; }

    bool m_skipAIEft = false;       // what happens now is not shown
    bool m_skipAIEftRecode = false; // nor what follows the acting unit's step

    // Whether a computer's unit or town changes between its usual way and the defence, as the sides' strength has it.
    [[nodiscard]] static bool changesPosture(const PiecesLogic& piece, bool defends);

    // The player has hardly anybody left, is far outnumbered, and the clock brings him no help that would change it.
    [[nodiscard]] static bool playerIsBeaten(const BoardLogic& board);

    // For whoever measures how the computer plays: a unit's step has ended.
    struct Deed {
        Unit unit;
        int guid = 0;
        ai_action action = ai_action_none;
        Tile from, to; // `to` is where it stood last
        int blows = 0;
    };
    Event<const Deed&> mDeeds;

private:
    Steps turn(int country, float delay);
    Steps play(int country, float delay);
    [[nodiscard]] bool playsNow(int country) const;
    [[nodiscard]] Unit nextPiece(int country);
    void currentAIListComplete();

    // ---- one unit's step
    Steps excuteAi(Unit unit);
    Steps aiMove(Unit unit, Tile to);
    Steps aiAttack(Unit unit, Tile target, bool marched);
    void toNextAi();
    void showUnless(bool hidden);

    Handle<BoardLogic> mBoardLogic;
    StepsId phase_ = 0;
    std::set<int> played_; // guids, in this turn
    Unit m_curPl;
    std::optional<Judgement> judgement_; // of the country that plays
    Deed deed_;
    bool skipped_ = false; // when its step began
    FrameShare frame_;
};

}
