#pragma once
// Triangles with soft edges, coloured from corner to corner and covered with a picture.
#include "painter.h"
#include "pictures.h"

namespace engine {

struct Triangles {
    std::vector<Painter::Corner> corners; // at places in pixels, y down
    std::vector<int> indices;
    const Picture* picture = nullptr; // repeated beyond its edges
};
// Draws what of them lies in a box, into pixels of its size; any thread may do it. Where triangles meet there is no seam, and
// where they overlap nothing shines through twice.
[[nodiscard]] std::function<void(Pixels&)> drawerOf(std::shared_ptr<const Triangles> mesh, const Box& box);

}
