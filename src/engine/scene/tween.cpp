#include "drawable.h"
#include "random.h"
#include "tweens.h"
#include "world.h"

#include <numbers>

namespace engine {

float eased(Ease ease, float t)
{
    constexpr float pi = std::numbers::pi_v<float>, back = 1.70158f;
    switch (ease) {
    case Ease::Linear: return t;
    case Ease::InSine: return 1 - std::cos(t * pi / 2);
    case Ease::OutSine: return std::sin(t * pi / 2);
    case Ease::InOutSine: return (1 - std::cos(t * pi)) / 2;
    case Ease::InQuad: return t * t;
    case Ease::OutQuad: return t * (2 - t);
    case Ease::InOutQuad: return t < .5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
    case Ease::InBack: return t * t * ((back + 1) * t - back);
    case Ease::OutBack: return 1 - eased(Ease::InBack, 1 - t);
    case Ease::InOutBack: {
        constexpr float far = back * 1.525f;
        const float u = t < .5f ? 2 * t : 2 - 2 * t, v = u * u * ((far + 1) * u - far) / 2;
        return t < .5f ? v : 1 - v;
    }
    }
    return t;
}

Tweens& Tweens::all()
{
    static Tweens& tweens = *new Tweens;
    return tweens;
}

Tween Tweens::add(std::shared_ptr<Tween::State> tween, double length)
{
    tween->begin = gameTime();
    tween->length = std::max(0.0, length);
    tweens_.push_back(tween);
    return Tween(std::move(tween));
}

void Tweens::start(Tween::State& tween)
{
    tween.started = true;
    if (tween.get) tween.from = tween.get();
    if (tween.relative)
        for (std::size_t i = 0; i < tween.to.size(); ++i) tween.to[i] += tween.from[i];
    for (const auto& other : tweens_)
        if (other.get() != &tween && other->started && other->target == tween.target) other->lost |= tween.properties;
}

void Tweens::move(Tween::State& tween, double now)
{
    constexpr double inexact = 1e-9; // so little may be missing to the end of a turn
    const double passed = tween.length > 0 ? (now - tween.begin) / tween.length + inexact : 1e9;
    const bool over = tween.times >= 0 && passed >= tween.times;
    const double turn = over ? tween.times : passed;
    double t = over ? 1 : turn - std::floor(turn);
    if (t < 2 * inexact) t = 0; // what unfolds begins with nothing, not with a sliver
    if (int(over ? turn - 1 : std::floor(turn)) % 2 == 1) t = 1 - t;
    const float e = eased(tween.ease, float(t));
    Values values;
    for (std::size_t i = 0; i < values.size(); ++i) values[i] = t == 1 ? tween.to[i] : mix(tween.from[i], tween.to[i], e);
    const unsigned own = tween.properties & ~tween.lost;
    if (own || !tween.properties) tween.set(values, own, e);
    if (over) end(tween, true);
}

void Tweens::end(Tween::State& tween, bool withActions)
{
    if (tween.ended) return;
    tween.ended = true;
    tween.completed = withActions;
    tween.signal.tell();
    const auto actions = std::exchange(tween.actions, {});
    if (withActions)
        for (const auto& action : actions) action();
}

void Tweens::advance(double game, double real)
{
    const auto now = tweens_; // actions may start others
    for (const auto& tween : now) {
        if (tween->ended || tween->paused) continue;
        if (!tween->target.alive()) {
            end(*tween, false);
            continue;
        }
        const double time = tween->real ? real : game;
        if (time < tween->begin) continue;
        if (!tween->started) start(*tween);
        move(*tween, time);
    }
    std::erase_if(tweens_, [](const auto& t) { return t->ended; });
}

// ---------------------------------------------------------------- the handle
Tween& Tween::ease(Ease ease)
{
    if (state_) state_->ease = ease;
    return *this;
}

Tween& Tween::delay(double seconds)
{
    if (state_) state_->begin = (state_->real ? realTime() : gameTime()) + std::max(0.0, seconds);
    return *this;
}

Tween& Tween::inRealTime()
{
    if (state_ && !state_->real) {
        state_->begin += realTime() - gameTime();
        state_->real = true;
    }
    return *this;
}

Tween& Tween::repeat(int times)
{
    if (state_) state_->times = times;
    return *this;
}

Tween& Tween::then(Callback<> action)
{
    if (running())
        state_->actions.push_back(std::move(action));
    else if (!state_ || state_->completed)
        action();
    return *this;
}

void Tween::pause()
{
    if (!running() || state_->paused) return;
    state_->paused = true;
    state_->pausedAt = state_->real ? realTime() : gameTime();
}

void Tween::resume()
{
    if (!running() || !state_->paused) return;
    state_->paused = false;
    state_->begin += (state_->real ? realTime() : gameTime()) - state_->pausedAt;
}

void Tween::finish()
{
    if (!running()) return;
    const auto kept = state_;
    if (kept->times < 0 || !kept->target.alive()) return stop();
    if (!kept->started) Tweens::all().start(*kept);
    const unsigned own = kept->properties & ~kept->lost;
    const bool back = kept->times % 2 == 0;
    if (own || !kept->properties) kept->set(back ? kept->from : kept->to, own, back ? 0.f : 1.f);
    Tweens::all().end(*kept, true);
}

void Tween::stop()
{
    if (running()) Tweens::all().end(*std::shared_ptr(state_), false);
}
bool Tween::running() const { return state_ && !state_->ended; }

Signal::Awaiter Tween::operator co_await() const
{
    Signal told;
    if (!running()) told.tell();
    return (running() ? state_->signal : told).operator co_await();
}

// ---------------------------------------------------------------- what they move
namespace {
Tween begin(const Entity& target, unsigned properties, const Values& to, double length, std::function<Values()> get,
            std::function<void(const Values&, unsigned, float)> set, bool relative = false)
{
    auto state = std::make_shared<Tween::State>();
    state->target = target;
    state->properties = properties;
    state->to = to;
    state->get = std::move(get);
    state->set = std::move(set);
    state->relative = relative;
    return Tweens::all().add(std::move(state), length);
}

// The new value for those axes that the tween still owns, the present one for the others.
Vec3 chosen(const Values& v, unsigned own, Vec3 now)
{
    return {own & MoveX ? v[0] : now.x, own & MoveY ? v[1] : now.y, own & MoveZ ? v[2] : now.z};
}

Tween move(Node& node, Vec3 (Node::*get)() const, void (Node::*set)(Vec3), unsigned axes, const Values& to, double length, bool relative)
{
    return begin(
        node, axes, to, length,
        [&node, get] {
            const Vec3 p = (node.*get)();
            return Values{p.x, p.y, p.z};
        },
        [&node, get, set](const Values& v, unsigned own, float) { (node.*set)(chosen(v, own, (node.*get)())); }, relative);
}

Tween moveInWorld(Node& node, unsigned axes, const Values& to, double length, bool relative = false)
{
    return move(node, &Node::position, &Node::setPosition, axes, to, length, relative);
}

Tween moveLocal(Node& node, unsigned axes, const Values& to, double length, bool relative = false)
{
    return move(node, &Node::localPosition, &Node::setLocalPosition, axes, to, length, relative);
}

Tween moveAnchored(Node& node, unsigned axes, const Values& to, double length, bool relative = false)
{
    return begin(
        node, axes, to, length,
        [&node] {
            const Vec2 p = node.anchoredPosition();
            return Values{p.x, p.y};
        },
        [&node](const Values& v, unsigned own, float) { node.setAnchoredPosition(chosen(v, own, node.anchoredPosition()).xy()); },
        relative);
}

unsigned axesOf(Vec2 by) { return (by.x != 0 ? MoveX : 0u) | (by.y != 0 ? MoveY : 0u); }

Tween scale(Node& node, unsigned axes, Vec2 to, double length)
{
    return begin(
        node, axes, {to.x, to.y}, length,
        [&node] {
            return Values{node.scale().x, node.scale().y};
        },
        [&node](const Values& v, unsigned own, float) {
            node.setScale({own & ScaleX ? v[0] : node.scale().x, own & ScaleY ? v[1] : node.scale().y});
        });
}

Tween tint(Drawable& drawable, unsigned parts, Color to, double length)
{
    return begin(
        drawable, parts, {to.r, to.g, to.b, to.a}, length,
        [&drawable] {
            const Color c = drawable.color();
            return Values{c.r, c.g, c.b, c.a};
        },
        [&drawable](const Values& v, unsigned own, float) {
            const Color c = drawable.color();
            const Color tinted = own & Tinting ? Color{v[0], v[1], v[2], c.a} : c;
            drawable.setColor(tinted.withAlpha(own & Fading ? v[3] : c.a));
        });
}
}

Tween moveTo(Node& node, Vec3 to, double duration) { return moveInWorld(node, MoveX | MoveY | MoveZ, {to.x, to.y, to.z}, duration); }
Tween moveXTo(Node& node, float to, double duration) { return moveInWorld(node, MoveX, {to}, duration); }
Tween moveYTo(Node& node, float to, double duration) { return moveInWorld(node, MoveY, {0, to}, duration); }
Tween moveBy(Node& node, Vec2 by, double duration) { return moveInWorld(node, axesOf(by), {by.x, by.y}, duration, true); }
Tween moveLocalTo(Node& node, Vec3 to, double duration) { return moveLocal(node, MoveX | MoveY | MoveZ, {to.x, to.y, to.z}, duration); }
Tween moveLocalXTo(Node& node, float to, double duration) { return moveLocal(node, MoveX, {to}, duration); }
Tween moveLocalYTo(Node& node, float to, double duration) { return moveLocal(node, MoveY, {0, to}, duration); }
Tween moveLocalBy(Node& node, Vec2 by, double duration) { return moveLocal(node, axesOf(by), {by.x, by.y}, duration, true); }
Tween moveAnchoredTo(Node& node, Vec2 to, double duration) { return moveAnchored(node, MoveX | MoveY, {to.x, to.y}, duration); }
Tween moveAnchoredXTo(Node& node, float to, double duration) { return moveAnchored(node, MoveX, {to}, duration); }
Tween moveAnchoredYTo(Node& node, float to, double duration) { return moveAnchored(node, MoveY, {0, to}, duration); }
Tween moveAnchoredBy(Node& node, Vec2 by, double duration) { return moveAnchored(node, axesOf(by), {by.x, by.y}, duration, true); }
Tween scaleTo(Node& node, Vec2 to, double duration) { return scale(node, ScaleX | ScaleY, to, duration); }
Tween scaleTo(Node& node, float to, double duration) { return scaleTo(node, Vec2{to, to}, duration); }
Tween scaleXTo(Node& node, float to, double duration) { return scale(node, ScaleX, {to, 0}, duration); }
Tween scaleYTo(Node& node, float to, double duration) { return scale(node, ScaleY, {0, to}, duration); }

Tween turnTo(Node& node, float degrees, double duration)
{
    return begin(
        node, Turning, {degrees}, duration, [&node] { return Values{node.turn()}; },
        [&node](const Values& v, unsigned, float) { node.setTurn(v[0]); });
}

Tween sizeTo(Node& node, Vec2 to, double duration)
{
    return begin(
        node, Sizing, {to.x, to.y}, duration,
        [&node] {
            return Values{node.size().x, node.size().y};
        },
        [&node](const Values& v, unsigned, float) {
            node.setSize({v[0], v[1]});
        });
}

Tween shake(Node& node, Vec2 strength, double duration)
{
    constexpr float perSecond = 30;
    struct Shaking {
        Vec2 offset;
        int step = -1;
    };
    const auto now = std::make_shared<Shaking>();
    const float steps = float(duration) * perSecond;
    return begin(node, OwnValue, {1}, duration, {},
                 [=, &node](const Values&, unsigned, float t) {
                     const int step = int(t * steps);
                     if (step == now->step && t < 1) return;
                     const float left = 1 - t;
                     const Vec2 next =
                         t < 1 ? Vec2{Random::looks().range(-strength.x, strength.x), Random::looks().range(-strength.y, strength.y)} * left
                               : Vec2();
                     node.setLocalPosition(node.localPosition() + Vec3(next - now->offset));
                     *now = {next, step};
                 })
        .ease(Ease::Linear);
}

Tween colorTo(Drawable& drawable, Color to, double duration) { return tint(drawable, Tinting | Fading, to, duration); }
Tween fadeTo(Drawable& drawable, float alpha, double duration) { return tint(drawable, Fading, Color{0, 0, 0, alpha}, duration); }
Tween fadeTo(Node& node, float alpha, double duration)
{
    auto* drawable = node.get<Drawable>();
    return drawable ? fadeTo(*drawable, alpha, duration) : Tween();
}

Tween numberTo(Component& owner, float from, float to, double duration, std::function<void(float)> set)
{
    auto tween = begin(
        owner, OwnValue, {to}, duration, [from] { return Values{from}; },
        [set = std::move(set)](const Values& v, unsigned, float) { set(v[0]); });
    return tween;
}

namespace {
// How long the colour tag is that begins here: 0 for none. One that never ends is text.
std::size_t tagLength(std::string_view rest)
{
    if (!rest.starts_with("<color=") && !rest.starts_with("</color>")) return 0;
    return rest.find('>') + 1;
}

std::size_t countLetters(std::string_view text)
{
    std::size_t letters = 0;
    for (std::size_t i = 0; i < text.size();) {
        const std::size_t tag = tagLength(text.substr(i));
        if (tag == 0) letters += (text[i] & 0xC0) != 0x80;
        i += std::max<std::size_t>(1, tag);
    }
    return letters;
}
}

std::string firstLetters(std::string_view text, std::size_t letters)
{
    std::string shown;
    bool open = false;
    for (std::size_t i = 0; i < text.size();) {
        if (const std::size_t tag = tagLength(text.substr(i))) {
            open = text[i + 1] != '/';
            shown += text.substr(i, tag);
            i += tag;
            continue;
        }
        if (letters-- == 0) break;
        do shown += text[i++];
        while (i < text.size() && (text[i] & 0xC0) == 0x80);
    }
    return open ? shown + "</color>" : shown;
}

namespace {
std::string lettersFrom(std::string_view text, std::size_t first)
{
    std::string rest;
    for (std::size_t i = 0, letter = 0; i < text.size();) {
        if (const std::size_t tag = tagLength(text.substr(i))) {
            i += tag;
            continue;
        }
        letter += (text[i] & 0xC0) != 0x80;
        if (letter > first) rest += text[i];
        ++i;
    }
    return rest;
}

// What is still to come keeps its room, so that nothing moves while one reads.
std::string typed(const std::string& text, std::size_t letters)
{
    return firstLetters(text, letters) + "<color=clear>" + lettersFrom(text, letters) + "</color>";
}
}

Tween typeText(Component& owner, std::string text, double duration, std::function<void(const std::string&)> set)
{
    const float letters = float(countLetters(text));
    return numberTo(
               owner, 0, letters, duration,
               [text = std::move(text), set = std::move(set), letters](float n) { set(n >= letters ? text : typed(text, std::size_t(n))); })
        .ease(Ease::Linear);
}

// ---------------------------------------------------------------- by their objects
namespace {
bool belongs(const Tween::State& tween, const Node& node)
{
    const Entity* target = tween.target.get();
    if (target == &node) return true;
    const auto* component = dynamic_cast<const Component*>(target);
    return component && &component->node() == &node;
}

bool changes(const Node& node, unsigned properties)
{
    for (const auto& t : Tweens::all().list())
        if (!t->ended && t->started && (t->properties & ~t->lost & properties) && belongs(*t, node)) return true;
    return false;
}
}

bool isMoving(const Node& node) { return changes(node, MoveX | MoveY | MoveZ); }
bool isScaling(const Node& node) { return changes(node, ScaleX | ScaleY); }

void stopTweens(const Node& node)
{
    for (const auto& t : std::vector(Tweens::all().list()))
        if (belongs(*t, node)) Tween(t).stop();
}

void finishTweens(const Node& node)
{
    for (const auto& t : std::vector(Tweens::all().list()))
        if (belongs(*t, node)) Tween(t).finish();
}

}
