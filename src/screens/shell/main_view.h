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
    void keyMisson();
    void keyBattleMode();
    void keyBackUp();

private:
    void enterMainView();
    void tellAboutProfile();
    void showConquest(); // grey until it is open
    Steps play();
    Steps come();

    Loading table_, smoke_;
    Child<Image> m_bg{this, "Canvas/Panel/bg"};
    Child<AnimationWidget> fog_{m_bg, "sp_fog2"};
    Child<Node> ageTip_{m_bg, "ageTip"};
    Child<Node> marshal_{m_bg, "general"}, column_{m_bg, "march_near"}, columnBeyond_{m_bg, "march_middle"};
    Child<Image> night_{this, "Canvas/Panel/night"}, m_name{this, "Canvas/Panel/name"};
    Child<Group> menu_{this, "Canvas/Panel/menu"};
    Child<Button> battleMode_{menu_, "btn_battleMode"}, backUp_{menu_, "btn_backup"};
};
