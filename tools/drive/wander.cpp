/*
 * Presses random buttons of the running program and reports those that never changed what is
 * shown. Each round of wander either lets fidget do something wilder or takes a button from
 * anyWay, then compares the driver's tree before and after the press. Fidgets count as rounds too,
 * but their effect isn't judged. One random source, seeded from the command, makes all the
 * choices, and the diary keeps the latest deeds for the error text.
 */
#include "drive/wander.h"

#include "driver/script.h"
#include "engine/scene/random.h"
#include "engine/scene/world.h"
#include "engine/stage/controls.h"

#include <array>
#include <deque>
#include <fmt/ranges.h>
#include <iterator>
#include <map>
#include <ostream>
#include <sstream>

namespace {
using namespace engine;

struct Way {
    std::string path; // of many alike in a list the same
    Vec2 point;
};

// Any button that a finger reaches now, but for those left out; none when there is none.
std::optional<Way> anyWay(Driver& driver, Random& chance, const std::vector<std::string>& leftOut)
{
    const auto isLeftOut = [&](const Node& n) {
        return std::ranges::any_of(leftOut, [&](const auto& end) { return n.path().ends_with(end); });
    };
    std::vector<Handle<Node>> seen;
    for (const Control* control : allInScene<Control>())
        if (control->node().shown() && control->enabled() && control->interactable() && !isLeftOut(control->node()))
            seen.emplace_back(control->node());
    while (!seen.empty()) {
        // The index needs a range without its upper end: of three candidates it may be 0, 1 or 2.
        const auto one = seen.begin() + chance.range(0, int(seen.size()));
        try {
            if (*one) return Way{(*one)->path(), driver.pointOn(**one)};
        } catch (const DriverError&) { // covered
        }
        // Reached when the node is gone or pointOn threw. Each failed try removes one candidate,
        // so the loop must end.
        seen.erase(one);
    }
    return {};
}

Vec2 anywhere(Random& chance)
{
    // The origin is the middle of the screen: a width of 1000 gives x from -500 to 500.
    const Vec2 half = Screen::reference() / 2;
    return {chance.range(-half.x, half.x), chance.range(-half.y, half.y)};
}

// What was done last, for whoever has to find out how it came to this.
class Diary {
public:
    void note(std::string deed)
    {
        if (deeds_.size() == 15) deeds_.pop_front();
        deeds_.push_back(std::move(deed));
    }
    [[nodiscard]] std::string text() const { return fmt::format("{}", fmt::join(deeds_, "\n")); }

private:
    std::deque<std::string> deeds_;
};

// What a restless hand does besides pressing buttons; false when it leaves that to the caller.
bool fidget(Driver& driver, Random& chance, Diary& diary)
{
    constexpr std::array<std::pair<int, int>, 4> windows{{{960, 540}, {1024, 768}, {1920, 1080}, {700, 420}}};
    // Below 50 the caller presses a button; then 34 numbers tap, 5 drag, 3 zoom, 6 go back and 2
    // resize. The diary's limits must match those of the actions below.
    const int idea = chance.range(0, 100);
    // While btn_quit can be found, a blind tap might hit it, so the choice stays with anyWay,
    // which leaves it out.
    if (idea < 50 || driver.find("btn_quit")) return false;
    const Vec2 place = anywhere(chance);
    diary.note(idea < 84   ? fmt::format("at {:.0f} {:.0f}", place.x, place.y)
               : idea < 92 ? "draws or zooms"
               : idea < 98 ? "back"
                           : "resizes");
    if (idea < 84)
        driver.tap(place);
    else if (idea < 89)
        driver.drag(place, anywhere(chance));
    else if (idea < 92)
        driver.wheel(place, chance.range(-3.f, 3.f));
    else if (idea < 98)
        driver.back();
    else {
        const auto [w, h] = windows[std::size_t(chance.range(0, int(windows.size())))];
        driver.resize(w, h);
    }
    driver.wait(chance.range(.02f, .8f));
    return true;
}

void wander(Driver& driver, const std::string& rest, std::ostream& out)
{
    int taps = 100, seed = 1;
    std::string how;
    // An argument that is missing keeps its default. Paths to leave out can only follow the third
    // word, as that one is always read into how.
    std::istringstream in(rest);
    in >> taps >> seed >> how;
    std::vector<std::string> leftOut{std::istream_iterator<std::string>(in), {}};
    leftOut.emplace_back("/btn_quit");
    Random chance{std::uint64_t(seed)};
    std::map<std::string, bool> answers;
    Diary diary;
    for (int i = 0; i < taps; ++i) {
        if (how == "wild" && fidget(driver, chance, diary)) continue;
        auto way = anyWay(driver, chance, leftOut);
        // Up to 120 taps in the middle, half a second apart, give a scene about a minute to offer
        // a button again.
        for (int tries = 0; !way; way = anyWay(driver, chance, leftOut)) { // a story goes on with a tap anywhere
            if (++tries > 120) throw DriverError("nothing can be tapped any more after\n" + diary.text() + "\n" + driver.tree());
            driver.tap(Vec2{});
            driver.wait(.5);
        }
        const std::string before = driver.tree();
        const bool twice = how == "wild" && chance.range(0, 2) == 0;
        diary.note(way->path + (twice ? ", twice" : ""));
        driver.tap(way->point);
        if (twice) driver.wait(chance.range(.02f, .4f)), driver.tap(way->point);
        driver.wait(chance.range(.05f, 1.5f));
        // A path starts as false, and one change is enough to make it true for good. Buttons with
        // the same path share the entry.
        answers[way->path] |= driver.tree() != before;
    }
    for (const auto& [path, answered] : answers)
        if (!answered) out << path << " changed nothing\n";
}
}

void addWander() { engine::addCommand("wander", wander); }
