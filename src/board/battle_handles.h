#pragma once
// What everybody in a battle holds of the others. A tile lives as long as its board, a unit until it has fallen: ask alive()
// after every wait.
#include "engine/scene/handle.h"
#include "foundation/types.h"

#include <vector>

class BoardLogic;
class BoardTileLogic;
class PiecesLogic;

using Unit = Handle<PiecesLogic>; // any object on the board: a troop, a building, a place, terrain, a mine
using Tile = Handle<BoardTileLogic>;
using Units = std::vector<Unit>;
using Tiles = std::vector<Tile>;
