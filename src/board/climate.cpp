/*
 * Holds the weathers in a fixed table and looks one up by its name. A row states only what differs
 * from the defaults in the struct, so summer consists of nothing but its name.
 */
#include "board/climate.h"

#include <algorithm>
#include <iterator>

namespace {
using engine::Color;
constexpr Color frosty{.91f, .933f, .949f, .34f}, snowy{.91f, .933f, .949f, .68f};
constexpr Climate climates[] = {
    {.name = "summer"},
    {.name = "south"},
    {.name = "harvest"},
    {.name = "vineyards"},
    {.name = "marsh"},
    {.name = "autumn"},
    {.name = "rain", .falling = "xiayu"},
    {.name = "frost", .falling = "xiaxue", .map = frosty},
    {.name = "winter", .falling = "xiaxue", .snow = true, .buildings = "_snow", .map = snowy},
    {.name = "night",
     .falling = "xiaxue",
     .snow = true,
     .buildings = "_night",
     .fog = {.47f, .5f, .57f, 1}, // no lighter than the night
     .map = {.455f, .518f, .659f, .68f}},
    {.name = "desert",
     .falling = "",
     .fog = {.86f, .8f, .74f, 1}, // darker than the sand, where there is much of it
     .map = {.886f, .776f, .549f, .7f}},
};
}

// The pointer leads into the constant table, so it stays valid and nobody has to free it. Names
// must match exactly; an unknown one gives null, which the caller has to test.
const Climate* Climate::find(std::string_view name)
{
    const auto* found = std::ranges::find(climates, name, &Climate::name);
    return found == std::end(climates) ? nullptr : found;
}
