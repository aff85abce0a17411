#include "battlemode/city_data.h"

#include "battlemode/bm_common_define.h"
#include "battlemode/bm_global.h"
#include "battlemode/war.h"
#include "data/game_config_data.h"

using Legions = CityData::Legions;

namespace {
std::shared_ptr<Legion> at(const Legions& list, int index)
{
    return index >= 0 && index < int(list.size()) ? list[std::size_t(index)] : nullptr;
}

bool holds(const Legions& list, const std::shared_ptr<Legion>& legion) { return std::ranges::find(list, legion) != list.end(); }
}

// ---------------------------------------------------------------- legions
std::shared_ptr<Legion> CityData::getFriendLegionByIndex(int index) const { return at(mLegions, index); }
std::shared_ptr<Legion> CityData::getAttackLegionByIndex(int index) const { return at(mAttackers, index); }
std::shared_ptr<Legion> CityData::getRebelLegionByIndex(int index) const { return at(mRebels, index); }

int CityData::indexOfFriendLegion(const std::shared_ptr<Legion>& legion) const
{
    const auto found = std::ranges::find(mLegions, legion);
    return found == mLegions.end() ? -1 : int(found - mLegions.begin());
}

bool CityData::addFriendLegion(const std::shared_ptr<Legion>& legion)
{
    if (!canAddFriendLegion() || legion->Camp() != Camp()) return false;
    if (!holds(mLegions, legion)) mLegions.push_back(legion);
    legion->mMoveToCityId = -1;
    legion->mCityId = mId;
    return true;
}

bool CityData::addAttacker(const std::shared_ptr<Legion>& legion)
{
    if (legion->Camp() == Camp() || attackLegionCount() >= mMaxLegion) return false;
    legion->mMoveToCityId = mId;
    mAttackers.push_back(legion);
    return true;
}

void CityData::addRebel(std::shared_ptr<Legion> legion)
{
    if (isCanAddRebel()) mRebels.push_back(std::move(legion));
}

int CityData::getRebelBattleValue() const { return mRebels.empty() ? 0 : int(mRebels[0]->getLegionBattleVal()); }

// ---------------------------------------------------------------- neighbours
void CityData::addSurroundingCity(int cityId)
{
    if (!isCityConnect(cityId)) mSurroundingCities.push_back(cityId);
}

bool CityData::isCityConnect(int cityId) const { return std::ranges::find(mSurroundingCities, cityId) != mSurroundingCities.end(); }

int CityData::getSurroundingCitiesByIndex(int index) const
{
    return index >= 0 && index < surroundingCityCount() ? mSurroundingCities[std::size_t(index)] : -1;
}

// ---------------------------------------------------------------- conquest and losses
void CityData::cityDefeated(const Legions& attackers)
{
    mLegions = attackers;
    for (const auto& legion : mLegions) legion->mCityId = mId;
    preCountryId = mCountryId;
    mCountryId = mLegions.at(0)->mCountryId;
}

void CityData::cityDefeated() { cityDefeated(std::exchange(mAttackers, {})); }

void CityData::onArmyDie(const std::shared_ptr<Army>& army)
{
    for (const auto& legion : mLegions)
        if (legion->hasArmy(army)) return legion->removeArmy(army);
}

void CityData::clearZeroHpTroop()
{
    for (const auto& legion : mLegions) legion->clearZeroHpArmy();
}

// ---------------------------------------------------------------- strength
int CityData::getArmyCount() const
{
    int count = 0;
    for (const auto& legion : mLegions) count += legion->getArmyCount();
    return count;
}

int CityData::getGeneralCount() const
{
    int count = 0;
    for (const auto& legion : mLegions) count += legion->getGeneralCount();
    return count;
}

float CityData::getBattleValue(const War& war, bool includeDefend) const
{
    float sum = includeDefend ? getGarrisonValue(war) : 0;
    for (const auto& legion : mLegions) sum += legion->getLegionBattleVal();
    return sum;
}

// ---------------------------------------------------------------- its garrison
namespace {
const std::vector<int>* groupOf(const War& war, const CityData& city, std::vector<std::vector<int>> CountryConfg::*groups)
{
    const int level = war.buildings.getLevel(city.mId, BuildType::type_cityDefend);
    const CountryConfg* owner = GameConfigData::mCountryConfig.find(city.mCountryId);
    return owner && level >= 1 && level <= int((owner->*groups).size()) ? &(owner->*groups)[std::size_t(level) - 1] : nullptr;
}
}

float CityData::getGarrisonValue(const War& war) const
{
    if (BMGlobal::isRebelCountry(mCountryId)) return 0;
    const auto* troops = groupOf(war, *this, &CountryConfg::defenseTroop);
    float sum = 0;
    if (troops && groupOf(war, *this, &CountryConfg::defenseGeneral))
        for (const int type : *troops) sum += GameConfigData::mPiecesConfig.at(type).pieceBattleVal;
    return sum;
}

std::shared_ptr<Legion> CityData::getDefendLegion(War& war)
{
    const auto *troops = groupOf(war, *this, &CountryConfg::defenseTroop), *generals = groupOf(war, *this, &CountryConfg::defenseGeneral);
    if (!troops || !generals) return mDefendLegion = nullptr;
    const auto orMajor = [&war](int general) { return war.canDefendCities(general) ? general : BMCommonDefine::mTownMajor; };
    mDefendLegion = war.makeLegion(mCountryId, mId);
    if (!generals->empty()) mDefendLegion->mFirstGeneral = orMajor((*generals)[0]);
    if (generals->size() > 1) mDefendLegion->mSecondGeneral = orMajor((*generals)[1]);
    for (const int type : *troops) {
        auto army = std::make_shared<Army>(type, war.reforms.getRecruitPiecesLevel(mCountryId, type), -1);
        army->mSortId = mDefendLegion->getArmyCount();
        army->mCurHp = army->mHp = GameConfigData::mPiecesConfig.at(type).mHp;
        mDefendLegion->addArmy(std::move(army));
    }
    return mDefendLegion;
}
