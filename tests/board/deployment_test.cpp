// The player places his troops before the first turn.
#include "small_battle.h"

#include <gtest/gtest.h>

namespace {
constexpr int france = 0, prussia = 1, line = 104, hussars = 107, prussianLine = 204, hill = 1022;
}

TEST(Deployment, TroopsTakeAFreeTileOrTheOneUnderTheFinger)
{
    SmallBattle b(5, 3, {{line, france, 0}, {hill, -1, 1}, {prussianLine, prussia, 2004}});
    PlayerData::resetToInitial();
    const int guard = PlayerData::addSpecialTroop(CountryType::type_France, "Guard", line, 1)->m_idx,
              riders = PlayerData::addSpecialTroop(CountryType::type_France, "Riders", hussars, 1)->m_idx;
    for (const int id : {0, 1, 2, 1, 77}) b.board.mDeployment.addDeployTile(id);
    const auto finger = [&](int tile) { return b.tile(tile)->node().position().xy(); };
    Unit back;
    const auto takeBack = [&](PiecesLogic& unit) {
        back = unit;
        if (unit.TroopId() != -1) destroyNow(unit.node());
    };

    const Unit first = b.board.mDeployment.deployMissionModeTroop(guard, {}, takeBack, 0);
    ASSERT_TRUE(first);
    EXPECT_EQ(first->getTileId(), 1) << "hills are free, who stands there stays";
    EXPECT_EQ(first->TroopId(), guard);
    EXPECT_FALSE(b.board.mDeployment.deployMissionModeTroop(riders, finger(1001), takeBack, -1)) << "not there";
    EXPECT_FALSE(back);
    EXPECT_FALSE(b.board.mDeployment.deployMissionModeTroop(riders, finger(0), takeBack, -1));
    EXPECT_EQ(back, b.at(0));
    const Unit second = b.board.mDeployment.deployMissionModeTroop(riders, finger(2), takeBack, -1);
    ASSERT_TRUE(second);
    EXPECT_EQ(second->getTileId(), 2);
    EXPECT_FALSE(b.board.mDeployment.deployMissionModeTroop(riders, {}, takeBack, 0)) << "all tiles are taken";
    EXPECT_FALSE(b.board.mDeployment.deployMissionModeTroop(99, finger(2), takeBack, -1)) << "there is no such troop";

    b.board.mDeployment.redeploy(first, b.tile(2));
    EXPECT_TRUE(b.at(2) == first && b.at(1) == second) << "they change places";
    b.board.mDeployment.redeploy(first, b.tile(0));
    EXPECT_TRUE(b.at(2) == first) << "who belongs to the mission stays";
    b.board.mDeployment.takeBack(first);
    EXPECT_FALSE(b.at(2));
    EXPECT_TRUE(b.board.mDeployment.deployMissionModeTroop(guard, {}, takeBack, 0)) << "the tile is free again";
    PlayerData::resetToInitial();
}

// Placing them frightens nobody, however often; between two enemies the battle begins with less heart.
TEST(Deployment, PincersCountOnceAsTheBattleBegins)
{
    SmallBattle b(5, 3, {{line, france, 0}, {prussianLine, prussia, 1002}});
    for (int i = 0; i < 3; ++i) {
        const Unit left = b.board.BuildPieces(line, france, b.tile(1001), false),
                   right = b.board.BuildPieces(line, france, b.tile(1003), false);
        EXPECT_EQ(b.at(1002)->getShiqi(), 100);
        if (i < 2) b.board.mDeployment.takeBack(left), b.board.mDeployment.takeBack(right);
    }
    b.start();
    EXPECT_EQ(b.at(1002)->getShiqi(), 80);
}
