// What cities yield and what armies eat, turn by turn.
#include "battlemode/bm_global.h"
#include "battlemode/build_manager.h"
#include "battlemode/city_value_manager.h"
#include "battlemode/diplomacy_manage.h"
#include "battlemode/game_controller.h"
#include "battlemode/purse.h"
#include "battlemode/tech_reform_manager.h"

void CityData::getAddMaterial(std::array<int, 3>& tmp) const
{
    const CityValueManager& values = CityValueManager::Instance();
    const float calm = values.getStabilityRatioForIncome(mId), people = values.getCityPopulationToResourcesIncereateAffect(mId);
    for (std::size_t r = 0; r < tmp.size(); ++r)
        tmp[r] += int(people * (calm * float(BuildManager::Instance().getMaterialAdd(mId, int(r)))));
}

std::array<int, 3> CountryData::getAddMaterial() const
{
    Stocks income{};
    for (const auto& city : mCities) city->getAddMaterial(income);
    income[0] += DiplomacyManage::Instance().getTradeIncome(mCountryId);
    const float boost = GameController::instance()->getScenarioResourceBoost(mCountryId);
    for (int& value : income) value = int(boost * float(value));
    return income;
}

std::array<int, 3> CountryData::getCostMaterial(const Legion* more) const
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
        if (const int level = BuildManager::Instance().getLevel(city->mId, BuildType::type_supplyFact); level >= 1)
            saved += GameConfigData::mBuildingConfig.at(int(BuildType::type_supplyFact)).mRedcue.at(std::size_t(level) - 1) * float(level);
    }
    const float depots = std::max(0.f, 1 - saved),
                reforms = TechReformManager::Instance().factor(mCountryId, TechReformType::Type_maintenCost);
    for (int& value : upkeep) value = int(reforms * float(int(depots * float(value))));
    return upkeep;
}
