#include "screens/festival/ui_easter_confirm.h"

#include <limits>

REGISTER_COMPONENT(ui_easterConfirm)

ui_easterConfirm* ui_easterConfirm::showDialog(const uiParam& bag, int viewId, int maxNum, int price)
{
    return priced(View::showDialog(bag, viewId), maxNum, price);
}

ui_easterConfirm* ui_easterConfirm::showView(int viewId, int maxNum, int price) { return priced(View::showView(viewId), maxNum, price); }

ui_easterConfirm* ui_easterConfirm::priced(ui_easterConfirm* dialog, int maxNum, int price)
{
    if (!dialog) return nullptr;
    dialog->m_maxNum = maxNum;
    dialog->m_price = price;
    return dialog;
}

void ui_easterConfirm::onStart()
{
    View::onStart();
    giftName_ = m_paramSession.getValue("giftName", "");
    m_selectNum = m_paramSession.getValue("eggCount", 0);
    confirmEvent = m_paramSession.getValue("confirmEvent", Callback<int>());
    on(close_, [this] { close(); });
    on(ok_, [this] {
        std::exchange(confirmEvent, {})(m_selectNum);
        close();
    });
    if (const auto icon = m_paramSession.getValue("itemIcon", ""); !icon.empty())
        for (Image* image : {&trade_->the<Image>("img_egg"), &select_->the<Image>("itemIcon")}) image->setPicture(icon);
    if (const auto icon = m_paramSession.getValue("giftIcon", ""); !icon.empty()) gift_->setPicture(icon);
    select_->setShown(m_price > 0);
    constexpr float sliderHeight = 44;
    if (m_price == 0) m_root->setSize(m_root->size() - Vec2{0, sliderHeight});
    if (m_price > 0 && m_maxNum > 0) slider_->setSilently(float(m_selectNum) / float(m_maxNum));
    slider_->moved.add(*this, [this](float share) { choose(share); });
    refresh();
}

void ui_easterConfirm::choose(float share)
{
    m_selectNum = int(float(m_maxNum) * share);
    refresh();
}

void ui_easterConfirm::refresh()
{
    trade_->the<Text>("eggCount").setText(std::to_string(m_selectNum));
    trade_->the<Text>("giftName").setText(m_price > 0 ? std::to_string(m_price * m_selectNum) + giftName_ : giftName_);
    most_->setText(std::to_string(m_maxNum));
    chosen_->setText(std::to_string(m_selectNum));
    const bool regretted = m_selectNum > m_paramSession.getValue("spare", std::numeric_limits<int>::max());
    warning_->setText(regretted ? m_paramSession.getValue("warning", "") : "");
}
