#include "msg_dialog.h"

#include "profile/rewards.h"

REGISTER_COMPONENT(MsgDialog)

void MsgDialog::tell(std::string text, Callback<> read)
{
    MsgDialog* dialog = showDialog();
    if (!dialog) return;
    dialog->m_dialogType = DialogType::Check;
    dialog->m_showMessage = std::move(text);
    dialog->m_ClickOk = std::move(read);
}

MsgDialog* MsgDialog::ask(Component& asker, std::string question, std::function<void()> yes, bool ratherNot)
{
    MsgDialog* dialog = showDialog();
    if (!dialog) return nullptr;
    dialog->m_dialogType = DialogType::Choose;
    dialog->m_showMessage = std::move(question);
    dialog->m_ClickYes = Callback<>(asker, std::move(yes));
    if (!ratherNot) return dialog;
    auto &does = dialog->m_btnOk.node().the<Image>(), &leaves = dialog->m_btnCancle.node().the<Image>();
    const std::string inviting = does.picture();
    does.setPicture(leaves.picture());
    leaves.setPicture(inviting);
    return dialog;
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
        m_btnOk->setSound("Click_negative");
        on(m_btnOk, [this] { keyOk(); });
    } else if (m_dialogType == DialogType::Choose) {
        on(m_btnOk, [this] { keyYes(); });
        on(m_btnCancle, [this] { keyOk(); });
    }
    popIn(*m_bg);
    fadeBackdrop(true);
    m_Text->setText(m_showMessage + (m_time.empty() ? "" : "\n")); // room for the time
    m_imgIcon.node().setShown(m_rewardType != TYPE_NONE);
    m_imgIcon->setPicture(Global::getItemIconPath(m_rewardType, ""));
    backupTime_->setText(m_time);
    okText_->flushTextKey(m_time.empty() ? "key_test_ok" : "key_download");
}

void MsgDialog::keyYes()
{
    attempt([this] { std::exchange(m_ClickYes, {})(); });
    close();
}

void MsgDialog::keyOk()
{
    fadeBackdrop(false);
    shrinkOut(*m_bg).then(*this, [this] {
        attempt([this] { std::exchange(m_ClickOk, {})(); });
        close();
    });
}
