#pragma once
// A general or a type of troop that is offered, at its best (view 35): "rewardType" and "rewardId" in its bag, and "closeEvent", which
// follows when the player has closed it.
#include "data/units.h"
#include "ui/view.h"

class ui_troopgeneralDetail : public View<ui_troopgeneralDetail, View_Id::ui_troopgeneralDetail> {
public:
    void onStart() override;
    void closeOnTap(); // wherever it falls, in place of the button

private:
    void updateGeneralPanel(int generalId);
    void updateTroopPanel(int pieceId);
    void showSkills(const PiecesConfig& type);
    void keyClose();

    CloseEvent closeEvent;
    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<Node> m_troopPanel{m_root, "troopPanel"}, m_generalPanel{m_root, "generalPanel"};
    Child<Image> m_icon{m_root, "img_icon"}, frame_{m_root, "img_frame"}, light_{m_root, "light"};
    Child<Text> m_name{m_root, "txt_name"}, tap_{m_root, "txt_tap"};
    Child<Button> close_{m_root, "btn_close"};
    Child<Node> joins_{m_root, "txt_joins"};
    Child<Node> skills_{m_troopPanel, "panel_troopskill"}, bubble_{m_troopPanel, "skillPanel"};
};
