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
    Child<Node> checkPar_{mRoot, "checkPar"};
    Child<Button> mBtnCheckTf{checkPar_, "btn_check"};
    Child<Node> mCheckTf{mBtnCheckTf, "check"};
    Child<Button> mBtnCancel{mRoot, "btn_cancel"}, mBtnConfirm{mRoot, "btn_confirm"}, btnClose_{mRoot, "btnClose"};
    bool mIsCheck = false;
};
