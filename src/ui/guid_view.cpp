#include "guid_view.h"

#include "engine/scene/tween.h"
#include "ui/bubble.h"

REGISTER_COMPONENT(GuidView)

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

// A caller that moves its target should say when it has arrived; the player isn't kept waiting for one that forgets.
void GuidView::onFrame()
{
    if (waiting_ && mTarget.alive() && !isMoving(*mTarget)) updateClip();
}

void GuidView::place(float startScale)
{
    const Area target = screenArea(*mTarget);
    const Vec2 centre = target.centre(), full = mClip->size();
    const Vec2 fits{full.x > 0 ? target.w / full.x : 1, full.y > 0 ? target.h / full.y : 1};
    stopTweens(*mClip);
    mClip->setPosition({centre.x, centre.y, mClip->position().z});
    mClip->setScale(fits * startScale);
    mUpdateclip = true;
    mMaskPanel->setUpdateClip();
    scaleTo(*mClip, fits, .5).delay(double(delatTime)).then(*this, [this] { clipScaleEnd(); });
    moveTo(*mArrow, {centre.x, centre.y, mArrow->position().z}, .5).delay(double(delatTime));
    placeBeside(*mTxtPanel, *mTarget, 24);
}

void GuidView::clipScaleEnd()
{
    mUpdateclip = false;
    mMaskPanel->disTouch = false;
}

void GuidView::setDescrib(const std::string& text, float extraDelay)
{
    mDescrib->setText(text);
    mTxtPanel->setScale({1, 0});
    scaleYTo(*mTxtPanel, 1, .3).delay(double(delatTime + .5f + extraDelay + (mUpdateclip ? 0 : .5f)));
}

void GuidView::setMaskColor(Color color) { mMaskPanel->setColor(color); }
void GuidView::setTextPanelPos(float x, float y) { mTxtPanel->setLocalPosition({x, y}); }
