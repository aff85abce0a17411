#include "battlemode/war_reward.h"

#include "profile/player_data.h"

namespace {
constexpr int medalsKind = 1, coinsKind = 2;
constexpr int turnsForDefeat = 15; // who has held out so long gets something for it
int amount(const OrderedMap<int, int>& reward, int kind)
{
    const int* found = reward.find(kind);
    return found ? *found : 0;
}
}

bool WarReward::firstWinPaid(int scenario, const ScenarioCountryConfig& start)
{
    const auto* paid = PlayerData::m_hasReceivedFirstReward.find(scenario);
    return paid && std::size_t(start.m_id) < paid->size() && (*paid)[std::size_t(start.m_id)];
}

WarReward WarReward::of(int scenario, const ScenarioCountryConfig& start, bool won, int turn)
{
    if (won && !firstWinPaid(scenario, start)) return {amount(start.m_firstReward, medalsKind), amount(start.m_firstReward, coinsKind)};
    if (won) return {0, amount(start.m_victoryReward, coinsKind)};
    return {0, turn >= turnsForDefeat ? amount(start.m_defeatReward, coinsKind) : 0};
}

void WarReward::pay(int scenario, const ScenarioCountryConfig& start, bool won, const WarReward& reward)
{
    if (won && std::size_t(start.m_id) < PlayerData::m_hasReceivedFirstReward[scenario].size())
        PlayerData::m_hasReceivedFirstReward[scenario][std::size_t(start.m_id)] = true;
    std::erase(PlayerData::mSavedWars, scenario); // it can't be paid again
    PlayerData::Money += reward.coins;
    PlayerData::Medal += reward.medals;
    PlayerData::saveToFile();
}
