#pragma once
#include "units/pieces_logic.h"

// Every tile that the unit can strike in its next turn: its friends may make room for it, and one of its enemies may have fallen by then.
[[nodiscard]] Tiles threatOf(const PiecesLogic& unit);
