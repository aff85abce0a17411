// What the computer's turn asks of the units' rules: two armies of thirty face to face, with generals and a commander.
#include "board/small_battle.h"

#include <benchmark/benchmark.h>

namespace {
struct Armies {
    Armies() : b(24, 14, {{104, 0, 0}, {204, 1, 13000}})
    {
        constexpr int foot[] = {104, 105, 106, 107, 108, 110, 113, 115, 116, 102},
                      other[] = {204, 205, 206, 208, 209, 211, 212, 213, 215, 202};
        for (int i = 0; i < 30; ++i) {
            for (const auto& [country, types, row] : {std::tuple{0, foot, 6}, std::tuple{1, other, 7}}) {
                const int at = (row + (row == 6 ? -(i / 15) : i / 15)) * 1000 + i % 15 + 4;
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
}

BENCHMARK_MAIN();
