#pragma once
// How much of a frame may go to work that takes no time of its own, such as a computer player's turn that nobody watches: the window must
// not freeze meanwhile. `while (share.isFull()) co_await nextFrame();`
#include "world.h"

#include <chrono>
#include <utility>

namespace engine {

class FrameShare {
public:
    [[nodiscard]] bool isFull()
    {
        const auto now = std::chrono::steady_clock::now();
        if (std::exchange(frame_, realTime()) != realTime()) began_ = now;
        return now - began_ > share;
    }

private:
    static constexpr std::chrono::milliseconds share{10};
    double frame_ = -1;
    std::chrono::steady_clock::time_point began_;
};

}
