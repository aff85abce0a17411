// What the computer's turn asks of the units' rules: two armies of thirty, three tiles apart, with generals and a commander.
#include "board/small_battle.h"

#include <benchmark/benchmark.h>

namespace {
struct Armies {
    Armies() : b(24, 14, {{104, 0, 0}, {204, 1, 13000}})
    {
        constexpr int foot[] = {104, 105, 106, 107, 108, 110, 113, 115, 116, 102},
                      other[] = {204, 205, 206, 208, 209, 211, 212, 213, 215, 202};
        for (int i = 0; i < 30; ++i) {
            for (const auto& [country, types, row] : {std::tuple{0, foot, 5}, std::tuple{1, other, 9}}) {
                const int at = (row + (row == 5 ? -(i / 15) : i / 15)) * 1000 + i % 15 + 4;
                b.place({1022, -1, at});
                PiecesLogic& u = b.place({types[i % 10], country, at});
                if (i % 3) continue;
                u.mPiecesData.m_GeneralId = country ? 21 + i / 6 : 1 + i / 3;
                u.mPiecesData.m_GeneralLevl = 5;
                GeneralManager::onGeneralAdd(u);
            }
        }
        all = PieceManager::mInstance->getPieceDatasByCamp(0);
        enemies = PieceManager::mInstance->getPieceDatasByCamp(1);
    }
    SmallBattle b;
    Units all, enemies;
};

void damage(benchmark::State& state)
{
    Armies armies;
    std::size_t i = 0;
    for (auto _ : state) {
        const Unit& a = armies.all[i % armies.all.size()];
        benchmark::DoNotOptimize(a->getDamage(armies.enemies[i * 7 % armies.enemies.size()]));
        ++i;
    }
}
BENCHMARK(damage);

void moveDistance(benchmark::State& state)
{
    Armies armies;
    std::size_t i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(armies.all[++i % armies.all.size()]->getMoveDistance());
}
BENCHMARK(moveDistance);

// All sixty look from every tile that they reach whom they could defeat there.
void turnOfSixty(benchmark::State& state)
{
    Armies armies;
    int asked = 0;
    for (auto _ : state)
        for (const Units* side : {&armies.all, &armies.enemies})
            for (const Unit& u : *side) {
                u->unSelected({});
                u->mPiecesData.m_isMoved = u->mPiecesData.m_isAttack = false;
                if (!u->canMoveTo(u->mBoardTileLogic)) u->moveAblePath.push_back(u->mBoardTileLogic);
                for (const Tile& from : Tiles(u->moveAblePath)) {
                    u->getAttackAbleListAtOtherTile(from, false);
                    for (const Tile& t : u->attackAbleTile) ++asked, benchmark::DoNotOptimize(t->mObjPiece->canBeKilledImmediately(u));
                }
            }
    state.counters["blows"] = benchmark::Counter(asked, benchmark::Counter::kAvgIterations);
}
BENCHMARK(turnOfSixty)->Unit(benchmark::kMillisecond);

// The computer plays all sixty, each army in its turn, while nobody looks on. No frame may take longer than the player sees.
void computerPlaysSixty(benchmark::State& state)
{
    double longest = 0;
    std::unique_ptr<Armies> armies;
    for (auto _ : state) {
        state.PauseTiming();
        armies = nullptr; // there is but one battle at a time
        armies = std::make_unique<Armies>();
        for (const Unit& u : armies->all) u->mPiecesData.m_isPlayerAi = true;
        armies->b.start();
        armies->b.board.startAiControl();
        state.ResumeTiming();
        do {
            const auto began = std::chrono::steady_clock::now();
            SmallBattle::frame();
            longest = std::max(longest, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - began).count());
        } while (armies->b.board.isAiContral() && !armies->b.board.isDecided());
    }
    state.counters["longest frame, ms"] = longest;
}
BENCHMARK(computerPlaysSixty)->Unit(benchmark::kMillisecond);
}

BENCHMARK_MAIN();
