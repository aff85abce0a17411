#pragma once
// Other games of the same makers (view 37). There are none yet: their places say so, and the way to them only tells that. Once a day medals
// lie there. "CloseCallback" in its bag follows when it closes.
#include "ui/view.h"

class ui_recommend : public View<ui_recommend, View_Id::ui_recommend> {
public:
    void onStart() override;
    void JumpToSequel(); // and counts the visit for the day's tasks

private:
    void GetMedal();
    void keyExit();
    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<Button> second_{m_root, "secondGame/btn_enter"}, sequel_{m_root, "sequel/btn_enter"}, third_{m_root, "thirdGame/btn_enter"};
    Child<Button> m_MedalBtn{m_root, "sequel/btn_medal"}, exit_{m_root, "btn_close"};
};
