#pragma once
// Pause and settings on the table (view 49): the volumes, and in one edition the check of the player's identity.
#include "engine/stage/text_input.h"
#include "ui/view.h"

class Ui_OutGameSetting : public View<Ui_OutGameSetting, View_Id::Ui_OutGameSetting> {
public:
    void onStart() override;
    void keySmrz();
    void keyGoSmrz();

private:
    void initSmrz();
    void showPanel(Node& panel, bool isShow);

    Child<Node> mRoot{this, "Canvas/Panel/bg/pausePanel/bg"};
    Child<Slider> sound_{mRoot, "slider_sound"}, music_{mRoot, "slider_music"};
    Child<Button> continue_{mRoot, "group_confirm/btn_continue"}, mSmrzBtn{mRoot, "group_confirm/btn_smrz"};
    Child<Node> mSmrzPanel{mRoot, "smrzPanel"}, mSmrzSuccessPanel{mRoot, "smrzSuccessPanel"};
    Child<TextInput> nameField_{mSmrzPanel, "InputField_xm/Text"}, numberField_{mSmrzPanel, "InputField_sfz/Text"};
    Child<Button> mSmrzConFirmBtn{mSmrzPanel, "btn_confirm"}, smrzClose_{mSmrzPanel, "btn_close"},
        noticeClose_{mSmrzSuccessPanel, "btn_close"};
    bool mIsInSmrzPanelAnima = false;
};
