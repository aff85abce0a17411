#include "warplay/figures.h"

#include "data/game_config_data.h"
#include "warplay/watcher.h"

#include <numeric>

using Wars = std::vector<WarStory>;

namespace {
constexpr int allCities = 48, greatPowers = 5, never = 999;

void line(const std::string& what, const std::string& value) { fmt::print("{:61} {:>16}\n", what, value); }

template<class Part> void share(const std::string& what, const Wars& wars, Part part) // of wars
{
    line(what, fmt::format("{:.0f}%", 100. * double(std::ranges::count_if(wars, part)) / double(wars.size())));
}

template<class Part, class Whole> void ratio(const std::string& what, const Wars& wars, Part part, Whole whole)
{
    double a = 0, b = 0;
    for (const WarStory& w : wars) a += double(part(w)), b += double(whole(w));
    line(what, b > 0 ? fmt::format("{:.0f}%", 100 * a / b) : "-");
}

// The middle one, and where the inner four fifths lie.
void spread(const std::string& what, std::vector<int> values)
{
    if (values.empty()) return line(what, "-");
    std::ranges::sort(values);
    const auto at = [&](double part) {
        const int value = values[std::size_t(part * double(values.size() - 1))];
        return value == never ? std::string("never") : std::to_string(value);
    };
    line(what, fmt::format("{} ({}-{})", at(.5), at(.1), at(.9)));
}

template<class Get> void spread(const std::string& what, const Wars& wars, Get get)
{
    std::vector<int> values;
    for (const WarStory& w : wars) get(w, values);
    spread(what, std::move(values));
}

std::size_t players(const WarStory& w) { return placeOfCountry(w.player); }
bool won(const WarStory& w) { return w.winner == w.player; }

int firstLost(const WarStory& w)
{
    const auto found = std::ranges::find(w.conquests, w.player, &WarStory::Conquest::from);
    return found == w.conquests.end() ? never : found->turn + 1;
}

int lastLost(const WarStory& w)
{
    const auto found = std::ranges::find_if(w.cities, [&](const auto& cities) { return cities[players(w)] == 0; });
    return found == w.cities.end() ? never : int(found - w.cities.begin()) + 1;
}

// Whether anything like that was so up to this turn.
template<class Test> bool everUntil(const WarStory& w, int turn, Test test)
{
    for (int t = 0; t < std::min(turn, w.turns()); ++t)
        if (test(w.cities[std::size_t(t)])) return true;
    return false;
}

bool greatPowerGone(const std::vector<int>& cities) { return std::ranges::count(cities.begin(), cities.begin() + greatPowers, 0) > 0; }
bool halfOfEurope(const std::vector<int>& cities) { return std::ranges::max(cities) * 2 >= allCities; }

int conquestsIn(const WarStory& w, int ten)
{
    return int(std::ranges::count_if(w.conquests, [ten](const auto& c) { return c.turn / 10 == ten; }));
}

// How long each of the computers' great powers lives on with three cities or fewer.
void lastStands(const WarStory& w, std::vector<int>& turns)
{
    for (std::size_t i = 0; i < greatPowers; ++i) {
        const auto cities = [i](const auto& c) { return c[i]; };
        const auto few = std::ranges::find_if(
            w.cities, [](int n) { return n <= 3; }, cities);
        const auto none = std::ranges::find(w.cities, 0, cities);
        if (few != w.cities.end() && i != players(w)) turns.push_back(none == w.cities.end() ? never : int(none - few));
    }
}

// ---------------------------------------------------------------- parts of the table
void printEnd(const Wars& wars)
{
    share("won by the player", wars, won);
    share("won by another", wars, [](const WarStory& w) { return w.winner != -1 && !won(w); });
    share("first city lost by turn 10", wars, [](const WarStory& w) { return firstLost(w) <= 10; });
    share("last city lost by turn 80", wars, [](const WarStory& w) { return lastLost(w) <= 80; });
    spread("last city lost in turn", wars, [](const WarStory& w, std::vector<int>& v) { v.push_back(lastLost(w)); });
    spread("won in turn", wars, [](const WarStory& w, std::vector<int>& v) {
        if (won(w)) v.push_back(w.turns());
    });
    spread("turns from two thirds of Europe to the end", wars, [](const WarStory& w, std::vector<int>& v) {
        const auto below =
            std::find_if(w.cities.rbegin(), w.cities.rend(), [&](const auto& c) { return c[players(w)] * 3 < allCities * 2; });
        if (won(w)) v.push_back(int(below - w.cities.rbegin()));
    });
}

void printLife(const Wars& wars)
{
    const auto turns = [](const WarStory& w) { return w.turns(); };
    ratio(
        "spans of ten turns with five conquests or more", wars,
        [](const WarStory& w) {
            int lively = 0;
            for (int ten = 0; ten < w.turns() / 10; ++ten) lively += conquestsIn(w, ten) >= 5;
            return lively;
        },
        [](const WarStory& w) { return w.turns() / 10; });
    spread("cities that change hands in ten turns", wars, [](const WarStory& w, std::vector<int>& v) {
        for (int ten = 0; ten < w.turns() / 10; ++ten) v.push_back(conquestsIn(w, ten));
    });
    share("a great power gone before turn 15", wars, [](const WarStory& w) { return everUntil(w, 15, greatPowerGone); });
    share("half of Europe in one hand before turn 40", wars, [](const WarStory& w) { return everUntil(w, 40, halfOfEurope); });
    spread("turns that a great power lasts once it has three cities", wars, lastStands);
    share("wars with cities that fell to rebels", wars, [](const WarStory& w) { return w.risings > 0; });
    ratio(
        "turns with more than five cities of rebels", wars,
        [](const WarStory& w) { return std::ranges::count_if(w.cities, [](const auto& c) { return c.back() > 5; }); }, turns);
    spread("wars declared or begun", wars, [](const WarStory& w, std::vector<int>& v) { v.push_back(w.wars); });
    spread("alliances", wars, [](const WarStory& w, std::vector<int>& v) { v.push_back(w.alliances); });
}

// Whether a turn is worth playing: something to choose from, something to fear, something won.
void printTurns(const Wars& wars)
{
    static constexpr int first = 30;
    const auto turns = [](const WarStory& w) { return std::min(first, w.turns()); };
    const auto part = [&](const std::string& what, auto test) {
        ratio(
            fmt::format("of the first {} turns, those with {}", first, what), wars,
            [&](const WarStory& w) {
                int found = 0;
                for (int t = 0; t < turns(w); ++t) found += test(w, t);
                return found;
            },
            turns);
    };
    part("two cities or more to take", [](const WarStory& w, int t) { return w.outlooks[std::size_t(t)].goals >= 2; });
    part("a city in danger", [](const WarStory& w, int t) { return w.outlooks[std::size_t(t)].dangers > 0; });
    part("a city won", [](const WarStory& w, int t) {
        return std::ranges::any_of(w.conquests, [&](const auto& c) { return c.turn == t && c.to == w.player; });
    });
}

void printPeace(const Wars& wars)
{
    for (const bool players : {true, false}) {
        const auto counts = [players](const WarStory& w, const WarStory::Peace& p) {
            return (p.payer == w.player) == players && (p.lasted >= 0 || w.turns() - p.turn >= 3);
        };
        ratio(
            fmt::format("peace that {} paid for and that outlasts three turns", players ? "the player" : "computers"), wars,
            [&](const WarStory& w) {
                return std::ranges::count_if(w.peaces, [&](const auto& p) { return counts(w, p) && (p.lasted < 0 || p.lasted >= 3); });
            },
            [&](const WarStory& w) { return std::ranges::count_if(w.peaces, [&](const auto& p) { return counts(w, p); }); });
    }
    spread("turns that a peace lasts which computers paid for", wars, [](const WarStory& w, std::vector<int>& v) {
        for (const auto& p : w.peaces)
            if (p.payer != w.player) v.push_back(p.lasted < 0 ? never : p.lasted);
    });
}

void printFights(const Wars& wars)
{
    for (const bool attacks : {true, false}) {
        std::string won;
        for (int share = 30; share <= 80; share += 10) { // of both sides' strength, within five either way
            int fights = 0, victories = 0;
            for (const WarStory& w : wars)
                for (const WarStory::Fight& f : w.fights)
                    if (f.attacks == attacks && std::abs(f.share * 100 - float(share)) <= 5) ++fights, victories += f.won;
            won += fights > 20 ? fmt::format(" {:3.0f}", 100. * victories / fights) : "   -";
        }
        line(fmt::format("the player {}, with 30 40 50 60 70 80% of strength", attacks ? "attacks" : "defends"), won + "%");
    }
    const auto orders = [](const WarStory& w) { return std::accumulate(w.attackOrders.begin(), w.attackOrders.end(), 0); };
    for (const auto& [what, order] : {std::pair{"fight", WarStory::fought}, {"march", WarStory::marched}, {"nothing", WarStory::lost}})
        ratio(
            fmt::format("attack orders that end in a {}", what), wars, [order = order](const WarStory& w) { return w.attackOrders[order]; },
            orders);
}

// What it runs out of first when it raises battalions of the line.
std::size_t scarcest(const std::array<int, 3>& stocks)
{
    constexpr int lineInfantry = 104;
    const auto& price = GameConfigData::mPiecesConfig.at(lineInfantry).cmodebuildcostList;
    const auto battalions = [&](std::size_t r) { return double(stocks[r]) / price.at(r); };
    return std::ranges::min(std::array<std::size_t, 3>{0, 1, 2}, {}, battalions);
}

void printStocks(const Wars& wars, bool players)
{
    const std::string whose = players ? "the player" : "a computer's country";
    constexpr const char* names[] = {"money", "wood", "iron"};
    const auto counts = [players](const WarStory& w, std::size_t turn, std::size_t country) {
        return w.cities[turn][country] > 0 && (country == placeOfCountry(w.player)) == players;
    };
    const auto countries = [](const WarStory& w) { return w.cities.front().size() - 1; }; // without the rebels
    for (const std::size_t turn : {20, 60, 100})
        for (std::size_t r = 0; r < 3; ++r)
            spread(fmt::format("{} of {} in turn {}", names[r], whose, turn), wars, [=](const WarStory& w, std::vector<int>& v) {
                if (std::size_t(w.turns()) < turn) return;
                for (std::size_t i = 0; i < countries(w); ++i)
                    if (counts(w, turn - 1, i)) v.push_back(w.stocks[turn - 1][i][r]);
            });
    std::array<int, 3> lacking{};
    int all = 0;
    for (const WarStory& w : wars)
        for (std::size_t turn = 0; turn < w.cities.size(); ++turn)
            for (std::size_t i = 0; i < countries(w); ++i)
                if (counts(w, turn, i)) ++all, ++lacking[scarcest(w.stocks[turn][i])];
    const auto part = [&](std::size_t r) { return all ? 100 * lacking[r] / all : 0; };
    line("turns in which " + whose + " lacks money, wood, iron", fmt::format("{}, {}, {}%", part(0), part(1), part(2)));
}

void printMoney(const Wars& wars)
{
    for (const bool players : {false, true}) printStocks(wars, players);
    constexpr const char* purposes[] = {"troops", "generals", "recovery", "buildings", "reforms", "talks"};
    for (int p = 0; p < WarStory::purposes; ++p)
        ratio(
            fmt::format("spent on {}", purposes[p]), wars, [p](const WarStory& w) { return w.spent[std::size_t(p)]; },
            [](const WarStory& w) { return std::accumulate(w.spent.begin(), w.spent.end(), 0.); });
}

// ---------------------------------------------------------------- by country
template<class Value> void byCountry(const std::string& what, int digits, Value value)
{
    fmt::print("\n{:22}", what);
    for (std::size_t i = 0; i < warCountries().size(); ++i) fmt::print(" {:8.{}f}", double(value(i)), digits);
}

void printCountries(const Wars& wars)
{
    fmt::print("\n{:22}", "cities in turn");
    for (const int id : warCountries()) fmt::print(" {:>8}", nameOfCountry(id).substr(0, 8));
    const double all = double(wars.size());
    const auto sum = [&wars](auto part) {
        return std::accumulate(wars.begin(), wars.end(), 0., [&](double s, const WarStory& w) { return s + double(part(w)); });
    };
    for (const int turn : {5, 10, 20, 30, 40, 60, 80, 100, 140}) {
        const auto lasts = [turn](const WarStory& w) { return w.turns() >= turn; };
        const double lasting = sum(lasts);
        if (lasting == 0) break;
        byCountry(fmt::format("{:>4} ({:3} wars)", turn, lasting), 1, [&](std::size_t i) {
            return sum([&](const WarStory& w) { return lasts(w) ? w.cities[std::size_t(turn) - 1][i] : 0; }) / lasting;
        });
    }
    byCountry("attacks on 100 cities", 1, [&](std::size_t i) { // in a turn
        const double turns = sum([i](const WarStory& w) {
            return std::accumulate(w.cities.begin(), w.cities.end(), 0, [i](int s, const auto& cities) { return s + cities[i]; });
        });
        return turns > 0 ? 100 * sum([i](const WarStory& w) { return w.attacks[i]; }) / turns : 0;
    });
    byCountry("hopeless attacks", 1,
              [&](std::size_t i) { return sum([i](const WarStory& w) { return w.hopeless[i]; }) / all; }); // in a war
    byCountry("peaces paid for", 1, [&](std::size_t i) {
        return sum([i](const WarStory& w) { return std::ranges::count(w.peaces, warCountries()[i], &WarStory::Peace::payer); }) / all;
    });
    const auto ever = [&](const char* what, int turn, auto test) { // in so many of 100 wars
        byCountry(what, 0, [&](std::size_t i) {
            return 100 * sum([&](const WarStory& w) { return everUntil(w, turn, [&](const auto& c) { return test(c[i]); }); }) / all;
        });
    };
    ever("gone before turn 15", 15, [](int cities) { return cities == 0; });
    ever("half before turn 40", 40, [](int cities) { return cities * 2 >= allCities; });
    byCountry("wars won", 0, [&](std::size_t i) { return std::ranges::count(wars, warCountries()[i], &WarStory::winner); });
    fmt::print("\n");
}
}

void printFigures(const Wars& wars)
{
    int turns = 0, faults = 0;
    for (const WarStory& w : wars) turns += w.turns(), faults += w.faults;
    line("turns played; legions in two cities and stocks below 0", fmt::format("{}; {}", turns, faults));
    printEnd(wars);
    printLife(wars);
    printTurns(wars);
    printPeace(wars);
    printFights(wars);
    printMoney(wars);
    printCountries(wars);
}

void printRows(const Wars& wars)
{
    constexpr const char* names[] = {"AiAttack", "AiDefent", "AiBuild", "AiDiplomacy"};
    for (int state = 0; state < 4; ++state) {
        const auto& rows = AiManage::getAiBehaviorDatas(AiStateType(state));
        double turns = 0;
        for (const WarStory& w : wars) turns += w.states[std::size_t(state)];
        fmt::print("\n{}, {:.0f} turns\n", names[state], turns);
        for (const aiBehaviorData& row : rows) {
            int tried = 0, vain = 0;
            for (const WarStory& w : wars)
                if (const auto* r = w.rows.find(state * 100 + row.mId)) tried += r->tried, vain += r->vain;
            fmt::print("  row {:2}: tried in {:5.1f}% of them, in vain {:3.0f}%\n", row.mId, turns > 0 ? 100 * tried / turns : 0,
                       tried ? 100. * vain / tried : 0);
        }
    }
}
