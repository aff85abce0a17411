#include "battlemode/build_manager.h"

#include "data/game_config_data.h"

BuildManager& BuildManager::Instance()
{
    static BuildManager manager;
    return manager;
}

void BuildManager::addBuild(int cityId, BuildType type, int level)
{
    auto& buildings = buildData[cityId];
    if (std::ranges::find(buildings, type, &Building::type) == buildings.end()) buildings.push_back({type, level});
}

int BuildManager::getLevel(int cityId, BuildType type) const
{
    const auto* buildings = buildData.find(cityId);
    if (!buildings) return 0;
    const auto found = std::ranges::find(*buildings, type, &Building::type);
    return found == buildings->end() ? 0 : found->level;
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
