#pragma once
// The buildings of all cities of the strategic map. A city has at most one of each type; what was torn down keeps its place at level 0.
#include "battlemode/part_of_war.h"
#include "data/game_config_data.h"

// What a building is good for, as the war's rules count it now: with the people and calm of its city, and its country's reforms.
struct BuildingUse {
    std::array<int, 3> yield{};                  // a turn
    int newPeople = 0, mostPeople = 0, calm = 0; // all but the second a turn
    double discount = 0;                         // percent: a depot's on all upkeep, a camp's on whom its city recruits
    int works = 0;                               // how strong a fort or the city's defences are
};

class BuildManager : public PartOfWar {
public:
    using PartOfWar::PartOfWar;

    void init(); // what the scenario's cities begin with
    void addBuild(int cityId, BuildType type, int level);
    bool upgrade(int cityId, BuildType type); // by one level, or a new one; false when nothing of that type could rise. The caller pays
    void removeBuild(int cityId, BuildType type);

    [[nodiscard]] bool hasBuilding(int cityId, BuildType type) const { return getLevel(cityId, type) >= 1; }
    [[nodiscard]] bool hasCanBuilding(int cityId, BuildType type) const; // also when it was torn down
    [[nodiscard]] int getLevel(int cityId, BuildType type) const;        // 0 without it, or when it was torn down
    [[nodiscard]] std::vector<Building> getAllBuilding(int cityId, bool forbidCityDefense) const;
    [[nodiscard]] int getBuildingCount(int cityId) const; // torn down ones too
    [[nodiscard]] const Building* getBuildByIndex(int cityId, int index) const;
    [[nodiscard]] const Building* getMainBuild(int cityId) const
    {
        return getBuildingCount(cityId) > 1 ? getBuildByIndex(cityId, 1) : nullptr;
    }
    [[nodiscard]] const Building* getCityDefendBuilding(int cityId) const;
    [[nodiscard]] const Building* getCityCenterBuilding(int cityId) const; // on which the others build: trade, industry or arms
    [[nodiscard]] int getBuildTotalLevel(int cityId) const;
    [[nodiscard]] int getBuildTotalCount(int cityId) const;
    [[nodiscard]] int getBuildTotalCount(int cityId, BuildType type) const { return hasBuilding(cityId, type) ? 1 : 0; }

    // ---- what can be built or raised; the computer sees other lists than the player
    [[nodiscard]] bool hasCanBuildSlot(int cityId) const;
    [[nodiscard]] std::vector<BuildType> getCanBuildList(int cityId) const;
    [[nodiscard]] std::vector<BuildType> getCanBuildListForAi(int cityId) const;
    [[nodiscard]] bool isCanBuildForAiWithType(int cityId, BuildType type) const;

    [[nodiscard]] int getMaterialAdd(int cityId, int material) const;     // what they yield a turn, with the reforms of the city's owner
    [[nodiscard]] int getFortPieceId(int cityId) const;                   // the work that guards its battlefield; -1 for none
    [[nodiscard]] static float discount(BuildType type, int level);       // a share of prices or upkeep
    [[nodiscard]] BuildingUse use(int cityId, BuildType type, int level); // if it had that level

    OrderedMap<int, std::vector<Building>> buildData; // by city

private:
    [[nodiscard]] const std::vector<Building>& of(int cityId) const;
    Building* find(int cityId, BuildType type);
};
