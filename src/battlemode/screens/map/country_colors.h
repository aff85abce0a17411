#pragma once
// The countries' colours on the map, by their place in the table of colours. Each is told from every other, from the sea and from bare
// paper: anybody may become anybody's neighbour. The neighbours of 1805 are told apart also by who can't tell red from green.
#include "engine/scene/values.h"
#include "foundation/types.h"

namespace CountryColors {
enum class Depth { normal, deep, veryDeep }; // near, from afar, while a country is being chosen
[[nodiscard]] Color land(int line, Depth depth);
[[nodiscard]] Color edge(int line); // the soft one inside a border
inline constexpr Color cream{1, .94f, .745f};
}
