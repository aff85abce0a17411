#include "darkness.h"

#include "engine/scene/tween.h"
#include "engine/scene/world.h"

REGISTER_COMPONENT(Darkness)

namespace {
constexpr float density = .68f; // alpha of the picture, on the whole
constexpr float fading = .25f;  // seconds

std::vector<Handle<Darkness>>& all()
{
    static std::vector<Handle<Darkness>> known;
    return known;
}

const Canvas* canvasOf(const Node& node)
{
    const auto* canvas = node.getAbove<Canvas>();
    return !canvas || canvas->separate() ? canvas : canvasOf(*canvas->node().parent());
}
}

void Darkness::onCreate()
{
    Image::onCreate();
    std::erase_if(all(), [](const auto& d) { return !d.alive(); });
    all().emplace_back(this);
}

// What the ones above it leave over, so that together they are as dark as the darkest of them.
float Darkness::part() const
{
    const auto canvases = Canvas::inOrder();
    const auto depth = [&](const Darkness& d) { return std::ranges::find(canvases, canvasOf(d.node())); };
    float above = 0;
    for (const auto& d : all())
        if (d.alive() && d->running() && depth(*d) > depth(*this)) above = std::max(above, d->color().a);
    return std::max(0.f, color().a - above) / (1 - density * above);
}

void Darkness::onAnimate()
{
    if (left_) fadeOnItsOwn();
    const float now = part();
    if (now == seen_) return;
    seen_ = now;
    changed();
}

void Darkness::paint(Painter& painter, Area area) const
{
    if (color().a <= 0 || seen_ <= 0) return;
    painter.enter({}, seen_ / color().a);
    Image::paint(painter, area);
    painter.leave();
}

void Darkness::outliveView() const
{
    const Canvas* canvas = canvasOf(node());
    if (!running() || color().a <= 0 || !canvas) return;
    auto& rest = Node::make("darkness").add<Canvas>();
    rest.setMode(canvas->mode());
    rest.setLayer(canvas->layer());
    rest.setOrder(canvas->order() - 1); // below the dialog that may take its place
    auto& darkness = rest.node().add<Darkness>();
    darkness.setPicture(picture());
    darkness.setColor(color());
    darkness.left_ = true;
}

bool Darkness::followed() const
{
    return std::ranges::any_of(
        all(), [this](const auto& d) { return d.alive() && !d->left_ && d->running() && d->color().a < color().a && answers(d->node()); });
}

void Darkness::fadeOnItsOwn()
{
    if (followed()) return;
    setAlpha(std::max(0.f, color().a - realFrameTime() / fading));
    if (color().a <= 0) destroy(node());
}
