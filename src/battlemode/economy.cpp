// What cities yield and what armies eat, turn by turn.
#include "battlemode/purse.h"
#include "battlemode/war.h"

void CityData::getAddMaterial(const War& war, std::array<int, 3>& tmp) const
{
    const CityValueManager& values = war.cityValues;
    const float calm = values.getStabilityRatioForIncome(mId), people = values.getCityPopulationToResourcesIncereateAffect(mId);
    for (std::size_t r = 0; r < tmp.size(); ++r) tmp[r] += int(people * (calm * float(war.buildings.getMaterialAdd(mId, int(r)))));
}

std::array<int, 3> CityData::getAddMaterial(const War& war) const
{
    std::array<int, 3> yield{};
    getAddMaterial(war, yield);
    return yield;
}

std::array<int, 3> CountryData::getAddMaterial(const War& war) const
{
    Stocks income{};
    for (const auto& city : mCities) city->getAddMaterial(war, income);
    income[0] += war.envoys.getTradeIncome(mCountryId);
    const float boost = war.getScenarioResourceBoost(mCountryId);
    for (int& value : income) value = int(boost * float(value));
    return income;
}

std::array<int, 3> CountryData::getCostMaterial(const War& war, const Legion* more) const
{
    Stocks upkeep{};
    const auto feed = [&upkeep](const Legion& legion) {
        for (const auto& army : legion.mArmies) {
            const Stocks eats = Purse::upkeep(army->mPiecesId);
            for (std::size_t r = 0; r < upkeep.size(); ++r) upkeep[r] += eats[r];
        }
    };
    if (more) feed(*more);
    float saved = 0; // by all supply depots, wherever the legions stand
    for (const auto& city : mCities) {
        for (const auto& legion : city->mLegions) feed(*legion);
        saved += BuildManager::discount(BuildType::type_supplyFact, war.buildings.getLevel(city->mId, BuildType::type_supplyFact));
    }
    const float depots = std::max(0.f, 1 - saved), reforms = war.reforms.factor(mCountryId, TechReformType::Type_maintenCost);
    for (int& value : upkeep) value = int(reforms * float(int(depots * float(value))));
    return upkeep;
}
