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

void pop(Node& part, float from);                              // what has changed jumps up
void floatGain(Node& beside, int gain, const char* unit = ""); // "+6%" rises from a value
// Attack, defence, strength, range and movement.
using TroopValues = std::array<float, 5>;
[[nodiscard]] TroopValues troopValues(const PiecesConfig& type, int level);

// They are shown in a part's children "txt_ATK_value", "txt_DEF_value" and so on.
inline constexpr std::array valueTexts{"txt_ATK_value", "txt_DEF_value", "txt_HP_value", "txt_Range_value", "txt_Mov_value"};
void clearGains(const Node& texts);
void popValues(const Node& texts, const PiecesConfig& type, int level); // and tells what this level has brought

// The chart <radar/>: the present values, and with a line how far they can still grow.
void drawRadar(const Node& radar, const GeneralData& general, int level);
void drawRadar(const Node& radar, const PiecesConfig& type, int level);
// The same after a promotion: the web grows to its new size.
void growRadar(engine::Component& owner, const Node& radar, const GeneralData& general, int level);
void growRadar(engine::Component& owner, const Node& radar, const PiecesConfig& type, int level);
