#pragma once
// Where something happens, or where the player should look: marks on a tile and on those around it.
#include "board/board_logic.h"

class TileMarks {
public:
    // The nearer ones first. They take the place of those that were there; without a tile there are none.
    void show(Tile middle, int range, const std::string& template_);

private:
    std::vector<Handle<Node>> marks_;
};
