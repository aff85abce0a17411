#include "board/screens/tile_marks.h"

namespace {
constexpr float depth = -2.39f; // above fog and places, under the marks of the chosen unit
}

void TileMarks::show(Tile middle, int range, const std::string& template_)
{
    for (const auto& mark : marks_)
        if (mark.alive()) destroy(*mark);
    marks_.clear();
    if (!middle) return;
    for (const Tile& tile : middle->mBoardLogic->tiles()) {
        const int distance = BoardLogic::getDistanceByTile(*tile, *middle);
        if (distance > range) continue;
        Node& mark = makeFrom(template_, &tile->node());
        mark.setPosition({tile->node().position().xy(), depth});
        mark.setScale(0);
        scaleTo(mark, 1, .35).ease(Ease::Linear).delay(.05 * std::max(0, distance - 1));
        marks_.emplace_back(mark);
    }
}
