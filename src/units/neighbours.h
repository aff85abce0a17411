#pragma once
// Who stands around a tile, and where on it. Searches for the computer's turn ask it thousands of times, so nothing is copied.
#include "board/board_logic.h"

// Calls `see(PiecesLogic&, direction)` for the top pieces of the six tiles around one, clockwise from the upper right.
template<class See> void forNeighbours(const BoardTileLogic& tile, See see)
{
    const BoardLogic& board = *tile.mBoardLogic;
    const std::array<int, 6> around = BoardLogic::getSurroundTileIdxs(tile);
    for (int i = 0; i < 6; ++i)
        if (const Tile next = board.getTileDataByIdx(around[std::size_t(i)]))
            if (PiecesLogic* piece = next->mObjPiece.get()) see(*piece, i);
}

[[nodiscard]] inline bool adjacent(const BoardTileLogic& a, const BoardTileLogic& b) { return BoardLogic::getDistanceByTile(a, b) == 1; }

// Where a unit stands on a tile: buildings have a place for it.
[[nodiscard]] inline Vec2 placeOn(const BoardTileLogic& tile)
{
    const PiecesLogic* under = tile.mObjPiece2.get();
    const Node* place = under ? under->node().find("pos_flag") : nullptr;
    return (place ? *place : tile.node()).position().xy();
}
