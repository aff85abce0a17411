#pragma once
#include "foundation/types.h"

// Takes a price in TYPE_MONEY or TYPE_MEDAL from the player; all counters follow. False when there is not enough: then a sound and a note tell
// it, and nothing is taken. The caller saves.
[[nodiscard]] bool pay(RewardType currency, int price);
