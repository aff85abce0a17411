#include "dark_effect.h"

#include "engine/stage/pictures.h"

REGISTER_COMPONENT(DarkEffect)

namespace {
constexpr std::size_t mostSpots = 9;
constexpr float sharpness = .25f; // pixels a unit: soft edges need no more
}

Vec2 DarkEffect::Item::GetScreenPosition() const { return screenPosition(*target); }

void DarkEffect::addLightItem(Node& target, int radius)
{
    if (_items.size() < mostSpots && !continuesLightItem(target)) _items.push_back({target, radius});
}

void DarkEffect::removeLightItem(const Node& target)
{
    if (const auto spot = std::ranges::find(_items, Handle<Node>(target), &Item::target); spot != _items.end()) _items.erase(spot);
}

void DarkEffect::removeLightItemById(const std::string& name)
{
    std::erase_if(_items, [&](const Item& i) { return i.target && i.target->name() == name; });
}

void DarkEffect::clearLightItem()
{
    _items.clear();
    _darkColor.a = 0;
}

bool DarkEffect::continuesLightItem(const Node& target) const
{
    return std::ranges::find(_items, Handle<Node>(target), &Item::target) != _items.end();
}

void DarkEffect::onDisable()
{
    if (cover_.alive()) destroy(cover_->node());
    drawn_ = {};
}

void DarkEffect::onAnimate()
{
    std::erase_if(_items, [](const Item& i) { return !i.target.alive(); });
    if (_items.empty() || _darkColor.a <= 0) return onDisable();
    Look look{{}, Screen::reference(), _smoothLength, _darkColor};
    for (const Item& i : _items) look.spots.push_back({Screen::toCanvas(i.GetScreenPosition()), float(i.radius)});
    if (look == drawn_ && cover_.alive()) return;
    draw(look);
    drawn_ = std::move(look);
}

void DarkEffect::draw(const Look& look)
{
    auto pixels = std::make_shared<Pixels>(int(std::ceil(look.screen.x * sharpness)), int(std::ceil(look.screen.y * sharpness)));
    for (int y = 0; y < pixels->height(); ++y) {
        std::uint32_t* row = pixels->row(y);
        for (int x = 0; x < pixels->width(); ++x) {
            const Vec2 here{(float(x) + .5f) / sharpness - look.screen.x / 2, look.screen.y / 2 - (float(y) + .5f) / sharpness};
            float dark = 1;
            for (const Spot& s : look.spots) dark = std::min(dark, ((here - s.at).length() - s.radius) / float(std::max(1, look.soft)));
            dark = std::clamp(dark, 0.f, 1.f);
            row[x] = premultiplied(look.color.withAlpha(look.color.a * dark * dark * (3 - 2 * dark)));
        }
    }
    const std::string name = fmt::format("darkness of {}", node().name());
    setPicture(name, std::move(pixels), sharpness);
    if (!cover_.alive()) {
        Node& canvas = Node::make("DarkEffect"); // above all that the camera shows, below what lies on the screen itself
        canvas.add<Canvas>().setMode(Canvas::Mode::overlay);
        canvas.the<Canvas>().setOrder(-1);
        canvas.the<Canvas>().setLayer("Background");
        cover_ = canvas.add<Image>();
    }
    cover_->setPicture(name);
    cover_->changed();
}
