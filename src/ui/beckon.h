#pragma once
#include "engine/scene/node.h"
#include "engine/scene/steps.h"

// A button that wants to be seen wobbles: every two seconds for as long as the steps run, or once. They belong to somebody who goes with
// it.
[[nodiscard]] engine::Steps beckon(engine::Handle<engine::Node> button, bool again = true);
