#pragma once
// The buildings of all cities of the strategic map.
#include "data/campaign.h"

class BuildManager {
public:
    [[nodiscard]] static BuildManager& Instance();

    void addBuild(int cityId, BuildType type, int level);
    [[nodiscard]] bool hasBuilding(int cityId, BuildType type) const { return getLevel(cityId, type) >= 1; }
    [[nodiscard]] int getLevel(int cityId, BuildType type) const; // 0 without it, or when it was torn down
    [[nodiscard]] int getFortPieceId(int cityId) const;           // the work that guards its battlefield; -1 for none

    engine::OrderedMap<int, std::vector<Building>> buildData;
};
