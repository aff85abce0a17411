#include "buy_dialog.h"

#include "engine/stage/text.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "profile/rewards.h"
#include "ui/custom_widgets.h"
#include "ui/payment.h"

REGISTER_COMPONENT(BuyDialog)

void BuyDialog::onStart()
{
    View::onStart();
    if (m_showMessage.empty() || m_costNum <= 0 || m_rewardType == TYPE_NONE) return close();
    popIn(*m_root);
    fadeBackdrop(true);
    closeText_->setText(Msg::getMsgByKey("key_closeTip"));
    m_iconImg->setPicture(Global::getItemIconPath(m_rewardType, ""));
    m_message->setText(m_showMessage);
    m_txtNum->setText(std::to_string(m_costNum));
    if (mPopConfirmType == commonPopConfirmType::troopRecruit) m_cancelBtn->node().the<CustomText>("Text").flushTextKey("key_watchVideo");
    m_cancelBtn->setSound(mPopConfirmType == commonPopConfirmType::troopRecruit ? "" : "Click_negative");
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
    if (m_isNeeded && !m_isNeeded()) {
        AudioManager::playAudio("Click_negative");
        return Close();
    }
    if (!pay(m_rewardType, m_costNum, Lack::told)) return keyCancel();
    AudioManager::playAudio("Click_normal");
    toastKey("key_buySuccess");
    std::exchange(m_buySuccess, {})();
    PlayerData::saveToFile(); // with what it has bought
    close();
}

void BuyDialog::keyCancel()
{
    if (mPopConfirmType == commonPopConfirmType::troopRecruit && (!m_isNeeded || m_isNeeded())) std::exchange(mCancle, {})();
    Close();
}

void BuyDialog::keyClose() { Close(); }

void BuyDialog::Close()
{
    fadeBackdrop(false);
    shrinkOut(*m_root).then(*this, [this] { close(); });
}
