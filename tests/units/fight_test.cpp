#include "board/small_battle.h"
#include "extra_skill.h"

#include <gtest/gtest.h>

namespace {
constexpr int french = 104, prussian = 204, hussars = 107, guns = 115;
constexpr auto self = BattleCamp::MySelf, enemy = BattleCamp::Enemy;
constexpr auto num = valueType_num, percent = valueType_pecent;

struct Duel {
    explicit Duel(int first = french, int second = prussian) : battle(7, 5, {{first, 0, 2002}, {second, 1, 2003}}) {}
    SmallBattle battle;
    PiecesLogic &a = *battle.at(2002), &d = *battle.at(2003);

    void attack() { a.excuteAttack(battle.tile(2003), false); }
    void under(PiecesLogic& unit, int type)
    {
        battle.place({type, -1, 4004});
        unit.mBoardTileLogic->mObjPiece2 = battle.at(4004);
    }
};

TEST(Fight, StrengthComesFromGroundRankNeighboursAndLeaders)
{
    struct {
        const char* what;
        std::function<void(Duel&)> change;
        int attack, defense;
    } rows[] = {
        {"nothing", [](Duel&) {}, 55, 28},
        {"on a hill", [](Duel& f) { f.under(f.a, 1022); }, 60, 28},
        {"up a hill", [](Duel& f) { f.under(f.d, 1022); }, 55, 35},
        {"rank 3", [](Duel& f) { f.a.mPiecesData.m_rank = f.d.mPiecesData.m_rank = 3; }, 59, 30},
        {"one neighbour helps", [](Duel& f) { f.battle.place({french, 0, 1002}); }, 63, 28},
        {"a third one does not", [](Duel& f) { for (int t : {1002, 3002, 2001}) f.battle.place({french, 0, t}); }, 71, 28},
        {"weak", [](Duel& f) { f.a.setHp(f.a.getMaxHp() / 10); }, 44, 28},
    };
    for (auto& row : rows) {
        Duel f;
        row.change(f);
        EXPECT_EQ(f.a.getAttack(f.d), row.attack) << row.what;
        EXPECT_EQ(f.d.getDefense(f.a), row.defense) << row.what;
    }
}

TEST(Fight, AGeneralsStarsHelpHisOwnBranch)
{
    Duel f;
    const float foot = GameConfigData::mGeneralDatas.at(1)->getCoeByPieceType(pieces_type_bubing, 0);
    ASSERT_GT(foot, 0);
    f.d.mPiecesData.m_GeneralId = 1;
    EXPECT_EQ(f.d.getDefense({}), int((1 + foot) * 28));
}

TEST(Fight, CavalryChargesWithTheTilesThatItHasJustMoved)
{
    Duel f(hussars);
    const int standing = f.a.getAttackBase();
    f.a.m_movedDistance = 3;
    f.a.mPiecesData.m_isMoved = true;
    EXPECT_EQ(f.a.getAttackBase(), standing) << "somebody else moved last";
    PiecesLogic::m_curRushedPieces = f.a.GUID();
    EXPECT_EQ(f.a.getAttackBase(), standing + 12);
}

TEST(Fight, WhoAnswers)
{
    struct {
        const char* what;
        int attacker, defender;
        std::function<void(Duel&)> change;
        bool answers;
    } rows[] = {
        {"line against line", french, prussian, [](Duel&) {}, true},
        {"guns", french, 512, [](Duel&) {}, false},
        {"no ammunition", french, prussian, [](Duel& f) { f.d.mPiecesData.m_curBullet = 0; }, false},
        {"morale is gone", french, prussian, [](Duel& f) { f.d.mPiecesData.m_shiqi = 0; }, false},
        {"the blow breaks its morale", french, prussian, [](Duel& f) { f.d.mPiecesData.m_shiqi = 3; }, false},
        {"it builds", french, prussian, [](Duel& f) { f.d.mBuildData = std::make_shared<BuildData>(); }, false},
        {"ambush", french, prussian, [](Duel& f) { f.battle.board.m_zaoYuZhanAttacker.push_back(f.battle.tile(2002)); }, false},
    };
    for (auto& row : rows) {
        Duel f(row.attacker, row.defender);
        row.change(f);
        const float before = f.a.getCurHp(), target = f.d.getCurHp();
        f.attack();
        EXPECT_LT(f.d.getCurHp(), target) << row.what;
        EXPECT_EQ(f.a.getCurHp() < before, row.answers) << row.what;
        EXPECT_EQ(f.a.State(), pieces_state::free) << row.what;
        EXPECT_TRUE(f.a.IsAttack()) << row.what;
    }
}
}
