#pragma once
// What is pressed and moved with a finger: buttons, toggles and their groups, sliders.
#include "engine/scene/tween.h"
#include "engine/scene/world.h"
#include "engine/stage/image.h"
#include "engine/stage/touches.h"

namespace engine {

// Answers a finger at once: it sinks a little under it, and is lit under the mouse. Off, it still takes the finger but does
// nothing. Its own picture catches touches; a press on what lies below its object is its own.
class Control : public Component, public Pressable, public Grouping {
public:
    static void fields(Fields& f);
    void onCreate() override;
    void onEnable() override { since_ = realTime(); }
    void onDisable() override;
    void onPress(const Finger& finger) override;
    void onRelease(const Finger& finger) override;
    void onClick(const Finger& finger) override;
    void onOver(bool over) override;
    [[nodiscard]] GroupLook groupLook() const override;

    [[nodiscard]] bool interactable() const { return interactable_; } // apart from enabled()
    void setInteractable(bool interactable);
    Event<> pressed, released; // also while it can't be used

protected:
    virtual void use() {}                                                     // clicked while it can be used
    [[nodiscard]] virtual Image* face() const { return node().get<Image>(); } // the picture that shows its state
    double since_ = 0;                                                        // it has been there, and could be used
    bool sinks_ = true;
    Vec2 feel_; // a finger is wider than a small button: units beyond its sides, and above and below it, that answer as well

private:
    void showState();
    void dimText() const; // the first one below it, while it can't be used
    [[nodiscard]] bool isGround() const;
    void sink(float depth);
    bool interactable_ = true, down_ = false, over_ = false;
    float depth_ = 0;
    Tween sinking_;
};

// One that somebody listens to makes a sound: the usual one, or the one that its layout names; "none" is silence.
class Button : public Control {
public:
    static void fields(Fields& f);
    void onAnimate() override;
    Event<> clicked;
    void click() { use(); }
    [[nodiscard]] bool isNews() const override;
    [[nodiscard]] const std::string& sound() const { return sound_; }
    void setSound(std::string sound) { sound_ = std::move(sound); }
    void setDear() { dear_ = true; }                                  // much is gone for good with a tap on it
    static inline std::function<void(const std::string& sound)> play; // "": the usual one

protected:
    void use() override;

private:
    std::string sound_;
    bool dear_ = false;
};

// On or off. Shows its child "mark" while it is on, and exchanges its own picture and the colour of its text where it has two.
class Toggle : public Control {
public:
    static void fields(Fields& f);
    void onCreate() override;
    [[nodiscard]] bool on() const { return on_; }
    void setOn(bool on); // tells the listeners when it changes, whoever does it
    void setSilently(bool on);
    Event<bool> switched;

protected:
    void use() override;

private:
    void show();
    void change(bool on, bool tell);
    bool on_ = false;
    std::string onPicture_, offPicture_;
    std::optional<Color> onText_, offText_; // of the first text below it
};

// Of the toggles below its object one is on: another one turned on turns it off.
class ToggleGroup : public Component {
public:
    static void fields(Fields& f);
    [[nodiscard]] Toggle* on() const;
    [[nodiscard]] std::vector<Toggle*> toggles() const;
    [[nodiscard]] bool allowsNone() const { return allowsNone_; }

private:
    bool allowsNone_ = false;
};

// A value that is set by sliding. Its child "fill" reaches to the value, its child "knob" stands on it.
class Slider : public Control, public Draggable {
public:
    Slider() { sinks_ = false; }
    static void fields(Fields& f);
    void onCreate() override;
    void onPress(const Finger& finger) override;
    void onMove(const Finger& finger) override;
    [[nodiscard]] bool drags(Vec2 way) const override { return std::abs(way.x) >= std::abs(way.y); }

    [[nodiscard]] float value() const { return value_; }
    void setValue(float value); // tells the listeners when it changes
    void setSilently(float value);
    Event<float> moved;

protected:
    [[nodiscard]] Image* face() const override;

private:
    void follow(const Finger& finger);
    void show();
    float value_ = 0, least_ = 0, most_ = 1;
    bool whole_ = false;
};

}
