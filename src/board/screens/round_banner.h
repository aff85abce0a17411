#pragma once
// What the player reads before each of his turns: how the battle stands, whom he has lost, and what is to be done. In a fight for a city
// it only tells how the battle stands.
#include "board/screens/battle_panel.h"
#include "engine/stage/controls.h"
#include "engine/stage/text.h"

class RoundBanner : public BattlePanel {
public:
    void show(const BattleView::Turn& turn);
    void onDisable() override;
    void setGoal(const std::string& text) { m_goal->setText(text); }
    Child<Button> m_close{this, "btn_close"}, m_sheet{this, "bg"}; // the sheet is tapped where its list lies

private:
    void showLosses(const std::vector<int>& types, bool known);
    void showStars();
    bool m_shown = false;

    Child<Text> m_round{m_bg, "Box_base/Text"};
    Child<Node> m_record{m_bg, "box_other/box_CombatRecord"}, m_lostNow{m_record, "now"}, m_unitLost{m_bg, "box_other/box_UnitLost"};
    Child<Text> m_kills{m_record, "txt_total_kill"}, m_allLost{m_record, "txt_tatal_lost"}, m_lost{m_record, "txt_cur_lost"};
    Child<Node> m_lostList{m_unitLost, "Scroll View/Viewport/Content"}, m_noLoss{m_unitLost, "txt_noLoss"},
        m_map{m_unitLost, "minimapPanel"};
    Child<Text> m_goal{m_bg, "box_other/box_MissionGoal/txt_words"};
    Child<Node> m_stars{m_bg, "box_other/box_StarGoal"};
};

class FightBanner : public BattlePanel {
public:
    void show(const BattleView::Turn& turn);
    Child<Button> m_close{m_bg, "Box_base/btn_close"};

private:
    [[nodiscard]] std::string goal() const;
    Child<Node> m_base{m_bg, "Box_base"};
    Child<Text> m_goal{m_bg, "txt_goal"};
    Child<Text> m_round{m_base, "Text"}, m_kills{m_base, "txt_killval"}, m_allLost{m_base, "txt_lossval"}, m_lost{m_base, "txt_curval"};
    Child<Image> m_flag{m_bg, "flagmask/img_flag"};
};
