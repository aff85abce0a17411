#pragma once
#include "engine/scene/callback.h"
#include "foundation/types.h"

#include <string>

// The button beside a hurt troop. The first time it begins to recover; from then on money brings it back at once, and a video sooner.
// changed(true): it has recovered.
void helpTroop(int troopIdx, Callback<bool> changed);
[[nodiscard]] std::string nameOfHelp(int troopIdx); // what stands on the button
