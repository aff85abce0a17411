#include "foundation/global.h"

#include "data/game_config_data.h"

#include <algorithm>

namespace zem {

engine::OrderedMap<int, Global::CityTable> Global::tempCityConfig;

const Global::CityTable& Global::citiesOf(int scenario)
{
    const CityTable* own = tempCityConfig.find(scenario);
    return own ? *own : GameConfigData::mCityConfig;
}

int Global::getTroopInGameCount()
{
    return int(std::ranges::count_if(m_troopIdxInGame, [](int idx) { return idx != -1; }));
}

int Global::getCountyLevelCountCamp() { return m_levelCountCamp.at(std::size_t(m_curSelectCamp)); }

}
