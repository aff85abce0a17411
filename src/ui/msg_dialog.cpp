#include "msg_dialog.h"

#include "foundation/global.h"

REGISTER_COMPONENT(MsgDialog)

Callback<> MsgDialog::m_ClickYes, MsgDialog::m_ClickOk;
std::string MsgDialog::m_showMessage, MsgDialog::m_time;

void MsgDialog::onCreate()
{
    if (fresh_.alive()) fresh_->settle();
    fresh_ = this;
    m_rewardType = TYPE_NONE;
    m_time.clear();
}

void MsgDialog::tell(std::string text, Callback<> read)
{
    if (!showDialog()) return;
    m_dialogType = DialogType::Check;
    m_showMessage = std::move(text);
    m_ClickOk = std::move(read);
}

MsgDialog* MsgDialog::ask(Component& asker, std::string question, std::function<void()> yes, bool ratherNot)
{
    MsgDialog* dialog = showDialog();
    if (!dialog) return nullptr;
    m_dialogType = DialogType::Choose;
    m_showMessage = std::move(question);
    m_ClickYes = Callback<>(asker, std::move(yes));
    if (!ratherNot) return dialog;
    auto &does = dialog->m_btnOk.node().the<Image>(), &leaves = dialog->m_btnCancle.node().the<Image>();
    const std::string inviting = does.picture();
    does.setPicture(leaves.picture());
    leaves.setPicture(inviting);
    return dialog;
}

void MsgDialog::settle()
{
    if (!question_)
        question_ = {m_dialogType, m_showMessage, m_time, m_rewardType, std::exchange(m_ClickYes, {}), std::exchange(m_ClickOk, {})};
}

void MsgDialog::onStart()
{
    View::onStart();
    settle();
    if (m_Canvas->order() < 2) setSortOrder(2); // above a screen and its first dialog
    if (question_->type == DialogType::No && question_->message.empty()) return close();
    if (question_->type == DialogType::Check) {
        const Vec3 place = m_btnOk.node().localPosition();
        m_btnOk.node().setLocalPosition({0, place.y, place.z});
        m_btnCancle.node().setShown(false);
        m_btnOk->setSound("Click_negative");
        on(m_btnOk, [this] { keyOk(); });
    } else if (question_->type == DialogType::Choose) {
        on(m_btnOk, [this] { keyYes(); });
        on(m_btnCancle, [this] { keyOk(); });
    }
    popIn(*m_bg);
    fadeBackdrop(true);
    m_Text->setText(question_->message + (question_->time.empty() ? "" : "\n")); // room for the time
    m_imgIcon.node().setShown(question_->currency != TYPE_NONE);
    m_imgIcon->setPicture(Global::getItemIconPath(question_->currency, ""));
    m_backupTime->setText(question_->time);
    m_okText->flushTextKey(question_->time.empty() ? "key_test_ok" : "key_download");
}

void MsgDialog::keyYes()
{
    std::exchange(question_->yes, {})();
    close();
}

void MsgDialog::keyOk()
{
    fadeBackdrop(false);
    shrinkOut(*m_bg).then(*this, [this] {
        std::exchange(question_->ok, {})();
        close();
    });
}
