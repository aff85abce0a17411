#pragma once
// The roll call (view 20): a gift for each day on which the player comes. "leadsOn" in its bag runs when he goes on to the field diary.
#include "screens/days/day_dialog.h"
#include "ui/view.h"

class ui_dailyReward : public View<ui_dailyReward, View_Id::ui_dailyReward, false, DayDialog> {
public:
    void onStart() override;

private:
    void keyDiary();
    Child<Button> m_giftCardBtn{m_root, "btn_giftcard"};
    Child<Text> m_giftCatdTime{m_giftCardBtn, "txt_time"};
};
