#pragma once
// An arrow along a road, with a pale edge and a shadow: blue for a march, red for an attack, yellow for one that begins a war.
#include "battlemode/screens/map/roads.h"
#include "engine/scene/node.h"

enum class March { home, attack, beginsWar };

Node& makeMarchArrow(Node& parent, const Road& road, float pieceScale, March march);
