#include "guid_view.h"

#include "engine/scene/tween.h"
#include "ui/bubble.h"

REGISTER_COMPONENT(GuidView)

void GuidView::onCreate()
{
    mTxtPanel->setLocalPosition({0, .125f}); // where no screen would put it
    textPlace_ = mTxtPanel->localPosition();
}

void GuidView::setTargetObject(Node& target, Node& canvas, bool flag)
{
    m_Canvas = canvas;
    mTarget = target;
    mMaskPanel->aimAt(target);
    mMaskPanel->disTouch = true;
    waiting_ = isMoving(target);
    if (waiting_ || flag) return mMaskPanel->setClip(*mClip, false);
    mMaskPanel->setClip(*mClip, true);
    place(30);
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
    aimed_ = screenArea(*mTarget);
    const Vec2 centre = aimed_.centre();
    stopTweens(*mClip);
    mClip->setPosition({centre.x, centre.y, mClip->position().z});
    mClip->setScale(fittingScale() * startScale);
    mUpdateclip = true;
    mMaskPanel->setUpdateClip();
    scaleTo(*mClip, fittingScale(), .5).delay(double(delatTime)).then(*this, [this] { clipScaleEnd(); });
    moveTo(*mArrow, {centre.x, centre.y, mArrow->position().z}, .5).delay(double(delatTime));
    placeText();
}

void GuidView::placeText()
{
    if (mTxtPanel->localPosition() != textPlace_) return;
    const Vec2 unfolded = mTxtPanel->scale();
    mTxtPanel->setScale(1);
    placeBeside(*mTxtPanel, *mTarget, 24);
    mTxtPanel->setScale(unfolded);
    textPlace_ = mTxtPanel->localPosition();
}

void GuidView::clipScaleEnd()
{
    mUpdateclip = false;
    mMaskPanel->disTouch = false;
    mClip->setScale(fittingScale());
}

// A caller should say when a target that moves has arrived, but the player isn't kept waiting for one that forgets. What moves later,
// with its list or with the window, takes the hole along.
void GuidView::onAnimate()
{
    mArrow->setShown(!mMaskPanel->lostTarget());
    if (!mTarget.alive()) return;
    if (waiting_ && !isMoving(*mTarget)) updateClip();
    const Area now = screenArea(*mTarget);
    if (waiting_ || aimed_ == Area() || now == aimed_) return;
    aimed_ = now;
    const Vec2 centre = now.centre();
    mClip->setPosition({centre.x, centre.y, mClip->position().z});
    if (!mUpdateclip) mClip->setScale(fittingScale());
    moveTo(*mArrow, {centre.x, centre.y, mArrow->position().z}, .15);
    placeText();
}

void GuidView::setDescrib(const std::string& text, float extraDelay)
{
    mDescrib->setText(text);
    mTxtPanel->setScale({1, 0});
    scaleYTo(*mTxtPanel, 1, .3).delay(double(delatTime + .5f + extraDelay + (mUpdateclip ? 0 : .5f)));
}

void GuidView::setMaskColor(Color color) { mMaskPanel->setColor(color); }
void GuidView::setTextPanelPos(float x, float y) { mTxtPanel->setLocalPosition({x, y}); }
