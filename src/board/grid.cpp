// The hexagons of the board: odd rows are shifted right by half a tile and one tile shorter.
#include "board/board_logic.h"

REGISTER_COMPONENT(BoxAttribute)
REGISTER_COMPONENT(BoardTileLogic)

void BoxAttribute::fields(Fields& f)
{
    f("m_W", &BoxAttribute::m_W);
    f("m_H", &BoxAttribute::m_H);
    f("m_offestY", &BoxAttribute::m_offestY);
}

namespace {
// The neighbours of a tile in an even and in an odd row, from its index.
constexpr std::array<int, 6> clockwise[2] = {{-1000, 1, 1000, 999, -1, -1001}, {-999, 1, 1001, 1000, -1, -1000}};
constexpr std::array<int, 6> scanned[2] = {{-1001, -1000, 1, -1, 1000, 999}, {-999, -1000, 1, -1, 1000, 1001}};
}

void BoardLogic::createBoard()
{
    node().setLocalPosition({});
    minX = -mtileW * float(mtileNum_W - 1) / 2;
    maxY = mtileH * float(mtileNum_H - 1) / 2;
    for (int row = 0; row < mtileNum_H; ++row)
        for (int column = 0; column < mtileNum_W - row % 2; ++column) {
            Node& made = bare ? Node::make("tile", &node()) : makeFrom("Prefabs/6bianxing", &node());
            BoxAttribute& measures = made.get<BoxAttribute>() ? made.the<BoxAttribute>() : made.add<BoxAttribute>();
            const Vec2 scale{mtileW * 100 / float(measures.m_W), mtileH * 100 / float(measures.m_H)};
            made.setName(fmt::format("point:{}", column + row * 1000));
            made.setLocalPosition(
                {minX + mtileW * (float(column) + float(row % 2) / 2), maxY - float(row) * measures.m_offestY * scale.y / 100, -1.1f});
            made.setScale(scale);
            BoardTileLogic& tile = made.get<BoardTileLogic>() ? made.the<BoardTileLogic>() : made.add<BoardTileLogic>();
            tile.mTile.mIdx = column + row * 1000;
            tile.mBoardLogic = *this;
            board.emplace_back(tile);
        }
    for (const Tile& tile : board) {
        Tiles& next = around.emplace_back();
        for (const int by : scanned[tile->row() % 2])
            if (const Tile t = getTileDataByIdx(tile->index() + by)) next.push_back(t);
    }
}

// ---------------------------------------------------------------- tiles by number, and around one another
Tile BoardLogic::getTileDataByIdx(int index) const
{
    const int row = index / 1000, column = index % 1000;
    if (index < 0 || row >= mtileNum_H || column >= mtileNum_W - row % 2) return {};
    return board[placeOf(index)];
}

std::array<int, 6> BoardLogic::getSurroundTileIdxs(const BoardTileLogic& tile)
{
    std::array<int, 6> around = clockwise[tile.row() % 2];
    for (int& index : around) index += tile.index();
    return around;
}

const Tiles& BoardLogic::getSurroundTiles(const BoardTileLogic& tile) const { return around[placeOf(tile.index())]; }

int BoardLogic::getDistanceByTile(const BoardTileLogic& t1, const BoardTileLogic& t2)
{
    const int rows = std::abs(t1.row() - t2.row()), columns = std::abs(t1.column() - t2.column());
    int covered = rows / 2; // columns that the way along the rows brings by itself
    const bool odd = t1.row() % 2;
    if (rows % 2 && (odd ? t1.column() < t2.column() : t2.column() < t1.column())) covered = (rows + 1) / 2;
    return rows + std::max(0, columns - covered);
}

Tile BoardLogic::getTileDataByPieces(const PiecesLogic& piece) const
{
    const Unit sought(piece);
    for (const Tile& t : board)
        if (piece.isDiLei() ? t->mObjPiece3 == sought : t->mObjPiece == sought || t->mObjPiece2 == sought) return t;
    return {};
}

// ---------------------------------------------------------------- sides
int BoardLogic::getCampSideByCountryId(int counryId) const
{
    const auto place = std::size_t(std::ranges::find(mCountries, counryId) - mCountries.begin());
    return place < std::min(mCountries.size(), mCountrySide.size()) ? mCountrySide[place] : -1;
}

bool BoardLogic::isAiContral() const { return m_trunData.mIsAiControl || m_trunData.m_curRoundCountry != m_CurrentPlayerCountry; }

Tile BoardLogic::tileAt(Vec2 point) const
{
    if (board.empty()) return {};
    const auto distance = [point](const Tile& t) { return (t->node().position().xy() - point).length(); };
    const Tile nearest = *std::ranges::min_element(board, {}, distance);
    return distance(nearest) <= mtileW / std::sqrt(3.f) ? nearest : Tile(); // a hexagon's corner is its farthest point
}

// A figure stands before the tiles behind it, and who taps what he sees of it means it. What he sees of them stays theirs, and their
// middles do in any case, though a lance may point there.
Tile BoardLogic::tileMeant(Vec2 point)
{
    const Tile tile = tileAt(point);
    if (tile && (tile->node().position().xy() - point).length() < mtileW / 5) return tile;
    const auto seen = std::ranges::find_if(board.rbegin(), board.rend(), [&](const Tile& t) { // the front rows come last
        return t->mObjPiece && screen().hides(t->mObjPiece, point);
    });
    return seen == board.rend() ? tile : *seen;
}
