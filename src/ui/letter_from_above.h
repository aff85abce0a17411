#pragma once
// A question or a notice that comes from above the screen, where its layout has it, over a mask that catches every touch meanwhile. Its
// screen hides it first: a tall window reaches up there.
#include "engine/scene/node.h"
#include "foundation/types.h"

void showLetter(engine::Node& letter, engine::Node& mask, bool shown, double seconds = .5);
