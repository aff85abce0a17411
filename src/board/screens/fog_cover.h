#pragma once
// Of land that no scout has seen there is only the surveyor's drawing on the map's paper: it covers the board tile by tile, with soft edges
// and mist above them, and lies behind all that stands on the land. Around the board the paper goes on as the map's margin.
#include "board/board_logic.h"

class FogCover {
public:
    explicit FogCover(BoardLogic& board); // as the tiles are covered now
    ~FogCover();                          // its sheets go with it: those that still fade would ask it for their edges
    void cover(const BoardTileLogic& tile, bool covered, double seconds);

private:
    struct Piece {
        Handle<Sprite> sheet, mist;
        int number = 0; // of its tile on the drawing
        bool covered = true, misty = true;
    };
    [[nodiscard]] Piece& at(const BoardTileLogic& tile) { return pieces_.at(tile.index()); }
    void drawEdges(const BoardTileLogic& tile); // its own and those of the tiles around it
    void drawEdge(const BoardTileLogic& tile);
    void lay(Sprite& sheet, int number, bool soft) const;
    void addRing();
    void addMargin();

    Handle<BoardLogic> board_;
    std::map<int, Piece> pieces_; // by tile
    std::string survey_;          // the drawing
};
