#pragma once
// Widgets that layouts use in place of the engine's plain ones.
#include "engine/stage/controls.h"
#include "engine/stage/image.h"
#include "engine/stage/scroll_view.h"
#include "engine/stage/text.h"
#include "foundation/platform.h"
#include "foundation/types.h"

// What a view raises when it closes.
using CloseEvent = Event<>;

// A text of the current language by its key.
class CustomText : public Text {
public:
    static void fields(Fields& f);
    void onCreate() override;
    void flushTextKey(const std::string& key); // a key without a text is shown itself, and logged
    std::string m_msgTextKey = "TextKey_Idx_none";
};

// A picture with words in it. Its path holds the code of a language ("UI/en/shop/…") and follows the player's.
class CustomImage : public Image {
public:
    static void fields(Fields& f);
    void onCreate() override;
    SystemLanguage m_defaultanguage = SystemLanguage::English; // of the picture in the layout
    std::string m_defaultImgpath;
    bool m_isLocationSprite = false;
};

class CustomButton : public Button {
public:
    using ButtonPointDownEvent = Event<>;
    using ButtonPointUpEvent = Event<>;
    void onPress(const Finger& finger) override;
    void onRelease(const Finger& finger) override;
    ButtonPointDownEvent onPointDown;
    ButtonPointUpEvent onPointUp;
};

// A list that tells where a finger begins and ends to pull it, in screen pixels.
class CustomScrollRect : public ScrollView {
public:
    void onDragBegin(const Finger& finger) override;
    void onDragEnd(const Finger& finger) override;
    Event<Vec2> OnStartDragHandler, OnEndDragHandler;
};

// Knows whether the list on its object is being pulled.
class ScrollLogic : public Component, public Draggable {
public:
    void onDragBegin(const Finger&) override { isTouching = true; }
    void onDragEnd(const Finger&) override { isTouching = false; }
    bool isTouching = false;
};

// Fills the screen, drawn at the last of its resolutions, until the back key is held.
class fullScreen : public Component {
public:
    void onCreate() override;
    void onFrame() override;
};

// A painted landscape of 1320 by 760 units: it fills windows of any shape.
class Landscape : public Component {
public:
    void onFrame() override;
};

// Goes to and fro: a hint that blinks, an arrow that beckons.
class Pulse : public Component {
public:
    static void fields(Fields& f);
    void onEnable() override;
    void onDisable() override;

private:
    Vec2 move_;                  // units to the far end
    float scale_ = 1, fade_ = 1; // there
    double time_ = 1;            // seconds for one way
    int ways_ = -1;              // -1: for ever
    std::vector<Tween> tweens_;
    Vec2 from_;
};
