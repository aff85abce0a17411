#include "guide_highlight_mask.h"

#include "engine/scene/tween.h"
#include "engine/scene/world.h"
#include "engine/stage/touches.h"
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
    reached_ = realTime();
}

bool GuideHighlightMask::lostTarget() const
{
    constexpr double passing = 1; // seconds
    if (!aimed_) return false;
    if (!target_.alive() || !target_->shown()) return true;
    if (isOnItsWay()) return false;
    return !isOnScreen() || (realTime() - reached_ > passing && !isReached());
}

void GuideHighlightMask::onAnimate()
{
    if (aimed_ && target_.alive() && (isOnItsWay() || isReached())) reached_ = realTime();
    if (std::exchange(drawnLost_, lostTarget()) != drawnLost_) changed();
    if (mNeedUpdate && mrectclip && hole() != drawn_) {
        drawn_ = hole();
        changed();
    }
}

bool GuideHighlightMask::isOnScreen() const
{
    const Vec2 middle = screenArea(*target_).centre(), half = Screen::reference() / 2;
    return std::abs(middle.x) < half.x && std::abs(middle.y) < half.y;
}

bool GuideHighlightMask::isOnItsWay() const
{
    const Node* moving = target_.get();
    while (moving && !isMoving(*moving)) moving = moving->parent();
    return moving != nullptr;
}

bool GuideHighlightMask::isReached() const
{
    const Vec2 middle = Screen::toPixels(screenArea(*target_).centre());
    asks_ = true;
    const bool reached = Touches::reach(*target_, middle) || Touches::reach(node(), middle); // what explains itself is answered here
    asks_ = false;
    return reached;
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
    if (asks_ || lostTarget()) return false;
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
