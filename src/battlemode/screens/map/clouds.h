#pragma once
// Clouds that drift over the map while the player looks from as high as he can.
#include "engine/scene/engine.h"
#include "foundation/types.h"

class Clouds : public Component {
public:
    void gather();
    void scatter();

private:
    void drift(Node& cloud, Vec2 from) const;
    std::vector<Vec2> places_; // from which they drift
    bool there_ = false;
};
