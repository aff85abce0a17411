#pragma once
// A troop chooses one of two skills for an extra slot (view 25): "troopId", "skillId1", "skillId2" and "slotIdx" in its bag, and
// "closeEvent", which follows a choice.
#include "ui/view.h"

class ui_troopSkillSwitch : public View<ui_troopSkillSwitch, View_Id::ui_troopSkillSwitch> {
public:
    void onStart() override;
    static void offer(int troopIdx, int slot, Callback<> chosen); // what its arm can learn there

private:
    void showSkill(int entry, int skill);
    void choose(int entry);
    void keySave();

    CloseEvent closeEvent;
    int m_curselectIdx = -1;
    Child<Node> m_root{this, "Canvas/Panel/bg"}, list_{m_root, "box_list"};
    Child<Button> save_{m_root, "btn_save"}, exit_{m_root, "btn_exit"};
};
