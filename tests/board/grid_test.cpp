#include "small_battle.h"

#include <gtest/gtest.h>

namespace {
std::vector<int> numbers(const Tiles& tiles)
{
    std::vector<int> all;
    for (const Tile& t : tiles) all.push_back(t->index());
    return all;
}
}

TEST(Grid, OddRowsAreShiftedAndShorter)
{
    const SmallBattle battle(3, 2, {});
    EXPECT_EQ(numbers(battle.board.tiles()), (std::vector{0, 1, 2, 1000, 1001}));
    for (const int none : {1002, 3, 2000, -1, 999}) EXPECT_FALSE(battle.board.getTileDataByIdx(none)) << none;
    EXPECT_EQ(numbers(battle.board.getSurroundTiles(*battle.tile(1000))), (std::vector{1, 0, 1001}));
    EXPECT_EQ(numbers(battle.board.getSurroundTiles(*battle.tile(0))), (std::vector{1, 1000}));
    EXPECT_FLOAT_EQ(battle.tile(1000)->node().position().x,
                    (battle.tile(0)->node().position().x + battle.tile(1)->node().position().x) / 2);
}
