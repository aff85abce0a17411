#include "board/screens/minimap_component.h"

#include "board/teach_manager.h"
#include "foundation/audio_manager.h"
#include "foundation/main_camera.h"

REGISTER_COMPONENT(MinimapComponent)

void MinimapComponent::fields(Fields& f) { f("isshow", &MinimapComponent::isshow); }

void MinimapComponent::onStart()
{
    home_ = node().anchoredPosition().x;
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
    if (!layer_.alive() || TeachManager::isTeaching()) return; // what is taught stays in view
    isSlideing = true;
    tookOrders_ = mBoardLogic->screen().isTouchEnable();
    mBoardLogic->screen().setTouchFuntion(false);
    lead(finger);
}

void MinimapComponent::onMove(const Finger& finger)
{
    if (isSlideing && layer_.alive()) lead(finger);
}

void MinimapComponent::onRelease(const Finger&)
{
    if (std::exchange(isSlideing, false) && tookOrders_ && mBoardLogic.alive()) mBoardLogic->mOrders.updateTouch();
}

// ---------------------------------------------------------------- in and out
void MinimapComponent::keyCloseAndOpen()
{
    if (TeachManager::getCurrentStep() != teach_none || slide_.running()) return;
    AudioManager::playAudio(isshow ? "slide_close" : "slide_open");
    steppedAside_ = false;
    slide(!isshow);
}

void MinimapComponent::stepAside(bool away)
{
    if (away ? !isshow : !steppedAside_) return;
    steppedAside_ = away;
    slide(!away);
}

void MinimapComponent::slide(bool in)
{
    slide_ = moveAnchoredXTo(node(), in ? home_ : home_ + node().size().x + 2, .5);
    isshow = in;
    arrow_->setScale({in ? -1.f : 1.f, 1});
}
