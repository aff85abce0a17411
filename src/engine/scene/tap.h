#pragma once
// Tells a tap from a drag: one finger, lifted where it came down. The battle's board has its tiles as places, the map its cities.
#include "camera.h"
#include "input.h"

#include <utility>

namespace engine {

// Whether a finger has gone so far that it no longer taps.
[[nodiscard]] inline bool isPull(Vec2 way)
{
    constexpr float slack = 15; // units of the screen
    return way.length() >= slack * Screen::pixelsPerUnit();
}

// Whether something slides so fast that nobody can aim there: a finger that comes down only stops it.
[[nodiscard]] inline bool isTooFast(float unitsPerSecond) { return unitsPerSecond > 250; }

// A place is whatever is false where there is none: a handle, a number from 1 on.
template<class Place> class Tap {
public:
    // For every step of the only finger. `under()` finds the place below it; it is asked where the finger comes and where it goes.
    // Returns what was tapped: what the finger saw as it came down, though the camera may have gone on below it.
    template<class Under> [[nodiscard]] Place feel(const Touch& touch, Under&& under)
    {
        const Vec2 eye = Camera::main() ? Camera::main()->toWorld({}) : Vec2(); // the view's corner: it may zoom, too
        if (touch.phase == TouchPhase::began) place_ = touch.late ? Place{} : under(), from_ = touch.position, eye_ = eye;
        if (isPull(touch.position - from_)) forget();
        if (touch.phase != TouchPhase::ended || !place_ || (eye == eye_ && place_ != under())) return {};
        return std::exchange(place_, {});
    }
    void forget() { place_ = {}; } // it does something else: zooms with a second one, or points at a window

private:
    Place place_{};
    Vec2 from_, eye_;
};

}
