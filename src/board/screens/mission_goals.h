#pragma once
// The curtain with what the mission asks for: its main goal, the side tasks, and the camera's tours to where they lie. Stands on the
// screen's root.
#include "board/board_logic.h"
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "ui/child.h"

class GameUI;

class MissionGoals : public Component, public HasChildren {
public:
    void begin(GameUI& ui);
    [[nodiscard]] std::string mainGoal() const { return mainText_->text(); }
    void updateTaskPanel();
    void toggle();
    void setOpen(bool open);
    Steps teach(); // the player learns to know both lists, with a tap on each

private:
    void updateMainTaskMsg();
    void visit(int sideTask); // -1: the main one
    Steps tour(int sideTask);
    [[nodiscard]] static Signal tapOn(Node& part);

    Child<Node> curtain_{this, "UI_leftPart"}, window_{curtain_, "UI_missionWindows"};
    Child<Node> main_{window_, "UI_MissionGoal"}, side_{window_, "UI_SubGoalWindows"};
    Child<Text> mainText_{main_, "txt_MissionGoalDetail"};
    Child<Button> mainCheck_{main_, "btn_check"};
    Child<Node> tasks_{side_, "list_branchTask/Viewport/Content"}, noTasks_{side_, "txt_none"};
    Child<Button> m_arrow{this, "btn_taskarrow"}, button_{this, "UI_LiftTop/btn_mission"};
    Handle<GameUI> ui_;
    bool open_ = false, touring_ = false;
    int targetsLeft_ = -1; // of several main targets, when they were last counted
};
