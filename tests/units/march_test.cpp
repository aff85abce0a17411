#include "board/small_battle.h"

#include <gtest/gtest.h>

namespace {
constexpr int french = 104, prussian = 204, hussars = 107, guns = 115, town = 1003, mine = 1014;

void order(PiecesLogic& unit, const Tile& to)
{
    EXPECT_TRUE(unit.canMoveTo(to)) << to->index();
    unit.mDecisionMoveTarget = to;
    unit.moveToTarget();
}

TEST(March, AUnitLeavesItsPlaceAndTakesAnother)
{
    SmallBattle b(9, 1, {{town, 0, 1}, {hussars, 0, 1}, {town, -1, 4}, {prussian, 1, 8}});
    PiecesLogic& u = *b.at(1);
    std::string told;
    u.m_moveEndCallback.add(Callback<PiecesLogic&>(u, [&](PiecesLogic& who) { told += who.IsMoved() ? "moved" : "moves"; }));
    order(u, b.tile(4));
    EXPECT_EQ(b.at(1)->getPieceType(), pieces_type_town) << "what lay beneath it is on top again";
    EXPECT_FALSE(b.tile(1)->mObjPiece2);
    EXPECT_EQ(b.at(4), Unit(u));
    EXPECT_EQ(b.tile(4)->mObjPiece2->getPieceType(), pieces_type_town);
    EXPECT_EQ(u.getTileId(), 4);
    EXPECT_EQ(u.mPiecesData.mPreTileId, 1);
    EXPECT_EQ(u.m_movedDistance, 3);
    EXPECT_EQ(PiecesLogic::m_curRushedPieces, u.GUID());
    EXPECT_EQ(u.node().position().xy(), b.tile(4)->node().position().xy());
    EXPECT_EQ(told, "moved");
    EXPECT_FALSE(u.canMoveTo(b.tile(5)));
}

TEST(March, WhatMayStillBeDoneAfterwards)
{
    struct {
        int type;
        bool mayAttack;
    } rows[] = {{french, true}, {guns, false}, {113, true}}; // horse artillery fires after a move
    for (const auto& row : rows) {
        SmallBattle b(5, 1, {{row.type, 0, 0}, {prussian, 1, 4}});
        b.at(0)->getAttackAbleListAtOtherTile(b.tile(3), true);
        EXPECT_EQ(b.at(0)->attackAbleTile.empty(), !row.mayAttack) << "it shows whom it could hit from there";
        order(*b.at(0), b.tile(1));
        EXPECT_EQ(b.at(1)->IsAttack(), !row.mayAttack) << row.type;
        EXPECT_EQ(b.at(1)->State(), pieces_state::free);
    }
}

TEST(March, AHiddenMineStopsIt)
{
    SmallBattle b(7, 1, {{hussars, 0, 0}, {mine, 1, 2}, {mine, 0, 1}});
    ASSERT_TRUE(b.tile(2)->mObjPiece3);
    PiecesLogic& u = *b.at(0);
    order(u, b.tile(4));
    EXPECT_EQ(u.getTileId(), 2);
    EXPECT_EQ(u.m_movedDistance, 4);
    EXPECT_TRUE(u.IsAttack());
    u.newTurnStart(0);
    order(u, b.tile(4));
    EXPECT_EQ(u.getTileId(), 4) << "it gets away from the mine on which it stands";
}

TEST(March, WithoutAWayItStays)
{
    SmallBattle b(7, 1, {{hussars, 0, 0}, {1013, 1, 2}, {prussian, 1, 6}});
    PiecesLogic& u = *b.at(0);
    int ends = 0;
    u.m_moveEndCallback.add(Callback<PiecesLogic&>(u, [&](PiecesLogic&) { ++ends; }));
    for (const int to : {4, 0}) {
        u.newTurnStart(0);
        u.mDecisionMoveTarget = b.tile(to);
        u.moveToTarget();
        EXPECT_EQ(b.at(0), Unit(u));
        EXPECT_EQ(u.State(), pieces_state::free);
        EXPECT_TRUE(u.IsMoved());
    }
    EXPECT_EQ(ends, 2);
}

TEST(March, TheChosenUnitKnowsWhatItMayDo)
{
    SmallBattle b(7, 3, {{french, 0, 1002}, {prussian, 1, 1003}, {prussian, 1, 1005}});
    PiecesLogic& u = *b.at(1002);
    u.selected(b.tile(1002));
    EXPECT_EQ(u.State(), pieces_state::selected);
    EXPECT_TRUE(u.attackAble(b.tile(1003), false));
    EXPECT_FALSE(u.attackAble(b.tile(1005), false));
    EXPECT_TRUE(u.supportMoveTo(b.tile(1001)));
    EXPECT_TRUE(u.canStillAct());
    u.mPiecesData.m_isMoved = true;
    EXPECT_TRUE(u.canStillAct()) << "an enemy stands beside it";
    u.mPiecesData.m_isAttack = true;
    EXPECT_FALSE(u.canStillAct());
    u.unSelected({});
    EXPECT_TRUE(u.attackAbleTile.empty() && u.moveAblePath.empty());
    EXPECT_EQ(u.State(), pieces_state::free);
}

// A gun's table of ranges: how near and how far, over whose heads.
TEST(March, WhomAUnitMayHit)
{
    SmallBattle b(9, 1, {{414, 0, 0}, {prussian, 1, 1}, {prussian, 1, 2}, {town, 1, 3}, {prussian, 1, 4}});
    b.at(0)->getAttackAbleList(b.tile(0), false);
    EXPECT_EQ(b.at(0)->attackAbleTile, (Tiles{b.tile(2), b.tile(3)})) << "mortars reach two and three tiles";
    b.at(2)->mPiecesData.m_ishide = true;
    b.at(0)->getAttackAbleList(b.tile(0), false);
    EXPECT_EQ(b.at(0)->attackAbleTile, Tiles{b.tile(3)}) << "nobody sees the other one";
}
}
