// Plays whole battles without a window, many at once, and tells whoever makes missions or writes the computer's decisions what to change.
//   wargame                          every mission at every difficulty, against a plain plan for the player
//   wargame Level_0_3 hard           one of them; "hard" alone takes all missions at that difficulty
//   wargame equal                    equal armies on the battlefields: the computer against itself, and against a side that only charges;
//                                    "equal river" on one of them
//   wargame cities                   the plain plan attacks and defends a city on each battlefield
//   wargame careful                  somebody who has learned: he fights each mission patiently and boldly, and keeps to what wins more,
//                                    which the last word of a line says
//   wargame obedient easy Level_0_0  a newcomer who does what the story and the lessons of the first three missions tell him, and then runs
//   wargame careers                  plays some careers from the first mission to the last, without paying, and keeps what the player owns
//                                    by each: the army of all other lines. Once, and again when the missions have changed much
//   wargame climb                    the army of who plays each mission at all difficulties before the next; "careers climb" makes it
//   wargame arms                     how often he wins on hard with regiments of one arm alone, as many as his own are worth
//   wargame technologies             equal armies: how often the one wins that has a technology, a general or higher ranks besides;
//                                    numbers behind it: these technologies alone
//   wargame equal other=FOLDER       against the graphs in FOLDER/xmlData/ai/units.xml, of an earlier package for example
//
// More words: times=20 battles for each line, from=100 for others than the first ones, cores=4, idle=1 lists who hardly ever did anything
// and which of the places that decide had no guard, as it does for named missions; tell=1 tells a single battle, order by order. aside=2
// sends so many units for each side task, to see whether its star is within reach; asleep=2 lets his first turns pass without orders;
// troop=125 names what his regiments serve as. Tricks that should fail: still=12 lets nobody leave his place so long, and runs=1 who has to
// arrive somewhere mind nobody.
#include "board/board_logic.h"
#include "data/ai_datas.h"
#include "data/game_xml_loader.h"
#include "engine/scene/xml.h"
#include "folders.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/passing_folder.h"
#include "wargame/battles.h"
#include "wargame/career.h"
#include "wargame/cores.h"
#include "wargame/player.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <map>
#include <span>

namespace {
constexpr std::string_view difficulties[] = {"easy", "normal", "hard"};

struct Entry {
    std::string name;
    std::function<Tally(int number)> play;
    Tally tally;
    const char* way = ""; // of the careful player, in that mission
};

struct Wishes {
    std::vector<std::string> levels;
    std::vector<int> difficulty;
    bool equal = false, cities = false, careers = false, careful = false, obedient = false, arms = false, technologies = false;
    std::string other;
    int times = 20, from = 0, cores = 4, idle = 0, tell = 0, aside = 0, asleep = 0, still = 0, runs = 0, troop = 0;
};

Wishes understand(int count, char** words)
{
    Wishes w;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        const auto named = std::ranges::find(difficulties, word);
        if (word == "equal")
            w.equal = true;
        else if (word == "cities")
            w.cities = true;
        else if (word == "careers")
            w.careers = true;
        else if (word == "climb")
            Career::measured = Career::Order::climb;
        else if (word == "arms")
            w.arms = true;
        else if (word == "technologies")
            w.technologies = true;
        else if (word == "careful")
            w.careful = true;
        else if (word == "obedient")
            w.obedient = true;
        else if (named != std::end(difficulties))
            w.difficulty.push_back(int(named - difficulties));
        else if (word.starts_with("other="))
            w.other = word.substr(6);
        else if (word.find('=') == std::string::npos)
            w.levels.push_back(word);
        else
            for (auto [key, value] : {std::pair{"times=", &w.times},
                                      {"from=", &w.from},
                                      {"cores=", &w.cores},
                                      {"idle=", &w.idle},
                                      {"tell=", &w.tell},
                                      {"aside=", &w.aside},
                                      {"asleep=", &w.asleep},
                                      {"still=", &w.still},
                                      {"runs=", &w.runs},
                                      {"troop=", &w.troop}})
                if (word.starts_with(key)) *value = std::stoi(word.substr(std::string_view(key).size()));
    }
    if (!w.levels.empty()) w.idle = 1;
    if (w.tell) w.times = w.cores = 1;
    if (w.difficulty.empty()) w.difficulty = w.arms ? std::vector{2} : std::vector{0, 1, 2};
    return w;
}

// ---------------------------------------------------------------- what is played
struct Wanted {
    Battle::Mission mission;
    std::string level, name;
};

std::vector<Wanted> wantedMissions(const Wishes& wishes)
{
    std::vector<Wanted> all;
    for (const auto& [camp, levels] : GameConfigData::mLevelDatasCamp)
        for (std::size_t i = 0; i < levels.size(); ++i)
            for (const int difficulty : wishes.difficulty) {
                const Battle::Mission mission{camp, int(i), game_DiffcultMode(difficulty)};
                const std::string file = mission.file(), level = file.substr(0, file.rfind('_'));
                if (wishes.levels.empty() || std::ranges::find(wishes.levels, level) != wishes.levels.end())
                    all.push_back({mission, level, levels[i].mName.substr(0, 18)});
            }
    return all;
}

std::vector<Entry> missions(const Wishes& wishes)
{
    std::vector<Entry> lines;
    for (const auto& [mission, level, name] : wantedMissions(wishes))
        for (const bool patient : wishes.careful ? std::vector{true, false} : std::vector{false})
            lines.push_back({fmt::format("{:11} {:18} {:6}", level, name, difficulties[std::size_t(mission.difficulty)]),
                             [played = mission, patient, regiments = wishes.troop](int number) {
                                 Player::patient = patient;
                                 return playMission(played, number, regiments);
                             },
                             {},
                             !wishes.careful ? ""
                             : patient       ? "patient"
                                             : "bold"});
    return lines;
}

constexpr const char* battlefields[] = {"plain", "hills", "forest", "river", "mountain", "south", "coast"};

std::vector<Entry> cities(const Wishes& wishes)
{
    std::vector<Entry> lines;
    for (const char* ground : battlefields)
        for (const auto& [attacks, garrison] : {std::pair{true, false}, {true, true}, {false, false}, {false, true}}) {
            if (!wishes.levels.empty() && std::ranges::find(wishes.levels, ground) == wishes.levels.end()) continue;
            const std::string what = fmt::format("{}{}", attacks ? "attacked" : "defended", garrison ? ", with a garrison" : "");
            lines.push_back({fmt::format("{:9} {:27}", ground, what),
                             [=, field = std::string("field_") + ground](int number) { return playCity(field, attacks, garrison, number); },
                             {}});
        }
    return lines;
}

std::vector<Entry> equals(const Wishes& wishes)
{
    const std::vector<std::pair<Opponent, const char*>> opponents =
        !wishes.other.empty() ? std::vector{std::pair{Opponent::other, "against the others"}}
                              : std::vector{std::pair{Opponent::itself, "against itself"}, {Opponent::charge, "against a charge"}};
    std::vector<Entry> lines;
    for (const auto& [opponent, name] : opponents)
        for (const char* ground : battlefields) {
            if (!wishes.levels.empty() && std::ranges::find(wishes.levels, ground) == wishes.levels.end()) continue;
            lines.push_back({fmt::format("{:9} {:27}", ground, name),
                             [opponent, field = std::string("field_") + ground](int number) { return playEqual(field, opponent, number); },
                             {}});
        }
    return lines;
}

constexpr std::pair<pieces_type, const char*> arms[] = {
    {pieces_type_bubing, "line"},    {pieces_type_tujibubing, "grenadier"}, {pieces_motuobing, "skirmish"},
    {pieces_type_qibing, "hussar"},  {pieces_type_zhuangjiache, "dragoon"}, {pieces_medium_tangke, "lancer"},
    {pieces_type_tangke, "cuirass"}, {piece_zixinghuopao, "horse gun"},     {pieces_type_paobing, "gun"},
    {pieces_jianongpao, "howitzer"}, {pieces_tanjian, "gunboat"},           {pieces_quzujian, "frigate"},
    {pieces_zhanliejian, "liner"}};

// A line for each arm of each mission.
std::vector<Entry> singleArms(const Wishes& wishes)
{
    std::vector<Entry> lines;
    for (const auto& [mission, level, name] : wantedMissions(wishes))
        for (const auto& [arm, called] : arms)
            lines.push_back(
                {name, [played = mission, kind = arm](int number) { return playArm(played, kind, number).value_or(Tally()); }, {}});
    return lines;
}

void printArms(const std::vector<Entry>& lines)
{
    constexpr std::size_t width = std::size(arms);
    std::array<Tally, width> all;
    fmt::print("{:18}", "wins of 100");
    for (const auto& [arm, called] : arms) fmt::print("{:>10}", called);
    const auto cell = [](const Tally& t) { fmt::print("{:>10}", t.battles ? std::to_string(100 * t.won / t.battles) : "-"); };
    for (std::size_t i = 0; i < lines.size(); ++i) {
        if (i % width == 0) fmt::print("\n{:18}", lines[i].name);
        cell(lines[i].tally);
        all[i % width].add(lines[i].tally);
    }
    fmt::print("\n{:18}", "all");
    std::ranges::for_each(all, cell);
    fmt::print("\n");
}

std::vector<Entry> advantages(const Wishes& wishes)
{
    std::vector<std::pair<std::string, Advantage>> all;
    for (const bool atSea : {false, true}) {
        const char* where = atSea ? ", at sea" : "";
        all.push_back({fmt::format("nothing{}", where), {.atSea = atSea}});
        all.push_back({fmt::format("a general{}", where), {.atSea = atSea, .general = true}});
        all.push_back({fmt::format("he and three ranks for his unit{}", where), {.atSea = atSea, .general = true, .ranks = 3}});
        all.push_back({fmt::format("three ranks for all{}", where), {.atSea = atSea, .ranksOfAll = 3}});
    }
    for (const auto& [id, t] : GameConfigData::mScienceData)
        if (wishes.levels.empty() || std::ranges::find(wishes.levels, std::to_string(id)) != wishes.levels.end())
            all.push_back({fmt::format("{:3} {}", id, t.m_name), {.technology = id}});
    std::vector<Entry> lines;
    for (const auto& [name, advantage] : all)
        lines.push_back({name,
                         [=](int number) {
                             constexpr int fields = int(std::size(battlefields));
                             return playAdvantage(std::string("field_") + battlefields[number / 4 % fields], advantage, number);
                         },
                         {}});
    return lines;
}

// ---------------------------------------------------------------- on all cores
// The node in which an order ends. All its conditions lead to the next order when they fail.
const AILogicData& lastNode(const AIData& graph, std::size_t order)
{
    const AILogicData *node = graph.m_orders[order].get(),
                      *later = order + 1 < graph.m_orders.size() ? graph.m_orders[order + 1].get() : nullptr;
    while (const AILogicData* next = (node->m_nextLogic.get() == later ? node->m_otherlogic : node->m_nextLogic).get()) node = next;
    return *node;
}

template<class See> void forOrders(See see)
{
    for (const AIData& graph : AIDatas::s_instance->m_aidata)
        for (std::size_t i = 0; i < graph.m_orders.size(); ++i) see(graph, i, lastNode(graph, i).mTaken);
}

Bytes work(std::vector<Entry>& lines, const Wishes& wishes, int worker)
{
    const PassingFolder playersFiles;
    ByteWriter out;
    for (int job = worker; job < int(lines.size()) * wishes.times; job += wishes.cores) {
        Entry& line = lines[std::size_t(job / wishes.times)];
        line.tally.add(line.play(wishes.from + job % wishes.times));
    }
    for (const Entry& line : lines) line.tally.write(out);
    forOrders([&](const AIData&, std::size_t, int& taken) { out.write(taken); });
    return out.take();
}

void playAll(std::vector<Entry>& lines, const Wishes& wishes)
{
    const auto add = [&](const Bytes& bytes) {
        ByteReader in(bytes);
        for (Entry& line : lines) {
            Tally tally;
            tally.read(in);
            line.tally.add(tally);
        }
        forOrders([&](const AIData&, std::size_t, int& taken) { taken += in.read<int>(); });
    };
    onCores(
        wishes.cores, [&](int worker) { return work(lines, wishes, worker); }, add);
}

// ---------------------------------------------------------------- careers
Bytes live(const Wishes& wishes, int worker)
{
    const PassingFolder playersFiles;
    ByteWriter out;
    for (int number = worker; number < Career::kept; number += wishes.cores)
        for (const Career::Chapter& chapter : Career::live(Career::measured, number)) std::ranges::for_each(chapter, std::ref(out));
    return out.take();
}

// What they came to on average.
void playCareers(const Wishes& wishes)
{
    const auto missions = Career::missions(Career::measured);
    std::vector<Career::Chapter> sums(missions.size());
    const auto add = [&](const Bytes& bytes) {
        for (ByteReader in(bytes); !in.atEnd();)
            for (Career::Chapter& sum : sums)
                for (int& value : sum) value += in.read<int>();
    };
    onCores(
        wishes.cores, [&](int worker) { return live(wishes, worker); }, add);
    fmt::print("{:26}", "");
    for (const char* what :
         {"battles", "won", "stars", "days", "money", "medals", "techn.", "generals", "regiments", "level", "thrice", "helped"})
        fmt::print("{:>10}", what);
    for (std::size_t i = 0; i < missions.size(); ++i) {
        fmt::print("\n{:18} {:7}", missions[i].data()->mName.substr(0, 18), difficulties[std::size_t(missions[i].difficulty)]);
        for (const int value : sums[i]) fmt::print("{:10.1f}", double(value) / Career::kept);
    }
    fmt::print("\n");
}

// Of each mission the way that has won most.
void keepBest(std::vector<Entry>& lines)
{
    std::vector<Entry> best;
    for (Entry& line : lines)
        if (best.empty() || best.back().name != line.name)
            best.push_back(std::move(line));
        else if (line.tally.won > best.back().tally.won)
            best.back() = std::move(line);
    lines = std::move(best);
}

// ---------------------------------------------------------------- what it has come to
std::string share(int part, int whole) { return whole ? fmt::format("{:3.0f}%", 100. * part / whole) : "   -"; }

void print(const Entry& line, const Wishes& wishes)
{
    const Tally& t = line.tally;
    const double n = std::max(t.battles, 1);
    fmt::print("{} {} in {:4.1f}/{:<2}  {:4.1f} of {:4.1f}  {:4.1f} of {:4.1f} ", line.name, share(t.won, t.battles),
               t.won ? double(t.rounds) / t.won : 0, t.limit, t.fallen / n, t.own / n, t.killed / n, t.enemies / n);
    if (t.limit > 0)
        for (const int star : t.stars) fmt::print(" {}", share(star, t.won));
    else
        for (const int end : t.ends) fmt::print(" {}", share(end, t.battles / 4));
    fmt::print("   {} {} {} {:4.1f}  {}\n", share(t.late, t.battles), share(t.beaten, t.battles), share(t.endless, t.battles),
               t.won < t.battles ? double(t.hopeless) / (t.battles - t.won) : 0, line.way);
    if (!wishes.idle) return;
    for (const auto& [tile, post] : t.posts)
        if (post.bare * 10 >= post.rounds)
            fmt::print("            place {} is bare in {:3.0f}% of its rounds\n", tile, 100. * post.bare / post.rounds);
    for (const auto& [guid, unit] : t.units) {
        if (unit.steps < t.battles) continue;
        if (unit.idle * 2 >= unit.steps)
            fmt::print("            idle in {:3.0f}% of its turns: {}\n", 100. * unit.idle / unit.steps, unit.name);
        if (unit.astray * 5 >= unit.steps)
            fmt::print("            to and fro in {:3.0f}%: {}\n", 100. * unit.astray / unit.steps, unit.name);
    }
}

// What no unit has done of the graphs that were played.
void printUnused()
{
    const engine::XmlFile file("xmlData/ai/units");
    std::map<std::string, int> played;
    forOrders([&](const AIData& graph, std::size_t, int taken) { played[graph.m_name] += taken; });
    fmt::print("\nNever done:\n");
    forOrders([&](const AIData& graph, std::size_t i, int taken) {
        if (taken || !played[graph.m_name]) return;
        pugi::xml_node order = file.root().find_child_by_attribute("graph", "name", graph.m_name.c_str()).child("do");
        for (std::size_t n = 0; n < i; ++n) order = order.next_sibling("do");
        fmt::print("  {:14} {:2} {}", graph.m_name, i + 1, order.attribute("action").value());
        for (const auto test : order.children("if"))
            fmt::print(" {}{}{}", test.attribute("not") ? "not " : "", test.attribute("state").value(),
                       test.attribute("value") ? fmt::format("({})", test.attribute("value").value()) : "");
        fmt::print("\n");
    });
    std::erase_if(played, [](const auto& graph) { return graph.second > 0; });
    fmt::print("Graphs that nobody has:");
    for (const auto& [name, taken] : played) fmt::print(" {}", name);
    fmt::print("\n");
}
}

int main(int count, char** words)
try {
    const Wishes wishes = understand(count, words);
    ::unsetenv("MARSHAL_DATA"); // or all cores would write into the same folder
    engine::setLogLevel(engine::LogLevel::error);
    Language::init(SystemLanguage::English);
    Resources::mount(PACKAGE_FOLDER);
    Msg::init("xmlData/msg_en");
    GameXmlLoader::loadAll();
    BoardLogic::bare = true;
    if (!wishes.other.empty()) {
        Resources::mount(wishes.other);
        learnOther();
        Resources::unmountAll();
        Resources::mount(PACKAGE_FOLDER);
    }
    Node::make("ai").add<AIDatas>();
    Player::tells = wishes.tell;
    Player::aside = wishes.aside;
    Player::obeys = wishes.obedient;
    Player::asleep = wishes.asleep;
    Player::still = wishes.still;
    Player::runs = wishes.runs;
    if (wishes.careers) return playCareers(wishes), 0;
    std::vector<Entry> lines = wishes.equal          ? equals(wishes)
                               : wishes.cities       ? cities(wishes)
                               : wishes.arms         ? singleArms(wishes)
                               : wishes.technologies ? advantages(wishes)
                                                     : missions(wishes);
    if (lines.empty()) throw std::runtime_error("there is no such mission");
    playAll(lines, wishes);
    if (wishes.careful) keepBest(lines);
    if (wishes.arms) return printArms(lines), 0;
    if (wishes.technologies) {
        for (const Entry& line : lines)
            fmt::print("{:40} {}, {} endless\n", line.name, share(line.tally.won, line.tally.battles), line.tally.endless);
        return 0;
    }
    fmt::print("{:37}  won   round     lost          killed        {}   late lost endless hopeless\n", "",
               wishes.equal ? "from all ends      " : "stars         ");
    for (const Entry& line : lines) print(line, wishes);
    if (wishes.levels.empty()) printUnused();
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
