#pragma once
// Triangles with soft edges, coloured from corner to corner and covered with a picture.
#include "painter.h"
#include "pictures.h"

namespace engine {

struct MeshPart {
    std::span<const Painter::Corner> corners; // at places in pixels, y down
    std::span<const int> indices;
    const Picture* picture = nullptr; // repeated beyond its edges
};
// What of it lies in a box. Where triangles meet there is no seam, and where they overlap nothing shines through twice.
[[nodiscard]] std::shared_ptr<Pixels> drawMesh(const MeshPart& mesh, const Box& box);

}
