// What a frame of the strategic map costs, with 48 cities and 40 legions on the march: as it lies, pulled, zoomed through its whole range,
// and while cities fall. A frame has 16 ms. And a turn of the others that the player skips.
#include "battlemode/bm_global.h"
#include "battlemode/screens/hud/ui_battle_mode_game_ui.h"
#include "battlemode/screens/legions/ui_bm_legion_select.h"
#include "battlemode/screens/map/shown_war.h"
#include "battlemode/screens/the_war.h"
#include "cpu.h"
#include "drive/look_map.h"
#include "engine/stage/pictures.h"
#include "engine/stage/stage.h"
#include "folders.h"
#include "foundation/finger_control.h"
#include "profile/passing_folder.h"

#include <benchmark/benchmark.h>
#include <chrono>
#include <thread>

namespace {
constexpr double frame = 1. / 60;

// To a neighbour and back, for ever.
Steps wander(Handle<ShownWar> war, std::shared_ptr<Legion> legion)
{
    const auto city = theWar().getCityDataByCityId(legion->mCityId);
    int from = city->mId, to = city->getSurroundingCitiesByIndex(legion->mId % city->surroundingCityCount());
    while (war) {
        co_await war->march(legion, from, to);
        std::swap(from, to);
    }
}

void look(float size, Vec2 at)
{
    MianCamera::mInstance->node().the<FingerContral>().changeToSize(size);
    MianCamera::mInstance->CameraMove(Vec3(at), 0);
}

enum class What { lies, pulled, zoomed, conquered };
void change(What what, int i)
{
    const float t = float(i);
    if (what == What::pulled) MianCamera::mInstance->CameraMove({std::sin(t * .01f) * 8, std::cos(t * .013f) * 5, 0}, 0);
    if (what == What::zoomed) look(3.9f + 1.5f * std::sin(t * .03f), {-1, 1});
    if (what == What::conquered && i > 0 && i % 12 == 0) conquerCity(i / 12 * 7 % 48);
}

// Frames as a player gets them: sixty a second, pictures are read beside the game.
void map(benchmark::State& state, What what)
{
    World::clear();
    Stage stage({.width = int(state.range(0)), .height = int(state.range(1)), .hidden = true});
    readPicturesBeside(true);
    loadScene("UIScene"); // the first one reads the tables
    stage.frame(frame);
    openMap(0, 40);
    for (int i = 0; i < 90; ++i) stage.frame(frame);
    ShownWar& war = *findInScene<ShownWar>();
    look(4.2f, {-1, 1});
    for (const auto& city : theWar().getAllCitys())
        for (const auto& legion : city->mLegions) war.run(wander(war, legion));
    double most = 0;
    int i = -60;
    const auto play = [&] {
        const auto begin = std::chrono::steady_clock::now();
        const double spent = cpu();
        change(what, ++i);
        stage.frame(frame);
        stage.draw();
        if (i > 0) most = std::max(most, cpu() - spent);
        return begin;
    };
    while (i < 0 || stage.waits()) play(), std::this_thread::sleep_for(std::chrono::milliseconds(2));
    for (auto _ : state) {
        const double spent = cpu();
        const auto begin = play();
        state.SetIterationTime((cpu() - spent) / 1e3);
        std::this_thread::sleep_until(begin + std::chrono::duration<double>(frame));
    }
    if (const char* folder = std::getenv("BENCH_PICTURES")) stage.savePicture(fmt::format("{}/map_{}.png", folder, state.range(0)));
    state.counters["longest_ms"] = most;
    World::clear();
}

// All of Europe is the player's, with 40 legions: from the tap to the list's first picture. A player waits 100 ms without noticing.
void listOfLegions(benchmark::State& state)
{
    World::clear();
    Stage stage({.width = int(state.range(0)), .height = int(state.range(1)), .hidden = true});
    readPicturesBeside(true);
    loadScene("UIScene");
    stage.frame(frame);
    openMap(0, 40);
    for (int i = 0; i < 90; ++i) stage.frame(frame);
    GameController& game = theWar();
    for (const auto& city : game.getAllCitys()) {
        game.getCountryData(city->mCountryId)->removeCity(city);
        game.getPlayerCountryData()->addCity(city);
        city->mCountryId = 0;
        for (const auto& legion : city->mLegions) legion->mCountryId = 0;
    }
    double first = 0;
    for (auto _ : state) {
        const double spent = cpu();
        BaseUI* list = UI_BMLegionSelect::showDialog();
        stage.frame(frame);
        stage.draw();
        state.SetIterationTime((cpu() - spent) / 1e3);
        if (first == 0) first = cpu() - spent;
        list->close();
        for (int i = 0; i < 60; ++i) stage.frame(frame);
    }
    state.counters["first_ms"] = first;
    state.counters["legions"] = double(game.getLegionsByCountryId(0).size());
    World::clear();
}

void sizes(benchmark::internal::Benchmark* b)
{
    b->Args({960, 540})->Args({1920, 1080})->Iterations(600)->UseManualTime()->Unit(benchmark::kMillisecond);
}

// All computer countries' turn, once the player doesn't want to watch it: what the rules and the map's state take, without the drawing.
void skippedTurn(benchmark::State& state)
{
    World::clear();
    Stage stage({.width = 960, .height = 540, .hidden = true});
    loadScene("UIScene");
    stage.frame(frame);
    openMap(0, 0);
    for (int i = 0; i < 90; ++i) stage.frame(frame);
    destroy(findInScene<ui_battleModeGameUI>()->node()); // it would ask the player how to fight
    GameController& game = theWar();
    theWar().random.seed(1805);
    for (int i = 0; i < 60 || !game.canCommand(); ++i) stage.frame(frame), stage.draw();
    double most = 0;
    for (auto _ : state) {
        double spent = -cpu();
        game.playerEndTurn();
        game.setSkipAiAnima(true);
        spent += cpu();
        while (game.isInAiControl()) {
            const double before = cpu();
            stage.frame(frame);
            const double one = cpu() - before;
            spent += one, most = std::max(most, one);
        }
        state.SetIterationTime(spent / 1e3);
        while (!game.canCommand() && game.mState != State_scenarioEnd) stage.frame(frame), stage.draw();
    }
    state.counters["longest_ms"] = most;
    World::clear();
}
BENCHMARK(skippedTurn)->Iterations(20)->UseManualTime()->Unit(benchmark::kMillisecond);

BENCHMARK_CAPTURE(map, lies, What::lies)->Apply(sizes);
BENCHMARK_CAPTURE(map, pulled, What::pulled)->Apply(sizes);
BENCHMARK_CAPTURE(map, zoomed, What::zoomed)->Apply(sizes);
BENCHMARK_CAPTURE(map, conquered, What::conquered)->Apply(sizes);
BENCHMARK(listOfLegions)->Args({960, 540})->Args({1920, 1080})->Iterations(8)->UseManualTime()->Unit(benchmark::kMillisecond);
}

int main(int count, char** arguments)
{
    benchmark::Initialize(&count, arguments);
    const PassingFolder files;
    setLogLevel(LogLevel::error);
    Resources::mount(PACKAGE_FOLDER);
    benchmark::RunSpecifiedBenchmarks();
}
