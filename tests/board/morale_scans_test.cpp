// Neighbours and morale.
#include "small_battle.h"

#include <gtest/gtest.h>

namespace {
constexpr int france = 0, prussia = 1, line = 104, hussars = 107, prussianLine = 204, town = 1003, depot = 1006;

// Round the middle, 2002, clockwise from the upper right.
constexpr int ring[] = {1002, 2003, 3002, 3001, 2001, 1001};
}

TEST(Neighbours, SurroundASoldier)
{
    constexpr int costs[] = {0, 0, 0, 0, -5, -8, -10};
    for (int enemies = 0; enemies <= 6; ++enemies) {
        SmallBattle b(5, 5, {{line, france, 2002}});
        b.board.mCountries.push_back(prussia), b.board.mCountrySide.push_back(1);
        for (int i = 0; i < enemies; ++i) b.place({prussianLine, prussia, ring[i]});
        b.board.calcuAroundMoraleAndAssist(b.tile(2002));
        EXPECT_EQ(b.at(2002)->mPiecesData.m_baoweiShiqi, costs[enemies]) << enemies;
        EXPECT_EQ(b.board.cheackBaowei(*b.tile(2002)), enemies > 2) << enemies;
        EXPECT_EQ(b.board.getEnemySurroundNum(*b.at(2002)), enemies);
    }
}

TEST(Neighbours, PincersHurtOnceUntilTheyOpen)
{
    SmallBattle b(5, 5, {{line, france, 2002}, {prussianLine, prussia, 2001}, {prussianLine, prussia, 2003}});
    const Unit victim = b.at(2002);
    const auto look = [&] { b.board.calcuCrossMorale(b.tile(2002), false); };
    look(), look();
    EXPECT_EQ(victim->getShiqi(), 80);
    EXPECT_TRUE(victim->mPiecesData.m_crossState[1]);
    b.at(2003)->excuteDamage(1000, {}, false);
    EXPECT_FALSE(victim->mPiecesData.m_crossState[1]) << "the dead let go, on open ground too";
    b.place({prussianLine, prussia, 2003});
    look();
    EXPECT_EQ(victim->getShiqi(), 60);
}

TEST(Neighbours, FriendsAndPlacesGiveHeart)
{
    struct {
        const char* what;
        std::vector<SmallBattle::Placed> units; // the last one is asked
        int assist, supply, stay;
    } rows[] = {
        {"alone", {{line, france, 2002}}, 0, 0, 0},
        {"one friend", {{line, france, 2003}, {line, france, 2002}}, 2, 0, 0},
        {"two", {{line, france, 2003}, {line, france, 1001}, {line, france, 2002}}, 3, 0, 0},
        {"riders need none", {{line, france, 2003}, {line, france, 1001}, {hussars, france, 2002}}, 0, 0, 0},
        {"a town beside it", {{town, france, 2003}, {line, france, 2002}}, 0, 2, 0},
        {"a town too far away", {{town, france, 2004}, {line, france, 2002}}, 0, 0, 0},
        {"a depot reaches farther", {{depot, france, 2004}, {line, france, 2002}}, 0, 2, 0},
        {"the enemy's", {{depot, prussia, 2004}, {line, france, 2002}}, 0, 0, 0},
        {"in its own town", {{town, france, 2002}, {line, france, 2002}}, 0, 2, 5},
        {"in the enemy's town", {{town, prussia, 2002}, {line, france, 2002}}, 0, 0, 0},
    };
    for (const auto& row : rows) {
        SmallBattle b(6, 5, {{line, france, 4000}, {prussianLine, prussia, 4005}});
        for (const auto& p : row.units) b.place(p);
        b.at(2002)->onTurnEnd(france);
        const PiecesData& d = b.at(2002)->mPiecesData;
        EXPECT_EQ(d.m_assistMorale, row.assist) << row.what;
        EXPECT_EQ(d.m_supplyMorale, row.supply) << row.what;
        EXPECT_EQ(d.m_stayMorale, row.stay) << row.what;
    }
}
