#pragma once
// What has become better shows it.
#include "engine/scene/node.h"
#include "foundation/types.h"

void pop(Node& part, float from);                              // it jumps up, and settles from this size
void floatGain(Node& beside, int gain, const char* unit = ""); // "+6%" rises from a value
void endGains(Node& beside);                                   // before another value is told there
