#pragma once
// Where the war for Europe begins (view 72): which war, to go on or begin anew, then whose fate. Behind it lies the map of the chosen one.
#include "battlemode/screens/picker/country_panel.h"
#include "battlemode/screens/picker/scenario_panel.h"
#include "ui/ui_top_component.h"
#include "ui/view.h"

class ui_battleModeCountry : public View<ui_battleModeCountry, View_Id::ui_battleModeCountry> {
public:
    void onStart() override;
    static void keyBackToCover(); // to the title

private:
    Steps scenerioStart();
    Steps keyResume();
    Steps keyBackToScenoria();
    void startGame();
    void flushTopComponet(bool isScenoria);
    void showStocks(const ScenarioCountryConfig& start);
    void tellBrokenSave();

    Child<Node> panel{this, "Canvas/Panel"}, desk{panel, "desk"};
    Child<ui_topComponent> mTopCompontent{panel, "ui_topComponent"};
    Child<SlidesAside> bar{mTopCompontent, ""};
    Child<ScenarioPanel> scenario_panel{panel, "scenario_panel"};
    Child<CountryPanel> country_panel{panel, "country_panel"};
};
