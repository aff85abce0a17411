#include "msg_dialog.h"

#include "foundation/audio_manager.h"
#include "foundation/global.h"

REGISTER_COMPONENT(MsgDialog)

void MsgDialog::onCreate()
{
    m_rewardType = TYPE_NONE;
    m_time.clear();
}

void MsgDialog::onStart()
{
    View::onStart();
    if (m_Canvas->order() < 2) setSortOrder(2); // above a screen and its first dialog
    if (m_dialogType == DialogType::No && m_showMessage.empty()) return close();
    if (m_dialogType == DialogType::Check) {
        const Vec3 place = m_btnOk.node().localPosition();
        m_btnOk.node().setLocalPosition({0, place.y, place.z});
        m_btnCancle.node().setShown(false);
        on(m_btnOk, [this] { keyOk(); });
    } else if (m_dialogType == DialogType::Choose) {
        on(m_btnOk, [this] { keyYes(); });
        on(m_btnCancle, [this] { keyOk(); });
    }
    popIn(*m_bg);
    fadeBackdrop(true);
    m_Text->setText(m_showMessage);
    m_imgIcon.node().setShown(m_rewardType != TYPE_NONE);
    m_imgIcon->setPicture(Global::getItemIconPath(m_rewardType, ""));
    m_backupTime->setText(m_time);
    m_okText->flushTextKey(m_time.empty() ? "key_test_ok" : "key_download");
}

// The actions are taken out before one runs: it may open the next message and set them anew.
void MsgDialog::keyYes()
{
    AudioManager::playAudio("Click_normal");
    const auto action = std::exchange(m_ClickYes, {});
    m_ClickOk = {};
    action();
    close();
}

void MsgDialog::keyOk()
{
    AudioManager::playAudio("Click_negative");
    m_ClickYes = {};
    fadeBackdrop(false);
    shrinkOut(*m_bg).then(*this, [this, action = std::exchange(m_ClickOk, {})] {
        action();
        close();
    });
}
