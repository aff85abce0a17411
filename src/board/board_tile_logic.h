#pragma once
// A hexagon of the board, and what lies on it.
#include "board/battle_handles.h"
#include "engine/scene/engine.h"

struct BoardTile {
    int m_f = 1, m_g = 1, m_h = 1;
    int mIdx = 0; // column + row * 1000
    std::int64_t mValue = 0;
    int m_miwuCount = 0; // pieces of the player's side that see it; 0: fog
};

// On the tile's template: its measures in units of the screen.
class BoxAttribute : public Component {
public:
    static void fields(Fields& f);
    int m_W = 55, m_H = 48;
    float m_offestY = 48; // from row to row
};

class BoardTileLogic : public Component {
public:
    // Of the hexagon around its middle, clockwise from the top; the side that follows a corner faces the neighbour of the same number.
    static constexpr std::array<Vec2, 6> corners{{{0, .32f}, {.275f, .16f}, {.275f, -.16f}, {0, -.32f}, {-.275f, -.16f}, {-.275f, .16f}}};

    BoardTile mTile;
    Handle<BoardLogic> mBoardLogic;
    Unit mObjPiece;  // what a tap on the tile means
    Unit mObjPiece2; // the place or terrain beneath it
    Unit mObjPiece3; // a mine

    [[nodiscard]] int index() const { return mTile.mIdx; }
    [[nodiscard]] int row() const { return mTile.mIdx / 1000; }
    [[nodiscard]] int column() const { return mTile.mIdx % 1000; }

    // ---- what lies here
    void addTopPieces(PiecesLogic& piece); // on top of what lies here, which goes beneath; the piece learns its tile
    void removeTopPieces();                // what lay beneath comes up
    [[nodiscard]] bool hasDiLei() const;
    [[nodiscard]] bool hasDeiLei(int countryCamp) const;
    [[nodiscard]] bool hasEnemyDeiLei(int passCamp) const;
    [[nodiscard]] Unit getDiLeiPieceLogic() const;
    [[nodiscard]] int getMoraleDistance() const; // how far its supply reaches; -1 for nothing
    [[nodiscard]] int getMoraleDistanceWithCamp(int camp) const;
    void createRuins();
    void removeRuins();

    // ---- fog
    [[nodiscard]] int MiWuCount() const { return mTile.m_miwuCount; }
    void setMiWuCount(int count);                       // and shows it at once
    bool setMiwuCountWithAction(int count, float fade); // whether the tile became clear
    [[nodiscard]] bool isInFog() const { return mTile.m_miwuCount <= 0; }
    [[nodiscard]] bool isCovered() const { return covered; } // as it looks: an event may lift the fog for a while
    void openMiWu();                                         // covers it, whatever the count
    void closeMiWu();                                        // clears it
    void reflushMiWu();                                      // as the count says

    // ---- orders
    void tileSelected();
    void tileUnSelected();
    // While this tile is chosen, another one was tapped: whoever stands here carries out what that orders him. True: it was no order, so
    // the other tile may be chosen.
    [[nodiscard]] bool nextSelectPassable(Tile target);
    int cmdBack();

private:
    void cover(bool cover, float fade);
    void showPieces(bool shown); // the fighter of another side that stands here
    bool covered = true;
};
