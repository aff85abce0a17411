// The help of a screen points at its parts by their paths.
#include "folders.h"
#include "foundation/constant_data.h"
#include "views.h"

TEST_F(Views, HaveAllThatTheirHelpPointsAt)
{
    for (const auto& [help, view] : {std::pair{PanelTab::ui_missionSelected, "ui_BigMap"},
                                     {PanelTab::ui_battleMode_scenario, "ui_battleModeCountry"},
                                     {PanelTab::ui_battleMode_country, "ui_battleModeCountry"},
                                     {PanelTab::ui_battleMode_map, "ui_battleModeGameUI"},
                                     {PanelTab::ui_TechView, "ui_science"},
                                     {PanelTab::ui_TroopView, "ui_troopPage"},
                                     {PanelTab::GeneralPanel_List, "ui_general"},
                                     {PanelTab::GeneralPanel_Info, "ui_general"},
                                     {PanelTab::GeneralPanel_Upgrade, "ui_general"},
                                     {PanelTab::GeneralPanel_Train, "ui_general"},
                                     {PanelTab::ui_battleMode_recruitTroop, "ui_battleModeTroopChoose"},
                                     {PanelTab::ui_battleMode_troopInfo, "ui_BattleSolderInfo"},
                                     {PanelTab::ui_battleMode_general, "UI_battleGeneralSelect"},
                                     {PanelTab::ui_battleMode_Building, "UI_BMBuildingBuild"},
                                     {PanelTab::ui_battleMode_Dip, "ui_Diplomacy"},
                                     {PanelTab::ui_battleMode_Tech, "UI_BMTechReform"},
                                     {PanelTab::ui_AnniversaryView, "ui_anniversary"},
                                     {PanelTab::ui_ChristmasExchangeView, "ui_christmasday"}}) {
        const Node& made = makeFrom(std::string("Prefabs/uiPrefab/") + view);
        for (const std::string& path : ConstantData::PanelObjNames.at(help))
            EXPECT_TRUE(made.at("Canvas").find(path)) << view << ": " << path;
    }
}
