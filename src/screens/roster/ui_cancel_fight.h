#pragma once
// Asks whether a mission under way is given up for a troop that fights in it (view 27): "troopId" in its bag, and "closeCallback", which
// follows when the player agrees.
#include "ui/view.h"

class ui_cancelFight : public View<ui_cancelFight, View_Id::ui_cancelFight> {
public:
    void onStart() override;

private:
    void showMission(int troopId);
    void keyOK();
    void keyCancel();

    CloseEvent m_okEvent;
    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<Button> m_confirmBtn{m_root, "btn_confirm"}, m_cancelBtn{m_root, "btn_cancel"};
    Child<Node> m_troopPanel{m_root, "troopPanel"};
    Child<Text> m_missionTxt{m_root, "txt_mission"};
};
