#include "drive/hasty.h"

#include "driver/script.h"
#include "engine/scene/saving.h"
#include "engine/scene/world.h"
#include "engine/stage/controls.h"
#include "foundation/global.h"
#include "profile/player_data.h"
#include "ui/base_ui.h"

#include <cstdlib>
#include <filesystem>
#include <fmt/ranges.h>
#include <ostream>
#include <set>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>

namespace {
using namespace engine;
namespace fs = std::filesystem;

struct Spot {
    std::string path;
    Vec2 at;
};
struct Tap {
    Vec2 at;
    double then; // seconds until the next
};
constexpr double leisure = 2.5;

// What a finger finds without pulling a list; of many alike two.
std::vector<Spot> buttonsInReach()
{
    std::vector<Spot> all;
    std::map<std::string, int> alike;
    const Vec2 half = Screen::reference() / 2;
    for (const Control* control : allInScene<Control>()) {
        const Node& n = control->node();
        const std::string path = n.path();
        if (!n.shown() || !control->enabled() || !control->interactable() || path.ends_with("/btn_quit")) continue;
        const Vec2 pixels = toScreen(n, n.area().centre()), at = Screen::toCanvas(pixels);
        const Widget* hit = std::abs(at.x) < half.x && std::abs(at.y) < half.y ? Touches::widgetAt(pixels) : nullptr;
        const Node* above = hit ? &hit->node() : nullptr;
        while (above && above != &n) above = above->parent();
        if (above && ++alike[path] <= 2) all.push_back({path, at});
    }
    return all;
}

// Which views are open, which buttons answer, and what he owns.
std::string whatIsThere()
{
    std::multiset<std::string> views;
    for (const BaseUI* view : allInScene<BaseUI>())
        if (view->node().shown()) views.insert(view->node().name());
    std::set<std::string> buttons;
    for (const Spot& spot : buttonsInReach()) buttons.insert(spot.path.substr(spot.path.rfind('/') + 1));
    return fmt::format("{} | {} | {} coins, {} medals", fmt::join(views, " "),
                       buttons.empty() ? "nothing answers" : fmt::format("{}", fmt::join(buttons, " ")), int(PlayerData::Money),
                       int(PlayerData::Medal));
}

class Copies {
public:
    explicit Copies(Driver& driver) : driver_(driver)
    {
        driver_.wait(.5);
        finishSaving();
        fs::remove_all(kept_);
        fs::copy(files_, kept_, fs::copy_options::recursive);
    }
    ~Copies()
    {
        std::error_code ignored;
        fs::remove_all(kept_, ignored);
    }

    // What these taps lead to.
    std::string after(const std::vector<Tap>& taps)
    {
        int pipe[2];
        if (::pipe(pipe) != 0) throw DriverError("no pipe");
        const pid_t copy = ::fork();
        if (copy == 0) play(taps, pipe[1]);
        ::close(pipe[1]);
        std::string told;
        char part[4096];
        for (ssize_t n; (n = ::read(pipe[0], part, sizeof part)) > 0;) told.append(part, std::size_t(n));
        ::close(pipe[0]);
        int end = 0;
        ::waitpid(copy, &end, 0);
        for (const auto& file : fs::directory_iterator(files_)) fs::remove_all(file);
        fs::copy(kept_, files_, fs::copy_options::recursive);
        return WIFSIGNALED(end) ? fmt::format("it crashed: {}", WTERMSIG(end)) : told;
    }

private:
    [[noreturn]] void play(const std::vector<Tap>& taps, int out)
    {
        std::string told;
        try {
            for (const Tap& tap : taps) driver_.tap(tap.at), driver_.wait(tap.then);
            told = whatIsThere();
        } catch (const std::exception& error) {
            told = error.what();
        }
        std::_Exit(::write(out, told.data(), told.size()) < 0);
    }

    Driver& driver_;
    const fs::path files_ = fs::path(Global::mWritePath), kept_ = fs::path(files_.parent_path().string() + "-kept");
};

void hasty(Driver& driver, const std::string& rest, std::ostream& out)
{
    double gap = .2;
    std::string how;
    std::istringstream(rest) >> gap >> how;
    Copies copies(driver);
    const auto spots = buttonsInReach();
    std::vector<std::string> alone;
    for (const Spot& spot : spots) alone.push_back(copies.after({{spot.at, leisure}}));
    for (std::size_t i = 0; i < spots.size(); ++i)
        for (std::size_t j = 0; j < spots.size(); ++j) {
            if (how == "pairs" ? i == j : i != j) continue;
            const std::string quick = copies.after({{spots[i].at, gap}, {spots[j].at, leisure}});
            if (quick == alone[i] || quick == alone[j]) continue;
            const std::string slow = i == j ? alone[i] : copies.after({{spots[i].at, leisure}, {spots[j].at, leisure}});
            if (quick != slow) out << fmt::format("{}, {}\n    quick {}\n    slow  {}\n", spots[i].path, spots[j].path, quick, slow);
        }
    out << spots.size() << " buttons tried\n";
}
}

void addHasty() { engine::addCommand("hasty", hasty); }
