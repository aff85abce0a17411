/*
 * Works out how widgets are grouped, ordered and placed on the screen. Looks of groups are
 * combined per object by groupLook() and up the tree by answers(). Canvases enter a common list
 * when they are created; inOrder() picks the running, separate ones from it and sorts them for
 * drawing. Points go between pixels and a widget's space through the nearest canvas above it.
 */
#include "widget.h"

#include "engine/scene/camera.h"

#include <algorithm>
#include <tuple>

namespace engine {

REGISTER_COMPONENT(Group)
REGISTER_COMPONENT(Canvas)

void Widget::fields(Fields& f)
{
    Drawable::fields(f);
    f("catches", &Widget::catches_);
}

bool Widget::holds(Vec2 point) const
{
    // With a feel of 10, an area from -20 that is 40 wide catches from -30 and is 60 wide.
    const Area area = node().area();
    return Area{area.x - feel_.x, area.y - feel_.y, area.w + 2 * feel_.x, area.h + 2 * feel_.y}.holds(point);
}

// ---------------------------------------------------------------- groups
void Group::fields(Fields& f)
{
    Drawable::fields(f);
    f("clips", &Group::clips_);
    f("touches", &Group::touches_);
}

void Group::setClips(bool clips)
{
    clips_ = clips;
    changed();
}

GroupLook groupLook(const Node& node)
{
    GroupLook all;
    for (const auto& c : node.components()) {
        const auto* grouping = dynamic_cast<const Grouping*>(c.get());
        if (!grouping || !c->running()) continue;
        const GroupLook look = grouping->groupLook();
        all.alpha *= look.alpha;
        all.scale *= look.scale;
        all.clips |= look.clips;
        all.touches &= look.touches;
        all.answers &= look.answers;
    }
    return all;
}

// Alphas multiply on the way up: two groups at .5 make .25, which is below what counts as seen, so
// nothing there answers although each alone would.
bool answers(const Node& node)
{
    constexpr float seen = .3f;
    float alpha = 1;
    for (const Node* n = &node; n; n = n->parent()) {
        const GroupLook look = groupLook(*n);
        alpha *= look.alpha;
        if (!look.answers || alpha < seen) return false;
    }
    return true;
}

// ---------------------------------------------------------------- canvases
namespace {
std::vector<Handle<Canvas>>& canvases()
{
    static std::vector<Handle<Canvas>> all;
    return all;
}
}

void Canvas::fields(Fields& f)
{
    f("mode", &Canvas::mode_);
    f("layer", &Canvas::layer_);
    f("order", &Canvas::order_);
}

void Canvas::onFieldsSet()
{
    // A nested canvas with a rectangle of its own keeps it.
    if (nested() && node().hasBox()) return;
    Node::Box box = node().box();
    box.screen = mode_ != Mode::world;
    node().setBox(box);
}

void Canvas::onCreate()
{
    static std::uint64_t count = 0;
    made_ = ++count;
    // Handles of destroyed canvases are only swept out here, so inOrder() still has to ask whether
    // each is alive.
    std::erase_if(canvases(), [](const auto& c) { return !c; });
    canvases().emplace_back(this);
}

const Canvas* Canvas::above() const { return node().parent() ? node().parent()->getAbove<Canvas>() : nullptr; }

// The outermost canvas decides; a nested one's own mode_ has no say.
Canvas::Mode Canvas::mode() const
{
    const Canvas* outer = above();
    return outer ? outer->mode() : mode_;
}

const std::string& Canvas::layer() const
{
    const Canvas* outer = layer_.empty() ? above() : nullptr;
    return outer ? outer->layer() : layer_;
}

int Canvas::order() const
{
    // Asks whether an order is set, not whether it is 0: an own order of 0 also makes the canvas
    // separate.
    const Canvas* outer = order_ ? nullptr : above();
    return outer ? outer->order() : order_.value_or(0);
}

bool Canvas::separate() const { return order_ || !nested(); }

void Canvas::setMode(Mode mode)
{
    mode_ = mode;
    onFieldsSet();
    changed();
}

void Canvas::setLayer(std::string layer)
{
    layer_ = std::move(layer);
    changed();
}

void Canvas::setOrder(int order)
{
    order_ = order;
    changed();
}

Matrix Canvas::toScreen() const
{
    // Without a main camera a world canvas is placed like one on the screen.
    const Camera* camera = mode() == Mode::world ? Camera::main() : nullptr;
    const Vec2 origin = camera ? camera->toPixels({0, 0}) : Screen::toPixels({0, 0});
    const float scale = camera ? camera->pixelsPerWorldUnit() : Screen::pixelsPerUnit();
    return {scale, 0, 0, scale, origin.x, origin.y};
}

std::vector<Canvas*> Canvas::inOrder()
{
    std::vector<Canvas*> all;
    for (const auto& c : canvases())
        if (c.alive() && c->running() && c->separate()) all.push_back(c.get());
    // Indexed by the numbers of Mode, so both have to change together. made_ differs for each
    // canvas, so ties can't remain.
    constexpr int depths[] = {2, 1, 0}; // by mode: overlay, camera, world
    const auto key = [&](const Canvas* c) { return std::tuple(depths[int(c->mode())], layerOrder(c->layer()), c->order(), c->made_); };
    std::ranges::sort(all, {}, key);
    return all;
}

// ---------------------------------------------------------------- points
namespace {
// Nested canvases share the outermost one's mode and so its matrix; the nearest will do.
Matrix screenMatrix(const Node& widget)
{
    const Canvas* canvas = widget.getAbove<Canvas>();
    return canvas ? canvas->toScreen() * widget.worldMatrix() : widget.worldMatrix();
}
}

Vec2 toWidget(const Node& widget, Vec2 pixels) { return screenMatrix(widget).inverse()(pixels); }
Vec2 toScreen(const Node& widget, Vec2 point) { return screenMatrix(widget)(point); }
bool isInside(const Node& widget, Vec2 pixels) { return widget.area().holds(toWidget(widget, pixels)); }

}
