#include "screens/roster/abilities.h"

#include "engine/stage/text.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "ui/my_ui_polygon.h"

namespace {
constexpr int percentOfAStar = 6;

void draw(const Node& radar, const std::vector<float>& now, const std::vector<float>& most)
{
    for (const char* part : {"img_polygon", "img_outline"}) radar.the<MyUIPolygon>(part).DrawPolygon(int(now.size()), now);
    radar.the<MyUIPolygon>("img_maxline").DrawPolygon(int(most.size()), most);
}

std::vector<float> shares(const GeneralData& general, int level)
{
    constexpr int least = ConstantData::GENERAL_MIN_ABILITY, most = ConstantData::GENERAL_MAX_ABILITY;
    std::vector<float> all;
    for (int i = 0; i < 5; ++i) all.push_back(float(general.getStarNum(i, level) * percentOfAStar - least) / float(most - least));
    return all;
}

std::vector<float> shares(const TroopValues& values)
{
    std::vector<float> all;
    for (std::size_t i = 0; i < values.size(); ++i) {
        const auto least = float(ConstantData::PIECE_ABILITY_MIN[i]), most = float(ConstantData::PIECE_ABILITY_MAX[i]);
        all.push_back((values[i] - least) / (most - least));
    }
    return all;
}
}

void showAbilityStars(const Node& rows, const GeneralData& general, int level)
{
    for (int i = 0; i < 5; ++i) {
        const Node& row = *rows.child(i);
        const int stars = general.getStarNum(i, level);
        row.the<Text>("txt_num").setText(fmt::format("+{}%", stars * percentOfAStar));
        const Node& panel = row.at("starPanel");
        for (int star = 0; star < panel.childCount(); ++star) panel.child(star)->setShown(star < stars);
    }
}

TroopValues troopValues(const PiecesConfig& type, int level)
{
    return {SpecialTroop::getAtkOfConfigData(type, level), SpecialTroop::getDefOnConfig(type, level),
            SpecialTroop::getHpOfConfigData(type, level), float(type.mAttackDistance), float(type.mMoveDistance)};
}

void drawRadar(const Node& radar, const GeneralData& general, int level)
{
    draw(radar, shares(general, level), shares(general, general.m_maxjunxian - 1));
}

void drawRadar(const Node& radar, const PiecesConfig& type, int level)
{
    draw(radar, shares(troopValues(type, level)), shares(troopValues(type, Global::m_troopMaxLv)));
}
