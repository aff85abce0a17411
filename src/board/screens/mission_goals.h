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
    [[nodiscard]] std::string mainGoal() const { return m_mainText->text(); }
    void updateTaskPanel();
    void toggle();
    void setOpen(bool open);
    Steps teach(); // the player learns to know both lists, with a tap on each

    Child<Node> m_curtain{this, "UI_leftPart"}, m_window{m_curtain, "UI_missionWindows"};
    Child<Node> m_main{m_window, "UI_MissionGoal"}, m_side{m_window, "UI_SubGoalWindows"};

private:
    void updateMainTaskMsg();
    void visit(int sideTask); // -1: the main one
    Steps tour(int sideTask);
    [[nodiscard]] static Signal tapOn(Node& part);

    Child<Text> m_mainText{m_main, "txt_MissionGoalDetail"};
    Child<Button> m_mainCheck{m_main, "btn_check"};
    Child<Node> m_tasks{m_side, "list_branchTask/Viewport/Content"}, m_noTasks{m_side, "txt_none"};
    Child<Button> m_arrow{this, "btn_taskarrow"}, m_button{this, "UI_LiftTop/btn_mission"};
    Handle<GameUI> m_ui;
    bool m_open = false, m_touring = false;
    int m_left = -1; // of several main targets, when they were last counted
};
