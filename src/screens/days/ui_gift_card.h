#pragma once
// The field diary (view 32): a gift for each of the player's first days, once it is bought. What has begun can be collected in any order.
#include "screens/days/day_dialog.h"
#include "ui/view.h"

class ui_giftCard : public View<ui_giftCard, View_Id::ui_giftCard, false, DayDialog> {
public:
    void onStart() override;

private:
    void refresh();
    Child<Button> buy_{m_root, "btn_buy"};
    Child<Text> m_giftCatdTime{buy_, "txt_time"}, notify_{m_root, "txt_notify_purchase"};
};
