#include "battlemode/screens/map/country_colors.h"

#include <algorithm>
#include <array>

namespace {
constexpr std::array<int, 11> countryColors{0x3a63c8, 0xc41548, 0xf6cf3f, 0x5c9e5c, 0x4e4d60, 0x846a13,
                                            0xbe7d89, 0x7adcdc, 0xe37209, 0xb27ac9, 0x2a2018};
constexpr Color paper{.863f, .78f, .608f}, brown{.353f, .173f, .11f};

Color countryColor(int line)
{
    const int c = countryColors.at(std::size_t(line));
    return Color::bytes(c >> 16, c >> 8 & 255, c & 255);
}

// What lies below the painted ground is seen a little darker.
Color belowGround(Color c)
{
    constexpr float light = 1.08f;
    return {std::min(1.f, c.r * light), std::min(1.f, c.g * light), std::min(1.f, c.b * light), 1};
}
}

Color CountryColors::land(int line, Depth depth)
{
    constexpr float strength[] = {.55f, .72f, .8f};
    return belowGround(mix(paper, countryColor(line), strength[int(depth)]));
}

Color CountryColors::edge(int line) { return belowGround(mix(countryColor(line), brown, .3f)); }
