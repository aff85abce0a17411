#pragma once
// The mission that the lobby has chosen, with all that comes along, as a battle to start.
#include "board/battle.h"

[[nodiscard]] Battle chosenMission(bool goesOn = false); // from its record
