/*
 * Plays one war from set-up to its figures, driving the game step by step. playWar sets up a
 * PlayedWar and calls playTurn until the wished turns run out or the scenario ends. Each turn is a
 * coroutine that gives the player's orders by the chosen plan and then ends his turn, while
 * waitForPlayer pumps frames and battles until he can command again. The watcher takes notes
 * throughout and hands over the story at the end.
 */
#include "warplay/wars.h"

#include "battlemode/bm_global.h"
#include "wargame/career.h"
#include "warplay/chief.h"
#include "warplay/watcher.h"

#include <map>

namespace {
constexpr int mostFrames = 100'000; // of a turn

struct Hands : Component {}; // they give the player's orders

class PlayedWar {
public:
    PlayedWar(const WarWishes& wishes, int number);
    ~PlayedWar() { destroy(hands_.node()); }
    [[nodiscard]] bool isOver() const { return game_.mState == State_scenarioEnd; }
    void playTurn();
    WarStory story() { return watcher_.take(); }

private:
    Steps playersTurn();
    Steps lead();
    void waitForPlayer();
    void goOn();

    const WarWishes& wishes_;
    const int number_;
    GameController game_;
    AiManage& computers_;
    WarWatcher watcher_;
    Hands& hands_;
    bool thinks_ = false; // the player has not ended his turn yet
};

// He owns what a career has come to when the war opens to it.
void arrive(int number)
{
    Career::become({CampType::type_Other, 0, game_DiffcultMode_easy}, number);
    if (!BMGlobal::isCanOpenBattleMode()) throw std::runtime_error("the war isn't open to that career");
}

// The boost is kept in the entry of the country that the player leads, so that one is changed
// although it concerns the others. The country has to be in the first scenario's list.
void setRivals(int country, float boost)
{
    auto& countries = GameConfigData::mScenarioConfig.at(0).mCountryConfigs;
    std::ranges::find(countries, country, &ScenarioCountryConfig::m_countryId)->mRivalsBoost = {boost, boost};
}

// The game owns the computers; the reference stays good because only the pointer is moved. They
// must be seated before the watcher is built, which signs on with them.
AiManage& seatComputers(GameController& game)
{
    auto computers = std::make_unique<AiManage>(game);
    AiManage& seated = *computers;
    game.mAiManage = std::move(computers);
    return seated;
}

PlayedWar::PlayedWar(const WarWishes& wishes, int number) :
    wishes_(wishes), number_(number), computers_(seatComputers(game_)), watcher_(game_, computers_),
    hands_(Node::make("player").add<Hands>())
{
    arrive(number);
    if (wishes.rivals > 0) setRivals(wishes.country, wishes.rivals);
    // Seeded before the scenario is chosen, so that draws during set-up depend on the war's number
    // too; war 0 gets seed 1.
    game_.random.seed(std::uint64_t(number) + 1);
    game_.selectedScenario(0);
    game_.clearAllData();
    game_.toSelectCountry();
    game_.onCountrySelected(wishes.country);
    // Needs the chosen country, whose id is noted here, and comes before the start so that changes
    // from then on are noted.
    watcher_.begin(wishes.tells);
    watcher_.onBoard = wishes.onBoard;
    game_.gameStart();
    game_.onGameUILoadedAndAnimFinish();
    waitForPlayer();
}

Steps PlayedWar::playersTurn()
{
    const int player = game_.mPlayerCountryId;
    watcher_.countryActs(player);
    Strategist strategist(game_, wishes_.skill);
    const int dangers = strategist.dangers();
    if (wishes_.plan == WarPlan::plain) strategist.prepare();
    watcher_.looksAhead({strategist.goals(), dangers});
    Steps deeds = lead();
    co_await deeds;
    // Must come before the turn is handed on, or what others change would be put down to the
    // player.
    watcher_.compareRelations(player);
    thinks_ = false;
    game_.playerEndTurn();
}

Steps PlayedWar::lead()
{
    static const std::map<WarPlan, Chief::Manner> manners{
        {WarPlan::builder, Chief::builder}, {WarPlan::diplomat, Chief::diplomat}, {WarPlan::raider, Chief::raider}};
    if (wishes_.plan == WarPlan::nothing) co_return;
    if (wishes_.plan == WarPlan::computer) {
        Steps deeds = computers_.playCountry(game_.mPlayerCountryId);
        co_await deeds;
    } else if (wishes_.plan == WarPlan::plain) {
        Strategist strategist(game_, wishes_.skill);
        Steps deeds = strategist.turn();
        co_await deeds;
    } else {
        Chief chief(game_, wishes_.skill, manners.at(wishes_.plan));
        Steps deeds = chief.play();
        co_await deeds;
    }
}

void PlayedWar::playTurn()
{
    // Set before the run, because the coroutine clears it itself; setting it afterwards could undo
    // that and leave the wait without an end.
    thinks_ = true;
    hands_.run(playersTurn());
    waitForPlayer();
    watcher_.turnEnds();
}

void PlayedWar::waitForPlayer()
{
    for (int frame = 0; (thinks_ || !game_.canCommand()) && !isOver(); ++frame) {
        if (frame > mostFrames) throw std::runtime_error(fmt::format("war {} is stuck in turn {}", number_, game_.mCurrentTurn));
        goOn();
    }
}

void PlayedWar::goOn()
{
    // A waiting battle is played through in a single step, which counts as one frame towards the
    // limit.
    if (watcher_.hasBattle())
        watcher_.playBattle();
    else
        World::frame(.02);
}
}

WarStory playWar(const WarWishes& wishes, int number)
{
    PlayedWar war(wishes, number);
    for (int turn = 0; turn < wishes.turns && !war.isOver(); ++turn) war.playTurn();
    return war.story();
}
