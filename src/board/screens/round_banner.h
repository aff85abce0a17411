#pragma once
// What the player reads before each of his turns: how the battle stands, whom he has lost, and what is to be done. In a fight for a city
// losses are only counted.
#include "board/screens/battle_panel.h"
#include "engine/stage/controls.h"
#include "engine/stage/text.h"

class RoundBanner : public BattlePanel {
public:
    void show(const BattleView::Turn& turn);
    void onDisable() override;
    void setGoal(const std::string& text) { goal_->setText(text); }
    Child<Button> closeButton{this, "btn_close"}, sheet{this, "bg"}; // the sheet is tapped where its list lies

private:
    void showLosses(const std::vector<int>& types, bool known);
    void showStars();
    bool shown_ = false;

    Child<Text> m_round{m_bg, "Box_base/Text"};
    Child<Node> record_{m_bg, "box_other/box_CombatRecord"}, lostNow_{record_, "now"}, unitLost_{m_bg, "box_other/box_UnitLost"};
    Child<Text> kills_{record_, "txt_total_kill"}, allLost_{record_, "txt_tatal_lost"}, lost_{record_, "txt_cur_lost"};
    Child<Node> lostList_{unitLost_, "Scroll View/Viewport/Content"}, noLoss_{unitLost_, "txt_noLoss"}, map_{unitLost_, "minimapPanel"};
    Child<Text> goal_{m_bg, "box_other/box_MissionGoal/txt_words"};
    Child<Node> stars_{m_bg, "box_other/box_StarGoal"};
};

class FightBanner : public BattlePanel {
public:
    void show(const BattleView::Turn& turn);
    Child<Button> closeButton{m_bg, "Box_base/btn_close"};

private:
    [[nodiscard]] std::string goal() const;
    Child<Node> base_{m_bg, "Box_base"};
    Child<Text> goal_{m_bg, "txt_goal"};
    Child<Text> m_round{base_, "Text"}, kills_{base_, "txt_killval"}, allLost_{base_, "txt_lossval"}, lost_{base_, "txt_curval"};
    Child<Image> m_flag{m_bg, "flagmask/img_flag"};
};
