#include "battlemode/auto_battle.h"

#include "battlemode/bm_global.h"

bool AutoBattle::attackerWins(float attack, float defence, int roll)
{
    const float all = attack + defence;
    if (all <= 0) return false;
    const double chance = double(attack * 3.1f / all) - 1.08, resistance = double(defence * 3.1f / all) - 1.02;
    return chance >= 0 && (resistance < 0 || roll / 1000. <= chance);
}

namespace {
float worthOf(const Army& army) { return army.getAttackVal() * .5f + army.getDefendVal() + army.mCurHp * .25f; }

float worthOf(const Legion& legion)
{
    float sum = 0;
    for (const auto& army : legion.mArmies) sum += worthOf(*army);
    return sum;
}
}

void AutoBattle::lose(engine::Random& random, Legion& winner, Legion& loser)
{
    const int count = winner.getArmyCount() + loser.getArmyCount();
    if (count == 0) return;
    const float average = (worthOf(winner) + worthOf(loser)) / float(count);
    const auto shareLost = [&](const Army& army) { return std::max(0.f, BMGlobal::getAutoBattleHpLoss(random, worthOf(army), average)); };
    for (const auto& army : winner.mArmies) army->mCurHp -= army->mCurHp * shareLost(*army);
    for (const auto& army : loser.mArmies) army->mCurHp -= army->mCurHp * shareLost(*army) + army->mHp * .3f;
    if (winner.mArmies.empty() || std::ranges::any_of(winner.mArmies, [](const auto& army) { return army->mCurHp > 0; })) return;
    Army& last = *winner.getArmyAtIndex(random.range(0, winner.getArmyCount()));
    last.mCurHp = last.mHp * .01f;
}
