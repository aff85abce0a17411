// The help of a screen points at its parts by their paths.
#include "engine/stage/text.h"
#include "foundation/constant_data.h"
#include "ui/bubble.h"
#include "views.h"

namespace {
// The line in whose middle a light ends, if there is one.
std::string cutBy(Area light, const Node& view)
{
    for (const Text* text : view.allBelow<Text>()) {
        const Area line = screenArea(text->node());
        const auto cuts = [&](float edge) { return std::abs(edge - line.centre().y) < line.h / 4; };
        if (text->node().shown() && line.x < light.x + light.w && light.x < line.x + line.w && (cuts(light.y) || cuts(light.y + light.h)))
            return text->node().path();
    }
    return "";
}
}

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
        if (Node* years = made.find("Canvas/Panel/scenario_panel")) { // one screen shows either these or the countries
            years->setShown(help == PanelTab::ui_battleMode_scenario);
            made.at("Canvas/Panel/country_panel").setShown(!years->shown());
        }
        for (const std::string& path : ConstantData::PanelObjNames.at(help)) {
            const Node* place = made.at("Canvas").find(path);
            ASSERT_TRUE(place) << view << ": " << path;
            for (const auto& [width, height] : {std::pair{1024, 768}, {1280, 540}, {960, 540}}) {
                Screen::resize(width, height);
                EXPECT_EQ(cutBy(screenArea(*place), made), "") << view << ": " << path << " at " << width << " x " << height;
            }
        }
    }
}
