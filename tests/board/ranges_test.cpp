#include "board/threat.h"
#include "small_battle.h"

#include <gtest/gtest.h>

namespace {
constexpr int france = 0, austria = 4, line = 104, austrianLine = 504;
constexpr int town = 1003, hill = 1022, road = 1023, forest = 1024, river = 1026, mine = 1014;

struct Range {
    Tiles passed, reached;
};
Range rangeOf(const SmallBattle& battle, const PiecesLogic& unit, int points)
{
    Range r;
    battle.board.getMoveAbleTile(r.passed, r.reached, unit, *unit.mBoardTileLogic, points);
    return r;
}
}

// ---------------------------------------------------------------- balls of tiles
TEST(Ranges, SightAttackAndRingsCountSteps)
{
    const SmallBattle battle(9, 9, {{line, france, 4004}});
    const BoardTileLogic& middle = *battle.tile(4004);
    struct {
        int range;
        std::size_t steps, attack, rings;
    } rows[] = {{0, 0, 6, 6}, {1, 6, 6, 6}, {2, 19, 19, 19}, {3, 37, 37, 37}};
    for (const auto& row : rows) {
        Tiles steps, attack, rings;
        battle.board.getTileListByCostOne(steps, middle, row.range);
        battle.board.getAttackAbleTile(attack, middle, row.range);
        battle.board.getSurroundTileIdxs(rings, middle, row.range);
        EXPECT_EQ(steps.size(), row.steps) << row.range;
        EXPECT_EQ(attack.size(), row.attack) << row.range;
        EXPECT_EQ(rings.size(), row.rings) << row.range;
        for (const Tiles& list : {steps, attack, rings})
            for (const Tile& t : list) EXPECT_LE(BoardLogic::getDistanceByTile(middle, *t), std::max(row.range, 1));
    }
    Tiles all;
    battle.board.getSurroundTileIdxs(all, middle, 40); // in no time
    EXPECT_EQ(all.size(), battle.board.tiles().size());
}

TEST(Ranges, DistanceIsTheNumberOfSteps)
{
    const SmallBattle battle(7, 7, {});
    const BoardTileLogic& from = *battle.tile(3002);
    for (int steps = 1; steps < 5; ++steps) {
        Tiles ball;
        battle.board.getTileListByCostOne(ball, from, steps);
        for (const Tile& t : battle.board.tiles())
            EXPECT_EQ(std::ranges::find(ball, t) != ball.end(),
                      t->index() == 3002 ? steps > 1 : BoardLogic::getDistanceByTile(from, *t) <= steps)
                << t->index() << " in " << steps;
    }
}

// ---------------------------------------------------------------- the search for a unit's range, told as plainly as possible
namespace {
class PlainSearch {
public:
    PlainSearch(const BoardLogic& board, const PiecesLogic& mover) : board(board), mover(mover) {}
    void from(const BoardTileLogic& tile, int points, const std::vector<int>& ignore)
    {
        if (points <= 0) return;
        std::vector<int> around;
        for (const Tile& t : board.getSurroundTiles(tile)) around.push_back(t->index());
        for (const int index : around) {
            if (std::ranges::find(ignore, index) != ignore.end()) continue;
            const Tile next = board.getTileDataByIdx(index);
            int cost = 15;
            bool enter = true, stop = true;
            if (const Unit& top = next->mObjPiece) {
                const Unit& under = next->mObjPiece2;
                const auto& limits = mover.ConfigData().m_moveLimit;
                const auto limited = [&](const Unit& u) { return std::ranges::find(limits, u->getPieceType()) != limits.end(); };
                if (limited(top) || (under && limited(under))) continue;
                if (top->isBuildPiece() && top->attackedAble() && top->CountryCamp() != mover.CountryCamp()) continue;
                const int fill = top->ConfigData().mCostMove;
                if (fill < 1000) cost = fill;
                if (fill >= 1000) enter = top->CountryCamp() == mover.CountryCamp(), stop = false;
                if (fill >= 1000 && under) cost = under->ConfigData().mCostMove;
            }
            if (cost > points || !enter) continue;
            for (const Tile& t : board.getSurroundTiles(*next))
                if (const Unit& e = t->mObjPiece; e && e->CountryIdx() >= 0 && e->CountryCamp() != mover.CountryCamp() && e->attackedAble())
                    cost = points;
            add(passed, next);
            if (std::ranges::find(reached, next) != reached.end()) {
                if (left[index] >= points || points - cost <= 0) continue;
                left[index] = points;
            } else {
                left[index] = points - cost;
                if (stop) reached.push_back(next);
            }
            from(*next, points - cost, around);
        }
    }
    Tiles passed, reached;

private:
    static void add(Tiles& list, const Tile& t)
    {
        if (std::ranges::find(list, t) == list.end()) list.push_back(t);
    }
    const BoardLogic& board;
    const PiecesLogic& mover;
    std::map<int, int> left;
};
}

TEST(Ranges, AUnitsRangeIsFoundInTheOrderOfThePlainSearch)
{
    Random random(7);
    const int grounds[] = {hill, road, forest, river, town};
    for (int round = 0; round < 60; ++round) {
        SmallBattle battle(9, 9, {{line, france, 4004}, {austrianLine, austria, 0}});
        for (const Tile& t : battle.board.tiles()) {
            if (t->mObjPiece) continue;
            const int draw = random.range(0, 20);
            if (draw < 5) battle.place({grounds[draw], random.range(0, 2) ? france : austria, t->index()});
            if (random.range(0, 100) < 35) battle.place({line, france, t->index()});
            if (!t->mObjPiece && random.range(0, 100) < 4) battle.place({austrianLine, austria, t->index()});
        }
        const PiecesLogic& mover = *battle.at(4004);
        for (const int points : {15, 30, 52, 75}) {
            PlainSearch plain(battle.board, mover);
            plain.from(*mover.mBoardTileLogic, points, {});
            const Range range = rangeOf(battle, mover, points);
            ASSERT_EQ(range.passed, plain.passed) << round << ": " << points;
            ASSERT_EQ(range.reached, plain.reached) << round << ": " << points;
        }
    }
}

// ---------------------------------------------------------------- ways
TEST(Ranges, OfWaysAsShortARoadIsTakenButNoMineThatIsSeen)
{
    constexpr int from = 2002, to = 3003, between[] = {2003, 3002};
    std::set<int> blind; // by which tile it goes while the mine is hidden
    for (const int special : between)
        for (const int what : {road, mine}) {
            SmallBattle b(7, 7, {{line, france, from}, {austrianLine, austria, 6006}});
            PiecesLogic& placed = b.place({what, what == mine ? austria : -1, special});
            b.start();
            placed.mPiecesData.m_ishide = false;
            PiecesLogic& mover = *b.at(from);
            mover.selected(mover.mBoardTileLogic);
            const Tiles way = b.board.findPath(mover, b.tile(to)); // from its end
            ASSERT_EQ(way.size(), 3);
            EXPECT_TRUE(way[0] == b.tile(to) && way[2] == b.tile(from));
            EXPECT_EQ(way[1] == b.tile(special), what == road);
            EXPECT_FALSE(b.board.checkedDiLei(way, mover.CountryCamp()));
            const Tile danger = b.board.checkedDiLei({b.tile(to), b.tile(special), b.tile(from)}, mover.CountryCamp());
            EXPECT_EQ(danger == b.tile(special), what == mine);
            placed.mPiecesData.m_ishide = true;
            if (what == mine) blind.insert(b.board.findPath(mover, b.tile(to))[1]->index());
        }
    EXPECT_EQ(blind.size(), 1u) << "no way tells where one lies";
}

// ---------------------------------------------------------------- transport and supply
TEST(Ranges, OfCarriersWagonsAndTroopsFromTheAir)
{
    constexpr int hussars = 107, ship = 118, sea = 1027;
    struct {
        const char* what;
        int carrier;
        SmallBattle::Placed beside;
        bool loads, unloads, supplies, drops;
    } rows[] = {
        {"open ground", ship, {}, false, true, false, true},
        {"a hill", ship, {hill, -1, 1002}, false, true, false, true},
        {"the sea", ship, {sea, -1, 1002}, false, false, false, false},
        {"its own infantry", ship, {line, france, 1002}, true, false, true, false},
        {"a ship", ship, {ship, france, 1002}, false, false, true, false},
        {"an enemy", ship, {austrianLine, austria, 1002}, false, false, false, false},
        {"a place", ship, {town, france, 1002}, false, true, false, false},
        {"cavalry on a wagon", line, {hussars, france, 1002}, true, false, true, false},
    };
    for (const auto& row : rows) {
        SmallBattle battle(5, 3, {{row.carrier, france, 1001}, {austrianLine, austria, 4}});
        if (row.beside.type) battle.place(row.beside).mPiecesData.m_curBullet = 0;
        const auto has = [&](const Tiles& found) { return std::ranges::find(found, battle.tile(1002)) != found.end(); };
        const BoardTileLogic& here = *battle.tile(1001);
        Tiles area;
        battle.board.getKongTouArea(area, 1, here);
        EXPECT_EQ(has(battle.board.getZhuangzaiTiles(here)), row.loads) << row.what;
        EXPECT_EQ(has(battle.board.getXiezaiTiles(here, true)), row.unloads) << row.what;
        EXPECT_EQ(has(battle.board.getBuJiTiles(here)), row.supplies) << row.what;
        EXPECT_EQ(has(area), row.drops) << row.what;
        EXPECT_TRUE(has(battle.board.getXiezaiTiles(here, false))) << row.what;
    }
}

// ---------------------------------------------------------------- a threat
TEST(Ranges, AThreatReachesThroughTheGapThatOneFallenLeaves)
{
    const SmallBattle battle(9, 1, {{austrianLine, austria, 0}, {line, france, 1}, {line, france, 3}, {line, france, 5}});
    const Tiles threatened = threatOf(*battle.tile(0)->mObjPiece);
    const auto holds = [&](int tile) {
        return std::ranges::find(threatened, tile, [](const Tile& t) { return t->index(); }) != threatened.end();
    };
    EXPECT_TRUE(holds(1) && holds(3));
    EXPECT_FALSE(holds(5)) << "two would have to fall";
}
