#pragma once
// The table with day cards, for the roll call and for the field diary. Its large button says what it does: it collects the card in the
// middle, or else closes.
#include "engine/stage/image.h"
#include "screens/days/day_strip.h"
#include "ui/base_ui.h"
#include "ui/custom_widgets.h"

class DayDialog : public BaseUI {
protected:
    void show(const Calendar& calendar);
    void showTip();

    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<DayStrip> strip_{m_root, "days/scroll"};

private:
    void keyExit();
    void showPromise();
    const Calendar* calendar_ = nullptr;
    Child<Text> day_{m_root, "txt_day"};
    Child<Button> close_{m_root, "btn_close"}, exit_{m_root, "btn_exit"};
    Child<CustomText> tip_{close_, "Text"};
    Child<Node> promise_{m_root, "promise"};
};
