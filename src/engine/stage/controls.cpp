#include "controls.h"

#include "engine/stage/text.h"

namespace engine {

REGISTER_COMPONENT(Button)
REGISTER_COMPONENT(Toggle)
REGISTER_COMPONENT(ToggleGroup)
REGISTER_COMPONENT(Slider)

// ---------------------------------------------------------------- what all share
void Control::fields(Fields& f)
{
    f("interactable", &Control::interactable_);
    f("sinks", &Control::sinks_);
    f("feel", &Control::feel_);
}

void Control::onCreate()
{
    auto* own = node().get<Widget>();
    if (!own) own = &node().add<Image>(); // nothing to be seen, but a rectangle to touch
    own->setCatches(true);
    own->setFeel(feel_);
    showState();
    if (!interactable_) dimText();
}

void Control::onDisable()
{
    down_ = over_ = false;
    sinking_.stop();
    depth_ = 0;
    showState();
}

void Control::setInteractable(bool interactable)
{
    if (interactable == interactable_) return;
    interactable_ = interactable;
    since_ = realTime();
    showState();
    dimText();
}

void Control::dimText() const
{
    if (auto* text = node().getBelow<Text>()) text->setAlpha(interactable_ ? 1 : .55f);
}

// Half a screen that answers to a tap is a ground, not a button, and keeps still.
bool Control::isGround() const { return node().size().x > 480 && node().size().y > 270; }

void Control::showState()
{
    using State = Image::State;
    if (isGround()) return;
    if (Image* image = face())
        image->setState(!interactable_ ? State::off : down_ && over_ ? State::pressed : over_ ? State::lit : State::normal);
    sink(interactable_ && down_ && over_ ? 1.f : 0.f);
}

// Down at once, back a little slower.
void Control::sink(float depth)
{
    if (!sinks_ || depth == depth_ || !running()) return;
    sinking_.stop();
    sinking_ = numberTo(*this, depth_, depth, depth > 0 ? .05 : .14, [this](float d) {
        depth_ = d;
        changed();
    });
    sinking_.inRealTime();
}

GroupLook Control::groupLook() const
{
    const float width = std::max(1.f, node().size().x);
    return {.scale = 1 - depth_ * std::min(.06f, 6 / width)}; // a wide one moves no further at its edge than a small one
}

void Control::onPress(const Finger&)
{
    down_ = true;
    showState();
    pressed();
}

void Control::onRelease(const Finger&)
{
    down_ = false;
    showState();
    released();
}

void Control::onClick(const Finger&)
{
    if (interactable_) use();
}

void Control::onOver(bool over)
{
    over_ = over;
    showState();
}

// ---------------------------------------------------------------- buttons
void Button::fields(Fields& f)
{
    Control::fields(f);
    f("sound", &Button::sound_);
    f("dear", &Button::dear_);
}

// What lay below another page comes up anew when that page leaves.
void Button::onAnimate()
{
    if (dear_ && Touches::covered(node())) since_ = realTime();
}

bool Button::isNews() const
{
    constexpr double glance = .5;
    return dear_ && realTime() < since_ + glance;
}

void Button::use()
{
    clicked.dropSilent();
    if (play && sound_ != "none" && !clicked.empty()) play(sound_);
    clicked();
}

// ---------------------------------------------------------------- toggles
void Toggle::fields(Fields& f)
{
    Control::fields(f);
    f("on", &Toggle::on_);
    f("onPicture", &Toggle::onPicture_);
    f("offPicture", &Toggle::offPicture_);
    f("onText", &Toggle::onText_);
    f("offText", &Toggle::offText_);
}

void Toggle::onCreate()
{
    Control::onCreate();
    show();
}

void Toggle::show()
{
    if (Node* mark = node().find("mark")) mark->setShown(on_);
    auto* image = node().get<Image>();
    if (const std::string& picture = on_ ? onPicture_ : offPicture_; image && !picture.empty()) image->setPicture(picture);
    if (const auto& color = on_ ? onText_ : offText_)
        if (auto* text = node().getBelow<Text>()) text->setColor(*color);
}

void Toggle::setOn(bool on) { change(on, true); }
void Toggle::setSilently(bool on) { change(on, false); }

void Toggle::change(bool on, bool tell)
{
    if (on == on_) return;
    on_ = on;
    show();
    if (const auto* group = node().getAbove<ToggleGroup>(); group && on)
        for (Toggle* other : group->toggles())
            if (other != this) other->change(false, tell);
    if (tell) switched(on);
}

void Toggle::use()
{
    const auto* group = node().getAbove<ToggleGroup>();
    if (!on_ || !group || group->allowsNone()) setOn(!on_);
}

void ToggleGroup::fields(Fields& f) { f("allowsNone", &ToggleGroup::allowsNone_); }
std::vector<Toggle*> ToggleGroup::toggles() const { return node().allBelow<Toggle>(); }

Toggle* ToggleGroup::on() const
{
    for (Toggle* t : toggles())
        if (t->on()) return t;
    return nullptr;
}

// ---------------------------------------------------------------- sliders
void Slider::fields(Fields& f)
{
    Control::fields(f);
    f("value", &Slider::value_);
    f("least", &Slider::least_);
    f("most", &Slider::most_);
    f("whole", &Slider::whole_);
}

void Slider::onCreate()
{
    Control::onCreate();
    setSilently(value_);
    show();
}

void Slider::setSilently(float value)
{
    value = std::clamp(whole_ ? std::round(value) : value, std::min(least_, most_), std::max(least_, most_));
    if (value == value_) return;
    value_ = value;
    show();
}

void Slider::setValue(float value)
{
    const float before = value_;
    setSilently(value);
    if (value_ != before) moved(value_);
}

Image* Slider::face() const
{
    const Node* knob = node().find("knob");
    return knob ? knob->get<Image>() : nullptr;
}

void Slider::show()
{
    const float share = most_ == least_ ? 0 : (value_ - least_) / (most_ - least_);
    if (Node* fill = node().find("fill")) {
        Node::Box box = fill->box();
        box.anchorMax.x = box.anchorMin.x + share * (1 - box.anchorMin.x);
        fill->setBox(box);
    }
    if (Node* knob = node().find("knob")) {
        Node::Box box = knob->box();
        box.anchorMin.x = box.anchorMax.x = share;
        knob->setBox(box);
    }
}

void Slider::onPress(const Finger& finger)
{
    Control::onPress(finger);
    follow(finger);
}

void Slider::onMove(const Finger& finger) { follow(finger); }

void Slider::follow(const Finger& finger)
{
    const Area area = node().area();
    if (!interactable() || area.w <= 0) return;
    setValue(least_ + std::clamp((toWidget(node(), finger.position).x - area.x) / area.w, 0.f, 1.f) * (most_ - least_));
}

}
