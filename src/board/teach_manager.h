#pragma once
// The tutorial of a level: one thing at a time, and nothing else answers meanwhile. It runs when the level is played at the newest
// difficulty that the player has reached. A step whose tile or unit is gone is passed over.
#include "board/board_logic.h"

enum teach_step : int {
    teach_none = -1, // a word on the way
    teach_selectTile,
    teach_attackTarget,
    teach_moveToTarget,
    teach_selectCMD,
    teach_showCinema,
    teach_moveCamera,
    teach_showGameTarget,
    teach_openBlackEdge,
    teach_closeBlackEdge
};

class TeachManager {
public:
    static void init(BoardLogic& board, std::vector<TeachRecord> steps);
    static void exitGame();
    static inline std::unique_ptr<TeachManager> mInstance; // none outside a battle

    static void start();                       // the first banner is closed
    [[nodiscard]] static int getCurrentStep(); // a teach_step; -1 when nothing is taught, or while the player reads
    [[nodiscard]] static bool isTeaching();    // from the first step to the last one
    [[nodiscard]] static bool canSelectedTile(const BoardTileLogic& tile);

    // What the player has done.
    static void onTileSelected(const BoardTileLogic& tile);
    static void onPiecesMoved(const PiecesLogic& unit);
    static void onAttackEvent(Unit attacker, Unit target);
    static void onPiecesProduct(const BoardTileLogic& tile);
    static void onGeneralAdd();
    static void toNextTeach();
    static void onTurnEnd(); // a word that still waits is for the first turn only

private:
    [[nodiscard]] const TeachRecord* current() const; // none before the first step and behind the last
    [[nodiscard]] bool is(teach_step kind) const { return current() && current()->mStep == kind; }
    [[nodiscard]] Tile targetOf(const TeachRecord& step) const;
    [[nodiscard]] bool canBeTaught(const TeachRecord& step) const;
    void nextTeach();
    Steps teach(double delay, int number);
    Steps show(double delay, int number);
    Steps showByItself(TeachRecord step);
    void clear();

    Handle<BoardLogic> mBoardLogic;
    std::vector<TeachRecord> mTeachDatas;
    int mTeachIndex = -1;
    bool mWaiteToNext = false; // between two steps
    Tile mTargetTile;          // the only one that may be chosen
};
