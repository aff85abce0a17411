#pragma once
// Tells a tap from a drag: one finger, lifted where it came down. The battle's board has its tiles as places, the map its cities.
#include "input.h"

#include <utility>

namespace engine {

// A place is whatever is false where there is none: a handle, a number from 1 on.
template<class Place> class Tap {
public:
    // For every step of the only finger. `under()` finds the place below it; it is asked where the finger comes and where it goes.
    // Returns what was tapped.
    template<class Under> [[nodiscard]] Place feel(const Touch& touch, Under&& under)
    {
        constexpr float slack = 15; // units of the screen that a tap may move
        if (touch.phase == TouchPhase::began) place_ = touch.late ? Place{} : under(), from_ = touch.position;
        if ((touch.position - from_).length() >= slack * Screen::pixelsPerUnit()) forget();
        if (touch.phase != TouchPhase::ended || !place_ || place_ != under()) return {};
        return std::exchange(place_, {});
    }
    void forget() { place_ = {}; } // there is a second finger: they zoom

private:
    Place place_{};
    Vec2 from_;
};

}
