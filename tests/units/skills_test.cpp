#include "board/small_battle.h"
#include "extra_skill.h"

#include <gtest/gtest.h>

namespace {
constexpr int french = 104, austrian = 504, town = 1003;
constexpr attribute_type rare = attribute_type_luanji; // nobody else has it

float ask(const PiecesLogic& unit, const PiecesLogic* other, skillTrigger trigger = skillTrigger_none, float value = 0)
{
    return GeneralCalculate::getSkillVal(unit, rare, valueType_num, BattleCamp::MySelf, trigger, value, other);
}

// What else must hold for a skill, and what it comes to before and after it does.
TEST(Skills, EveryTriggerAsACondition)
{
    struct Scene {
        SmallBattle& battle;
        PiecesLogic &unit, &enemy;
        void another(int type, int country, int tile) const { battle.place({type, country, tile}); }
    };
    struct Row {
        skillTrigger trigger;
        float limit, before, after;
        std::function<void(const Scene&)> change;
    };
    const Row rows[] = {
        {skillTrigger_attack, 0, 0, 10, [](auto& s) { s.unit.mState = pieces_state::attacking; }},
        {skillTrigger_attacked, 0, 0, 10, [](auto& s) { s.unit.mState = pieces_state::attack_locked; }},
        {skillTrigger_startTrun, 0, 0, 0, [](auto&) {}},
        {skillTrigger_moraleUp, 120, 0, 10, [](auto& s) { s.unit.mPiecesData.m_shiqi = 120; }},
        {skillTrigger_moralelow, 80, 0, 10, [](auto& s) { s.unit.mPiecesData.m_shiqi = 80; }},
        {skillTrigger_multiAtk, 0, 0, 10, [](auto& s) { s.enemy.mPiecesData.m_crossState[1] = true; }},
        {skillTrigger_supportAtk, 0, 0, 10, [](auto& s) { s.another(french, 0, 1002); }},
        {skillTrigger_SurroundCountBonus, 1, 0, 20, [](auto& s) { s.another(french, 0, 1002), s.another(french, 0, 2001); }},
        {skillTrigger_rush, 0, 0, 10, [](auto& s) { s.unit.mPiecesData.m_isMoved = true, PiecesLogic::m_curRushedPieces = s.unit.GUID(); }},
        {skillTrigger_EnemyMoraleUp, 120, 0, 10, [](auto& s) { s.enemy.mPiecesData.m_shiqi = 130; }},
        {skillTrigger_EnemyMoralelow, 80, 0, 10, [](auto& s) { s.enemy.mPiecesData.m_shiqi = 60; }},
        {skillTrigger_TargetSurroundCountBonus, pieces_type_infantry, 0, 10,
         [](auto& s) { s.another(french, 0, 1002), s.another(107, 0, 2001); }},
        {skillTrigger_SurroundEnemyCountBonus, 0, 10, 20, [](auto& s) { s.another(austrian, 4, 2001); }},
        {skillTrigger_damageUp, 50, 10, 10, [](auto&) {}},
        {skillTrigger_hpDropPecent, .2f, 0, 40, [](auto& s) { s.unit.setHp(.2f * s.unit.getMaxHp()); }},
        {skillTrigger_moveDistanceUp, 2, 0, 10, [](auto& s) { s.unit.mPiecesData.m_isMoved = true, s.unit.m_movedDistance = 2; }},
        {skillTrigger_enemyHpLow, .5f, 0, 10, [](auto& s) { s.enemy.setHp(.5f * s.enemy.getMaxHp()); }},
        {skillTrigger_hasGeneral, 0, 0, 10, [](auto& s) { s.unit.mPiecesData.m_GeneralId = 1; }},
        {skillTrigger_SurroundEnemyCountLow, 1, 10, 0, [](auto& s) { s.another(austrian, 4, 2001); }},
        {skillTrigger_Activeattack, 0, 0, 10, [](auto& s) { s.unit.mState = pieces_state::attacking; }},
        {skillTrigger_inCombo, 0, 0, 10, [](auto& s) { s.unit.mPiecesData.m_attackNum = 1; }},
        {skillTrigger_targetInBuild, 0, 0, 10,
         [](auto& s) { s.another(town, 4, 4003), s.battle.tile(2003)->mObjPiece2 = s.battle.at(4003); }},
        {skillTrigger_SurroundFriendCountLow, 0, 10, 0, [](auto& s) { s.another(french, 0, 2001); }},
        {skillTrigger_TargetHasGeneral, 0, 0, 10, [](auto& s) { s.enemy.mPiecesData.m_GeneralId = 1; }},
    };
    for (const Row& row : rows) {
        const ExtraSkill skill(french,
                               skillOf(rare, valueType_num, 10, BattleCamp::MySelf, {skillTrigger_none, row.trigger}, {0, row.limit}));
        SmallBattle b(7, 5, {{french, 0, 2002}, {austrian, 4, 2003}});
        const Scene scene{b, *b.at(2002), *b.at(2003)};
        EXPECT_EQ(ask(scene.unit, &scene.enemy), row.before) << "trigger " << row.trigger;
        row.change(scene);
        EXPECT_EQ(ask(scene.unit, &scene.enemy), row.after) << "trigger " << row.trigger;
    }
}

TEST(Skills, SomeMeasureWhatHappened)
{
    struct {
        skillTrigger trigger;
        float value, expected;
    } rows[] = {
        {skillTrigger_moraleUp, 49, 0},       {skillTrigger_moraleUp, 50, 10},      {skillTrigger_moralelow, 51, 0},
        {skillTrigger_moralelow, 50, 10},     {skillTrigger_damageUp, 49, 0},       {skillTrigger_damageUp, 50, 10},
        {skillTrigger_EnemyMoraleUp, 50, 10}, {skillTrigger_EnemyMoralelow, 51, 0}, {skillTrigger_killEnemy, 0, 10},
        {skillTrigger_attackback, 0, 10},
    };
    for (const auto& row : rows) {
        const ExtraSkill skill(french, skillOf(rare, valueType_num, 10, BattleCamp::MySelf, {row.trigger}, {50}));
        SmallBattle b(7, 5, {{french, 0, 2002}});
        EXPECT_EQ(ask(*b.at(2002), nullptr, row.trigger, row.value), row.expected) << row.trigger << " at " << row.value;
        EXPECT_EQ(ask(*b.at(2002), nullptr), 0) << "nothing happened";
    }
}

TEST(Skills, WhomTheyServe)
{
    const auto value = [](PassiveSkillData skill, BattleCamp asked, const PiecesLogic* other = nullptr) {
        const ExtraSkill extra(french, std::move(skill));
        SmallBattle b(3, 1, {{french, 0, 0}});
        return GeneralCalculate::getSkillVal(*b.at(0), rare, valueType_num, asked, skillTrigger_none, 0, other);
    };
    const auto of = [](BattleCamp camp) { return skillOf(rare, valueType_num, 10, camp); };
    EXPECT_EQ(value(of(BattleCamp::Friend_other), BattleCamp::Friend), 10);
    EXPECT_EQ(value(of(BattleCamp::Friend), BattleCamp::MySelf), 10);
    EXPECT_EQ(value(of(BattleCamp::MySelf), BattleCamp::Friend), 0);
    EXPECT_EQ(value(of(BattleCamp::Enemy), BattleCamp::MySelf), 0);

    PassiveSkillData againstHorse = of(BattleCamp::MySelf);
    againstHorse.m_linkPieces = {pieces_type_qibing};
    const ExtraSkill extra(french, againstHorse);
    SmallBattle b(3, 1, {{french, 0, 0}, {107, 4, 1}, {austrian, 4, 2}});
    EXPECT_EQ(ask(*b.at(0), b.at(1).get()), 10);
    EXPECT_EQ(ask(*b.at(0), b.at(2).get()), 0);
}

TEST(Skills, OfAGeneralTheStrongestOfOneKindCounts)
{
    loadCatalogue();
    GeneralData& general = *GameConfigData::mGeneralDatas.at(1);
    const auto before = general.skillidx;
    PassiveSkillData weak = skillOf(rare, valueType_num, 10), strong = skillOf(rare, valueType_num, 12),
                     other = skillOf(rare, valueType_num, 5);
    weak.m_valueCoe = strong.m_valueCoe = 2;
    weak.m_effectid = strong.m_effectid = 7;
    const ExtraSkill a(505, weak), b(506, strong), c(507, other);
    for (const std::array<int, 5>& slots : {std::array{-1, 0, 1, 2, -1}, std::array{-1, 1, 0, 2, -1}}) {
        for (std::size_t i = 1; i < 5; ++i) general.skillidx[i] = slots[i] < 0 ? -1 : ExtraSkill::id + slots[i];
        SmallBattle battle(3, 1, {{104, 0, 0}});
        PiecesLogic& led = *battle.at(0);
        led.mPiecesData.m_GeneralId = 1;
        led.mPiecesData.m_GeneralLevl = 3;
        EXPECT_EQ(ask(led, nullptr), 12 + 2 * 3 + 5);
        led.mPiecesData.m_GeneralLevl = 9; // no skill grows beyond its last level
        EXPECT_EQ(ask(led, nullptr), 12 + 2 * 5 + 5);
    }
    general.skillidx = before;
}

// An older file may have let an arm learn what it is born with.
TEST(Skills, ALessonTeachesNobodyWhatHeCanFromBirth)
{
    constexpr int horseGuns = 113, footGuns = 115, fireAfterMove = 1050, driveOn = 1054, lesson = 3;
    loadCatalogue();
    for (const auto& [unit, learnt] : {std::pair{horseGuns, driveOn}, {footGuns, fireAfterMove}}) {
        SpecialTroop troop(CountryType::type_France, "", unit, 1), later;
        troop.addExtraSkillId(lesson, fireAfterMove);
        engine::ByteWriter file;
        troop.writeToBinnary(file);
        engine::ByteReader in(file.bytes());
        later.readFromBinnary(in);
        EXPECT_EQ(later.getExtraSkillId()[lesson], learnt) << unit;
    }
}

TEST(Skills, SomeReachWhoeverStandsNear)
{
    const auto reached = [](BattleCamp camp, int range) {
        PassiveSkillData skill = skillOf(rare, valueType_num, 10, camp);
        skill.m_range = range;
        const ExtraSkill extra(106, skill);
        // The source, friends one, two and three tiles away, an enemy beside it.
        SmallBattle b(7, 3, {{106, 0, 1002}, {french, 0, 1003}, {french, 0, 1004}, {french, 0, 1005}, {austrian, 4, 1001}});
        std::string who;
        for (const int tile : {1002, 1003, 1004, 1005, 1001})
            who += GeneralManager::getSkillRangeValue(*b.at(tile), rare, valueType_num, skillTrigger_none) > 0 ? 'x' : '.';
        return who;
    };
    EXPECT_EQ(reached(BattleCamp::Friend, 1), "xx...");
    EXPECT_EQ(reached(BattleCamp::Friend, 2), "xx...");
    EXPECT_EQ(reached(BattleCamp::Friend, 3), "xxx..");
    EXPECT_EQ(reached(BattleCamp::Friend_other, 3), ".xx..");
    EXPECT_EQ(reached(BattleCamp::Enemy, 3), "....x");
}
}
