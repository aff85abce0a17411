#include "guid_view.h"

#include "engine/scene/tween.h"
#include "engine/stage/controls.h"
#include "engine/stage/scroll_view.h"
#include "ui/bubble.h"

REGISTER_COMPONENT(GuidView)

namespace {
constexpr float wide = 30; // the hole before it closes in

// A sign with its name below it is one thing.
Area lit(const Node& target)
{
    Area all = screenArea(target);
    for (const Node* part : target.children())
        if (part->shownSelf() && part->get<Text>()) all = around(all, screenArea(*part));
    return all;
}
}

void GuidView::onCreate()
{
    mTxtPanel->setLocalPosition({0, .125f}); // where no screen would put it
    textPlace_ = mTxtPanel->localPosition();
    mArrow->setScale(0);
}

void GuidView::setTargetObject(Node& target, Node& canvas, bool flag)
{
    m_Canvas = canvas;
    mTarget = target;
    speaks_ = false; // of this one
    mMaskPanel->aimAt(target);
    mMaskPanel->disTouch = true;
    waiting_ = isMoving(target);
    mMaskPanel->setClip(*mClip, !waiting_ && !flag);
    if (waiting_ || flag)
        mClip->setScale(wide); // nothing is dark yet
    else
        place(wide);
}

void GuidView::updateClip()
{
    waiting_ = false;
    if (mTarget.alive()) place(15);
}

Vec2 GuidView::fittingScale() const
{
    const Vec2 own = mClip->size();
    return {aimed_.w / std::max(1.f, own.x), aimed_.h / std::max(1.f, own.y)};
}

void GuidView::place(float startScale)
{
    aimed_ = lit(*mTarget);
    const Vec2 centre = aimed_.centre();
    stopTweens(*mClip);
    mClip->setPosition({centre.x, centre.y, mClip->position().z});
    mClip->setScale(fittingScale() * startScale);
    mUpdateclip = true;
    mMaskPanel->setUpdateClip();
    scaleTo(*mClip, fittingScale(), .5).delay(double(delatTime)).then(*this, [this] { clipScaleEnd(); });
    placeArrow();
    moveTo(*mArrow, {centre.x, centre.y, mArrow->position().z}, .5).delay(double(delatTime));
    scaleTo(*mArrow, 1, .2).delay(double(delatTime));
    placeText();
}

// At the nearest side with room for it, so that it hides neither what it points at nor what else the player reads there.
void GuidView::placeArrow()
{
    constexpr float length = 70, width = 44; // with its way to and fro
    const Area t = aimed_, all = clear_.alive() ? around(t, screenArea(*clear_)) : t;
    const Vec2 middle = t.centre(), half = Screen::reference() / 2;
    struct Side {
        float gap, room, lead, turn; // from the target to the arrow; from there to the edge of the screen; how it stands
        Area area;
    };
    const float top = all.y + all.h, right = all.x + all.w, x = middle.x - width / 2, y = middle.y - width / 2;
    const Side sides[] = {{top - t.y - t.h, half.y - top, top - middle.y, 0, {x, top, width, length}},
                          {t.y - all.y, half.y + all.y, middle.y - all.y, 180, {x, all.y - length, width, length}},
                          {right - t.x - t.w, half.x - right, right - middle.x, -90, {right, y, length, width}},
                          {t.x - all.x, half.x + all.x, middle.x - all.x, 90, {all.x - length, y, length, width}}};
    Side chosen{half.x, 0, 0, 0, {x, middle.y, width, length}}; // in the middle of what fills the screen
    for (const Side& side : sides)
        if (side.room >= length && side.gap < chosen.gap) chosen = side;
    arrow_ = chosen.area;
    mArrow->setTurn(chosen.turn);
    mArrowLead->setLocalPosition({0, chosen.lead});
}

// What else can be read or tapped on the screen, but for whole pages, and for what lies below one.
std::vector<Area> GuidView::surroundings() const
{
    std::vector<Area> all;
    for (const Node* branch : m_Canvas->children())
        for (const Widget* part : branch == &node() ? std::vector<Widget*>() : branch->allBelow<Widget>()) {
            if (!part->node().shown() || part->color().a == 0) continue;
            const Area place = screenArea(part->node());
            const auto holds = [&place](Area other) { return around(place, other) == place; };
            if (part->catches()) std::erase_if(all, holds);
            const auto* text = dynamic_cast<const Text*>(part);
            if (!holds(aimed_) && (text ? !text->text().empty() : part->node().get<Button>() != nullptr)) all.push_back(place);
        }
    return all;
}

void GuidView::placeText()
{
    if (!mTxtPanel->shownSelf() || mTxtPanel->localPosition() != textPlace_) return;
    const Vec2 unfolded = mTxtPanel->scale();
    mTxtPanel->setScale(1);
    placeAmong(*mTxtPanel, around(aimed_, arrow_), clear_.alive() ? screenArea(*clear_) : Area(), surroundings());
    mTxtPanel->setScale(unfolded);
    textPlace_ = mTxtPanel->localPosition();
}

void GuidView::clipScaleEnd()
{
    mUpdateclip = false;
    mMaskPanel->disTouch = false;
    mClip->setScale(fittingScale());
}

// Where it holds the player, a list that he pulled brings its target back.
void GuidView::keepInList()
{
    auto* list = mMaskPanel->catches() ? mTarget->getAbove<ScrollView>() : nullptr;
    if (!list || list->dragging() || isMoving(list->content())) return;
    if (!isInside(list->window(), toScreen(*mTarget, mTarget->area().centre()))) list->scrollTo(*mTarget);
}

// A caller should say when a target that moves has arrived, but the player isn't kept waiting for one that forgets. What moves later,
// with its list or with the window, takes the hole along.
void GuidView::onAnimate()
{
    const bool lost = mMaskPanel->lostTarget();
    mArrow->setShown(!lost);
    if (speaks_) mTxtPanel->setShown(!lost);
    if (!mTarget.alive()) return;
    keepInList();
    if (waiting_ && !isMoving(*mTarget)) updateClip();
    const Area now = lit(*mTarget);
    if (waiting_ || aimed_ == Area() || now == aimed_) return;
    aimed_ = now;
    const Vec2 centre = now.centre();
    mClip->setPosition({centre.x, centre.y, mClip->position().z});
    if (!mUpdateclip) mClip->setScale(fittingScale());
    placeArrow();
    moveTo(*mArrow, {centre.x, centre.y, mArrow->position().z}, .15).delay(mUpdateclip ? double(delatTime) : 0); // behind its first way
    placeText();
}

void GuidView::onPress(const Finger&)
{
    scaleTo(*mArrowLead, 1.6f, .12).then(*this, [this] { scaleTo(*mArrowLead, 1, .3); });
}

void GuidView::setDescrib(const std::string& text, float extraDelay)
{
    speaks_ = true;
    mDescrib->setText(text);
    constexpr Vec2 room{330, 200};
    const Vec2 edge = mTxtPanel->size() - mDescrib.node().size();
    mTxtPanel->setSize(room);
    mTxtPanel->setSize(Vec2{mDescrib->evenWidth() + 4, mDescrib->preferredHeight()} + edge);
    if (aimed_ != Area()) placeText();
    mTxtPanel->setScale({1, 0});
    scaleYTo(*mTxtPanel, 1, .3).delay(double(delatTime + .5f + extraDelay + (mUpdateclip ? 0 : .5f)));
}

void GuidView::keepClear(Node& part)
{
    clear_ = part;
    if (!mTarget.alive()) return;
    placeArrow();
    placeText();
}

void GuidView::setMaskColor(Color color) { mMaskPanel->setColor(color); }
void GuidView::setTextPanelPos(float x, float y) { mTxtPanel->setLocalPosition({x, y}); }
