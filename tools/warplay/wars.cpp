#include "warplay/wars.h"

#include "battlemode/bm_global.h"
#include "profile/player_data.h"
#include "warplay/strategist.h"
#include "warplay/watcher.h"

namespace {
constexpr int mostFrames = 100'000; // of a turn

struct Europe : Component {
    AiManage* computers = nullptr;
    std::unique_ptr<WarWatcher> watcher;
    bool thinks = false; // the player has not ended his turn yet
};

Europe& europe()
{
    static Europe& made = [&]() -> Europe& {
        for (const int general : {0, 10, 8, 7}) PlayerData::addGeneral(general); // whom he can afford by the time that he comes here
        GameController::init();
        GameController& game = *GameController::instance();
        game.selectedScenario(0);
        Node& node = Node::make("wars");
        surviveScenes(node);
        Europe& e = node.add<Europe>();
        auto computers = std::make_unique<AiManage>();
        e.computers = computers.get();
        game.mAiManage = std::move(computers);
        e.watcher = std::make_unique<WarWatcher>(*e.computers);
        return e;
    }();
    return made;
}

Steps playersTurn(Europe& e, WarPlan plan, float skill)
{
    GameController& game = *GameController::instance();
    const int player = game.mPlayerCountryId;
    e.thinks = true;
    e.watcher->countryActs(player);
    Strategist strategist(skill);
    const int dangers = strategist.dangers();
    if (plan == WarPlan::plain) strategist.prepare();
    e.watcher->looksAhead({strategist.goals(), dangers});
    if (plan != WarPlan::nothing) {
        Steps deeds = plan == WarPlan::plain ? strategist.turn() : e.computers->playCountry(player);
        co_await deeds;
    }
    e.watcher->compareRelations(player);
    e.thinks = false;
    game.playerEndTurn();
}

void goOn(Europe& e)
{
    if (e.watcher->hasBattle())
        e.watcher->playBattle();
    else
        World::frame(.02);
}

void prepare(int country, int number)
{
    GameController& game = *GameController::instance();
    game.leave();
    game.clearAllData();
    BMGlobal::random().seed(std::uint64_t(number) + 1);
    game.toSelectCountry();
    game.onCountrySelected(country);
}
}

WarStory playWar(const WarWishes& wishes, int number)
{
    Europe& e = europe();
    GameController& game = *GameController::instance();
    prepare(wishes.country, number);
    e.watcher->begin(wishes.tells);
    e.watcher->onBoard = wishes.onBoard;
    game.gameStart();
    game.onGameUILoadedAndAnimFinish();
    const auto isOver = [&] { return game.mState == State_scenarioEnd; };
    for (int turn = 0; turn < wishes.turns && !isOver(); ++turn) {
        while (!game.canCommand() && !isOver()) goOn(e);
        if (isOver()) break;
        e.run(playersTurn(e, wishes.plan, wishes.skill));
        for (int frame = 0; (e.thinks || !game.canCommand()) && !isOver(); ++frame) {
            if (frame > mostFrames) throw std::runtime_error(fmt::format("war {} is stuck in turn {}", number, turn));
            goOn(e);
        }
        e.watcher->turnEnds();
    }
    e.stopAllSteps();
    return e.watcher->take();
}
