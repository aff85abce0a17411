#include "ai/product_ai.h"
#include "board/small_battle.h"
#include "extra_skill.h"

#include <gtest/gtest.h>

namespace {
constexpr int french = 104, prussian = 204, sappers = 112, town = 1003, redoubt = 1011;

TEST(Upkeep, StrengthComesBack)
{
    struct {
        const char* what;
        std::vector<SmallBattle::Placed> units; // the first one is hurt
        bool forCity;
        float gained;
        int heldFor = 0; // turns
    } rows[] = {
        {"in the open", {{french, 0, 2}}, false, 0},
        {"in the open, where it is held", {{french, 0, 2}}, false, 0, 2},
        {"in its own town", {{town, 0, 2}, {french, 0, 2}}, false, .08f},
        {"in a fight for a city", {{town, 0, 2}, {french, 0, 2}}, true, 0},
        {"in somebody else's town", {{town, 1, 2}, {french, 0, 2}}, false, 0},
        {"walls", {{redoubt, 0, 2}}, true, .08f},
    };
    for (const auto& row : rows) {
        SmallBattle b(5, 1, {{french, 0, 0}, {prussian, 1, 4}});
        for (const auto& p : row.units) b.place(p);
        if (row.forCity) b.board.mBattle.city.emplace();
        const Unit u = b.at(2);
        u->mLimitMoveTurn = row.heldFor;
        u->setHp(u->getMaxHp() / 2);
        u->newTurnStart(0);
        EXPECT_FLOAT_EQ(u->getCurHp(), u->getMaxHp() * (.5f + row.gained)) << row.what;
        u->setHp(u->getMaxHp() - 1);
        u->newTurnStart(0);
        EXPECT_FLOAT_EQ(u->getCurHp(), u->getMaxHp() - (row.gained > 0 ? 0 : 1)) << row.what;
    }
}

TEST(Upkeep, AnEnemyInTheTownKeepsItFromMending)
{
    SmallBattle b(3, 1, {{french, 0, 0}, {town, 0, 1}, {prussian, 1, 1}});
    const Unit place = b.tile(1)->mObjPiece2;
    place->setHp(50);
    place->newTurnStart(0);
    EXPECT_EQ(place->getCurHp(), 50);
}

TEST(Upkeep, TownsPayTheirOwnerOnce)
{
    SmallBattle b(3, 1, {{town, 0, 0}, {town, 1, 1}});
    const auto money = [&] { return b.board.getMaterialNum(materials_qian); };
    b.at(0)->newTurnStart(0);
    EXPECT_EQ(money(), 50);
    EXPECT_EQ(b.board.getMaterialNum(materials_steel), 10);
    b.at(1)->newTurnStart(1);
    EXPECT_EQ(money(), 50) << "not for the enemy's";
    b.at(0)->mPiecesData.m_isPlayerAi = true;
    b.at(0)->newTurnStart(0);
    EXPECT_EQ(money(), 50);
}

// Two pieces share a work as the engineer's order leaves them.
struct Works {
    Works() : b(5, 1, {{sappers, 0, 0}, {redoubt, 0, 1}, {prussian, 1, 4}})
    {
        builder->mBuildData = site->mBuildData = PiecesLogic::mBuildList.emplace_back(
            std::make_shared<BuildData>(BuildData{builder->GUID(), builder->GUID(), 0, site->GUID(), 1, 0, 4}));
        site->setHp(0);
    }
    ~Works() { PiecesLogic::mBuildList.clear(); }
    void turn()
    {
        builder->newTurnStart(0);
        site->newTurnStart(0);
    }
    SmallBattle b;
    Unit builder = b.at(0), site = b.at(1);
};

TEST(Upkeep, AWorkRisesInEqualShares)
{
    Works w;
    for (const int share : {1, 2, 3}) {
        w.turn();
        EXPECT_FLOAT_EQ(w.site->getCurHp(), w.site->getMaxHp() * float(share) / 4);
        EXPECT_TRUE(w.builder->IsMoved() && w.builder->IsAttack());
        EXPECT_EQ(w.builder->getMoveDistance(), 0);
        EXPECT_FALSE(w.site->canBattleAble());
    }
    w.turn();
    EXPECT_EQ(w.site->getCurHp(), w.site->getMaxHp());
    EXPECT_TRUE(w.site->canBattleAble());
    EXPECT_GT(w.builder->getMoveDistance(), 0);
    EXPECT_TRUE(PiecesLogic::mBuildList.empty());
}

TEST(Upkeep, AWorkGainsNothingWhenItsBattleGoesOn)
{
    MissionFile record;
    float share = 0;
    {
        Works w;
        w.b.start();
        w.b.endTurn();
        share = w.site->getCurHp();
        record = MissionFile::read(w.b.board.record().write());
    }
    SmallBattle next([&] { return &BattleStart::make(record, 5, 1); });
    next.start();
    EXPECT_EQ(next.at(1)->getCurHp(), share);
    next.endTurn();
    EXPECT_FLOAT_EQ(next.at(1)->getCurHp(), share * 3 / 2) << "the third of four";
}

TEST(Upkeep, WhoeverLosesHisPartnerIsFree)
{
    for (const bool builderFalls : {true, false}) {
        Works w;
        w.turn();
        w.b.place({french, 0, 2}).excuteDamage(1, {}, false);
        PieceManager::mInstance->removePiece(builderFalls ? w.builder : w.site);
        EXPECT_FALSE((builderFalls ? w.site : w.builder)->mBuildData);
        EXPECT_TRUE(PiecesLogic::mBuildList.empty());
    }
}

TEST(Upkeep, ATurnEnds)
{
    SmallBattle b(3, 1, {{french, 0, 0}});
    PiecesLogic& u = *b.at(0);
    u.mLimitMoveTurn = 2;
    u.mPiecesData.m_attackNum = 1;
    EXPECT_EQ(u.getMoveDistance(), 0);
    u.onTurnEnd(0);
    EXPECT_EQ(u.getMoveDistance(), 0);
    u.onTurnEnd(0);
    EXPECT_EQ(u.getMoveDistance(), 30);
    EXPECT_EQ(u.AttackNum(), 0) << "its answers in other turns are first blows";
}

TEST(Upkeep, SuppliesAreSpentAndFilledUp)
{
    SmallBattle b(4, 2, {{french, 0, 0}, {prussian, 1, 3}});
    PiecesLogic &u = *b.at(0), &carrier = b.place({118, 0, 1000});
    EXPECT_FALSE(u.needBuji());
    EXPECT_EQ(u.addOil(10), 0) << "it uses none";
    u.mPiecesData.m_curBullet -= 4;
    EXPECT_TRUE(u.needBuji());
    EXPECT_EQ(u.addBullet(10), 4);
    EXPECT_FALSE(u.needBuji());

    EXPECT_FALSE(carrier.popZhuangzaiList());
    const Unit first(b.place({french, 0, 1})), last(b.place({french, 0, 2}));
    carrier.Zhuangzai(first), carrier.Zhuangzai(last);
    EXPECT_EQ(carrier.popZhuangzaiList(), last);
    EXPECT_EQ(carrier.mPiecesData.m_zhuangzaiGuid, std::vector{first->GUID()});
}
}
