#pragma once
// Values that move over time. A tween ends with the object it moves. Where no easing is named it is OutQuad.
//
//     moveAnchoredTo(panel, {0, 0}, 0.3).ease(Ease::OutBack).delay(0.1).then([this] { ready(); });
//     co_await fadeTo(node(), 0, 0.5);
//
// A newer tween takes a property over when it starts to move, after its delay; the older one still completes.
#include "callback.h"
#include "node.h"

namespace engine {

enum class Ease { Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InBack, OutBack, InOutBack };
template<> struct EnumNames<Ease> {
    static constexpr std::pair<std::string_view, Ease> names[] = {
        {"Linear", Ease::Linear},   {"InSine", Ease::InSine},      {"OutSine", Ease::OutSine},     {"InOutSine", Ease::InOutSine},
        {"InQuad", Ease::InQuad},   {"OutQuad", Ease::OutQuad},    {"InOutQuad", Ease::InOutQuad}, {"InBack", Ease::InBack},
        {"OutBack", Ease::OutBack}, {"InOutBack", Ease::InOutBack}};
};
[[nodiscard]] float eased(Ease ease, float t);

class Drawable;

class Tween {
public:
    struct State;
    Tween() = default;
    explicit Tween(std::shared_ptr<State> state) : state_(std::move(state)) {}

    Tween& ease(Ease ease);
    Tween& delay(double seconds);   // from now; a negative one is 0
    Tween& inRealTime();            // whatever the speed of the game's time
    Tween& repeat(int times);       // there and back by turns; -1: for ever
    Tween& then(Callback<> action); // when it has ended; also added later, and at once if it has; not when it was stopped
    template<class T, class F> Tween& then(T& owner, F action) { return then(Callback<>(owner, std::move(action))); }

    void pause();
    void resume();
    void finish(); // to its end now, with the end actions; an endless one stops
    void stop();   // where it is, without them
    [[nodiscard]] bool running() const;

    Signal::Awaiter operator co_await() const; // until it has ended or was stopped

private:
    std::shared_ptr<State> state_;
};

// ---- places: in the world, in the parent, from the anchors; ...By is relative to where it is when it starts to move
Tween moveTo(Node& node, Vec3 to, double duration);
Tween moveXTo(Node& node, float to, double duration);
Tween moveYTo(Node& node, float to, double duration);
Tween moveBy(Node& node, Vec2 by, double duration);
Tween moveLocalTo(Node& node, Vec3 to, double duration);
Tween moveLocalXTo(Node& node, float to, double duration);
Tween moveLocalYTo(Node& node, float to, double duration);
Tween moveLocalBy(Node& node, Vec2 by, double duration);
Tween moveAnchoredTo(Node& node, Vec2 to, double duration);
Tween moveAnchoredXTo(Node& node, float to, double duration);
Tween moveAnchoredYTo(Node& node, float to, double duration);
Tween moveAnchoredBy(Node& node, Vec2 by, double duration);
// ---- shapes
Tween scaleTo(Node& node, Vec2 to, double duration);
Tween scaleTo(Node& node, float to, double duration);
Tween scaleXTo(Node& node, float to, double duration);
Tween scaleYTo(Node& node, float to, double duration);
Tween turnTo(Node& node, float degrees, double duration);
Tween sizeTo(Node& node, Vec2 to, double duration);
Tween shake(Node& node, Vec2 strength, double duration); // ends where it began
// ---- colours: of one drawable, or of the first one on an object
Tween colorTo(Drawable& drawable, Color to, double duration);
Tween fadeTo(Drawable& drawable, float alpha, double duration);
Tween fadeTo(Node& node, float alpha, double duration);
// ---- anything else, for as long as its owner lives
Tween numberTo(Component& owner, float from, float to, double duration, std::function<void(float)> set);
// Types a text out letter by letter, each where it stands in the whole text; tags stay whole and are closed as they should be.
Tween typeText(Component& owner, std::string text, double duration, std::function<void(const std::string&)> set);
[[nodiscard]] std::string firstLetters(std::string_view taggedText, std::size_t letters);

[[nodiscard]] bool isMoving(const Node& node);
[[nodiscard]] bool isScaling(const Node& node);
void stopTweens(const Node& node); // of the object and its components
void finishTweens(const Node& node);

}
