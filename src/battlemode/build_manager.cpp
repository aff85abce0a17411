#include "battlemode/build_manager.h"

#include "battlemode/bm_global.h"
#include "battlemode/war.h"

namespace {
bool isCentre(const Building& b)
{
    return b.type == BuildType::type_indusCenter || b.type == BuildType::type_busiCenter || b.type == BuildType::type_militaryCenter;
}

std::vector<BuildType> below(int mainBuilding)
{
    std::vector<BuildType> types;
    for (const auto& [id, row] : GameConfigData::mBuildingConfig)
        if (row.mPreId == mainBuilding) types.push_back(BuildType(id));
    return types;
}

const Building* firstCentre(const std::vector<Building>& buildings)
{
    const auto found = std::ranges::find_if(buildings, isCentre);
    return found == buildings.end() ? nullptr : &*found;
}
}

const std::vector<Building>& BuildManager::of(int cityId) const
{
    static const std::vector<Building> none;
    const auto* buildings = buildData.find(cityId);
    return buildings ? *buildings : none;
}

Building* BuildManager::find(int cityId, BuildType type)
{
    auto* buildings = buildData.find(cityId);
    if (!buildings) return nullptr;
    const auto found = std::ranges::find(*buildings, type, &Building::type);
    return found == buildings->end() ? nullptr : &*found;
}

// ---------------------------------------------------------------- changes
void BuildManager::init()
{
    buildData.clear();
    for (const auto& [id, city] : war_.cityConfigs())
        for (const Building& b : city->cityBuild) addBuild(id, b.type, b.level);
}

void BuildManager::addBuild(int cityId, BuildType type, int level)
{
    if (!find(cityId, type)) buildData[cityId].push_back({type, level});
}

bool BuildManager::upgrade(int cityId, BuildType type)
{
    if (Building* building = find(cityId, type)) {
        if (building->level >= BMCommonDefine::mMaxBuildingLevel) return false;
        ++building->level;
        return true;
    }
    if (auto* buildings = buildData.find(cityId)) buildings->push_back({type, 1});
    return false;
}

void BuildManager::removeBuild(int cityId, BuildType type)
{
    if (Building* building = find(cityId, type)) building->level = 0;
}

// ---------------------------------------------------------------- what is there
bool BuildManager::hasCanBuilding(int cityId, BuildType type) const { return std::ranges::count(of(cityId), type, &Building::type) > 0; }

int BuildManager::getLevel(int cityId, BuildType type) const
{
    const auto& buildings = of(cityId);
    const auto found = std::ranges::find(buildings, type, &Building::type);
    return found == buildings.end() ? 0 : found->level;
}

std::vector<Building> BuildManager::getAllBuilding(int cityId, bool forbidCityDefense) const
{
    std::vector<Building> all = of(cityId);
    if (forbidCityDefense) std::erase_if(all, [](const Building& b) { return b.type == BuildType::type_cityDefend; });
    return all;
}

int BuildManager::getBuildingCount(int cityId) const { return int(of(cityId).size()); }

const Building* BuildManager::getBuildByIndex(int cityId, int index) const
{
    return index >= 0 && index < getBuildingCount(cityId) ? &of(cityId)[std::size_t(index)] : nullptr;
}

const Building* BuildManager::getCityDefendBuilding(int cityId) const
{
    const auto& buildings = of(cityId);
    const auto found = std::ranges::find(buildings, BuildType::type_cityDefend, &Building::type);
    return found == buildings.end() ? nullptr : &*found;
}

const Building* BuildManager::getCityCenterBuilding(int cityId) const { return firstCentre(of(cityId)); }

int BuildManager::getBuildTotalLevel(int cityId) const
{
    int sum = 0;
    for (const Building& b : of(cityId)) sum += b.level;
    return sum;
}

int BuildManager::getBuildTotalCount(int cityId) const
{
    return int(std::ranges::count_if(of(cityId), [](const Building& b) { return b.level >= 1; }));
}

// ---------------------------------------------------------------- what can be built
bool BuildManager::hasCanBuildSlot(int cityId) const { return getBuildTotalCount(cityId) < int(war_.cityConfig(cityId).cityBuild.size()); }

std::vector<BuildType> BuildManager::getCanBuildList(int cityId) const
{
    std::vector<BuildType> types;
    if (const Building* centre = getCityCenterBuilding(cityId)) {
        types = below(int(centre->type));
        types.insert(types.begin(), centre->type);
    } else {
        types = below(-1);
        std::erase(types, BuildType::type_cityDefend);
    }
    return types;
}

std::vector<BuildType> BuildManager::getCanBuildListForAi(int cityId) const
{
    const Building* centre = getCityCenterBuilding(cityId);
    if (!centre) return below(-1);
    std::vector<BuildType> types;
    for (const Building& b : getAllBuilding(cityId, true)) types.push_back(b.type);
    if (int(types.size()) < war_.cityConfig(cityId).buildSlot)
        for (const BuildType type : below(int(centre->type)))
            if (std::ranges::find(types, type) == types.end()) types.push_back(type);
    return types;
}

bool BuildManager::isCanBuildForAiWithType(int cityId, BuildType type) const
{
    const auto types = getCanBuildListForAi(cityId);
    return std::ranges::find(types, type) != types.end();
}

// ---------------------------------------------------------------- what it is good for
int BuildManager::getMaterialAdd(int cityId, int material) const
{
    int sum = 0;
    for (const Building& b : of(cityId)) {
        const auto& yields = GameConfigData::mBuildingConfig.at(int(b.type)).mTax.at(std::size_t(material));
        if (b.level >= 1 && b.level <= int(yields.size())) sum += yields[std::size_t(b.level) - 1];
    }
    const auto city = war_.getCityDataByCityId(cityId);
    const int owner = city ? city->mCountryId : BMCommonDefine::mInavlid;
    return int(war_.reforms.factor(owner, TechReformType::Type_increaseRes) * float(sum));
}

float BuildManager::discount(BuildType type, int level)
{
    const auto& shares = GameConfigData::mBuildingConfig.at(int(type)).mRedcue;
    return level >= 1 && level <= int(shares.size()) ? shares[std::size_t(level) - 1] * float(level) : 0; // each of its levels counts
}

// The city with the building, less the city without it.
BuildingUse BuildManager::use(int cityId, BuildType type, int level)
{
    const auto city = war_.getCityDataByCityId(cityId);
    auto* buildings = buildData.find(cityId);
    if (!city || !buildings) return {};
    const std::vector<Building> real = *buildings;
    BuildingUse use;
    for (const int sign : {-1, 1}) {
        const int supposed = sign > 0 ? level : 0;
        if (Building* building = find(cityId, type))
            building->level = supposed;
        else
            buildings->push_back({type, supposed});
        const auto yield = city->getAddMaterial(war_);
        for (std::size_t r = 0; r < yield.size(); ++r) use.yield[r] += sign * yield[r];
        use.newPeople += sign * war_.cityValues.getPopulationAdd(cityId);
        use.mostPeople += sign * war_.cityValues.getCityPopulationMaxNum(cityId);
        use.calm += sign * war_.cityValues.getStabilityAdd(*city);
    }
    *buildings = real;
    use.discount = std::round(double(discount(type, level)) * 1e4) / 100;
    if (type == BuildType::type_fort || type == BuildType::type_cityDefend) use.works = level;
    return use;
}

int BuildManager::getFortPieceId(int cityId) const
{
    const int level = getLevel(cityId, BuildType::type_fort);
    const ScatterParam* forts = GameConfigData::scatterParamDic.find(ScatterParamEnum::param_goverBuildFort);
    if (level < 1 || !forts) return -1;
    for (std::size_t i = std::min(forts->value1.size(), forts->value2.size()); i-- > 0;)
        if (int(forts->value1[i]) == level) return int(forts->value2[i]);
    return -1;
}
