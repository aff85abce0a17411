#include "camera.h"

#include "world.h"

namespace engine {

REGISTER_COMPONENT(Camera)

namespace {
std::vector<Handle<Camera>>& cameras()
{
    static std::vector<Handle<Camera>> all;
    return all;
}
}

void Camera::fields(Fields& f)
{
    f("size", &Camera::size_);
    f("layer", &Camera::layer);
    f("picture", &Camera::picture);
    f("pictureSize", &Camera::pictureSize);
    f("background", &Camera::background);
}

void Camera::onEnable()
{
    std::erase_if(cameras(), [this](const auto& c) { return !c || c.get() == this; });
    cameras().emplace_back(this);
}

std::vector<Camera*> Camera::all()
{
    std::vector<Camera*> on;
    for (const auto& c : cameras())
        if (c.alive() && c->running()) on.push_back(c.get());
    return on;
}

Camera* Camera::main()
{
    Camera* newest = nullptr;
    for (Camera* c : all()) {
        if (!c->picture.empty()) continue;
        if (!newest || newest->node().tag() != "MainCamera" || c->node().tag() == "MainCamera") newest = c;
    }
    return newest;
}

void Camera::setSize(float size)
{
    size_ = size;
    changed();
}

void Camera::setViewport(Area share)
{
    viewport_ = share;
    changed();
}

// The view is as high as twice the size, whatever the window's shape; the viewport moves it over the screen.
float Camera::pixelsPerWorldUnit() const { return viewport_.h * float(Screen::height) / (2 * size_); }

namespace {
Vec2 middleOf(Area viewport)
{
    return {(viewport.x + viewport.w / 2) * float(Screen::width), (viewport.y + viewport.h / 2) * float(Screen::height)};
}
}

Vec2 Camera::toWorld(Vec2 pixels) const { return node().position().xy() + (pixels - middleOf(viewport_)) / pixelsPerWorldUnit(); }
Vec2 Camera::toPixels(Vec2 world) const { return middleOf(viewport_) + (world - node().position().xy()) * pixelsPerWorldUnit(); }

Area Camera::view() const
{
    const Vec2 low = toWorld({0, 0}), high = toWorld({float(Screen::width), float(Screen::height)});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Vec2 screenPosition(const Node& node)
{
    for (const Node* n = &node; n; n = n->parent())
        if (n->hasBox() && n->box().screen) return Screen::toPixels(node.position().xy());
    const Camera* camera = Camera::main();
    return camera ? camera->toPixels(node.position().xy()) : Vec2();
}

}
