#pragma once
#include "ui/unit_sheet.h"

// What the player's own troop can do as he has trained it, with what its skills always add.
[[nodiscard]] UnitValues valuesOf(const SpecialTroop& troop);
