#include "battlemode/screens/war_help.h"

#include "battlemode/bm_common_define.h"

#include <algorithm>

PanelTab helpOfWar(std::string_view view)
{
    using Help = BMCommonDefine;
    struct Row {
        std::string_view view;
        Help::HelpState state;
        PanelTab help;
    };
    constexpr Row rows[] = {
        {"ui_battleModeCountry(Clone)", Help::ScenarioNoneSelect, PanelTab::ui_battleMode_scenario},
        {"ui_battleModeCountry(Clone)", Help::SelectCountry, PanelTab::ui_battleMode_country},
        {"UI_BMTechReform(Clone)", Help::TechReform, PanelTab::ui_battleMode_Tech},
        {"UI_BMLegionSelect(Clone)", Help::MapCreatLegion, PanelTab::ui_battleMode_CreatLegion},
        {"UI_BMLegionSelect(Clone)", Help::MapLegionSelect, PanelTab::ui_battleMode_CheckLegion},
    };
    const auto found = std::ranges::find_if(rows, [&](const Row& r) { return r.view == view && r.state == Help::mCurHelpState; });
    return found == std::end(rows) ? PanelTab::ui_panelType_none : found->help;
}
