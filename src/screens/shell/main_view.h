#pragma once
// The title. A tap anywhere leads to the campaigns; its buttons lead to the strategic map and to the cloud save.
#include "engine/scene/world.h"
#include "engine/stage/animation_widget.h"
#include "ui/custom_widgets.h"
#include "ui/view.h"

class MainView : public View<MainView, View_Id::MainView> {
public:
    void onCreate() override;
    void onStart() override;
    void onFrame() override;
    void keyMisson();
    void keyBattleMode();
    void keyBackUp();

private:
    void enterMainView();
    void tellAboutProfile();
    void showConquest(); // grey until it is open
    Steps play();
    Steps come();

    Loading m_table, m_smoke;
    Child<Image> m_bg{this, "Canvas/Panel/bg"};
    Child<AnimationWidget> m_fog{m_bg, "sp_fog2"};
    Child<Node> m_ageTip{m_bg, "ageTip"};
    Child<Node> m_marshal{m_bg, "general"}, m_column{m_bg, "march_near"}, m_columnBeyond{m_bg, "march_middle"};
    Child<Image> m_night{this, "Canvas/Panel/night"}, m_name{this, "Canvas/Panel/name"};
    Child<Group> m_menu{this, "Canvas/Panel/menu"};
    Child<Button> m_battleMode{m_menu, "btn_battleMode"}, m_backUp{m_menu, "btn_backup"};
};
