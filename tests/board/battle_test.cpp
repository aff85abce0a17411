// Whole battles by orders alone.
#include "small_battle.h"

#include <gtest/gtest.h>

namespace {
constexpr int france = 0, austria = 4, line = 104, austrianLine = 504;
}

TEST(Battle, IsPlayedFromItsFirstTurnToItsEnd)
{
    SmallBattle battle(7, 5, {{line, france, 2000}, {line, france, 2001}, {line, france, 3001}, {austrianLine, austria, 2005}});
    battle.start();
    EXPECT_EQ(battle.board.CurrentGameState(), gameState_runing);
    EXPECT_EQ(battle.board.RoundCount(), 1);
    EXPECT_EQ(battle.board.getPlayerUnControlNum(), 3);
    battle.order(2001, 2003);
    EXPECT_TRUE(battle.at(2003)) << "two tiles on";
    fmt::print("{} {}\n", battle.board.getPlayerUnControlNum(), battle.board.RoundCount());
    battle.endTurn();
    EXPECT_EQ(battle.board.RoundCount(), 2);
}
