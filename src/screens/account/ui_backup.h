#pragma once
// The player's account and the copy of the progress that lies on the server; below them the volumes.
#include "foundation/broadcast.h"
#include "ui/custom_widgets.h"
#include "ui/view.h"

class ui_backup : public View<ui_backup, View_Id::ui_backup> {
public:
    void onStart() override;

private:
    void checkPanel(bool signedIn); // from the start: what can be done now
    void updatePanel(bool hasData, const std::string& time);
    void queryAnswered(bool hasData, bool success);
    void signIn();
    void gameCenterLoginSuccess();
    void waitForAnswer();
    void askUpload();
    void askDownload();
    void showDeleteAccountBtn();
    void testPointUp();

    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<CustomText> m_title{m_root, "txt_title"};
    Child<Text> tip_{m_root, "txt_tip"};
    Child<Button> m_exitBtn{m_root, "btn_exit"};
    Child<Button> m_gpLoginBtn{m_root, "btn_gpLogin"}, m_gameCenterLoginBtn{m_root, "btn_gamecenter"}, m_fbLoginBtn{m_root, "btn_login"};
    Child<Button> m_uploadBtn{m_root, "btn_upload"}, m_downloadBtn{m_root, "btn_download"};
    Child<Text> uploadTime_{m_uploadBtn, "txt_backupTime"};
    Child<Button> mDeleteBtnTf{m_root, "btn_del_ios_account"};
    Child<Slider> sound_{m_root, "slider_sound"}, music_{m_root, "slider_music"};
    Child<Button> testArea_{m_root, "title/test_area"};

    Handle<Button> m_loginBtn; // the one of this machine
    std::string backupTime_;
    double mdownTime = 0;
};
