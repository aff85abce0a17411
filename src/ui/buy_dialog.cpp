#include "buy_dialog.h"

#include "engine/stage/text.h"
#include "foundation/audio_manager.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "ui/custom_widgets.h"
#include "ui/payment.h"

REGISTER_COMPONENT(BuyDialog)

std::string BuyDialog::m_showMessage;
Callback<> BuyDialog::m_buySuccess, BuyDialog::mCancle;
std::function<bool()> BuyDialog::m_isNeeded;

void BuyDialog::onCreate()
{
    if (fresh_.alive()) fresh_->settle();
    fresh_ = this;
    m_rewardType = TYPE_NONE;
    m_costNum = 0;
}

void BuyDialog::settle()
{
    if (!offer_)
        offer_ = {m_showMessage,
                  m_rewardType,
                  mPopConfirmType,
                  m_costNum,
                  std::exchange(m_buySuccess, {}),
                  std::exchange(mCancle, {}),
                  std::exchange(m_isNeeded, {})};
}

void BuyDialog::onStart()
{
    View::onStart();
    settle();
    if (offer_->message.empty() || offer_->cost <= 0 || offer_->currency == TYPE_NONE) return close();
    popIn(*m_root);
    fadeBackdrop(true);
    closeText_->setText(Msg::getMsgByKey("key_closeTip"));
    m_iconImg->setPicture(Global::getItemIconPath(offer_->currency, ""));
    m_message->setText(offer_->message);
    m_txtNum->setText(std::to_string(offer_->cost));
    if (offer_->type == commonPopConfirmType::troopRecruit) m_cancelBtn->node().the<CustomText>("Text").flushTextKey("key_watchVideo");
    m_cancelBtn->setSound(offer_->type == commonPopConfirmType::troopRecruit ? "" : "Click_negative");
    on(m_cancelBtn, [this] { keyCancel(); });
    on(m_buyBtn, [this] { keyBuy(); });
    on(mCloseBtn, [this] { keyClose(); });
    if (!mCancelBtnVisiable) disCancelBtn();
}

void BuyDialog::disCancelBtn()
{
    mCancelBtnVisiable = false;
    m_cancelBtn.node().setShown(false);
    m_buyBtn.node().setAnchoredPosition({0, m_buyBtn.node().anchoredPosition().y});
}

void BuyDialog::keyBuy()
{
    if (offer_->needed && !offer_->needed()) {
        AudioManager::playAudio("Click_negative");
        return Close();
    }
    if (!pay(offer_->currency, offer_->cost, Lack::told)) return keyCancel();
    AudioManager::playAudio("Click_normal");
    toastKey("key_buySuccess");
    std::exchange(offer_->bought, {})();
    PlayerData::saveToFile(); // with what it has bought
    close();
}

void BuyDialog::keyCancel()
{
    if (offer_->type == commonPopConfirmType::troopRecruit) std::exchange(offer_->cancelled, {})();
    Close();
}

void BuyDialog::keyClose() { Close(); }

void BuyDialog::Close()
{
    fadeBackdrop(false);
    shrinkOut(*m_root).then(*this, [this] { close(); });
}
