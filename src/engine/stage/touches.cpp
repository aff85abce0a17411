#include "touches.h"

#include "engine/scene/world.h"

#include <map>

namespace engine {

namespace {
constexpr float slack = 8;       // units that a finger may wander before it drags
constexpr double doubleTap = .4; // seconds from one tap to the next
constexpr double hammering = 1;  // seconds after which a hand that still goes on means what it sees
constexpr float nearby = 20;     // units between two taps

// The components of one object that answer to a finger in one way.
template<class Role> struct Takers {
    Handle<Node> node;
    std::vector<Handle<Component>> components;

    explicit operator bool() const { return !components.empty(); }
    template<class... Args> void tell(void (Role::*what)(Args...), std::type_identity_t<Args>... args) const
    {
        for (const auto& c : std::vector(components))
            if (c.alive() && c->running()) (dynamic_cast<Role&>(*c).*what)(args...);
    }
};

// The nearest object, from this one upwards, with a running component of this kind that says yes.
template<class Role, class Yes> Takers<Role> findTakers(const Node* from, Yes yes)
{
    if (from && !answers(*from)) return {};
    for (const Node* n = from; n; n = n->parent()) {
        Takers<Role> found{n, {}};
        for (const auto& c : n->components())
            if (auto* role = dynamic_cast<Role*>(c.get()); role && c->running() && yes(*role)) found.components.emplace_back(c.get());
        if (found) return found;
    }
    return {};
}
Takers<Pressable> pressableAt(const Node* from)
{
    return findTakers<Pressable>(from, [](const Pressable&) { return true; });
}

// What a finger means: the widget there that can be pressed, or any other one; else this place of the world.
struct Aim {
    bool onWidget = false;
    Handle<Node> widget;
    Vec2 ground;
};

struct Held {
    Finger finger;
    Takers<Pressable> pressed;
    Takers<Draggable> dragged;
    bool over = false; // the pressed object
    Aim aim;
    bool late = false;
};

struct LastTap {
    double until = -1, again = -1; // until: from then on a hand that goes on means what it sees; again: later ones that counted for nothing
    Vec2 where;
    Aim aim;
};

struct State {
    std::map<int, Held> held;
    LastTap lastTap;
    std::map<int, bool> overWidget;
    std::optional<Vec2> mouse;
    Takers<Pressable> lit;
    std::pair<std::optional<Vec2>, std::uint64_t> lightSeen;
};
State& state()
{
    static State all;
    return all;
}

const Node* nodeAt(Vec2 pixels)
{
    const Widget* widget = Touches::widgetAt(pixels);
    return widget ? &widget->node() : nullptr;
}

Aim aimAt(const Node* hit, Vec2 pixels)
{
    if (!hit) return {false, {}, Camera::main() ? Camera::main()->toWorld(pixels) : Vec2()};
    const auto pressable = pressableAt(hit).node;
    return {true, pressable ? pressable : hit, {}};
}

bool isNews(const Node* hit)
{
    const auto there = pressableAt(hit);
    return std::ranges::any_of(there.components, [](const auto& c) { return dynamic_cast<const Pressable&>(*c).isNews(); });
}

bool isNear(Vec2 a, Vec2 b) { return (a - b).length() < nearby * Screen::pixelsPerUnit(); }

// The second half of a double tap is meant for what the first one met, and so are all that follow as fast. Something else may have opened
// there, or moved below the finger: a list that was made anew.
bool isLate(Vec2 pixels, const Aim& aim)
{
    const LastTap& last = state().lastTap;
    const double now = realTime();
    if (now - last.again >= doubleTap || now >= last.until || !isNear(pixels, last.where)) return false;
    if (aim.onWidget || last.aim.onWidget) return !aim.widget || aim.widget != last.aim.widget;
    return Camera::main() && !isNear(Camera::main()->toPixels(last.aim.ground), last.where);
}

void press(Touch& touch)
{
    Held& held = state().held[touch.finger] = {};
    const Node* hit = nodeAt(touch.position);
    state().overWidget[touch.finger] = hit != nullptr;
    held.finger = {touch.finger, touch.position, {}, touch.position, hit};
    held.aim = aimAt(hit, touch.position);
    // What it was meant for has gone, and so has that of a double tap's second half. Whoever then goes on has the new one before him.
    if (isNews(hit) && !isLate(touch.position, held.aim))
        state().lastTap = {realTime() + doubleTap, realTime(), touch.position, {true, {}, {}}};
    held.late = touch.late = isLate(touch.position, held.aim);
    bool caught = false;
    findTakers<Draggable>(hit, [&](Draggable& d) { return caught |= d.onTouch(held.finger), true; });
    if (caught || held.late) return;
    auto pressed = pressableAt(hit);
    for (const auto& [number, other] : state().held)
        if (pressed && other.pressed.node == pressed.node) return; // one finger is enough
    held.pressed = std::move(pressed);
    held.over = true;
    const Held now = held; // what is called may change everything
    now.pressed.tell(&Pressable::onPress, now.finger);
    now.pressed.tell(&Pressable::onOver, true);
}

void beginDrag(Held& held)
{
    const Vec2 way = held.finger.position - held.finger.began;
    if (way.length() < slack * Screen::pixelsPerUnit()) return;
    held.dragged = findTakers<Draggable>(held.finger.on.get(), [&](const Draggable& d) { return d.drags(way); });
    if (!held.dragged) return;
    if (held.pressed && held.pressed.node != held.dragged.node) {
        const auto left = std::exchange(held.pressed, {});
        left.tell(&Pressable::onOver, false);
        left.tell(&Pressable::onRelease, held.finger);
    }
    held.dragged.tell(&Draggable::onDragBegin, held.finger);
}

void move(const Touch& touch, const Node* hit)
{
    Held& held = state().held[touch.finger];
    held.finger.change = touch.position - held.finger.position;
    held.finger.position = touch.position;
    if (held.pressed) {
        if (const bool over = pressableAt(hit).node == held.pressed.node; over != held.over) {
            held.over = over;
            held.pressed.tell(&Pressable::onOver, over);
        }
        if (held.finger.change != Vec2()) held.pressed.tell(&Pressable::onMove, held.finger);
    }
    if (!held.dragged)
        beginDrag(held);
    else if (held.finger.change != Vec2())
        held.dragged.tell(&Draggable::onDrag, held.finger);
}

// Of two fingers that are let go at once one taps: nobody can have seen yet what that opens.
void release(const Touch& touch, bool& tapped)
{
    const Held held = std::exchange(state().held[touch.finger], {});
    state().held.erase(touch.finger);
    const double now = realTime();
    if (held.late)
        state().lastTap.again = now;
    else if (!held.dragged && isNear(touch.position, held.finger.began))
        state().lastTap = {now + hammering, now, touch.position, held.aim};
    held.dragged.tell(&Draggable::onDragEnd, held.finger);
    held.pressed.tell(&Pressable::onOver, false);
    held.pressed.tell(&Pressable::onRelease, held.finger);
    if (!held.over || !held.pressed.node.alive() || !answers(*held.pressed.node) || std::exchange(tapped, true)) return;
    held.pressed.tell(&Pressable::onClick, held.finger);
}

// Fingers that are gone without an end: whoever left the window pulls and taps nothing here.
void letGo()
{
    std::vector<Held> gone;
    for (const auto& [number, held] : state().held)
        if (std::ranges::find(Input::touches, number, &Touch::finger) == Input::touches.end()) gone.push_back(held);
    for (const Held& held : gone) {
        state().held.erase(held.finger.number);
        held.dragged.tell(&Draggable::onDragEnd, held.finger);
        held.pressed.tell(&Pressable::onOver, false);
        held.pressed.tell(&Pressable::onRelease, held.finger);
    }
}

// What the mouse is over; looked up again only when it or the scene has moved.
void light()
{
    State& s = state();
    const std::pair seen(s.mouse, World::version());
    if (std::exchange(s.lightSeen, seen) == seen) return;
    const Node* hit = s.mouse ? nodeAt(*s.mouse) : nullptr;
    if (s.mouse) s.overWidget[0] = hit != nullptr;
    auto now = pressableAt(hit);
    if (now.node == s.lit.node) return;
    const auto before = std::exchange(s.lit, std::move(now));
    before.tell(&Pressable::onOver, false);
    s.lit.tell(&Pressable::onOver, true);
}

template<class Yes> Widget* widgetBelow(const Node& node, Vec2 point, Yes yes)
{
    const GroupLook look = groupLook(node);
    if (!look.touches || (look.clips && !node.area().holds(point))) return nullptr;
    for (int i = node.childCount(); i-- > 0;) {
        const Node& child = *node.child(i);
        const Canvas* canvas = child.get<Canvas>();
        if (!child.shown() || (canvas && canvas->running() && canvas->separate())) continue;
        if (Widget* hit = widgetBelow(child, child.localMatrix().inverse()(point), yes)) return hit;
    }
    const auto components = node.components();
    for (std::size_t i = components.size(); i-- > 0;)
        if (auto* widget = dynamic_cast<Widget*>(components[i].get());
            widget && widget->running() && widget->catches() && widget->holds(point) && yes(*widget))
            return widget;
    return nullptr;
}

// Whether nothing above a canvas keeps a finger from it.
bool reached(const Canvas& canvas, Vec2 pixels)
{
    for (const Node* n = canvas.node().parent(); n; n = n->parent())
        if (const GroupLook look = groupLook(*n); !look.touches || (look.clips && !isInside(*n, pixels))) return false;
    return true;
}

// The front one of those that catch touches there and that are asked for.
template<class Yes> Widget* frontWidget(Vec2 pixels, Yes yes)
{
    const auto canvases = Canvas::inOrder();
    for (std::size_t i = canvases.size(); i-- > 0;) {
        const Canvas& canvas = *canvases[i];
        if (!reached(canvas, pixels)) continue;
        if (Widget* hit = widgetBelow(canvas.node(), toWidget(canvas.node(), pixels), yes)) return hit;
    }
    return nullptr;
}

bool isPartOf(const Node& whole, const Node* n)
{
    while (n && n != &whole) n = n->parent();
    return n;
}
}

Widget* Touches::widgetAt(Vec2 pixels)
{
    return frontWidget(pixels, [](const Widget&) { return true; });
}

bool Touches::late(Vec2 pixels)
{
    const Node* hit = nodeAt(pixels);
    return isNews(hit) || isLate(pixels, aimAt(hit, pixels));
}

bool Touches::reach(const Node& node, Vec2 pixels)
{
    const Handle<Node> taker = pressableAt(nodeAt(pixels)).node;
    return taker && (isPartOf(node, taker.get()) || taker == pressableAt(&node).node);
}

bool Touches::covered(const Node& node)
{
    const Vec2 middle = toScreen(node, node.area().centre());
    for (const Node* n = node.parent(); n; n = n->parent())
        if (groupLook(*n).clips && !isInside(*n, middle)) return false;
    const auto isPart = [&node](const Widget& w) { return isPartOf(node, &w.node()); };
    const Widget* hit = frontWidget(middle, [&](const Widget& w) { return w.hides() || isPart(w); }); // a question may lie over both
    return hit && !isPart(*hit);
}

void Touches::send()
{
    light(); // first, so that a press has the last word on how its object looks
    letGo();
    bool tapped = false;
    for (Touch& touch : Input::touches) {
        if (touch.wheel) {
            state().overWidget[touch.finger] = state().mouse && nodeAt(*state().mouse);
            continue;
        }
        if (touch.phase == TouchPhase::began) {
            press(touch);
            continue;
        }
        const auto held = state().held.find(touch.finger);
        if (held == state().held.end()) continue;
        const Node* hit = nodeAt(touch.position);
        // Who pulls a list off its edge, or strays from a question, doesn't pull the map.
        state().overWidget[touch.finger] = hit || held->second.aim.onWidget;
        move(touch, hit);
        if (touch.phase == TouchPhase::ended) release(touch, tapped);
    }
}

void Touches::forget() { state() = {}; }

void Touches::hover(std::optional<Vec2> pixels) { state().mouse = pixels; }

bool Touches::wheel(Vec2 pixels, float notches)
{
    return bool(findTakers<Draggable>(nodeAt(pixels), [&](Draggable& d) { return d.onWheel(notches); }));
}

bool Touches::overWidget(int finger)
{
    const auto known = state().overWidget.find(finger);
    return known != state().overWidget.end() && known->second;
}

}
