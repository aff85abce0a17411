#include "board/battle.h"

#include "data/game_config_data.h"
#include "foundation/global.h"

#include <fmt/format.h>

std::array<int, 20> Battle::noTroops()
{
    std::array<int, 20> none;
    none.fill(-1);
    return none;
}

const LevelData* Battle::Mission::data() const
{
    const auto* levels = GameConfigData::mLevelDatasCamp.find(campaign);
    return levels && std::size_t(level) < levels->size() ? &(*levels)[std::size_t(level)] : nullptr;
}

const CityConfig* Battle::City::data() const
{
    const auto* city = Global::citiesOf(scenario).find(id);
    return city ? city->get() : nullptr;
}

std::string Battle::Mission::file() const
{
    const std::string& map = data()->mPrefab;
    return fmt::format("{}_{}", map.substr(map.rfind('/') + 1), int(difficulty) + 1);
}

std::string Battle::Mission::record() const { return Global::missionFile(*data(), difficulty); }
