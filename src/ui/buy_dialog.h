#pragma once
// Asks before money or medals are spent, and spends them. It is set up after it was opened, as it reads its fields in its first frame:
//
//     if (!BuyDialog::showDialog()) return;
//     BuyDialog::m_rewardType = TYPE_MEDAL;
//     BuyDialog::m_costNum = 30;
//     BuyDialog::m_showMessage = Msg::getMsgByKey("key_Expedite");
//     BuyDialog::m_buySuccess = Callback<>(*this, [this] { speedUp(); });
#include "ui/view.h"

#include <optional>

enum class commonPopConfirmType : int { buySomething, troopRecruit };

class BuyDialog : public View<BuyDialog, View_Id::BuyDialog> {
public:
    void onCreate() override;
    void onStart() override;
    void disCancelBtn();
    void keyBuy();
    void keyCancel();
    void keyClose();
    void Close();

    static std::string m_showMessage;
    static inline RewardType m_rewardType = TYPE_NONE;
    static inline commonPopConfirmType mPopConfirmType = commonPopConfirmType::troopRecruit; // only then does a cancel run mCancle
    static inline int m_costNum = 0;
    static Callback<> m_buySuccess, mCancle;
    static std::function<bool()> m_isNeeded; // asked before the price is taken; without it, it always is

    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<Text> m_message{m_root, "Text"};
    Child<Button> m_buyBtn{m_root, "btn_buy"}, m_cancelBtn{m_root, "btn_cancel"}, mCloseBtn{m_root, "btn_close"};
    Child<Image> m_iconImg{m_root, "img_icon"};
    Child<Text> m_txtNum{m_root, "txt_num"};
    bool mCancelBtnVisiable = true;

private:
    struct Offer {
        std::string message;
        RewardType currency;
        commonPopConfirmType type;
        int cost;
        Callback<> bought, cancelled;
        std::function<bool()> needed;
    };
    void settle(); // keeps what the fields say now, as another dialog may change them
    std::optional<Offer> offer_;
    static inline Handle<BuyDialog> fresh_; // the last one, which reads them in its first frame
    Child<Text> closeText_{m_root, "closeText"};
};
