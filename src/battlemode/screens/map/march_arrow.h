#pragma once
// An arrow along a road, in blue for a march and in red for an attack, with a pale edge and a shadow.
#include "battlemode/screens/map/roads.h"
#include "engine/scene/node.h"

Node& makeMarchArrow(Node& parent, const Road& road, float pieceScale, bool attack);
