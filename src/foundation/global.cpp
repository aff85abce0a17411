#include "foundation/global.h"

#include "data/game_config_data.h"

#include <algorithm>

namespace zem {

engine::OrderedMap<int, engine::OrderedMap<int, std::shared_ptr<CityConfig>>> Global::tempCityConfig;

int Global::getTroopInGameCount()
{
    return int(std::ranges::count_if(m_troopIdxInGame, [](int idx) { return idx != -1; }));
}

int Global::getCountyLevelCountCamp() { return m_levelCountCamp.at(std::size_t(m_curSelectCamp)); }

pieces_type Global::getMainPieceType(pieces_type type)
{
    const auto above = [](pieces_type of) { return GameConfigData::mTypechian.at(of).previous; };
    pieces_type main = above(type);
    while (main > pieces_type_building && above(main) > pieces_type_building) main = above(main);
    return main;
}

}
