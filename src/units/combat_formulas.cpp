/*
 * Turns the figures gathered for one blow into attack, defence, critical rate and damage. Base
 * values come first and are cut to whole numbers, then the fractions of the situation multiply
 * them, and getDamage sets one side's attack against the other's defence. The results depend on
 * the arguments and ConstantData alone, apart from the roll for a critical hit.
 */
#include "combat_formulas.h"

#include "foundation/constant_data.h"

#include <algorithm>
#include <cmath>

namespace zem::combat {
namespace {

int whole(float value) { return static_cast<int>(value); } // towards zero

int standing(float value, const Standing& s)
{
    // The percentage applies to the value before the flat points: 100 with 10 points and 0.2
    // becomes 130, not 132.
    value += s.researchNumber + s.researchPercent * value;
    return whole(value * s.rankFactor * (1 + s.troopBonus / 100));
}

// The higher its morale, the better a unit withstands a blow.
float moraleGuard(int morale) { return (std::atan(static_cast<float>(morale) / 50 - 2) + 1.561f) * 0.1485f; }

}

int getAttackBase(const AttackBase& a)
{
    if (a.damage <= 0) return 0;
    return standing(a.damage + a.skills + ConstantData::CrushAtk * static_cast<float>(a.chargedTiles) * (1 + a.rushScale), a.standing);
}

int getAttack(const Attack& a)
{
    const float support = static_cast<float>(std::min(a.supporters, 2)) * 0.15f;
    const float bonus = std::min(1 + support + a.terrain + a.skills + a.general, 2.f);
    const float counter = a.counter > 0 ? a.counter : 1;
    return whole(bonus * static_cast<float>(a.base) * counter * std::max(a.health, 0.8f));
}

int getDefenseBase(const DefenseBase& d)
{
    if (d.defense <= 0) return 0;
    const int fromMorale = d.moraleToDefence ? std::min(ConstantData::MoraleToDefMax, d.morale / ConstantData::MoraleToDefRate) : 0;
    return standing(d.defense + d.skills + static_cast<float>(fromMorale), d.standing);
}

int getDefense(const Defense& d)
{
    const int defense = whole(std::min(1 + d.bonus, 1.5f) * static_cast<float>(d.base));
    return std::max(defense + whole(d.piercing + 0.5f), 0);
}

float getCriticalRate(const Critical& c)
{
    if (c.never) return 0;
    // Morale helps only above 100: 150 gives 25 percent, 100 or less gives none.
    float rate = std::max(0.f, static_cast<float>(c.morale) / 200 - 0.5f) * 100 + c.skills;
    if (c.pincered) rate = c.tutorial ? 100 : rate + ConstantData::CROSS_CRITICAL_RATE;
    return rate + c.commander;
}

Damage getDamage(const Blow& b, engine::Random& random)
{
    if (b.attack <= 0) return {};
    const float defense = static_cast<float>(b.defense);
    const float reduction = moraleGuard(b.targetMorale) + defense * 0.6f / (defense + 50);
    // Defence 50 and morale 100 give a reduction of 0.3 + 0.232, so an attack of 100 does about
    // 46.8. The floor of 5 comes before criticals and skill points, which still change it.
    float damage = std::max((1 - reduction) * static_cast<float>(b.attack), 5.f);

    const int rate = whole(b.criticalRate);
    // A rate below 1 is not rolled at all, so the random sequence does not advance.
    const bool critical = rate >= 1 && rate >= random.range(1, 100);
    if (critical) damage *= ConstantData::m_criticalCoe + b.criticalHurt;

    int hit = whole((damage + b.number) * (1 + b.percent)) + whole(b.targetNumber);
    if (b.gunAtBuilding) hit += ConstantData::ArtilleryAndNavyToBuild_AddtionalDamage;
    if (b.again)
        hit /= 2;
    else if (b.movedGun)
        hit /= 4;
    return {static_cast<float>(hit), critical};
}

float getSuppressData(std::span<const float> table, int count, int attacker, int target)
{
    if (attacker < 0 || target < 0) return 0;
    // The table is stored row by row: with a count of 4, attacker 2 and target 3 read entry 11.
    const auto at = static_cast<std::size_t>(attacker) * static_cast<std::size_t>(count) + static_cast<std::size_t>(target);
    return at < table.size() ? table[at] : 0;
}

}
