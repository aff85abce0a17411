#pragma once
// The war that the player sees. Screens ask for it here, and nowhere else; rules never ask, they are handed theirs.
#include "battlemode/game_controller.h"

[[nodiscard]] GameController& theWar();
