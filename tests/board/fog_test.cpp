// What the player sees, and what waits for him where he sees nothing.
#include "small_battle.h"

#include <gtest/gtest.h>

namespace {
constexpr int france = 0, prussia = 1, line = 104, hussars = 107, prussianLine = 204, town = 1003, mine = 1014, redoubt = 1011;

int clearTiles(const BoardLogic& board)
{
    return int(std::ranges::count_if(board.tiles(), [](const Tile& t) { return !t->isInFog(); }));
}
}

TEST(Fog, LiftsWhereTheSideLooks)
{
    SmallBattle b(12, 9, {{line, france, 4004}, {prussianLine, prussia, 4010}});
    b.start();
    EXPECT_EQ(clearTiles(b.board), 19);
    EXPECT_FALSE(b.at(4010)->isShow());
    b.board.BuildPieces(line, france, b.tile(4005), false);
    EXPECT_EQ(b.tile(4004)->MiWuCount(), 2);
    b.at(4005)->excuteDamage(1000, {}, false);
    EXPECT_EQ(b.tile(4004)->MiWuCount(), 1);
    EXPECT_EQ(clearTiles(b.board), 19);

    b.order(4004, 4006);
    EXPECT_EQ(clearTiles(b.board), 19);
    EXPECT_TRUE(b.tile(4004)->MiWuCount() == 1 && b.tile(4003)->isInFog() && !b.tile(4008)->isInFog());
    PiecesLogic& enemy = *b.at(4010);
    for (const int to : {4008, 4010}) { // into sight, and out of it
        enemy.newTurnStart(prussia);
        enemy.mDecisionMoveTarget = b.tile(to);
        enemy.selected(enemy.mBoardTileLogic);
        enemy.mDecisionMoveTarget = b.tile(to);
        enemy.moveToTarget();
        EXPECT_EQ(enemy.isShow(), to == 4008);
    }
}

TEST(Fog, FollowsPlacesThatChangeHands)
{
    SmallBattle b(14, 3, {{line, france, 0}, {town, france, 1006}, {prussianLine, prussia, 13}});
    b.start();
    const int before = clearTiles(b.board);
    const Unit place = b.at(1006);
    for (const int owner : {prussia, france, prussia}) {
        PieceManager::mInstance->onPiecesCountryChanged(*place, place->CountryIdx(), owner);
        b.board.mFog.UpdateOccupyMiWu(b.tile(1006));
        EXPECT_EQ(clearTiles(b.board) == before, owner == france);
        EXPECT_EQ(b.tile(1006)->MiWuCount(), owner == france);
    }
}

TEST(Fog, OpensWhereTheEnemyRaisesSomethingUntilHisTurnEnds)
{
    SmallBattle b(14, 5, {{line, france, 0}, {prussianLine, prussia, 4013}});
    b.start();
    const int before = clearTiles(b.board);
    b.board.startAiControl();
    b.board.setNextCountryTurn();
    b.board.BuildPieces(prussianLine, prussia, b.tile(2008), false);
    EXPECT_EQ(clearTiles(b.board), before + 7);
    EXPECT_TRUE(b.at(2008)->isShow());
    b.board.setNextCountryTurn();
    EXPECT_EQ(clearTiles(b.board), before);
    EXPECT_FALSE(b.at(2008)->isShow());
}

// ---------------------------------------------------------------- ambushes
namespace {
struct Watcher : BattleView {
    std::vector<int> strikers; // where they stand
    bool touches = false;
    std::string orders; // whether the player could give one
    void setTouchFuntion(bool enable) override { touches = enable; }
    Steps strike(Unit striker, Unit, bool) override
    {
        strikers.push_back(striker->getTileId());
        orders += touches ? '+' : '-';
        co_return;
    }
};
}

TEST(Ambush, TheMineStrikesFirstThenTheLastWhoWasFound)
{
    const auto view = std::make_shared<Watcher>();
    constexpr int depot = 1006;
    SmallBattle b(10, 5,
                  {{hussars, france, 2001},
                   {prussianLine, prussia, 1005},
                   {prussianLine, prussia, 2006},
                   {mine, prussia, 2005},
                   {depot, prussia, 3005}});
    b.at(2001)->mPiecesData.m_allHp = b.at(2001)->mPiecesData.m_curHp = 10'000;
    b.board.mView = view;
    b.start();
    for (const int far : {1005, 2006}) ASSERT_TRUE(b.tile(far)->isInFog());
    b.order(2001, 2005);
    const Unit rider = b.at(2005);
    ASSERT_TRUE(rider);
    EXPECT_EQ(view->strikers, (std::vector{2005, 2006, 1005}));
    EXPECT_EQ(view->orders, "---");
    EXPECT_TRUE(view->touches);
    EXPECT_TRUE(rider->IsMoved() && rider->IsAttack());
    EXPECT_TRUE(rider->attackAbleTile.empty()) << "it can't attack the depot any more";
    EXPECT_EQ(b.at(2006)->getCurHp(), b.at(2006)->getMaxHp()) << "nobody strikes back";
    EXPECT_FALSE(b.tile(2005)->hasDiLei()) << "it has gone off";
    EXPECT_EQ(b.board.mOrders.getPlayerUnControlNum(), 0);
}

TEST(Ambush, EndsWithItsVictimAndIsNoneForThoseWhoAreSeen)
{
    struct {
        const char* what;
        int sentry; // a friend who sees them
        float strength;
        std::size_t blows;
    } rows[] = {{"strong", 0, 10'000, 2}, {"weak", 0, 1, 1}, {"seen", 3005, 10'000, 0}};
    for (const auto& row : rows) {
        const auto view = std::make_shared<Watcher>();
        SmallBattle b(10, 5, {{hussars, france, 2001}, {prussianLine, prussia, 1005}, {prussianLine, prussia, 2006}});
        b.place({line, france, row.sentry});
        b.at(2001)->setHp(row.strength);
        b.board.mView = view;
        b.start();
        b.order(2001, 2005);
        EXPECT_EQ(view->strikers.size(), row.blows) << row.what;
        EXPECT_EQ(bool(b.at(2005)), row.strength > 1) << row.what;
        EXPECT_TRUE(view->touches) << row.what;
    }
    SmallBattle b(10, 5, {{hussars, france, 2001}, {redoubt, prussia, 1005}});
    b.start();
    ASSERT_TRUE(b.tile(1005)->isInFog());
    b.order(2001, 2005);
    EXPECT_FALSE(b.at(2005)->IsAttack()) << "no fog hides walls";
}
