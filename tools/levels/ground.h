#pragma once
// What lies on the tiles of a board: a letter each, as tools/painters/ground.py explains them.
#include "engine/scene/xml.h"

#include <array>
#include <string>
#include <vector>

struct Ground {
    Ground(std::string name, const engine::XmlFile& text); // content/levels/grounds/NAME.xml

    std::string name, climate,
        buildings, // its places are built in this style; in winter with snow on their roofs, at night with light in their windows
        dress;     // "early": as soldiers looked until 1806
    std::vector<std::string> rows;

    [[nodiscard]] int width() const { return int(rows[0].size()); }
    [[nodiscard]] int height() const { return int(rows.size()); }
    [[nodiscard]] char at(int tile) const; // by column + row * 1000; 0 beyond the edge
    [[nodiscard]] static std::array<int, 6> around(int tile);
};
