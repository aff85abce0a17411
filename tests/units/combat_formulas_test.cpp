#include "units/combat_formulas.h"

#include <gtest/gtest.h>

namespace zem::combat {
namespace {

TEST(CombatFormulas, DamageFollowsAttackDefenceAndTheTargetsMorale)
{
    struct {
        int attack, defense, morale;
        float damage;
    } rows[] = {
        {100, 50, 100, 46}, {100, 0, 100, 76}, {100, 50, 0, 63}, {100, 50, 200, 30}, {10, 50, 100, 5}, {0, 0, 100, 0},
    };
    engine::Random random(1);
    for (const auto& row : rows) {
        const Damage hit = getDamage({.attack = row.attack, .defense = row.defense, .targetMorale = row.morale}, random);
        EXPECT_EQ(hit.value, row.damage) << row.attack << " against " << row.defense << " at morale " << row.morale;
        EXPECT_FALSE(hit.critical);
    }
}

TEST(CombatFormulas, LaterStepsShapeTheHit)
{
    const Blow plain{.attack = 100, .defense = 50};
    auto hit = [&](auto change) {
        Blow b = plain;
        change(b);
        engine::Random random(1);
        return getDamage(b, random).value;
    };
    EXPECT_EQ(hit([](Blow& b) { b.criticalRate = 99; }), 70);
    EXPECT_EQ(hit([](Blow& b) { b.criticalRate = 0.9f; }), 46);
    EXPECT_EQ(hit([](Blow& b) { b.number = 10, b.percent = 0.5f; }), 85);
    EXPECT_EQ(hit([](Blow& b) { b.gunAtBuilding = true; }), 56);
    EXPECT_EQ(hit([](Blow& b) { b.movedGun = true; }), 11);
    EXPECT_EQ(hit([](Blow& b) { b.again = true; }), 23);
    EXPECT_EQ(hit([](Blow& b) { b.again = b.movedGun = true; }), 23);
    EXPECT_EQ(hit([](Blow& b) { b.attack = 10, b.targetNumber = -3; }), 2);
}

TEST(CombatFormulas, AttackAndDefenceHaveTheirLimits)
{
    EXPECT_EQ(getAttack({.base = 100, .supporters = 3}), getAttack({.base = 100, .supporters = 2}));
    EXPECT_EQ(getAttack({.base = 100, .skills = 5}), 200);
    EXPECT_EQ(getAttack({.base = 100, .counter = 1.25f, .health = 0.1f}), 100);
    EXPECT_EQ(getDefense({.base = 40, .bonus = 3}), 60);
    EXPECT_EQ(getDefense({.base = 10, .piercing = -30}), 0);
}

TEST(CombatFormulas, BaseValuesAddSkillsChargeResearchAndStanding)
{
    EXPECT_EQ(getAttackBase({.damage = 42.9f}), 42);
    EXPECT_EQ(getAttackBase({.damage = 0, .skills = 20}), 0);
    EXPECT_EQ(getAttackBase({.damage = 40, .chargedTiles = 3, .rushScale = 0.5f}), 58);
    EXPECT_EQ(getAttackBase({.damage = 100, .standing = {.troopBonus = 10, .researchNumber = 20, .researchPercent = 0.1f}}), 143);
    EXPECT_EQ(getDefenseBase({.defense = 10, .morale = 150, .moraleToDefence = true}), 20);
    EXPECT_EQ(getDefenseBase({.defense = 10, .morale = 74, .moraleToDefence = true}), 14);
}

TEST(CombatFormulas, CriticalRateComesFromMoraleAndPincers)
{
    EXPECT_EQ(getCriticalRate({.morale = 80}), 0);
    EXPECT_EQ(getCriticalRate({.morale = 200}), 50);
    EXPECT_EQ(getCriticalRate({.morale = 100, .pincered = true}), 35);
    EXPECT_EQ(getCriticalRate({.morale = 200, .pincered = true, .tutorial = true, .skills = 12, .commander = 5}), 105);
    EXPECT_EQ(getCriticalRate({.morale = 200, .never = true, .skills = 40}), 0);
}

TEST(CombatFormulas, CounterTableIsReadByRowAndColumn)
{
    const float table[] = {1, 1.5f, 0.5f, 1};
    EXPECT_EQ(getSuppressData(table, 2, 0, 1), 1.5f);
    EXPECT_EQ(getSuppressData(table, 2, -1, 1), 0);
    EXPECT_EQ(getSuppressData(table, 2, 2, 0), 0);
}

}
}
