// What towns raise when the computer plays them.
#include "ai/product_ai.h"
#include "board/small_battle.h"

#include <gtest/gtest.h>

namespace {
constexpr int france = 0, austria = 4, line = 504, town = 1003, here = 3003;

struct Town {
    explicit Town(int every, std::vector<SmallBattle::Placed> guests = {}) : battle(8, 7, with(std::move(guests)))
    {
        battle.start();
        const Unit place = battle.at(here)->canOccupied() ? battle.at(here) : battle.tile(here)->mObjPiece2;
        product = &place->node().add<ProductAI>();
        battle.board.mAiChangeVal = -100; // never outnumbered
        product->mRecord = {every, {{austria, 1}}, false};
    }
    static std::vector<SmallBattle::Placed> with(std::vector<SmallBattle::Placed> guests)
    {
        guests.insert(guests.begin(), {{104, france, 6007}, {town, austria, here}});
        return guests;
    }
    // One turn; what it has raised goes away again.
    bool raises()
    {
        const auto& all = PieceManager::mInstance->getPiecesByCountry(austria);
        const std::size_t before = all.size();
        product->excuteProduct();
        if (all.size() == before) return false;
        last = all.back()->PiecesIdx();
        moved = all.back()->IsMoved() && all.back()->IsAttack();
        PieceManager::mInstance->removePiece(all.back());
        return true;
    }
    std::string turns(int count)
    {
        std::string text;
        while (count-- > 0) text += raises() ? 'x' : '.';
        return text;
    }
    SmallBattle battle;
    ProductAI* product;
    int last = 0;
    bool moved = false;
};
}

TEST(Production, KeepsItsRhythm)
{
    Town steady(3);
    EXPECT_EQ(steady.turns(7), "..x..x.");
    EXPECT_TRUE(steady.moved) << "it acts from its next turn on";
    const std::vector<int> list = steady.product->getProductListByCountryId(austria);
    EXPECT_NE(std::ranges::find(list, steady.last), list.end());

    steady.battle.board.mAiChangeVal = 100; // outnumbered: every other turn, from the next one on
    EXPECT_EQ(steady.turns(6), ".x.x.x");
    EXPECT_TRUE(steady.product->mRecord.mIsInDefenseAi);
    steady.battle.board.mAiChangeVal = -100;
    EXPECT_EQ(steady.turns(4), "..x.");
    EXPECT_FALSE(steady.product->mRecord.mIsInDefenseAi);
}

TEST(Production, NeedsRoom)
{
    Town guarded(1, {{line, austria, here}});
    const Unit guard = guarded.battle.at(here);
    guard->mPiecesData.m_isMoved = guard->mPiecesData.m_isAttack = false;
    EXPECT_TRUE(guarded.raises());
    EXPECT_EQ(guard->getTileId(), 2004) << "steps aside";
    EXPECT_EQ(guarded.battle.at(2004), guard);
    EXPECT_FALSE(guard->IsMoved());

    Town tired(1, {{line, austria, here}});
    tired.battle.at(here)->mPiecesData.m_isMoved = true;
    EXPECT_FALSE(tired.raises());

    Town foreign(1);
    foreign.product->mRecord.mCountryProudctId = {{france, 1}};
    EXPECT_FALSE(foreign.raises()) << "nothing for this owner";
    EXPECT_TRUE(foreign.product->getProductListByCountryId(austria).empty());
}

TEST(Production, Conditions)
{
    struct Case {
        pai_condition condition;
        int value;
        bool holds;
        std::vector<SmallBattle::Placed> others;
    };
    const SmallBattle::Placed foe{104, france, 3004}, guard{line, austria, here}, intruder{104, france, here};
    const std::vector<Case> cases{
        {pai_SurrodEnemyNumUp, 0, true, {foe}},
        {pai_SurrodEnemyNumUp, 1, false, {foe}},
        {pai_SurrodEnemyNumLow, 1, false, {foe}},
        {pai_hasEnemyInVision, 0, true, {{104, france, 3005}}},
        {pai_hasEnemyInVision, 0, false, {}},
        {pai_hasMyMoveAbleUnite, 0, true, {guard}},
        {pai_hasMyMoveAbleUnite, 0, false, {intruder}},
        {pai_hasEnemyUnite, 0, true, {intruder}},
        {pai_hasEnemyUnite, 0, false, {guard}},
        {pai_hasUniteStand, 0, true, {guard}},
        {pai_hasUniteStand, 0, false, {}},
        {pai_hpUp, 50, true, {guard}},
        {pai_hpLow, 50, false, {guard}},
        {pai_buildNumPecentUp, 49, true, {{town, france, 5003}}},
        {pai_buildNumPecentUp, 50, false, {{town, france, 5003}}},
        {pai_isTargetBuild, 0, false, {}},
        {pai_IsEnemyCounyMax, 0, false, {}},
        {pai_cityBattleUp, 0, true, {}},
    };
    for (const Case& c : cases) {
        Town scene(1, c.others);
        PAILogicData node{c.condition, c.value};
        for (const Unit& u : PieceManager::mInstance->getPiecesByCountry(austria))
            u->mPiecesData.m_isMoved = u->mPiecesData.m_isAttack = false;
        EXPECT_EQ(scene.product->handleAiCondition(node), c.holds) << "condition " << c.condition << ", case " << &c - &cases[0];
    }
}
