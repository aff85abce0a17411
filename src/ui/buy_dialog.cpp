#include "buy_dialog.h"

#include "engine/stage/text.h"
#include "foundation/audio_manager.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"

REGISTER_COMPONENT(BuyDialog)

void BuyDialog::onCreate()
{
    m_rewardType = TYPE_NONE;
    m_costNum = 0;
}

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
    AudioManager::playAudio("Click_normal");
    auto& purse = m_rewardType == TYPE_MEDAL ? PlayerData::Medal : PlayerData::Money;
    if (purse < m_costNum) {
        tellBelow(m_rewardType == TYPE_MEDAL ? "key_trs_moreMedal" : "key_trs_moreMoney");
        return keyCancel();
    }
    purse -= m_costNum;
    PlayerData::saveToFile();
    tellBelow("key_buySuccess");
    mCancle = {};
    const auto action = std::exchange(m_buySuccess, {}); // it may open the next dialog and set it anew
    action();
    close();
}

void BuyDialog::keyCancel()
{
    const bool recruiting = mPopConfirmType == commonPopConfirmType::troopRecruit;
    AudioManager::playAudio(recruiting ? "Click_normal" : "Click_negative");
    m_buySuccess = {};
    const auto action = std::exchange(mCancle, {});
    if (recruiting) action();
    Close();
}

void BuyDialog::keyClose()
{
    AudioManager::playAudio("Click_negative");
    m_buySuccess = mCancle = {};
    Close();
}

void BuyDialog::Close()
{
    fadeBackdrop(false);
    shrinkOut(*m_root).then(*this, [this] { close(); });
}
