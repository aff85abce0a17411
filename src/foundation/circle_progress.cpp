#include "foundation/circle_progress.h"

REGISTER_COMPONENT(CircleProgress)

void CircleProgress::fields(Fields& f)
{
    f("from", &CircleProgress::mFromAngle);
    f("to", &CircleProgress::mToAngle);
    f("progress", &CircleProgress::mProgress);
    f("sprite", &CircleProgress::mSpriteRender);
}

void CircleProgress::updatePecent(float progress)
{
    mProgress = progress;
    if (!running()) return;
    if (!mSpriteRender) mSpriteRender = node().the<Sprite>();
    mSpriteRender->setSector(mFromAngle, mFromAngle + (mToAngle - mFromAngle) * progress);
}

void CircleProgress::setColor(Color c)
{
    if (!mSpriteRender) mSpriteRender = node().the<Sprite>();
    mSpriteRender->setColor(c);
}
