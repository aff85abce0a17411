#pragma once
// All generals of the campaign (view 2): the list, over it the page of one of them, over that what he learns. Back goes one step.
#include "engine/stage/scroll_view.h"
#include "screens/roster/general_cell.h"
#include "screens/roster/general_page.h"
#include "screens/roster/general_tour.h"
#include "screens/roster/skill_training.h"
#include "screens/roster/skill_upgrade.h"
#include "ui/ui_top_component.h"
#include "ui/view.h"

class ui_general : public View<ui_general, View_Id::ui_general, true> {
public:
    void onStart() override;
    void onReAppear() override; // somebody may have joined in the shop or at the fair
    void initGeneralData();     // the list anew, with nothing over it
    void showGeneralDetail(int general, bool animated);
    void keyReturn();

private:
    void bind();
    void bindPage();
    void showList();
    void startTeach();
    void keyArrow(int by);
    void keyUpgradeSkill(bool animated);
    void keyTrainSkill();
    void keyCustomGeneralInfo();
    void showChangeCustomGeneralSkill();
    Tween drop(Node& panel); // from above the screen

    std::vector<int> generalIds;
    std::ptrdiff_t serving_ = 0; // of them
    Child<Node> m_root{this, "Canvas/Panel"};
    Child<ui_topComponent> m_title{m_root, "ui_topComponent"};
    Child<Node> m_generalListPanel{m_root, "panel_generalList"};
    Child<ScrollView> list_{m_generalListPanel, "ui_underPart"};
    Child<Node> m_cellParTransform{list_, "Content"};
    Child<Text> collected_{m_generalListPanel, "collected/Text"};
    Child<GeneralPage> m_generalBigPanel{m_root, "panel_generalBigInfo"};
    Child<SkillUpgrade> m_skillUpgradePanel{m_root, "panel_skillUpgrade"};
    Child<SkillTraining> training_{m_root, ""};
    Child<GeneralTour> tour_{m_root, ""};
};
