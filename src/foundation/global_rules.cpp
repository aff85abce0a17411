#include "data/game_config_data.h"
#include "engine/scene/parse.h"
#include "foundation/constant_data.h"
#include "foundation/file_utils.h"
#include "foundation/ford.h"
#include "foundation/global.h"
#include "foundation/text.h"

#include <fmt/format.h>

namespace zem {

// ---- types of units

pieces_type Global::getMainPieceType(pieces_type type)
{
    const auto above = [](pieces_type of) { return GameConfigData::mTypechian.at(of).previous; };
    pieces_type main = above(type);
    while (main > pieces_type_building && above(main) > pieces_type_building) main = above(main);
    return main;
}

std::string Global::getMainTypeName(pieces_type type) { return GameConfigData::mTypechian.at(getMainPieceType(type)).mName; }

engine::Color Global::getColorByMapType(pieces_type type)
{
    struct Terrain {
        pieces_type type;
        float red, green, blue;
    };
    constexpr Terrain terrains[] = {
        {pieces_type_shandi, 53, 80, 26}, {pieces_type_gonglu, 163, 172, 102}, {pieces_type_senlin, 77, 115, 39},
        {pieces_heliu, 33, 91, 128},      {pieces_haiyang, 0, 59, 97},         {piece_qiaoliang, 135, 133, 80},
        {piece_ford, 84, 112, 104},       {piece_ice, 127, 149, 171},          {piece_xuedi, 243, 243, 243},
        {pieces_type_none, 104, 133, 74},
    };
    const Terrain* found = std::ranges::find(terrains, type, &Terrain::type);
    if (found == std::end(terrains)) --found;
    return {found->red / 255, found->green / 255, found->blue / 255, 1};
}

// ---- missions

bool Global::isInRealLevel()
{
    const auto& levels = GameConfigData::mLevelDatasCamp.at(m_curSelectCamp);
    return levels.at(std::size_t(m_curFightLevel)).m_realLevel < m_maxLevelCamp.at(std::size_t(m_curSelectCamp));
}

std::string Global::missionFile(const LevelData& level, game_DiffcultMode mode)
{
    constexpr const char* names[] = {"game_DiffcultMode_easy", "game_DiffcultMode_normal", "game_DiffcultMode_hard"};
    return fmt::format("{}{}_{}.assets", mWritePath, level.mPrefab.substr(level.mPrefab.rfind('/') + 1), names[mode]);
}

bool Global::HasMissionFile(int lvid, game_DiffcultMode pDifmode, CountryType pCountry)
{
    if (pCountry < CountryType::type_France || pCountry > CountryType::type_Britain || getDiffStr(pDifmode).empty()) return false;
    const auto* levels = GameConfigData::mLevelDatasCamp.find(campOf(pCountry));
    if (!levels || lvid < 0 || std::size_t(lvid) >= levels->size()) return false;
    return FileUtils::fileExists(missionFile((*levels)[std::size_t(lvid)], pDifmode));
}

std::string Global::getDiffStr(game_DiffcultMode mode)
{
    constexpr const char* names[] = {"Easy", "Normal", "Hard"};
    return std::size_t(mode) < std::size(names) ? names[mode] : "";
}

int Global::getCurLevelExp(int Exp)
{
    int begin = 0, span = 0;
    for (const auto& [id, level] : GameConfigData::mLevelInfoData) {
        if (Exp < level.m_troopAllExp) return Exp - begin;
        begin = level.m_troopAllExp, span = level.m_troopCurExp;
    }
    return span; // beyond the last level its bar stays full
}

int Global::getCurLevelExpNormal(int Exp)
{
    int begin = 0;
    for (const int end : ConstantData::ExpNum)
        if (Exp >= end) begin = end;
    return Exp - begin;
}

}
