#pragma once
// The player's fingers on the board: what he chooses, and what he orders it to do. A part of the board.
#include "board/battle_handles.h"
#include "engine/scene/engine.h"
#include "engine/scene/tap.h"

class PlayersOrders {
public:
    explicit PlayersOrders(BoardLogic& board) : board_(board) {}
    void onFrame();
    Event<TouchPhase, Vec2> mBoardTouchEvent; // where on the screen

    // ---- one order after the other
    [[nodiscard]] bool takesOrders() const;
    void updateTouch(); // taps count when it is so
    void setUnderWay(bool ordered) { underWay_ = ordered; }
    void chooseAgain(Unit unit);       // its move is over
    void takeNextOrder(Unit attacker); // and so is its attack
    void orderFailed();                // nobody is chosen, and the next one is taken
    Steps moveAndAttack(Unit unit, Tile target);

    // ---- the chosen tile
    void excuteTouchedTile(Tile tile); // a tap
    void reselectCurrentTile();
    void clearSelected();
    void setCurSelectedTileStandby();
    void cmdBack();
    [[nodiscard]] std::vector<std::string> getPiecesCmdList(Tile tile) const;
    [[nodiscard]] std::vector<int> getCurrentTileProductList() const; // what the chosen piece can raise or build
    void showBuildTileByInfantry(int piecesIdx);
    Tile mCurSelectedTile;

    // ---- units that have not acted yet
    [[nodiscard]] int getPlayerUnControlNum() const;
    bool selectPlayerUnControlPiecebyIndex(int index);
    void addToUnUsedPieces(PiecesLogic& piece);
    void removeFromUnUsedPieces(const PiecesLogic& piece);
    Units mPlayerUnUsedPieces;

private:
    void select(Tile tile);
    void unSelectedCurrentTile();
    void showGround(const BoardTileLogic& tile);
    [[nodiscard]] bool hasRoomToBuild(const BoardTileLogic& tile) const;

    // A finger that trembles on the edge of a hat still taps what it came down on.
    struct Touched {
        Tile meant, ground;
        explicit operator bool() const { return bool(meant); }
        bool operator==(const Touched& other) const { return meant == other.meant || ground == other.ground; }
    };

    BoardLogic& board_;
    Tap<Touched> tap_;
    bool underWay_ = false; // the last order is being carried out
};
