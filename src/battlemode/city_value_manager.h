#pragma once
// How many people live in each city, and how calm they are (0 to 100). Calm cities yield more; restless ones rise.
#include "battlemode/part_of_war.h"
#include "data/game_config_data.h"

class CityData;

class CityValueManager : public PartOfWar {
public:
    using PartOfWar::PartOfWar;

    void initFromConfig(); // both, for all cities of the scenario
    void initStabilityFromConfig();

    // ---- people
    [[nodiscard]] int getPopulationValue(int cityId) const;
    void changePopulationNum(int cityId, int num);
    [[nodiscard]] int getCityPopulationMaxNum(int cityId) const;
    [[nodiscard]] float getCityPopulationToResourcesIncereateAffect(int cityId) const; // a factor of what the city yields

    // ---- calm
    [[nodiscard]] int getStabilityValue(int cityId) const;
    [[nodiscard]] float getStabilityRatioForIncome(int cityId) const { return float(getStabilityValue(cityId)) / 100; }
    void addSv(int cityId, int value); // within its bounds
    void changeSvFromAddOneAmy(int cityId) { addSv(cityId, getAddAmyChangeValue()); }
    void changeSvFromRecover(int cityId) { addSv(cityId, getRecuitLegionChangeValue()); }
    void changeSvFromAttack(int cityId) { addSv(cityId, -25); }
    void changeSvFromOccupy(int cityId) { addSv(cityId, -50); }
    void changeSvFromKillRebel(int cityId) { addSv(cityId, 30); }
    [[nodiscard]] static int getAddAmyChangeValue() { return -5; }
    [[nodiscard]] static int getRecuitLegionChangeValue() { return -10; }

    // ---- the end of a turn: calm first, for the people's growth depends on it
    void dealTurnEnd();
    void turnEndSvChange();
    void TurnEndPopulationAddNum();
    [[nodiscard]] int getStabilityAdd(const CityData& city) const; // what one turn changes, as things are now
    [[nodiscard]] int getPopulationAdd(int cityId) const;

    // ---- risings
    [[nodiscard]] bool isMaybeRebel(int cityId) const { return getStabilityValue(cityId) < calmEnough; }
    void calm(int cityId) { addSv(cityId, std::max(0, calmEnough - getStabilityValue(cityId))); } // as far as that nobody rises
    [[nodiscard]] int getRebelPercent(int cityId) const;
    [[nodiscard]] bool isBornRebel(int cityId) const;                      // draws from the war's source
    [[nodiscard]] const RebelConfig* getBornRebelConfig(int cityId) const; // none: nobody would rise there

    OrderedMap<int, int> populationDic, mStabilityValue; // by city

private:
    static constexpr int calmEnough = 60;
    // Over all buildings of the city, its defences too; and what these alone are good for.
    [[nodiscard]] int sumOf(int cityId, std::vector<int> MapBuildingConfig::*list) const;
    [[nodiscard]] int ofDefences(int cityId, std::vector<int> MapBuildingConfig::*list) const;
};
