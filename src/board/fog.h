#pragma once
// What the player's side sees. Each of its pieces remembers the tiles that it reveals, and takes back exactly those. A part of the board.
#include "board/battle_handles.h"

class Fog {
public:
    explicit Fog(BoardLogic& board) : board_(board) {}
    void start(); // over the whole board; before that nothing is covered or cleared

    void updateSight(PiecesLogic& piece); // after whatever may change what the player sees through it
    void withdrawSight(PiecesLogic& piece);
    void updateMiWu(Tile now);      // after a move
    void UpdateDieMiWu(Tile at);    // the piece there no longer sees anything
    void UpdateOccupyMiWu(Tile at); // after a capture

    // The player learns where the enemy has raised something, until that country's turn ends.
    void openAround(const BoardTileLogic& tile);
    void closeOpened();

private:
    BoardLogic& board_;
    Tiles openedForTurn_;
    bool started_ = false;
};
