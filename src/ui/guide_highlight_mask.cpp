#include "guide_highlight_mask.h"

#include "engine/scene/tween.h"
#include "ui/bubble.h"

namespace zem::UI {

REGISTER_COMPONENT(GuideHighlightMask)

namespace {
constexpr float line = 1.5f; // a bright edge around the hole
constexpr Color gold{1, .91f, .55f, 1};
}

void GuideHighlightMask::fields(Fields& f)
{
    Widget::fields(f);
    f("clip", &GuideHighlightMask::mrectclip);
}

void GuideHighlightMask::setClip(Node& clip, bool keepUpdating)
{
    mrectclip = clip;
    mNeedUpdate |= keepUpdating;
    changed();
}

void GuideHighlightMask::aimAt(Node& target)
{
    target_ = target;
    aimed_ = true;
}

void GuideHighlightMask::onAnimate()
{
    if (std::exchange(drawnLost_, lostTarget()) != drawnLost_) changed();
    if (mNeedUpdate && mrectclip && hole() != drawn_) {
        drawn_ = hole();
        changed();
    }
}

bool GuideHighlightMask::isWithinReach(const Node& target)
{
    const Vec2 middle = screenArea(target).centre(), half = Screen::reference() / 2;
    if (std::abs(middle.x) < half.x && std::abs(middle.y) < half.y) return true;
    const Node* moving = &target;
    while (moving && !isMoving(*moving)) moving = moving->parent();
    return moving != nullptr;
}

Area GuideHighlightMask::hole() const
{
    const Area clip = mrectclip->area();
    const Vec2 a = node().toLocal(mrectclip->toWorld({clip.x, clip.y})),
               b = node().toLocal(mrectclip->toWorld({clip.x + clip.w, clip.y + clip.h}));
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

bool GuideHighlightMask::holds(Vec2 point) const
{
    if (lostTarget()) return false;
    if (disTouch) return true;
    return mrectclip && !hole().holds(point);
}

void GuideHighlightMask::paint(Painter& painter, Area area) const
{
    if (color().a <= 0 || lostTarget()) return;
    if (!mrectclip) return painter.fill(area, color());
    const Area h = hole();
    const float left = std::clamp(h.x, area.x, area.x + area.w), right = std::clamp(h.x + h.w, area.x, area.x + area.w);
    const float bottom = std::clamp(h.y, area.y, area.y + area.h), top = std::clamp(h.y + h.h, area.y, area.y + area.h);
    const Area bands[] = {{area.x, top, area.w, area.y + area.h - top},
                          {area.x, area.y, area.w, bottom - area.y},
                          {area.x, bottom, left - area.x, top - bottom},
                          {right, bottom, area.x + area.w - right, top - bottom}};
    for (const Area& band : bands)
        if (band.w > 0 && band.h > 0) painter.fill(band, color());
    const float width = right - left, height = top - bottom;
    if (width <= 0 || height <= 0) return;
    for (const Area& edge :
         {Area{left, top, width, line}, Area{left, bottom - line, width, line}, Area{left - line, bottom - line, line, height + 2 * line},
          Area{right, bottom - line, line, height + 2 * line}})
        painter.fill(edge, gold.withAlpha(color().a));
}

}
