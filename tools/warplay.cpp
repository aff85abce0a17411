// Plays whole wars for Europe without a window, many at once, and tells whoever tunes its tables what to change.
//   warplay                          a hundred wars in which the computers' rules lead the player's country, too
//   warplay nothing                  he never gives an order
//   warplay plain russia             he leads Russia by a plain plan: restore, fill up, strike the weakest neighbour, hold, build
//   warplay builder                  he only builds for fifteen turns, then attacks
//   warplay diplomat                 he buys friends and peace
//   warplay raider                   he dares more
//   warplay plain board              he fights his battles on the board, as wargame does; else dice decide them
// He owns what one of the careers that `wargame careers` keeps had come to when the war opened to it: play them first.
// More words: times=100 wars, from=100 for others than the first ones, turns=150 at most, cores=4; skill=1.25 makes his troops worth so
// much more in his own eyes; rivals=1.5 lets all others earn so much more, in place of what the tables say; rows=1 lists what each row of
// the computers' rules was good for; tell=1 tells a single war, turn by turn.
#include "battlemode/war_file.h"
#include "board/board_logic.h"
#include "data/ai_datas.h"
#include "data/game_xml_loader.h"
#include "folders.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/passing_folder.h"
#include "wargame/cores.h"
#include "warplay/figures.h"
#include "warplay/wars.h"

#include <cstdio>
#include <thread>

namespace {
struct Wishes {
    WarWishes war;
    int times = 100, from = 0, cores = int(std::thread::hardware_concurrency()), rows = 0;
};

Wishes understand(int count, char** words)
{
    Wishes w;
    int tell = 0;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        bool known = false;
        for (const auto& [name, plan] : {std::pair{"nothing", WarPlan::nothing},
                                         {"computer", WarPlan::computer},
                                         {"plain", WarPlan::plain},
                                         {"builder", WarPlan::builder},
                                         {"diplomat", WarPlan::diplomat},
                                         {"raider", WarPlan::raider}})
            if (word == name) w.war.plan = plan, known = true;
        for (const auto& [name, country] : {std::pair{"france", 0}, {"russia", 3}, {"austria", 4}, {"britain", 2}})
            if (word == name) w.war.country = country, known = true;
        for (const auto& [key, value] : {std::pair{"times=", &w.times},
                                         {"from=", &w.from},
                                         {"cores=", &w.cores},
                                         {"rows=", &w.rows},
                                         {"tell=", &tell},
                                         {"turns=", &w.war.turns}})
            if (word.starts_with(key)) *value = std::stoi(word.substr(std::string_view(key).size())), known = true;
        if (word == "board") w.war.onBoard = known = true;
        for (const auto& [key, value] : {std::pair{"skill=", &w.war.skill}, {"rivals=", &w.war.rivals}})
            if (word.starts_with(key)) *value = std::stof(word.substr(std::string_view(key).size())), known = true;
        if (!known) throw std::runtime_error("what is " + word + "?");
    }
    if (w.war.plan == WarPlan::computer && w.war.rivals == 0) w.war.rivals = 1; // nobody is a player's rival
    w.war.tells = tell != 0;
    if (tell) w.times = w.cores = 1;
    return w;
}

Bytes work(const Wishes& wishes, int worker)
{
    ByteWriter out;
    for (int job = worker; job < wishes.times; job += wishes.cores) {
        WarStory story = playWar(wishes.war, wishes.from + job);
        RecordWriter{out}(story);
    }
    return out.take();
}
}

int main(int count, char** words)
try {
    const Wishes wishes = understand(count, words);
    const PassingFolder files;
    engine::setLogLevel(engine::LogLevel::error);
    Language::init(SystemLanguage::English);
    Resources::mount(PACKAGE_FOLDER);
    Msg::init("xmlData/msg_en");
    GameXmlLoader::loadAll();
    WarFile::isKept = wishes.war.tells;
    BoardLogic::bare = true;
    Node& tables = Node::make("ai");
    tables.add<AIDatas>();
    surviveScenes(tables);
    std::vector<WarStory> wars;
    onCores(
        wishes.cores, [&](int worker) { return work(wishes, worker); },
        [&](const Bytes& bytes) {
            ByteReader in(bytes);
            while (!in.atEnd()) RecordReader{in}(wars.emplace_back());
        });
    printFigures(wars);
    if (wishes.rows) printRows(wars);
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
