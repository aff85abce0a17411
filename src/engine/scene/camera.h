#pragma once
// An orthographic camera: its object's position is the middle of the view; size is half the visible height.
#include "input.h"
#include "node.h"

#include <string>
#include <vector>

namespace engine {

class Camera : public Component {
public:
    static void fields(Fields& f);
    void onEnable() override;

    [[nodiscard]] static Camera* main();             // the newest tagged "MainCamera", else the newest; the screen shows what it sees
    [[nodiscard]] static std::vector<Camera*> all(); // that are on, in the order in which they came on
    [[nodiscard]] float size() const { return size_; }
    void setSize(float size);
    [[nodiscard]] Area viewport() const { return viewport_; } // share of the screen; may lie partly off it
    void setViewport(Area share);
    [[nodiscard]] Vec2 toWorld(Vec2 pixels) const;
    [[nodiscard]] Vec2 toPixels(Vec2 world) const;
    [[nodiscard]] float pixelsPerWorldUnit() const;
    [[nodiscard]] Area view() const; // what it sees of the world

    std::string layer;   // draws this layer alone, and cameras without one leave it out; "" draws all the others
    std::string picture; // draws into the picture of this name, not onto the screen (a minimap)
    Vec2 pictureSize{256, 256};
    Color background{0, 0, 0, 1};

private:
    float size_ = 2.7f;
    Area viewport_{0, 0, 1, 1};
};

// Where an object is seen on the screen: through the main camera, or as a widget below a canvas.
[[nodiscard]] Vec2 screenPosition(const Node& node);

}
