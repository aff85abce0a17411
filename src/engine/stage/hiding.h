#pragma once
// What a finger means that points at something in the world.
#include "engine/scene/node.h"

namespace engine {

// Whether a picture or shape of this object, or of one below it, hides what lies behind it at that point. Texts hide nothing.
[[nodiscard]] bool hides(const Node& node, Vec2 world);

}
