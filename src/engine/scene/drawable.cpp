#include "drawable.h"

#include "world.h"

#include <algorithm>
#include <array>

namespace engine {

REGISTER_COMPONENT(Sprite)
REGISTER_COMPONENT(WorldText)
REGISTER_COMPONENT(Line)
REGISTER_COMPONENT(Mesh)
REGISTER_COMPONENT(Figure)
REGISTER_COMPONENT(Standing)
REGISTER_COMPONENT(PolygonCollider)

void Drawable::fields(Fields& f) { f("color", &Drawable::color_); }

void Drawable::setColor(Color color)
{
    if (color == color_) return;
    color_ = color;
    changed();
}

void WorldDrawable::fields(Fields& f)
{
    Drawable::fields(f);
    f("layer", &WorldDrawable::layer_);
    f("order", &WorldDrawable::order_);
}

void WorldDrawable::setLayer(std::string layer)
{
    layer_ = std::move(layer);
    changed();
}

void WorldDrawable::setOrder(int order)
{
    order_ = order;
    changed();
}

int layerOrder(std::string_view layer)
{
    constexpr std::array<std::string_view, 8> layers{
        "Background", "", "battlemode_moveline", "battlemode_city", "battlemode_legion", "Unit", "Effect", "UI"};
    const auto place = std::ranges::find(layers, layer);
    return place == layers.end() ? 1 : int(place - layers.begin());
}

// ---------------------------------------------------------------- sprites, texts, lines, meshes
void Sprite::fields(Fields& f)
{
    WorldDrawable::fields(f);
    f("picture", &Sprite::picture_);
    f("frame", &Sprite::frame_);
    f("size", &Sprite::size_);
    f("pivot", &Sprite::pivot_);
}

void Sprite::setPicture(std::string path, int frame)
{
    if (path == picture_ && frame == frame_) return;
    picture_ = std::move(path);
    frame_ = frame;
    changed();
}

void Sprite::setMask(std::string path, int frame)
{
    if (path == mask_ && frame == maskFrame_) return;
    mask_ = std::move(path);
    maskFrame_ = frame;
    changed();
}

void Sprite::setSize(Vec2 size)
{
    size_ = size;
    changed();
}

void Sprite::setSector(float from, float to)
{
    if (from == from_ && to == to_) return;
    from_ = from;
    to_ = to;
    changed();
}

void WorldText::fields(Fields& f)
{
    WorldDrawable::fields(f);
    f("text", &WorldText::text_);
    f("size", &WorldText::size);
    f("bold", &WorldText::bold);
    f("outline", &WorldText::outline);
    f("font", &WorldText::font);
}

void WorldText::setText(std::string text)
{
    if (text == text_) return;
    text_ = std::move(text);
    changed();
}

void Line::fields(Fields& f)
{
    WorldDrawable::fields(f);
    f("width", &Line::width_);
    f("closed", &Line::closed_);
    f("picture", &Line::picture);
    f("pictureLength", &Line::pictureLength);
}

void Line::setShift(float repeats)
{
    shift_ = repeats;
    changed();
}

void Line::setPoints(std::vector<Vec2> points)
{
    points_ = std::move(points);
    changed();
}

void Line::setWidth(float width)
{
    width_ = width;
    changed();
}

void Line::setClosed(bool closed)
{
    closed_ = closed;
    changed();
}

void Mesh::fields(Fields& f)
{
    WorldDrawable::fields(f);
    f("picture", &Mesh::picture);
}

void Mesh::set(std::vector<Corner> corners, std::vector<int> triangles)
{
    corners_ = std::move(corners);
    triangles_ = std::move(triangles);
    changed();
}

// ---------------------------------------------------------------- figures
void Figure::fields(Fields& f)
{
    WorldDrawable::fields(f);
    f("source", &Figure::source_);
    f("start", &Figure::start_);
}

void Figure::onFieldsSet() { setUp(); }
void Figure::onAnimate() { advance(frameTime()); }
Vec2 Figure::bonePosition(std::string_view name) const { return node().toWorld(bone(name) / 100); }

// ---------------------------------------------------------------- what stands on the ground
void Standing::fields(Fields& f)
{
    f("depth", &Standing::depth);
    f("back", &Standing::back);
}

// ---------------------------------------------------------------- shapes that can be touched
void PolygonCollider::fields(Fields& f)
{
    f("points", &PolygonCollider::points);
    f("order", &PolygonCollider::order);
}

bool PolygonCollider::holds(Vec2 world) const
{
    const Vec2 p = node().toLocal(world);
    bool inside = false;
    for (std::size_t i = 0, j = points.size() - 1; i < points.size(); j = i++) {
        const Vec2 a = points[i], b = points[j];
        if ((a.y > p.y) != (b.y > p.y) && p.x < (b.x - a.x) * (p.y - a.y) / (b.y - a.y) + a.x) inside = !inside;
    }
    return inside;
}

PolygonCollider* colliderAt(Vec2 world, std::string_view tag)
{
    PolygonCollider* front = nullptr;
    for (PolygonCollider* c : allInScene<PolygonCollider>()) {
        if (!c->running() || (!tag.empty() && c->node().tag() != tag) || !c->holds(world)) continue;
        if (!front || c->order >= front->order) front = c;
    }
    return front;
}

}
