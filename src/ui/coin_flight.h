#pragma once
#include "engine/scene/node.h"
#include "foundation/types.h"

// Ten coins or medals burst out of a widget and fly to the player's counter; then the counters show the new balance. They end with
// the widget.
void flyCoins(engine::Node& from, RewardType currency);
