#include "wander.h"

#include "driver/script.h"
#include "engine/scene/random.h"
#include "engine/scene/world.h"
#include "engine/stage/controls.h"

#include <map>
#include <ostream>
#include <sstream>

namespace {
using namespace engine;

struct Way {
    std::string path; // of many alike in a list the same
    Vec2 point;
};

// Any button that a finger reaches now; none when there is none.
std::optional<Way> anyWay(Driver& driver, Random& chance)
{
    std::vector<Handle<Node>> seen;
    for (const Control* control : allInScene<Control>())
        if (control->node().shown() && control->enabled() && control->interactable() && control->node().name() != "btn_quit")
            seen.emplace_back(control->node());
    while (!seen.empty()) {
        const auto one = seen.begin() + chance.range(0, int(seen.size()));
        try {
            if (*one) return Way{(*one)->path(), driver.pointOn(**one)};
        } catch (const DriverError&) { // covered
        }
        seen.erase(one);
    }
    return {};
}

void wander(Driver& driver, const std::string& rest, std::ostream& out)
{
    int taps = 100, seed = 1;
    std::istringstream(rest) >> taps >> seed;
    Random chance{std::uint64_t(seed)};
    std::map<std::string, bool> answers;
    for (int i = 0; i < taps; ++i) {
        auto way = anyWay(driver, chance);
        for (int tries = 0; !way; way = anyWay(driver, chance)) { // a story goes on with a tap anywhere
            if (++tries > 120) throw DriverError("nothing can be tapped any more\n" + driver.tree());
            driver.tap(Vec2{});
            driver.wait(.5);
        }
        const std::string before = driver.tree();
        driver.tap(way->point);
        driver.wait(chance.range(.05f, 1.5f));
        answers[way->path] |= driver.tree() != before;
    }
    for (const auto& [path, answered] : answers)
        if (!answered) out << path << " changed nothing\n";
}
}

void addWander() { engine::addCommand("wander", wander); }
