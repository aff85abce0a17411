#pragma once
// A polygon with a corner for each value, as far from the middle as the value is large: the chart of a general's or a troop's
// abilities. Its first corner stands at the top, the others follow clockwise.
#include "engine/stage/widget.h"
#include "foundation/types.h"

#include <vector>

class MyUIPolygon : public Widget {
public:
    static void fields(Fields& f);
    void paint(Painter& painter, Area area) const override;

    // One value from 0 to 1 for each side; what lies beyond is drawn as 0 or 1. It always stands upright, whatever the turn.
    void DrawPolygon(int _sides, std::vector<float> _VerticesDistance, float _rotation = 0);

    bool fill = true;    // otherwise a line along its sides
    float thickness = 1; // of the line
    int sides = 3;
    float rotation = 0; // degrees
    std::vector<float> VerticesDistance;
};
