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
        {"one neighbour helps",
         [](Duel& f) {
             f.battle.place({french, 0, 1002});
         },
         63, 28},
        {"a third one does not",
         [](Duel& f) {
             for (int t : {1002, 3002, 2001}) f.battle.place({french, 0, t});
         },
         71, 28},
        {"weak", [](Duel& f) { f.a.setHp(f.a.getMaxHp() / 10); }, 44, 28},
    };
    for (auto& row : rows) {
        Duel f;
        row.change(f);
        EXPECT_EQ(f.a.getAttack(f.d), row.attack) << row.what;
        EXPECT_EQ(f.d.getDefense(f.a), row.defense) << row.what;
    }
}

TEST(Fight, SomeUseAHillBetter)
{
    struct {
        attribute_type skill;
        int attack, defense; // 60 and 35 without it
    } rows[] = {{attribute_type_dxjc, 66, 42}, {attribute_type_dxjc_Atk, 66, 35}, {attribute_type_dxjc_Def, 60, 42}};
    for (const auto& row : rows) {
        const ExtraSkill first(french, skillOf(row.skill, percent, 1)), second(prussian, skillOf(row.skill, percent, 1));
        Duel f;
        f.under(f.a, 1022), f.under(f.d, 1022);
        EXPECT_EQ(f.a.getAttack(f.d), row.attack) << row.skill;
        EXPECT_EQ(f.d.getDefense(f.a), row.defense) << row.skill;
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

// Writes down whose blows a player would see: A and D for the two of a duel.
struct Told : BattleView {
    explicit Told(Duel& duel) : f(duel) {}
    Steps strike(Unit from, Unit, bool answered) override
    {
        log += who(from) + (answered ? "?" : "!");
        co_return;
    }
    Steps strikeBack(Unit from, Unit) override
    {
        log += who(from) + ".";
        co_return;
    }
    void slay(Unit) override { log += "slain"; }
    [[nodiscard]] std::string who(const Unit& u) const { return u == Unit(f.a) ? "A" : "D"; }
    Duel& f;
    std::string log;
};

TEST(Fight, SkillsChangeItsCourse)
{
    const auto first = skillOf(attribute_type_fightBackFirst, num, 1, self, {skillTrigger_attacked});
    const auto again = skillOf(attribute_type_reFight, num, 1, self, {skillTrigger_attackedbyfightback});
    const auto silence = skillOf(attribute_type_canotFightback, num, 1, enemy, {skillTrigger_attack});
    struct {
        const char* what;
        std::optional<PassiveSkillData> attackers, defenders;
        const char *once, *twice; // what happens in one attack, and in the next one
    } rows[] = {
        {"nothing special", {}, {}, "A?D.", "A?D."},
        {"the defender does not wait, but once", {}, first, "D?A.", "A?D."},
        {"neither waits", first, first, "A?D.", "D?A."},
        {"the attacker goes on after an answer", again, {}, "A?D.A!", "A?D.A!"},
        {"no answer is allowed", silence, {}, "A!", "A!"},
        {"a kill", skillOf(attribute_type_slay, num, 1, self, {skillTrigger_attack}), {}, "A?slain", ""},
    };
    for (const auto& row : rows) {
        std::optional<ExtraSkill> a, d;
        if (row.attackers) a.emplace(french, *row.attackers);
        if (row.defenders) d.emplace(prussian, *row.defenders);
        Duel f;
        const auto told = std::make_shared<Told>(f);
        f.battle.board.mView = told;
        for (const char* expected : {row.once, row.twice}) {
            f.a.setHp(80), f.d.setHp(80);
            f.a.mPiecesData.m_shiqi = f.d.mPiecesData.m_shiqi = 100;
            told->log.clear();
            f.attack();
            EXPECT_EQ(told->log, expected) << row.what;
            if (f.d.falling()) break;
        }
    }
}

TEST(Fight, WhoCannotAnswerAForestallingBlowIsNotForestalledTwice)
{
    const ExtraSkill first(prussian, skillOf(attribute_type_fightBackFirst, num, 1, self, {skillTrigger_attacked}));
    Duel f(guns); // guns never answer
    const auto told = std::make_shared<Told>(f);
    f.battle.board.mView = told;
    f.attack();
    EXPECT_EQ(told->log, "D!");
    EXPECT_FALSE(f.a.IsAttack()) << "its own attack is still to come";
    EXPECT_TRUE(f.a.IsMoved()) << "though not from elsewhere";
    f.attack();
    EXPECT_EQ(told->log, "D!A?D.");
    EXPECT_TRUE(f.a.IsAttack());
}

// It rides on after the blow, but the charge has silenced the target.
TEST(Fight, WhoIsRiddenDownDoesNotAnswer)
{
    const ExtraSkill down(hussars, skillOf(attribute_type_canotFightback, num, 1, enemy, {skillTrigger_attack, skillTrigger_rush}, {0, 0})),
        on(hussars, skillOf(attribute_type_moveAgin, num, 30));
    for (const bool charges : {false, true}) {
        Duel f(hussars);
        const auto told = std::make_shared<Told>(f);
        f.battle.board.mView = told;
        f.a.mPiecesData.m_isMoved = charges;
        if (charges) PiecesLogic::m_curRushedPieces = f.a.GUID();
        f.attack();
        EXPECT_EQ(told->log, charges ? "A!" : "A?D.");
        EXPECT_FALSE(f.a.IsMoved());
    }
}

TEST(Fight, OnlyAMarchHurriesGuns)
{
    const ExtraSkill limber(guns, skillOf(attribute_type_attackAffterMove, num, 1));
    struct {
        const char* what;
        bool moved;
        int tiles, turn, share;
    } rows[] = {{"at rest", false, 0, 0, 1}, {"marched", true, 2, 0, 4}, {"held", true, 0, 0, 1}, {"in ambush", true, 2, 1, 1}};
    Duel f(guns);
    const float full = f.a.getDamage(f.d);
    for (const auto& row : rows) {
        f.a.mPiecesData.m_isMoved = row.moved;
        f.a.m_movedDistance = row.tiles;
        f.battle.board.m_trunData.m_curRoundCountry = row.turn;
        EXPECT_EQ(f.a.getDamage(f.d), std::floor(full / float(row.share))) << row.what;
    }
}

TEST(Fight, SkillsDoMoreThanWound)
{
    struct Scene {
        Duel& f;
        PiecesLogic &beside, &behind; // a friend next to the target, an enemy of it
    };
    struct {
        const char* what;
        int of;
        PassiveSkillData skill;
        std::function<bool(const Scene&)> seen;
    } rows[] = {
        {"splinters", french, skillOf(attribute_type_sanshe, percent, .5f, enemy, {skillTrigger_attack}),
         [](auto& s) { return s.beside.getCurHp() < s.beside.getMaxHp(); }},
        {"strikes about itself", prussian, skillOf(attribute_type_luanji, num, 7, self, {skillTrigger_damageUp}, {10}),
         [](auto& s) { return s.behind.getCurHp() == s.behind.getMaxHp() - 7; }},
        {"holds the target", french, skillOf(attribute_type_limitMoveInLaterTurn, num, 1, enemy),
         [](auto& s) { return s.f.d.getMoveDistance() == 0; }},
        {"marches on", french, skillOf(attribute_type_moveAgin, num, 30),
         [](auto& s) { return !s.f.a.IsMoved() && s.f.a.getMoveDistance() == 30; }},
        {"frightens", french, skillOf(attribute_type_shiqi, num, -40, enemy, {skillTrigger_attack}),
         [](auto& s) { return s.f.d.getShiqi() < 20; }},
        {"wins strength back by its answer", prussian, skillOf(attribute_type_hpReviveOfLost, percent, 1, self, {skillTrigger_attackback}),
         [](auto& s) { return s.f.d.getCurHp() == s.f.d.getMaxHp(); }},
    };
    for (const auto& row : rows)
        for (const bool has : {false, true}) {
            std::optional<ExtraSkill> skill;
            if (has) skill.emplace(row.of, row.skill);
            Duel f;
            const Scene scene{f, f.battle.place({202, 1, 3003}), f.battle.place({102, 0, 2004})};
            f.attack();
            EXPECT_EQ(row.seen(scene), has) << row.what;
        }
}

TEST(Fight, AVictorInHighSpiritsStrikesOnceMore)
{
    struct {
        const char* what;
        int morale;
        float health;
        int next; // where another enemy stands
        bool again;
    } const rows[] = {{"beside the first", 150, 1, 3002, true},
                      {"as usual", 140, 1, 3002, false},
                      {"badly hurt", 150, .35f, 3002, false},
                      {"out of reach", 150, 1, 4006, false}};
    for (const auto& row : rows) {
        Duel f;
        f.battle.place({prussian, 1, row.next}).setHp(1);
        f.d.setHp(1), f.a.setHp(f.a.getMaxHp() * row.health);
        f.a.mPiecesData.m_shiqi = row.morale;
        f.attack();
        EXPECT_EQ(!f.a.IsAttack(), row.again) << row.what;
        if (!row.again) continue;
        f.battle.place({prussian, 1, 2001});
        f.a.excuteAttack(f.battle.tile(row.next), false);
        EXPECT_TRUE(f.a.IsAttack()) << "twice is enough";
    }
}

TEST(Fight, ARevivalComesOnce)
{
    const ExtraSkill revival(prussian, skillOf(attribute_type_hp, percent, .25f, self, {skillTrigger_die}));
    Duel f;
    f.d.mPiecesData.m_shiqi = 40;
    f.d.excuteDamage(500, f.a, false);
    EXPECT_FALSE(f.d.falling());
    EXPECT_EQ(f.d.getCurHp(), .25f * f.d.getMaxHp());
    EXPECT_EQ(f.d.getShiqi(), 100);
    EXPECT_TRUE(f.a.IsAttack());
    f.d.excuteDamage(500, f.a, false);
    EXPECT_TRUE(f.d.falling());
    EXPECT_EQ(f.d.excuteDamage(10, f.a, false), 0) << "the dead feel nothing";
    EXPECT_EQ(f.a.excuteDamage(10, f.d, false), 0) << "and do nothing";
}

// While a figure still falls, the battle has gone on.
TEST(Fight, ADeathIsFinal)
{
    struct Falls : BattleView {
        Steps fall(Unit) override { co_await seconds(1); }
    };
    SmallBattle b(7, 5, {{french, 0, 2002}, {118, 1, 2003}, {french, 0, 3003}, {prussian, 1, 6}});
    b.board.mView = std::make_shared<Falls>();
    const Unit ship = b.at(2003), cargo = b.place({prussian, 1, 2004});
    b.tile(2004)->removeTopPieces();
    cargo->setCurBoardTileLogic({});
    ship->Zhuangzai(cargo);
    const int enemies = b.board.m_curEnemyNum;
    ship->excuteDamage(1000, b.at(2002), false);
    EXPECT_FALSE(b.at(2003)) << "its tile is free at once";
    EXPECT_TRUE(ship->falling() && cargo->falling());
    EXPECT_EQ(PieceManager::mInstance->getPiecesByCountry(1).size(), 1u);
    EXPECT_EQ(b.board.m_curEnemyNum, enemies - 2);
    EXPECT_EQ(b.board.mCurKillNum, 2);
    ship->excuteDamage(1000, b.at(3003), false);
    EXPECT_EQ(b.board.mCurKillNum, 2) << "it counts once";
    b.at(2002)->mPiecesData.m_isAttack = false;
    b.at(2002)->excuteAttack(b.tile(2003), false);
    EXPECT_FALSE(b.at(2002)->IsAttack()) << "there is nobody to hit";
    for (int i = 0; i < 30; ++i) World::frame(.05);
    EXPECT_FALSE(ship);
}

TEST(Fight, LossesAndKillsAreThoseOfThePlayersSide)
{
    constexpr int russian = 404;
    SmallBattle b(7, 2, {{french, 0, 0}, {hussars, 0, 1}, {russian, 3, 2}, {french, 0, 4}, {prussian, 1, 3}, {prussian, 1, 5}}, {3});
    b.at(4)->mPiecesData.m_isPlayerAi = true;
    for (const auto& [killer, kills] : {std::pair{b.at(0), 1}, {b.at(2), 1}, {b.at(4), 1}, {b.at(3), 1}, {Unit(), 2}}) {
        b.place({prussian, 1, 1003}).excuteDamage(1000, killer, false);
        EXPECT_EQ(b.board.mCurKillNum, kills) << "his own and his commander's, but no ally's";
    }
    for (const int tile : {1, 2, 4, 5}) b.at(tile)->excuteDamage(1000, b.at(3), false);
    EXPECT_EQ(b.board.mAllLost, 2) << "neither those that the computer leads for the player, nor the enemy's";
    EXPECT_EQ(b.board.mLostPiecesNum, (std::vector{hussars, russian}));
}

TEST(Fight, TownsFallToWhoeverWalksIn)
{
    SmallBattle b(7, 1, {{hussars, 0, 0}, {french, 0, 1}, {1003, 1, 3}, {prussian, 1, 6}});
    const Unit town = b.at(3), horse = b.at(0);
    town->excuteDamage(1000, horse, false);
    EXPECT_FALSE(town->falling()) << "a town stays";
    EXPECT_FALSE(town->attackedAble());
    horse->newTurnStart(0);
    horse->mPiecesData.m_isAttack = true;
    ASSERT_TRUE(horse->canMoveTo(b.tile(3)));
    horse->mDecisionMoveTarget = b.tile(3);
    horse->moveToTarget();
    EXPECT_EQ(town->CountryIdx(), 0);
    EXPECT_EQ(town->CountryCamp(), b.board.getPlayerCamp());
    EXPECT_EQ(town->getCurHp(), town->getMaxHp());
    EXPECT_EQ(b.at(1)->getShiqi(), 105);
    EXPECT_EQ(b.at(6)->getShiqi(), 95);
}
