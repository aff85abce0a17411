#include "drive/hasty.h"

#include "battlemode/purse.h"
#include "battlemode/screens/the_war.h"
#include "board/board_logic.h"
#include "driver/script.h"
#include "engine/scene/saving.h"
#include "engine/scene/world.h"
#include "engine/stage/controls.h"
#include "foundation/global.h"
#include "profile/festival.h"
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
constexpr int all = 1000;

// What a finger finds without pulling a list; of many alike so many.
std::vector<Spot> buttonsInReach(int alike)
{
    std::vector<Spot> found;
    std::map<std::string, int> met;
    const Vec2 half = Screen::reference() / 2;
    for (const Control* control : allInScene<Control>()) {
        const Node& n = control->node();
        const std::string path = n.path();
        if (!n.shown() || !control->enabled() || !control->interactable() || path.ends_with("/btn_quit")) continue;
        const Vec2 pixels = toScreen(n, n.area().centre()), at = Screen::toCanvas(pixels);
        const Widget* hit = std::abs(at.x) < half.x && std::abs(at.y) < half.y ? Touches::widgetAt(pixels) : nullptr;
        const Node* above = hit ? &hit->node() : nullptr;
        while (above && above != &n) above = above->parent();
        if (above && ++met[path] <= alike) found.push_back({path, at});
    }
    return found;
}

// What a finger would press there.
std::string pathAt(Vec2 at)
{
    const Widget* hit = Touches::widgetAt(Screen::toPixels(at));
    for (const Node* n = hit ? &hit->node() : nullptr; n; n = n->parent())
        if (n->get<Control>()) return n->path();
    return hit ? "nothing" : "the ground";
}

// All that he can spend, as numbers.
std::string stocks()
{
    std::vector<int> owned{PlayerData::Money, PlayerData::Medal};
    for (const Festival* festival : {&winterFair, &jubilee, &springFair}) owned.push_back(festival->balance);
    if (const auto country = theWar().getPlayerCountryData()) std::ranges::copy(Purse::stocksOf(*country), std::back_inserter(owned));
    if (const auto* board = findInScene<BoardLogic>())
        for (int m = 0; m < 4; ++m) owned.push_back(board->getMaterialNum(materials(m)));
    return fmt::format("{}", fmt::join(owned, " "));
}

bool isLess(const std::string& now, const std::string& before)
{
    std::istringstream a(now), b(before);
    for (int left = 0, had = 0; a >> left && b >> had;)
        if (left < had) return true;
    return false;
}

std::string placesInReach()
{
    std::string places;
    for (const Spot& spot : buttonsInReach(all)) places += fmt::format("{} {} {}\n", spot.at.x, spot.at.y, spot.path);
    return places;
}

// Which views are open, which buttons answer, and what he owns.
std::string whatIsThere()
{
    std::multiset<std::string> views;
    for (const BaseUI* view : allInScene<BaseUI>())
        if (view->node().shown()) views.insert(view->node().name());
    std::set<std::string> buttons;
    for (const Spot& spot : buttonsInReach(2)) buttons.insert(spot.path.substr(spot.path.rfind('/') + 1));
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
    std::string after(const std::vector<Tap>& taps, std::string (*tell)() = whatIsThere)
    {
        int pipe[2];
        if (::pipe(pipe) != 0) throw DriverError("no pipe");
        const pid_t copy = ::fork();
        if (copy == 0) play(taps, tell, pipe[1]);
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
    [[noreturn]] void play(const std::vector<Tap>& taps, std::string (*tell)(), int out)
    {
        std::string told;
        try {
            for (const Tap& tap : taps) driver_.tap(tap.at), driver_.wait(tap.then);
            told = tell();
        } catch (const std::exception& error) {
            told = error.what();
        }
        std::_Exit(::write(out, told.data(), told.size()) < 0);
    }

    Driver& driver_;
    const fs::path files_ = fs::path(Global::mWritePath), kept_ = fs::path(files_.parent_path().string() + "-kept");
};

// Who taps a button, and then so soon what has come up in another one's place, meant that other one.
void findSales(Copies& copies, double gap, std::ostream& out)
{
    std::set<std::string> told;
    for (const Spot& first : buttonsInReach(all)) {
        const std::string alone = copies.after({{first.at, leisure}}, stocks);
        std::istringstream places(copies.after({{first.at, gap}}, placesInReach));
        Spot then;
        while (places >> then.at.x >> then.at.y && std::getline(places >> std::ws, then.path)) {
            const std::string meant = pathAt(then.at);
            if (meant == then.path) continue;
            const std::string left = copies.after({{first.at, gap}, {then.at, leisure}}, stocks);
            const std::string pair = fmt::format("{}, {}\n    instead of {}\n", first.path, then.path, meant);
            if (isLess(left, alone) && told.insert(pair).second) out << fmt::format("{}    {} are left of {}\n", pair, left, alone);
        }
    }
}

void hasty(Driver& driver, const std::string& rest, std::ostream& out)
{
    double gap = .2;
    std::string how;
    std::istringstream(rest) >> gap >> how;
    Copies copies(driver);
    if (how == "sales") return findSales(copies, gap, out);
    const auto spots = buttonsInReach(2);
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
