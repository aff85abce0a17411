#include "screens/roster/abilities.h"

#include "engine/stage/text.h"
#include "ui/ability_chart.h"
#include "ui/base_ui.h"
#include "ui/gains.h"

namespace {
void showFirst(const Node& row, int count)
{
    for (int i = 0; i < row.childCount(); ++i) row.child(i)->setShown(i < count);
}
}

void showAbilityStars(const Node& rows, const GeneralData& general, int level)
{
    for (int i = 0; i < 5; ++i) {
        const Node& row = *rows.child(i);
        const int stars = general.getStarNum(i, level);
        row.the<Text>("txt_num").setText(AbilityChart::gain(i, stars).text());
        BaseUI::destoryChildObj(row.at("txt_num")); // what the last promotion brought
        showFirst(row.at("starPanel"), stars);
        showFirst(row.at("promise"), general.getStarNum(i, general.m_maxjunxian - 1));
    }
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
        const AbilityChart::Gain gain = AbilityChart::gain(i, now - before);
        floatGain(rows.child(i)->at("txt_num"), gain.number, gain.unit);
    }
}
