#include "driver.h"

#include "engine/stage/scroll_view.h"
#include "engine/stage/text.h"

#include <fmt/format.h>

namespace engine {

namespace {
constexpr double frameLength = 1 / 60.;

std::string plain(std::string_view text)
{
    std::string out;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const auto end = text.substr(i).starts_with("<color=") || text.substr(i).starts_with("</color") ? text.find('>', i) : text.npos;
        if (end == text.npos)
            out += text[i];
        else
            i = end;
    }
    return out;
}

std::string shownText(const Node& node)
{
    const Text* text = node.get<Text>();
    return text && text->running() && text->color().a > 0 ? plain(text->text()) : "";
}

std::string withoutClone(std::string name)
{
    constexpr std::string_view mark = "(Clone)";
    while (name.ends_with(mark)) name.resize(name.size() - mark.size());
    return name;
}

bool isNamed(const Node& node, const std::vector<std::string>& path)
{
    const Node* n = &node;
    for (auto name = path.rbegin(); name != path.rend(); ++name, n = n->parent())
        if (!n || (n->name() != *name && withoutClone(n->name()) != *name)) return false;
    return true;
}

// Everything that is shown, from the front to the back.
std::vector<Node*> shownNodes()
{
    std::vector<Node*> all;
    const auto add = [&all](const auto& self, Node& n) -> void {
        if (!n.shown()) return;
        for (int i = n.childCount(); i-- > 0;) self(self, *n.child(i));
        all.push_back(&n);
    };
    const auto canvases = Canvas::inOrder();
    for (std::size_t i = canvases.size(); i-- > 0;)
        if (!canvases[i]->nested()) add(add, canvases[i]->node());
    for (Node* top : topNodes()) add(add, *top); // those of canvases come twice, which does no harm
    return all;
}

bool isQuoted(std::string_view what) { return what.size() >= 2 && what.front() == '"' && what.back() == '"'; }

// How many letters must change to make one of the other.
std::size_t distance(std::string_view a, std::string_view b)
{
    std::vector<std::size_t> row(b.size() + 1);
    for (std::size_t j = 0; j <= b.size(); ++j) row[j] = j;
    for (std::size_t i = 1; i <= a.size(); ++i) {
        std::size_t corner = std::exchange(row[0], i);
        for (std::size_t j = 1; j <= b.size(); ++j) {
            const std::size_t changed = corner + (std::tolower(a[i - 1]) != std::tolower(b[j - 1]));
            corner = std::exchange(row[j], std::min({row[j] + 1, row[j - 1] + 1, changed}));
        }
    }
    return row[b.size()];
}

std::string nearMatches(std::string_view what)
{
    const bool text = isQuoted(what);
    const std::string wanted(text ? what.substr(1, what.size() - 2) : what.substr(what.rfind('/') + 1));
    std::vector<std::pair<std::size_t, std::string>> found;
    for (const Node* n : shownNodes()) {
        const std::string own = text ? shownText(*n) : withoutClone(n->name());
        if (own.empty()) continue;
        const bool part = lowerCase(own).find(lowerCase(wanted)) != own.npos;
        std::pair entry{part ? 0 : distance(own, wanted), text ? '"' + own + '"' : n->path()};
        if (entry.first <= wanted.size() / 2 + 1 && std::ranges::find(found, entry) == found.end()) found.push_back(std::move(entry));
    }
    std::ranges::stable_sort(found, {}, [](const auto& f) { return f.first; });
    std::string list;
    for (std::size_t i = 0; i < std::min<std::size_t>(found.size(), 5); ++i) list += "\n    " + found[i].second;
    return list.empty() ? "; nothing like it is there" : "; near are" + list;
}
}

Driver::Driver() : stage_({.width = 960, .height = 540, .hidden = true}) {}

// ---------------------------------------------------------------- time
void Driver::frame() { watch_ ? watch_->frame(stage_, frameLength) : stage_.frame(frameLength); }

void Driver::watch(double milliseconds, std::ostream& out, Watch::Pace pace)
{
    stage_.draw(); // a player has had it before him
    watch_.emplace(milliseconds, pace, out);
}

Costs Driver::costs() const
{
    if (!watch_) throw DriverError("nobody has watched");
    return watch_->costs();
}

void Driver::wait(double seconds)
{
    for (double passed = 0; passed < seconds - 1e-9; passed += frameLength) frame();
}

bool Driver::waitUntil(const std::function<bool()>& condition, double most)
{
    for (double passed = 0; passed <= most; passed += frameLength) {
        if (condition()) return true;
        frame();
    }
    return condition();
}

Node& Driver::waitFor(std::string_view what, double most)
{
    if (!waitUntil([&] { return find(what) != nullptr; }, most))
        throw DriverError(fmt::format("waited {} s in vain for {}{}", most, what, nearMatches(what)));
    return get(what);
}

// ---------------------------------------------------------------- what is there
Node* Driver::find(std::string_view what) const
{
    const auto all = shownNodes();
    if (!isQuoted(what)) {
        const auto path = split(what, '/');
        const auto found = std::ranges::find_if(all, [&](const Node* n) { return isNamed(*n, path); });
        return found == all.end() ? nullptr : *found;
    }
    const std::string_view text = what.substr(1, what.size() - 2);
    const auto whole = std::ranges::find_if(all, [&](const Node* n) { return !text.empty() && shownText(*n) == text; });
    if (whole != all.end()) return *whole;
    const auto part =
        std::ranges::find_if(all, [&](const Node* n) { return !text.empty() && shownText(*n).find(text) != std::string::npos; });
    return part == all.end() ? nullptr : *part;
}

Node& Driver::get(std::string_view what) const
{
    if (Node* found = find(what)) return *found;
    throw DriverError(fmt::format("{} isn't to be seen{}", what, nearMatches(what)));
}

std::string Driver::text(std::string_view what) const
{
    for (const Text* t : get(what).allBelow<Text>())
        if (t->running()) return plain(t->text());
    throw DriverError(fmt::format("{} shows no text", what));
}

std::string Driver::tree(const Node* from) const
{
    std::string out;
    const auto add = [&out](const auto& self, const Node& n, std::size_t depth) -> void {
        if (!n.shown()) return;
        std::string classes;
        for (const auto& c : n.components()) classes += " " + readableName(typeid(*c));
        const std::string text = shownText(n);
        out += fmt::format("{}{}{}{}\n", std::string(2 * depth, ' '), n.name(), classes.empty() ? "" : " :" + classes,
                           text.empty() ? "" : "  \"" + text + '"');
        for (const Node* child : n.children()) self(self, *child, depth + 1);
    };
    if (from)
        add(add, *from, 0);
    else
        for (const Node* n : topNodes()) add(add, *n, 0);
    return out;
}

// ---------------------------------------------------------------- what a person does
namespace {
bool isBelow(const Node* node, const Node& above)
{
    while (node && node != &above) node = node->parent();
    return node != nullptr;
}

// What a finger there would touch belongs to the object, or the object to it, as a text does to its button.
bool reaches(const Node& node, Vec2 pixels, const Widget*& cover)
{
    cover = Touches::widgetAt(pixels);
    if (!cover) return true; // it lies in the world
    return isBelow(&cover->node(), node) || isBelow(&node, cover->node());
}
}

Vec2 Driver::pointOn(Node& node)
{
    const std::string what = node.path();
    const Handle<Node> handle = node;
    const auto pixelsAt = [&](Vec2 share) {
        const Area a = node.area();
        return node.getAbove<Canvas>() ? toScreen(node, {a.x + a.w * share.x, a.y + a.h * share.y}) : screenPosition(node);
    };
    for (const Node* n = node.parent(); n; n = n->parent()) {
        auto* list = n->get<ScrollView>();
        if (!list || !isBelow(&node, list->content()) || isInside(list->window(), pixelsAt({.5f, .5f}))) continue;
        list->scrollTo(node);
        wait(.1);
        if (!handle) throw DriverError(fmt::format("{} went away", what));
    }
    const Widget* cover = nullptr;
    for (const Vec2 share :
         {Vec2{.5f, .5f}, {.25f, .5f}, {.75f, .5f}, {.5f, .25f}, {.5f, .75f}, {.1f, .1f}, {.9f, .9f}, {.1f, .9f}, {.9f, .1f}}) {
        const Vec2 pixels = pixelsAt(share);
        const bool onScreen = Area{0, 0, float(Screen::width), float(Screen::height)}.holds(pixels);
        if (onScreen && reaches(node, pixels, cover)) return Screen::toCanvas(pixels);
    }
    throw DriverError(cover ? fmt::format("{} is covered by {}", what, cover->node().path())
                            : fmt::format("{} lies outside the screen", what));
}

Vec2 Driver::look(Vec2 point)
{
    (void)waitUntil([&] { return !Touches::late(Screen::toPixels(point)); }, 1);
    return point;
}

void Driver::tap(std::string_view what) { tap(look(pointOn(what))); }

void Driver::tap(Vec2 point, double hold)
{
    press(point);
    wait(hold);
    release();
}

void Driver::press(Vec2 point)
{
    finger_ = point;
    stage_.touch(0, TouchPhase::began, Screen::toPixels(point));
    frame();
}

void Driver::release()
{
    stage_.touch(0, TouchPhase::ended, Screen::toPixels(finger_));
    frame();
    frame(); // so that what it did is to be seen
}

void Driver::hover(Vec2 point)
{
    Touches::hover(Screen::toPixels(point));
    wait(.2);
}

void Driver::drag(std::string_view what, Vec2 by, double seconds)
{
    const Vec2 from = pointOn(what);
    drag(from, from + by, seconds);
}

void Driver::drag(Vec2 from, Vec2 to, double seconds)
{
    press(from);
    const int steps = std::max(2, int(std::lround(seconds / frameLength)));
    for (int i = 1; i <= steps; ++i) {
        finger_ = mix(from, to, float(i) / float(steps));
        stage_.touch(0, TouchPhase::moved, Screen::toPixels(finger_));
        frame();
    }
    release();
}

void Driver::wheel(Vec2 point, float notches)
{
    Touches::hover(Screen::toPixels(point));
    stage_.wheel(Screen::toPixels(point), notches);
    wait(.4);
    Touches::hover({});
}

void Driver::type(std::string_view text)
{
    stage_.type(text);
    frame();
}

void Driver::back()
{
    stage_.pressBack();
    frame();
    frame();
}

void Driver::resize(int width, int height)
{
    stage_.resize(width, height);
    frame();
}

}
