#pragma once
// All tweens under way. Only the world moves them.
#include "tween.h"

#include <array>
#include <vector>

namespace engine {

// What a tween changes; a newer one of the same object takes over the parts that both change.
enum TweenPart : unsigned {
    MoveX = 1,
    MoveY = 2,
    MoveZ = 4,
    ScaleX = 8,
    ScaleY = 16,
    Turning = 32,
    Sizing = 64,
    Tinting = 128,
    Fading = 256,
    OwnValue = 0
};

using Values = std::array<float, 4>;

struct Tween::State {
    Handle<Entity> target;
    unsigned properties = 0, lost = 0; // lost: taken over by newer ones
    std::function<Values()> get;
    std::function<void(const Values&, unsigned properties, float t)> set;
    Values from{}, to{};
    bool relative = false, real = false, started = false, ended = false, completed = false, paused = false;
    double begin = 0, length = 0, pausedAt = 0;
    int times = 1;
    Ease ease = Ease::OutQuad;
    std::vector<Callback<>> actions;
    Signal signal;
};

class Tweens {
public:
    static Tweens& all();
    Tween add(std::shared_ptr<Tween::State> tween, double length);
    void advance(double game, double real);
    void start(Tween::State& tween);
    void end(Tween::State& tween, bool withActions);
    void clear() { tweens_.clear(); }
    [[nodiscard]] const std::vector<std::shared_ptr<Tween::State>>& list() const { return tweens_; }

private:
    void move(Tween::State& tween, double now);
    std::vector<std::shared_ptr<Tween::State>> tweens_;
};

}
