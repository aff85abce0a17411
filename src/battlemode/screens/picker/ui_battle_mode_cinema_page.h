#pragma once
// The wars by themselves (view 71), without the choice of a country. Nothing opens it.
#include "battlemode/screens/picker/scenario_panel.h"
#include "ui/ui_top_component.h"
#include "ui/view.h"

class ui_battleModeCinemaPage : public View<ui_battleModeCinemaPage, View_Id::ui_battleModeCinemaPage> {
public:
    void onStart() override;

private:
    Steps leave(bool goesOn);
    Child<Node> panel{this, "Canvas/Panel"};
    Child<ui_topComponent> mTopCompontent{panel, "ui_topComponent"};
    Child<ScenarioPanel> wars_{panel, "scenario_panel"};
};
