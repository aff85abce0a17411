#pragma once
// What generals and troops are good at, told the same way on all screens.
#include "data/generals.h"
#include "engine/scene/node.h"
#include "foundation/types.h"
#include "profile/troop.h"

#include <array>

// Five rows <ability_row/>: a general's abilities with their stars. A star is worth six percent.
void showAbilityStars(const Node& rows, const GeneralData& general, int level);

void popNewStars(const Node& rows, const GeneralData& general, int level); // those that this level has brought

// Attack, defence, strength, range and movement.
using TroopValues = std::array<float, 5>;
[[nodiscard]] TroopValues troopValues(const PiecesConfig& type, int level);

// The chart <radar/>: the present values, and with a line how far they can still grow.
void drawRadar(const Node& radar, const GeneralData& general, int level);
void drawRadar(const Node& radar, const PiecesConfig& type, int level);
// The same after a promotion: the web grows to its new size.
void growRadar(engine::Component& owner, const Node& radar, const GeneralData& general, int level);
void growRadar(engine::Component& owner, const Node& radar, const PiecesConfig& type, int level);
