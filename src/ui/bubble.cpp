#include "bubble.h"

#include "engine/scene/input.h"

#include <algorithm>
#include <limits>

using namespace engine;

Area screenArea(const Node& widget)
{
    const Area own = widget.area();
    const Vec2 a = widget.toWorld({own.x, own.y}), b = widget.toWorld({own.x + own.w, own.y + own.h});
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

namespace {
// How far a length that lies somewhere must move to lie between two ends.
float into(float at, float length, float low, float high)
{
    if (at < low || length > high - low) return low - at;
    return std::min(0.f, high - length - at);
}

Vec2 wayToScreen(Area a)
{
    constexpr float margin = 8;
    const Vec2 half = Screen::reference() / 2 - Vec2{margin, margin};
    return {into(a.x, a.w, -half.x, half.x), into(a.y, a.h, -half.y, half.y)};
}

void moveBy(Node& widget, Vec2 way)
{
    const Vec3 at = widget.position();
    widget.setPosition({at.x + way.x, at.y + way.y, at.z});
}
}

float overlap(Area a, Area b)
{
    const float w = std::min(a.x + a.w, b.x + b.w) - std::max(a.x, b.x), h = std::min(a.y + a.h, b.y + b.h) - std::max(a.y, b.y);
    return std::max(0.f, w) * std::max(0.f, h);
}

Area around(Area a, Area b)
{
    const Vec2 low{std::min(a.x, b.x), std::min(a.y, b.y)}, high{std::max(a.x + a.w, b.x + b.w), std::max(a.y + a.h, b.y + b.h)};
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool covers(const Node& widget, const Node& other) { return overlap(screenArea(widget), screenArea(other)) > 0; }

void keepOnScreen(Node& widget) { moveBy(widget, wayToScreen(screenArea(widget))); }

void placeBeside(Node& bubble, const Node& target, float gap) { placeBeside(bubble, screenArea(target), gap); }

void placeBeside(Node& bubble, Area t, float gap)
{
    const Area b = screenArea(bubble);
    const Vec2 middle = t.centre() - Vec2{b.w, b.h} / 2;
    const Vec2 corners[] = {
        {middle.x, t.y - gap - b.h}, {middle.x, t.y + t.h + gap}, {t.x + t.w + gap, middle.y}, {t.x - gap - b.w, middle.y}};
    Vec2 best;
    float covered = -1;
    for (const Vec2 corner : corners) {
        const Vec2 at = corner + wayToScreen({corner.x, corner.y, b.w, b.h});
        const float covers = overlap({at.x, at.y, b.w, b.h}, t);
        if (covered >= 0 && covers >= covered) continue;
        covered = covers;
        best = at;
    }
    moveBy(bubble, best - Vec2{b.x, b.y});
}

void placeAmong(Node& bubble, Area target, Area clear, std::span<const Area> others)
{
    constexpr float gap = 10, step = 10, margin = 8, nearness = 15; // a unit farther away is as bad as so much that is hidden
    const Area own = screenArea(bubble), kept{target.x - gap, target.y - gap, target.w + 2 * gap, target.h + 2 * gap};
    const Vec2 half = Screen::reference() / 2 - Vec2{margin, margin};
    Vec2 best;
    float least = std::numeric_limits<float>::max();
    for (float y = -half.y; y + own.h <= half.y; y += step)
        for (float x = -half.x; x + own.w <= half.x; x += step) {
            const Area place{x, y, own.w, own.h};
            float cost = (overlap(place, kept) + overlap(place, clear)) * 1000 + (place.centre() - target.centre()).length() * nearness;
            for (const Area other : others) cost += overlap(place, other);
            if (cost >= least) continue;
            least = cost;
            best = {x, y};
        }
    moveBy(bubble, best - Vec2{own.x, own.y});
}
