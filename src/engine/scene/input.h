#pragma once
// Touches and keys of this frame. The stage writes them before the frame, everyone else reads. The mouse is finger 0
// and its wheel a pinch of fingers 0 and 1 around it.
#include "values.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

enum class TouchPhase { began, moved, stayed, ended };

struct Touch {
    int finger = 0;
    TouchPhase phase = TouchPhase::began;
    Vec2 position;      // screen pixels from the lower left corner
    Vec2 change;        // since the last frame
    bool wheel = false; // one of the two that stand for the mouse's wheel; widgets don't feel them
    bool late = false;  // as it came down, what the finger had seen there was gone: it may draw, but taps nothing
};

struct Input {
    static std::vector<Touch> touches;
    static bool backPressed, backHeld;                 // Escape, the phone's back key
    static std::function<bool(int finger)> overWidget; // these three are set by the stage
    static std::function<void(const std::string&)> setClipboard;
    static std::function<std::string()> clipboard;
    static std::function<bool()> asksBeforeEnd; // set by the game: whether who closes the window would lose something, and is asked
    [[nodiscard]] static bool isOverWidget(int finger) { return overWidget && overWidget(finger); }
};

// The window. The reference is the screen in units: 960 x 540, wider on wider windows and taller on narrower ones.
struct Screen {
    static int width, height; // pixels
    static void resize(int width, int height);
    [[nodiscard]] static Vec2 reference();
    [[nodiscard]] static float pixelsPerUnit();
    // Between screen pixels and the space of all canvases, whose origin is the middle of the screen.
    [[nodiscard]] static Vec2 toCanvas(Vec2 pixels);
    [[nodiscard]] static Vec2 toPixels(Vec2 canvas);
};

}
