#pragma once
// The wars that can be fought: a painting and what it is about, the list beside it, and the way to the player's own troops. It slides in by
// itself; <scenarios/> of the layout Prefabs/scenarios brings it into a screen, which decides what follows.
#include "data/campaign.h"
#include "engine/stage/scroll_view.h"
#include "engine/stage/widgets.h"
#include "ui/child.h"
#include "ui/slides_aside.h"

class ScenarioCell : public Cell {
public:
    void show(const Scenario& war, bool open);
    void light(bool chosen, const Scenario& war);
    Child<Image> icon{this, "icon"};
    Child<Text> name{icon, "Text"};
    Child<Node> lock{icon, "lock"};
    Child<Button> button{this, ""};
};

class ScenarioPanel : public Component, public HasChildren {
public:
    void onStart() override;
    void onScenarioSelected(int sid); // with a saved war it can be gone on with, or begun anew
    Steps leave();                    // aside, until the map is free

    Event<> started, continued, restarted; // restarted: the player has said yes twice
    int mCurSelectedScenario = -1;

    Child<SlidesAside> scenarioList{this, "scenarioList"}, scenarioImg{this, "scenarioImg"}, ui_underPart{this, "ui_underPart"};
    Child<Button> btn_start{this, "btn_start"}, btn_restart{this, "btn_restart"}, btn_continue{this, "btn_continue"};
    Child<Button> lockScenario{scenarioList, "lockScenario"};

private:
    void showList();
    void keyTroop();
    void keyGeneral();
    void ask(bool shown);

    Vec2 besideRestart_; // where btn_continue stands unless it is alone
    Child<Node> content_{scenarioList, "Content"};
    Child<Image> picture_{scenarioImg, "imgBg"};
    Child<Text> name_{scenarioImg, "name"}, about_{scenarioImg, "des"};
    Child<Button> troops_{ui_underPart, "btn_1"}, generals_{ui_underPart, "btn_2"}, shop_{ui_underPart, "btn_6"};
    Child<Node> question_{this, "twiceTipBg"}, mask_{this, "twiceTipMask"};
    Child<Button> yes_{question_, "btn_confirm"}, no_{question_, "btn_exit"};
};
