#pragma once
// What generals are good at, in stars: five rows <ability_row/>. The chart beside them is ui/ability_chart.h.
#include "data/generals.h"
#include "engine/scene/node.h"
#include "foundation/types.h"

void showAbilityStars(const Node& rows, const GeneralData& general, int level);
void popNewStars(const Node& rows, const GeneralData& general, int level); // those that this level has brought
