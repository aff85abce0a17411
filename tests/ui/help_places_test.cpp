// The help of a screen points at its parts by their paths.
#include "foundation/constant_data.h"
#include "folders.h"
#include "views.h"

TEST_F(Views, HaveAllThatTheirHelpPointsAt)
{
    for (const auto& [help, view] : {std::pair{PanelTab::ui_missionSelected, "ui_BigMap"},
                                     {PanelTab::ui_battleMode_scenario, "ui_battleModeCountry"},
                                     {PanelTab::ui_battleMode_country, "ui_battleModeCountry"},
                                     {PanelTab::ui_battleMode_map, "ui_battleModeGameUI"},
                                     {PanelTab::ui_TechView, "ui_science"}}) {
        const Node& made = makeFrom(std::string("Prefabs/uiPrefab/") + view);
        for (const std::string& path : ConstantData::PanelObjNames.at(help)) EXPECT_TRUE(made.at("Canvas").find(path)) << view << ": " << path;
    }
}
