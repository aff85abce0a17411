#pragma once
// Asks before money or medals are spent, and spends them. It is set up after it was opened, as it reads its fields in its first frame:
//
//     BuyDialog* dialog = BuyDialog::showDialog();
//     if (!dialog) return;
//     dialog->m_rewardType = TYPE_MEDAL;
//     dialog->m_costNum = 30;
//     dialog->m_showMessage = Msg::getMsgByKey("key_Expedite");
//     dialog->m_buySuccess = Callback<>(*this, [this] { speedUp(); });
#include "ui/view.h"

enum class commonPopConfirmType : int { buySomething, troopRecruit };

class BuyDialog : public View<BuyDialog, View_Id::BuyDialog> {
public:
    void onStart() override;
    void disCancelBtn();
    void keyBuy();
    void keyCancel();
    void keyClose();
    void Close();

    std::string m_showMessage;
    RewardType m_rewardType = TYPE_NONE;
    commonPopConfirmType mPopConfirmType = commonPopConfirmType::troopRecruit; // only then does a cancel run mCancle
    int m_costNum = 0;
    Callback<> m_buySuccess, mCancle;
    std::function<bool()> m_isNeeded; // asked before the price is taken; without it, it always is

    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<Text> m_message{m_root, "Text"};
    Child<Button> m_buyBtn{m_root, "btn_buy"}, m_cancelBtn{m_root, "btn_cancel"}, mCloseBtn{m_root, "btn_close"};
    Child<Image> m_iconImg{m_root, "img_icon"};
    Child<Text> m_txtNum{m_root, "txt_num"};
    bool mCancelBtnVisiable = true;

private:
    Child<Text> closeText_{m_root, "closeText"};
};
