#pragma once
// What a retreat costs the player's legions, in words.
#include "units/army.h"

#include <string>

[[nodiscard]] std::string retreatTold(const Retreat& retreat);                            // nothing where none of his own troops fight
[[nodiscard]] std::string retreatTold(const std::string& before, const Retreat& retreat); // behind another sentence
