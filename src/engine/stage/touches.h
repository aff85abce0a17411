#pragma once
// Fingers on their way to the widgets. The mouse is finger 0.
#include "engine/scene/input.h"
#include "engine/stage/widget.h"

#include <optional>

namespace engine {

struct Finger {
    int number = 0;
    Vec2 position, change; // screen pixels
    Vec2 began;            // where it came down
    Handle<Node> on;       // the widget that it came down on
};

// What answers to fingers derives from these beside Component. A finger on a widget asks its object first, then those above
// it: the nearest one with such a component takes the press, the drag or the wheel. Where it has several, all are told.
class Pressable {
public:
    virtual ~Pressable() = default;
    virtual void onPress(const Finger&) {}
    virtual void onMove(const Finger&) {}    // however little, while it is pressed
    virtual void onRelease(const Finger&) {} // follows every press: wherever the finger ends, or when something else is dragged
    virtual void onClick(const Finger&) {}   // behind it, when the finger was let go on the same object
    virtual void onOver(bool) {}             // the mouse, or the finger that presses it, came over it or left
    // It matters, and has come up so shortly ago that a finger there means what lay there before: it takes no press.
    [[nodiscard]] virtual bool isNews() const { return false; }
};
class Draggable {
public:
    virtual ~Draggable() = default;
    virtual bool onTouch(const Finger&) { return false; }                 // came down and may drag it; true: and presses nothing
    [[nodiscard]] virtual bool drags(Vec2 /*way*/) const { return true; } // or leaves this way to those above it
    virtual void onDragBegin(const Finger&) {}
    virtual void onDrag(const Finger&) {}
    virtual void onDragEnd(const Finger&) {}
    virtual bool onWheel(float /*notches up*/) { return false; } // true: it was for this one
};

// For the stage, once a frame before the world's.
class Touches {
public:
    static void send();                                 // tells the widgets of Input::touches
    static void hover(std::optional<Vec2> pixels);      // the mouse while no button is down; none when it is elsewhere
    static void forget();                               // fingers and mouse of another stage
    static bool wheel(Vec2 pixels, float notches);      // false: no list took it, so it is a pinch
    static bool overWidget(int finger);                 // for Input::overWidget: as it was before the widgets were told
    [[nodiscard]] static Widget* widgetAt(Vec2 pixels); // the front one that catches touches there
    [[nodiscard]] static bool late(Vec2 pixels);        // a tap there now would be meant for something that has gone
    // A tap there would be answered by this object, by what it belongs to, as a text does to its button, or by something on it.
    [[nodiscard]] static bool reach(const Node& node, Vec2 pixels);
    // Something hides this object's middle and takes the taps there. Where a list cuts it off nothing does.
    [[nodiscard]] static bool covered(const Node& node);
};

}
