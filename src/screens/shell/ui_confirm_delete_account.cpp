#include "screens/shell/ui_confirm_delete_account.h"

#include "engine/services/settings.h"
#include "foundation/global.h"
#include "foundation/text.h"

REGISTER_COMPONENT(ui_ConfirmDeleteAccount)

void ui_ConfirmDeleteAccount::onStart()
{
    View::onStart();
    on(mBtnCheckTf, [this] {
        mIsCheck = !mIsCheck;
        freshCheck();
    });
    for (const Child<Button>* way : {&mBtnCancel, &btnClose_}) on(*way, [this] { closePanel(); });
    on(mBtnConfirm, [this] { forgetAccount(); });
    freshCheck();
}

void ui_ConfirmDeleteAccount::freshCheck()
{
    mCheckTf->setShown(mIsCheck);
    mBtnConfirm->setInteractable(mIsCheck);
    mBtnConfirm.node().the<Image>().setPicture(mIsCheck ? "UI/common/battle/battle_bthred" : "UI/common/battle/battle_bth_gray");
}

void ui_ConfirmDeleteAccount::closePanel()
{
    UIManager::LoadDialg(int(View_Id::ui_backup));
    close();
}

void ui_ConfirmDeleteAccount::forgetAccount()
{
    Global::m_unionId = Global::m_nickName = "";
    for (const char* key : {"accountid", "accountname", "accountType"}) Settings::setText(key, "");
    Settings::flush();
    if (BaseUI* backup = UIManager::LoadDialg(int(View_Id::ui_backup)))
        if (Node* canvas = backup->node().child(0))
            backup->ShowToast(*canvas, Msg::getMsgByKey("key_ConfirmDeleteTip"), Color(), "PiecesIcon/img_toastbg", 20, false, false, .8f);
    close();
}
