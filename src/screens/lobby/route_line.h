#pragma once
// The army's way over a map, from battle to battle: dashes of red ink, the last leg drawn while one looks on. Places are those of the map,
// from its middle.
#include "engine/scene/tween.h"
#include "engine/stage/widget.h"
#include "foundation/types.h"

class RouteLine : public Widget {
public:
    struct Leg {
        Vec2 from, to;
        [[nodiscard]] bool isLong() const; // then only its end is seen: it comes from afar
    };
    void paint(Painter& painter, Area area) const override;
    void setLegs(std::vector<Leg> legs); // the last one can't be seen yet
    void drawLast();

private:
    std::vector<Leg> legs_;
    float drawn_ = 0; // share of the last one
};
