#include "custom_widgets.h"

#include "engine/scene/input.h"
#include "engine/scene/log.h"
#include "engine/stage/stage.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"

REGISTER_COMPONENT(CustomText)
REGISTER_COMPONENT(CustomImage)
REGISTER_COMPONENT(CustomButton)
REGISTER_COMPONENT(CustomScrollRect)
REGISTER_COMPONENT(ScrollLogic)
REGISTER_COMPONENT(fullScreen)
REGISTER_COMPONENT(Landscape)
REGISTER_COMPONENT(Pulse)

namespace {
const struct ClicksAreHeard {
    ClicksAreHeard()
    {
        Button::play = [](const std::string& sound) { AudioManager::playAudio(sound.empty() ? "Click_normal" : sound); };
    }
} clicksAreHeard;
}

// ---------------------------------------------------------------- texts and pictures
void CustomText::fields(Fields& f)
{
    Text::fields(f);
    f("key", &CustomText::m_msgTextKey);
}

void CustomText::onCreate()
{
    if (m_msgTextKey != "TextKey_Idx_none") flushTextKey(m_msgTextKey);
}

void CustomText::flushTextKey(const std::string& key)
{
    m_msgTextKey = key;
    if (!Msg::hasKey(key)) logWarning("{}->CustomText flushTextKey not found the textKey:{}", node().name(), key);
    setText(Msg::getMsgByKey(key));
}

void CustomImage::fields(Fields& f)
{
    Image::fields(f);
    f("translated", &CustomImage::m_isLocationSprite);
}

void CustomImage::onCreate()
{
    Image::onCreate();
    if (m_defaultImgpath.empty()) m_defaultImgpath = picture();
    const std::string from = Language::getLanguageCode(m_defaultanguage), to = Language::getLanguageCode();
    if (m_isLocationSprite && !m_defaultImgpath.empty() && from != to) {
        std::string path;
        for (const std::string& part : split(m_defaultImgpath, '/')) path += (path.empty() ? "" : "/") + (part == from ? to : part);
        setPicture(path);
    }
    setNativeSize();
}

// ---------------------------------------------------------------- fingers
void CustomButton::onPress(const Finger& finger)
{
    Button::onPress(finger);
    onPointDown();
}

void CustomButton::onRelease(const Finger& finger)
{
    Button::onRelease(finger);
    onPointUp();
}

void CustomScrollRect::onDragBegin(const Finger& finger)
{
    OnStartDragHandler(finger.position);
    ScrollView::onDragBegin(finger);
}

void CustomScrollRect::onDragEnd(const Finger& finger)
{
    OnEndDragHandler(finger.position);
    ScrollView::onDragEnd(finger);
}

// ---------------------------------------------------------------- the whole screen
void fullScreen::onCreate()
{
    Stage* stage = Stage::current();
    const auto sizes = stage ? stage->resolutions() : std::vector<Stage::Resolution>();
    if (sizes.empty()) return;
    stage->setRenderSize(sizes.back().width, sizes.back().height);
    stage->setFullScreen(true);
}

void fullScreen::onFrame()
{
    if (Input::backHeld && Stage::current() && Stage::current()->fullScreen()) Stage::current()->setFullScreen(false);
}

// ---------------------------------------------------------------- landscapes
void Landscape::onFrame()
{
    constexpr Vec2 painted{1290, 730}; // less what may sway out of sight
    const Vec2 screen = Screen::reference();
    const float scale = std::max({1.f, screen.x / painted.x, screen.y / painted.y});
    if (node().scale().x != scale) node().setScale(scale);
}

// ---------------------------------------------------------------- to and fro
void Pulse::fields(Fields& f)
{
    f("move", &Pulse::move_);
    f("scale", &Pulse::scale_);
    f("fade", &Pulse::fade_);
    f("time", &Pulse::time_);
    f("ways", &Pulse::ways_);
}

void Pulse::onEnable()
{
    from_ = node().localPosition().xy();
    if (move_ != Vec2()) tweens_.push_back(moveLocalTo(node(), from_ + move_, time_));
    if (scale_ != 1) tweens_.push_back(scaleTo(node(), scale_, time_));
    if (fade_ != 1) tweens_.push_back(fadeTo(node(), fade_, time_));
    for (Tween& t : tweens_) t.ease(Ease::InOutSine).repeat(ways_);
}

void Pulse::onDisable()
{
    for (Tween& t : tweens_) t.stop();
    if (move_ != Vec2() && !tweens_.empty()) node().setLocalPosition(from_);
    tweens_.clear();
}
