#pragma once
// Walks over the scene and paints what is seen.
#include "engine/scene/camera.h"
#include "painter.h"

namespace engine {

class Canvas;

// What a camera sees; the painter's space is the world.
void paintWorld(Painter& painter, const Camera& camera);
// A canvas with all below it, but for those canvases that are painted by themselves; the painter's space is the canvas's.
void paintCanvas(Painter& painter, const Canvas& canvas);

}
