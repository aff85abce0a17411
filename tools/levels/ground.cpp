/*
 * Reads a ground's text into rows of letters, one for each tile, and looks tiles up by number. The
 * constructor fails on an unknown climate or a row of the wrong length, so that the rows fit the
 * board's staggered tiles.
 */
#include "ground.h"

#include "board/board_logic.h"
#include "board/climate.h"

Ground::Ground(std::string called, const XmlFile& text) : name(std::move(called))
{
    climate = text.get<std::string>(text.root(), "climate");
    const Climate* weather = Climate::find(climate);
    if (!weather) text.fail(text.root(), fmt::format("there is no climate \"{}\"; src/board/climate.cpp has them", climate));
    buildings = text.get<std::string>(text.root(), "buildings") + weather->buildings;
    dress = text.get<std::string>(text.root(), "dress", "");
    for (const std::string& line : engine::split(text.root().child_value(), '\n')) {
        std::string row;
        // Spaces only separate: "a b c" becomes "abc", and blank lines make no row.
        for (const std::string& letter : engine::words(line)) row += letter;
        if (!row.empty()) rows.push_back(row);
    }
    // Every second row is one tile shorter: 11, 10, 11 and so on.
    for (std::size_t r = 0; r < rows.size(); ++r)
        if (rows[r].size() != rows[0].size() - r % 2)
            text.fail(text.root(), fmt::format("row {} needs {} tiles, not {}", r + 1, rows[0].size() - r % 2, rows[r].size()));
}

char Ground::at(int tile) const
{
    // Tile 2003 is row 2, column 3, both counted from 0.
    const int row = tile / 1000, column = tile % 1000;
    if (tile < 0 || row >= height() || column >= int(rows[std::size_t(row)].size())) return 0;
    return rows[std::size_t(row)][std::size_t(column)];
}

std::array<int, 6> Ground::around(int tile)
{
    BoardTileLogic logic;
    logic.mTile.mIdx = tile;
    return BoardLogic::getSurroundTileIdxs(logic);
}
