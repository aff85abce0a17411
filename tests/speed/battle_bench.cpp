// What a frame of a large battle costs: sixty animated units on the board of Marengo, and a volley every half second. A frame has 16 ms.
#include "ai/ai_logic.h"
#include "board/battle_start.h"
#include "board/screens/shown_battle.h"
#include "cpu.h"
#include "data/game_xml_loader.h"
#include "engine/stage/stage.h"
#include "folders.h"
#include "foundation/global.h"
#include "foundation/main_camera.h"
#include "foundation/text.h"
#include "profile/passing_folder.h"
#include "units/piece_manager.h"

#include <benchmark/benchmark.h>

namespace {
constexpr double frame = 1. / 60;

void addCamera()
{
    Node& eye = Node::make("Main Camera");
    eye.setTag("MainCamera");
    eye.add<Camera>();
    eye.add<SoundSource>();
    eye.add<MianCamera>();
}

// Two armies on the mission's board, all of them in sight.
class Field {
public:
    Field() : board(make())
    {
        board.mView = std::make_shared<ShownBattle>(board);
        board.node().setShown(true);
        constexpr int types[2][8] = {{101, 102, 104, 105, 107, 108, 113, 115}, {502, 504, 505, 507, 508, 510, 512, 513}};
        for (int i = 0; int(armies[0].size() + armies[1].size()) < 60; ++i) {
            const int side = i % 2, column = board.mtileNum_W / 2 + (side ? -1 - i / 2 % 6 : 1 + i / 2 % 6), row = 1 + i / 12;
            const Tile tile = board.getTileDataByIdx(column + row * 1000);
            if (tile && (!tile->mObjPiece || tile->mObjPiece->isMapData()))
                armies[side].push_back(
                    board.BuildPieces(types[side][std::size_t(i / 2 % 8)], board.mCountries[std::size_t(side)], tile, false));
        }
    }
    void liftFog()
    {
        for (const Tile& tile : board.tiles()) tile->setMiWuCount(tile->MiWuCount() + 1);
    }
    void rest() // as at the start of the first turn; the computer plays both sides
    {
        for (const Units& army : armies)
            for (const Unit& u : army) {
                u->mPiecesData.m_isMoved = u->mPiecesData.m_isAttack = false;
                u->mPiecesData.m_isPlayerAi = u->CountryIdx() == board.m_CurrentPlayerCountry;
            }
    }
    void volley(int number)
    {
        const Unit striker = armies[number % 2][std::size_t(number * 7) % armies[number % 2].size()],
                   target = armies[1 - number % 2][std::size_t(number * 5) % armies[1 - number % 2].size()];
        striker->setHp(striker->getMaxHp());
        target->setHp(target->getMaxHp());
        striker->excuteAttack(target->mBoardTileLogic, false);
    }

    BoardLogic& board;

private:
    static BoardLogic& make()
    {
        addCamera();
        return BattleStart::make({.mission = {CampType::type_France, 3, game_DiffcultMode_easy}});
    }
    Units armies[2];
};

void battle(benchmark::State& state)
{
    World::clear();
    Stage stage({.width = int(state.range(0)), .height = int(state.range(1)), .hidden = true});
    Field field;
    for (int i = 0; i < 240; ++i) { // behind the smoke of the opening
        if (i == 180) field.liftFog();
        stage.frame(frame);
        stage.draw();
    }
    double most = 0;
    int n = 0;
    for (auto _ : state) {
        const double begin = cpu();
        if (++n % 30 == 0) field.volley(n / 30);
        stage.frame(frame);
        stage.draw();
        most = std::max(most, cpu() - begin);
    }
    if (const char* folder = std::getenv("BENCH_PICTURES")) stage.savePicture(fmt::format("{}/battle_{}.png", folder, state.range(0)));
    state.counters["longest_ms"] = most;
    World::clear();
}
BENCHMARK(battle)->Args({960, 540})->Args({1920, 1080})->Iterations(1800)->Unit(benchmark::kMillisecond);

// The computer plays all sixty, and the player skips that.
struct Skipped {
    double rules = 0, longest = 0; // ms: of the whole turn, of one frame with its picture
    int units = 0;
};
Skipped skipTurn(Stage& stage)
{
    World::clear();
    Field field;
    for (int i = 0; i < 120; ++i) {
        if (i == 60) field.liftFog();
        stage.frame(frame);
        stage.draw();
    }
    field.board.gameStart();
    field.rest();
    field.board.startAiControl();
    AILogic& ai = *AILogic::s_instance;
    ai.m_skipAIEft = ai.m_skipAIEftRecode = true;
    Skipped turn;
    ai.mDeeds.add([&turn](const AILogic::Deed&) { ++turn.units; });
    for (const int round = field.board.RoundCount(); field.board.RoundCount() == round && !field.board.isDecided();) {
        const double begin = cpu();
        stage.frame(frame);
        turn.rules += cpu() - begin;
        stage.draw();
        turn.longest = std::max(turn.longest, cpu() - begin);
    }
    return turn;
}

void skippedTurn(benchmark::State& state)
{
    Stage stage({.width = 960, .height = 540, .hidden = true});
    skipTurn(stage); // the loading screen would have read the pictures
    double longest = 0;
    int units = 0;
    for (auto _ : state) {
        const Skipped turn = skipTurn(stage);
        state.SetIterationTime(turn.rules / 1e3);
        longest = std::max(longest, turn.longest);
        units = turn.units;
    }
    state.counters["longest_ms"] = longest;
    state.counters["units"] = units;
    World::clear();
}
BENCHMARK(skippedTurn)->UseManualTime()->Iterations(10)->Unit(benchmark::kMillisecond);
}

int main(int count, char** arguments)
{
    const PassingFolder playersFiles;
    setLogLevel(LogLevel::error);
    Resources::mount(PACKAGE_FOLDER);
    Language::init(SystemLanguage::English);
    Msg::init("xmlData/msg_en");
    GameXmlLoader::loadAll();
    Global::m_initRes = true;
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
