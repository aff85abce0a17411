#include "battlemode/city_value_manager.h"

#include "battlemode/bm_global.h"
#include "battlemode/war.h"
#include "foundation/record_stream.h"

namespace {
const MapBuildingConfig& rowOf(BuildType type) { return GameConfigData::mBuildingConfig.at(int(type)); }

int atLevel(const std::vector<int>& list, int level) { return level >= 1 && level <= int(list.size()) ? list[std::size_t(level) - 1] : 0; }

int valueOf(const OrderedMap<int, int>& values, int cityId)
{
    const int* value = values.find(cityId);
    return value ? *value : 0;
}
}

int CityValueManager::sumOf(int cityId, std::vector<int> MapBuildingConfig::*list) const
{
    int sum = 0;
    for (const Building& b : war_.buildings.getAllBuilding(cityId, false)) sum += atLevel(rowOf(b.type).*list, b.level);
    return sum;
}

int CityValueManager::ofDefences(int cityId, std::vector<int> MapBuildingConfig::*list) const
{
    return atLevel(rowOf(BuildType::type_cityDefend).*list, war_.buildings.getLevel(cityId, BuildType::type_cityDefend));
}

void CityValueManager::initFromConfig()
{
    populationDic.clear();
    for (const auto& [id, city] : war_.cityConfigs()) populationDic[id] = city->polulation;
    initStabilityFromConfig();
}

void CityValueManager::initStabilityFromConfig()
{
    mStabilityValue.clear();
    for (const auto& [id, city] : war_.cityConfigs()) mStabilityValue[id] = city->stability;
}

// ---------------------------------------------------------------- people
int CityValueManager::getPopulationValue(int cityId) const { return valueOf(populationDic, cityId); }
void CityValueManager::changePopulationNum(int cityId, int num) { populationDic[cityId] += num; }

int CityValueManager::getCityPopulationMaxNum(int cityId) const
{
    return war_.cityConfig(cityId).populationCap + sumOf(cityId, &MapBuildingConfig::populationMaxList);
}

float CityValueManager::getCityPopulationToResourcesIncereateAffect(int cityId) const
{
    static constexpr std::pair<int, float> above[] = {{900'000, 3.5f}, {800'000, 3.1f}, {600'000, 2.8f}, {400'000, 2.5f}, {200'000, 2.2f},
                                                      {100'000, 1.9f}, {60'000, 1.6f},  {30'000, 1.3f},  {10'000, 1.f},   {6'000, .8f}};
    const int people = getPopulationValue(cityId);
    for (const auto& [bound, factor] : above)
        if (people > bound) return factor;
    return .6f;
}

// ---------------------------------------------------------------- calm
int CityValueManager::getStabilityValue(int cityId) const { return valueOf(mStabilityValue, cityId); }

void CityValueManager::addSv(int cityId, int value)
{
    if (cityId == BMCommonDefine::mInavlid) return;
    int& calm = mStabilityValue[cityId];
    calm = std::clamp(calm + value, 0, 100);
}

void CityValueManager::dealTurnEnd()
{
    turnEndSvChange();
    TurnEndPopulationAddNum();
}

int CityValueManager::getStabilityAdd(const CityData& city) const
{
    const int guarded = city.friendLegionCount() > 0 ? 5 : 0, alarmed = BMGlobal::isNeighborHaveRebel(war_, city.mId) ? -15 : 0;
    return 5 + guarded + alarmed + ofDefences(city.mId, &MapBuildingConfig::stabilityChangeList);
}

int CityValueManager::getPopulationAdd(int cityId) const
{
    return int((double(getStabilityRatioForIncome(cityId)) + .1) * (sumOf(cityId, &MapBuildingConfig::populationChangeList) + 500));
}

void CityValueManager::turnEndSvChange()
{
    for (const auto& [id, country] : war_.mCountriesData)
        for (const auto& city : country->mCities) addSv(city->mId, getStabilityAdd(*city));
}

void CityValueManager::TurnEndPopulationAddNum()
{
    for (const auto& [id, city] : war_.cityConfigs())
        populationDic[id] = std::min(getPopulationValue(id) + getPopulationAdd(id), getCityPopulationMaxNum(id));
}

// ---------------------------------------------------------------- risings
int CityValueManager::getRebelPercent(int cityId) const
{
    const float percent = (float(getStabilityValue(cityId)) / -60 * 100 + 100) * 1.1f;
    return int(percent) + ofDefences(cityId, &MapBuildingConfig::rebellionChangeList);
}

bool CityValueManager::isBornRebel(int cityId) const { return war_.random.range(1, 100) < getRebelPercent(cityId); }

const RebelConfig* CityValueManager::getBornRebelConfig(int cityId) const
{
    const auto& rows = GameConfigData::mRebelConfig;
    const int most = getCityPopulationMaxNum(cityId);
    const auto found = std::find_if(rows.rbegin(), rows.rend(), [most](const RebelConfig& row) { return row.mPoplationLimit < most; });
    return found == rows.rend() ? nullptr : &*found;
}
