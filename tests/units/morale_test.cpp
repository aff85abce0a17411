#include "board/small_battle.h"
#include "extra_skill.h"

#include <gtest/gtest.h>

namespace {
constexpr int french = 104, prussian = 204;

void setMorale(const Unit& u, int morale) { u->mPiecesData.m_shiqi = morale; }

TEST(Rank, ComesFromExperience)
{
    struct {
        int exp, rank;
    } rows[] = {{0, 0}, {14, 0}, {15, 1}, {34, 1}, {35, 2}, {60, 3}, {299, 3}, {300, 4}, {900, 5}, {5000, 5}};
    for (const auto& row : rows) EXPECT_EQ(PiecesLogic::getJunJieLevelByExpNormal(row.exp), row.rank) << row.exp;
    for (int rank = 1; rank <= 5; ++rank) EXPECT_EQ(PiecesLogic::getJunJieLevelByExpNormal(PiecesLogic::expByJunJieLevel(rank)), rank);

    SmallBattle b(3, 1, {{french, 0, 0}, {1013, 0, 1}});
    const Unit unit = b.at(0), fort = b.at(1);
    unit->setHp(40);
    unit->addExp(15, false);
    EXPECT_EQ(unit->Rank(), 1);
    EXPECT_FLOAT_EQ(unit->getCurHp(), 40 + .15f * unit->getMaxHp());
    fort->addExp(900, false);
    EXPECT_EQ(fort->Rank(), 0);
}

// A twentieth more for each rank that the fallen stood above the victor.
TEST(Rank, RisesFasterByBeatingTheExperienced)
{
    struct {
        int own, beaten, exp;
    } rows[] = {{0, 0, 8}, {0, 1, 9}, {0, 4, 10}, {1, 4, 10}, {4, 0, 8}};
    for (const auto& row : rows) {
        SmallBattle b(5, 1, {{french, 0, 0}, {prussian, 1, 1}, {prussian, 1, 4}});
        const Unit victor = b.at(0);
        victor->mPiecesData.m_rank = row.own;
        b.at(1)->mPiecesData.m_rank = row.beaten;
        const int before = victor->Exp();
        b.at(1)->excuteDamage(1000, victor, false);
        EXPECT_EQ(victor->Exp() - before, row.exp) << row.beaten << " beaten by " << row.own;
    }
}

TEST(Rank, OfTheOwnTroopsFollowsTheirTable)
{
    loadCatalogue();
    struct {
        int exp, level;
    } rows[] = {{0, 0}, {23, 0}, {24, 1}, {61, 1}, {62, 2}, {8763, 20}, {100000, 20}};
    for (const auto& row : rows) EXPECT_EQ(PiecesLogic::getJunJieLevelByExp(row.exp), row.level) << row.exp;
}

TEST(Morale, HasItsLimitsAndALock)
{
    struct {
        int before, turn, by, after;
    } rows[] = {
        {100, 0, 20, 120}, {190, 0, 20, 200}, {10, 0, -20, 0}, {0, 3, 20, 0}, {0, 0, 20, 0}, {0, -1, 20, 20}, {0, 3, -5, 0},
    };
    SmallBattle b(3, 1, {{french, 0, 0}});
    for (const auto& row : rows) {
        setMorale(b.at(0), row.before);
        b.at(0)->mPiecesData.m_lowMoraleTurn = row.turn;
        b.at(0)->addShiqi(row.by, false, false);
        EXPECT_EQ(b.at(0)->getShiqi(), row.after) << row.before << " and " << row.by;
    }
    const ExtraSkill stubborn(prussian, skillOf(attribute_type_Shiqi_LowerLimit, valueType_num, 20));
    PiecesLogic& unit = b.place({prussian, 0, 1});
    unit.addShiqi(-500, false, true);
    EXPECT_EQ(unit.getShiqi(), 20);
}

TEST(Morale, ACrashRunsThroughTheRanksOnce)
{
    // A line of five, one behind its first two, an enemy and a fort.
    SmallBattle b(7, 3,
                  {{french, 0, 1000},
                   {french, 0, 1001},
                   {french, 0, 1002},
                   {french, 0, 1003},
                   {french, 0, 1005},
                   {french, 0, 2001},
                   {prussian, 1, 1},
                   {1013, 0, 2}});
    b.board.m_trunData.m_RoundCount = 4;
    setMorale(b.at(1001), 4);
    setMorale(b.at(1000), 10);
    b.at(1000)->addShiqi(-10, false, true);
    const auto morale = [&](int tile) { return b.at(tile)->getShiqi(); };
    EXPECT_EQ(morale(1000), 0);
    EXPECT_EQ(morale(1001), 0) << "it had 4, and goes on";
    EXPECT_EQ(morale(1002), 95);
    EXPECT_EQ(morale(2001), 95) << "once, though both its neighbours broke";
    EXPECT_EQ(morale(1003), 100);
    EXPECT_EQ(morale(1), 100) << "an enemy";
    EXPECT_EQ(morale(2), 100) << "walls";
    EXPECT_EQ(b.at(1001)->mPiecesData.m_lowMoraleTurn, 4);
}

// However it broke, a unit takes heart again two rounds later.
TEST(Morale, EveryCrashPasses)
{
    const std::function<void(PiecesLogic&)> crashes[] = {
        [](PiecesLogic& u) { u.addShiqi(-300, false, true); },
        [](PiecesLogic& u) { u.addShiqi(-300, false, false); },
        [](PiecesLogic& u) { u.setShiqi(0); },
    };
    for (const auto& crash : crashes) {
        SmallBattle b(3, 1, {{french, 0, 0}});
        int& round = b.board.m_trunData.m_RoundCount = 3;
        crash(*b.at(0));
        for (const int expected : {0, 0, 80}) {
            b.at(0)->newTurnStart(0);
            EXPECT_EQ(b.at(0)->getShiqi(), expected) << "round " << round;
            ++round;
        }
        b.at(0)->addShiqi(5, false, false);
        EXPECT_EQ(b.at(0)->getShiqi(), 85) << "the lock is gone";
    }
}

TEST(Morale, ATurnsEndAddsItsPartsUpToTheirLimits)
{
    struct {
        int morale, parts, supply, general, after;
    } rows[] = {
        {100, 5, 2, 0, 107}, {110, 5, 10, 0, 120}, {120, 5, 10, 0, 125}, {100, -10, 2, 6, 98}, {148, 5, 2, 6, 153}, {140, 5, 2, 6, 151},
    };
    for (const auto& row : rows)
        EXPECT_EQ(row.morale + PiecesLogic::turnEndMorale(row.morale, row.parts, row.supply, row.general), row.after)
            << row.morale << " " << row.parts << " " << row.supply << " " << row.general;
}

// Enemies around a unit, clockwise from the upper right.
TEST(Morale, EnemiesAllAroundWearAUnitDown)
{
    constexpr int around[] = {1002, 2003, 3002, 3001, 2001, 1001};
    struct {
        std::vector<int> places;
        int lost;
        float critical; // what flanks add to the chance of a critical hit
    } rows[] = {{{0}, 0, 0},           {{0, 1, 2}, 0, 0},        {{0, 3}, 0, 35},
                {{0, 1, 2, 3}, 5, 35}, {{0, 1, 2, 3, 4}, 8, 35}, {{0, 1, 2, 3, 4, 5}, 10, 35}};
    for (const auto& row : rows) {
        SmallBattle b(7, 5, {{french, 0, 2002}, {prussian, 1, 4006}});
        for (const int i : row.places) b.place({prussian, 1, around[i]});
        b.board.calcuCrossMorale(b.tile(2002), false);
        setMorale(b.at(2002), 100);
        b.at(2002)->onTurnEnd(0);
        EXPECT_EQ(b.at(2002)->getShiqi(), 100 - row.lost) << row.places.size();
        EXPECT_EQ(b.at(around[row.places[0]])->getCriticalRate(b.at(2002)), row.critical) << row.places.size();
    }
}

TEST(Morale, GeneralsRaiseIt)
{
    SmallBattle b(9, 1, {{french, 0, 0}, {french, 0, 1}, {french, 0, 2}, {french, 0, 3}, {prussian, 1, 4}, {french, 0, 5}});
    GeneralData& general = *GameConfigData::mGeneralDatas.at(1);
    const auto stars = std::exchange(general.m_Ability[4], 20);
    b.at(2)->mPiecesData.m_GeneralId = 1;
    GeneralManager::onGeneralAdd(*b.at(2));
    const float full = general.getMoraleCoe(0) * 8;
    const float shares[] = {1, 2, 3, 2, 0, 0}; // thirds; not for an enemy, nor for who is too far away
    for (int tile = 0; tile < 6; ++tile) {
        GeneralManager::calcuGeneralAroundMorale(*b.at(tile));
        EXPECT_EQ(b.at(tile)->mPiecesData.m_generalMorale, int(full * shares[tile] / 3)) << tile;
    }
    general.m_Ability[4] = stars;
}
}
