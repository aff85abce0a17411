#include "screens/roster/abilities.h"

#include "engine/scene/tween.h"
#include "engine/stage/text.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "ui/base_ui.h"
#include "ui/my_ui_polygon.h"

namespace {
constexpr int percentOfAStar = 6;

void draw(const Node& radar, const std::vector<float>& now, const std::vector<float>& most)
{
    for (const char* part : {"img_polygon", "img_outline"}) radar.the<MyUIPolygon>(part).DrawPolygon(int(now.size()), now);
    for (const char* part : {"img_maxground", "img_maxline"}) radar.the<MyUIPolygon>(part).DrawPolygon(int(most.size()), most);
    radar.at("img_maxground").setShown(true);
}

void grow(Component& owner, const Node& radar, const std::vector<float>& from, const std::vector<float>& to, const std::vector<float>& most)
{
    numberTo(owner, 0, 1, .7, [radar = Handle<const Node>(radar), from, to, most, drawn = std::vector<float>()](float t) mutable {
        if (!radar) return;
        const auto& shown = radar->the<MyUIPolygon>("img_polygon").VerticesDistance;
        if (!drawn.empty() && shown != drawn) return; // somebody else is looked at by now
        auto now = from;
        for (std::size_t i = 0; i < now.size(); ++i) now[i] += (to[i] - from[i]) * t;
        draw(*radar, now, most);
        drawn = shown;
    });
}

void showFirst(const Node& row, int count)
{
    for (int i = 0; i < row.childCount(); ++i) row.child(i)->setShown(i < count);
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

// ---------------------------------------------------------------- stars
void showAbilityStars(const Node& rows, const GeneralData& general, int level)
{
    for (int i = 0; i < 5; ++i) {
        const Node& row = *rows.child(i);
        const int stars = general.getStarNum(i, level);
        row.the<Text>("txt_num").setText(fmt::format("+{}%", stars * percentOfAStar));
        BaseUI::destoryChildObj(row.at("txt_num")); // what the last promotion brought
        showFirst(row.at("starPanel"), stars);
        showFirst(row.at("promise"), general.getStarNum(i, general.m_maxjunxian - 1));
    }
}

void pop(Node& part, float from)
{
    part.setScale(from);
    scaleTo(part, 1, .5).ease(Ease::OutBack);
}

void floatGain(Node& beside, int gain, const char* unit)
{
    if (gain <= 0) return;
    Node& text = makeFrom("Prefabs/uiEffect/gain", &beside);
    text.the<Text>().setText(fmt::format("+{}{}", gain, unit));
    moveAnchoredBy(text, {0, 30}, 1.2);
    fadeTo(text, 0, .5).delay(.7);
    destroyAfter(text, 1.2);
}

void popNewStars(const Node& rows, const GeneralData& general, int level)
{
    for (int i = 0; i < 5; ++i) {
        const int before = general.getStarNum(i, level - 1), now = general.getStarNum(i, level);
        for (int star = before; star < now; ++star) {
            Node& lit = *rows.child(i)->at("starPanel").child(star);
            pop(lit, 3);
            destroyAfter(makeFrom("Prefabs/uiEffect/skillUp", &lit), .6);
        }
        floatGain(rows.child(i)->at("txt_num"), (now - before) * percentOfAStar, "%");
    }
}

// ---------------------------------------------------------------- the chart
TroopValues troopValues(const PiecesConfig& type, int level)
{
    return {SpecialTroop::getAtkOfConfigData(type, level), SpecialTroop::getDefOnConfig(type, level),
            SpecialTroop::getHpOfConfigData(type, level), float(type.mAttackDistance), float(type.mMoveDistance)};
}

void clearGains(const Node& texts)
{
    for (const char* text : valueTexts) BaseUI::destoryChildObj(texts.at(text));
}

void popValues(const Node& texts, const PiecesConfig& type, int level)
{
    const TroopValues before = troopValues(type, level - 1), now = troopValues(type, level);
    for (std::size_t i = 0; i < now.size(); ++i) {
        Node& text = texts.at(valueTexts[i]);
        pop(text, 1.6f);
        floatGain(text, int(now[i]) - int(before[i]));
    }
}

void drawRadar(const Node& radar, const GeneralData& general, int level)
{
    draw(radar, shares(general, level), shares(general, general.m_maxjunxian - 1));
}

void drawRadar(const Node& radar, const PiecesConfig& type, int level)
{
    draw(radar, shares(troopValues(type, level)), shares(troopValues(type, Global::m_troopMaxLv)));
}

void growRadar(engine::Component& owner, const Node& radar, const GeneralData& general, int level)
{
    grow(owner, radar, shares(general, level - 1), shares(general, level), shares(general, general.m_maxjunxian - 1));
}

void growRadar(engine::Component& owner, const Node& radar, const PiecesConfig& type, int level)
{
    grow(owner, radar, shares(troopValues(type, level - 1)), shares(troopValues(type, level)),
         shares(troopValues(type, Global::m_troopMaxLv)));
}
