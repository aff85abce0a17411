#include "profile/research.h"

#include "data/game_config_data.h"
#include "profile/player_data.h"

namespace zem {

namespace {
CountryType sideOfResearch(CampType camp) { return CountryType(camp != CampType::type_France); }
}

bool Research::known(int id) const { return PlayerData::IsPlayerHasScience(id, camp); }
bool Research::busy() const { return PlayerData::isHasScienceUnlocking(sideOfResearch(camp)); }
bool Research::runs(int id) const { return PlayerData::isScienceUnlocking(id, sideOfResearch(camp)); }

std::vector<int> Research::lacking(const ScienceData& science) const
{
    std::vector<int> all;
    std::ranges::copy_if(science.m_baseId, std::back_inserter(all), [this](int id) { return id >= 0 && !known(id); });
    return all;
}

RewardType Research::buy(int id) const
{
    const ScienceData& science = GameConfigData::mScienceData.at(id);
    if (PlayerData::Money < science.m_costCash) return TYPE_MONEY;
    if (!PlayerData::spend(PlayerData::Medal, science.m_costMedal)) return TYPE_MEDAL;
    PlayerData::Money -= science.m_costCash;
    PlayerData::addUnlockingScience(id, engine::DateTime::utcNow().unixSeconds());
    PlayerData::removeUnlockingScienceAndAdd(id);
    PlayerData::saveToFile();
    return TYPE_NONE;
}

}
