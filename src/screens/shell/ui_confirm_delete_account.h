#pragma once
// Makes this device forget the account of the cloud save, once the player has ticked that this is meant.
#include "ui/custom_widgets.h"
#include "ui/view.h"

class ui_ConfirmDeleteAccount : public View<ui_ConfirmDeleteAccount, View_Id::ui_ConfirmDeleteAccount> {
public:
    void onStart() override;
    void freshCheck();
    void closePanel();

private:
    void forgetAccount();

    Child<Node> mRoot{this, "Canvas/Panel/bg"};
    Child<Node> m_checkPar{mRoot, "checkPar"};
    Child<Button> mBtnCheckTf{m_checkPar, "btn_check"};
    Child<Node> mCheckTf{mBtnCheckTf, "check"};
    Child<Button> mBtnCancel{mRoot, "btn_cancel"}, mBtnConfirm{mRoot, "btn_confirm"}, m_btnClose{mRoot, "btnClose"};
    bool mIsCheck = false;
};
