#include "board/screens/minimap_component.h"

#include "board/teach_manager.h"
#include "foundation/audio_manager.h"
#include "foundation/mian_camera.h"

REGISTER_COMPONENT(MinimapComponent)

void MinimapComponent::fields(Fields& f) { f("isshow", &MinimapComponent::isshow); }

void MinimapComponent::onStart()
{
    close_->clicked.add(*this, [this] { keyCloseAndOpen(); });
}

void MinimapComponent::init()
{
    mBoardLogic = findInScene<BoardLogic>();
    layer_ = findInScene<MinimapLayer>();
    layer_->fit(map_->node().size());
    map_->setPicture(MinimapLayer::picture);
}

// ---------------------------------------------------------------- a finger on it
void MinimapComponent::lead(const Finger& finger)
{
    const Vec2 point = toWidget(map_->node(), finger.position) - map_->node().area().centre();
    MianCamera::mInstance->CameraMove(Vec3(layer_->place(point)), .5f);
}

void MinimapComponent::onPress(const Finger& finger)
{
    if (!layer_.alive()) return;
    isSlideing = true;
    tookOrders_ = mBoardLogic->isTouchEnable();
    mBoardLogic->setTouchFuntion(false);
    lead(finger);
}

void MinimapComponent::onMove(const Finger& finger)
{
    if (isSlideing && layer_.alive()) lead(finger);
}

void MinimapComponent::onRelease(const Finger&)
{
    if (std::exchange(isSlideing, false) && mBoardLogic.alive()) mBoardLogic->setTouchFuntion(tookOrders_);
}

// ---------------------------------------------------------------- in and out
void MinimapComponent::keyCloseAndOpen()
{
    if (TeachManager::getCurrentStep() != teach_none || slide_.running()) return;
    const float way = node().size().x + 2;
    AudioManager::playAudio(isshow ? "slide_close" : "slide_open");
    slide_ = moveAnchoredBy(node(), {isshow ? way : -way, 0}, .5);
    isshow = !isshow;
    arrow_->setScale({isshow ? -1.f : 1.f, 1});
}
