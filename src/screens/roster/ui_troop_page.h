#pragma once
// The player's troops (view 7): at the left all slots in his own order, at the right one troop.
#include "engine/stage/scroll_view.h"
#include "engine/stage/text_input.h"
#include "screens/roster/troop_detail.h"
#include "screens/roster/troop_row.h"
#include "ui/guid_view.h"
#include "ui/ui_top_component.h"
#include "ui/view.h"

class ui_troopPage : public View<ui_troopPage, View_Id::ui_troopPage, true> {
public:
    void onStart() override;
    void onReAppear() override; // the shop may have sent a regiment

private:
    void updateLeftPanel();
    void showRow(TroopRow& row, int place);
    void select(int troopIdx);
    void exchangeTroopPos(int curPos, bool isUp);
    void keyBuySlot();
    void checkBuySlot();
    void keyEmptySlot();
    void keyReturn();

    void showChangePanel();
    void updateChangeInfoPanel();
    void confirmChange();

    void handleTeach(int step);
    void teachUpgrade();

    std::vector<std::shared_ptr<SpecialTroop>> troops_;
    int m_curSelectTroopId = -1, m_clickUpgradeNum = 0;
    Handle<GuidView> mTeachPanel;
    Child<Node> m_root{this, "Canvas/Panel"}, info_{m_root, "bg/panel_info"}, m_leftPanel{info_, "panel_left"};
    Child<ui_topComponent> m_title{m_root, "ui_topComponent"};
    Child<Node> m_content{m_leftPanel, "panel_troopLists/Content"};
    Child<TroopDetail> m_rightPanel{info_, "panel_right"};
    Child<Node> changePanel_{m_root, "bg/panel_changeInfo"}, changeBg_{changePanel_, "bg"}, medals_{changeBg_, "panel_medalList/Content"};
    Child<TextInput> input_{changeBg_, "Input_name"};
    Child<Button> check_{changeBg_, "btn_check"};
};
