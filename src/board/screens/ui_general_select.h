#pragma once
// Who leads the chosen unit (view 9): the player's generals, and each of them closely. "generalUpCallback" in its bag hears whom the
// player has chosen once the dialog is gone; "showTeach" 1 leads him there.
#include "ui/general_sheet.h"
#include "ui/view.h"

using GeneralUpEvent = Event<int>; // the chosen general's id
using GeneralDetail = Event<>;     // such a page was closed

class ui_generalSelect : public View<ui_generalSelect, View_Id::ui_generalSelect> {
public:
    void onStart() override;
    GeneralUpEvent generalUpEvent;

private:
    void showList();
    void fitList();
    void showDetail(int generalId);
    void step(int way); // to the neighbour in the list
    void useGeneral();
    void buyGeneral();
    void keyClose();
    void teach();

    std::vector<int> mGenaralIdxs;
    int m_curSelectGeneralId = -1; // chosen
    int mCurSelectGeneralId2 = -1; // looked at; -1: the list is shown
    Handle<GuidView> mTeachPanel;
    Vec2 rootSize_; // as laid out

    Child<Node> m_root{this, "Canvas/Panel/bg"}, m_skillPanel{m_root, "skillPanel"};
    Child<ScrollView> m_listPanel{m_root, "panel_generalList"};
    Child<Node> m_detailPanel{m_root, "panel_generalDetail"};
    Child<GeneralSheet> page_{m_detailPanel, "page"};
    Child<Button> m_buyBtn{page_, "ui_generalPhoto/img_buyGeneral"}, m_generalUpBtn{page_, "ui_generalPhoto/btn_generalUp"};
    Child<Text> m_price{m_buyBtn, "txt_num"};
    Child<Button> previous_{m_detailPanel, "btn_arrow_l"}, next_{m_detailPanel, "btn_arrow_r"}, close_{m_root, "btn_close"};
};

// A general of the battle, to be looked at (view 10): "generalId" in its bag, and "generalLevel", with which he leads.
class ui_generalDetail : public View<ui_generalDetail, View_Id::ui_generalDetail> {
public:
    void onStart() override;

private:
    Child<Node> m_root{this, "Canvas/Panel/bg"}, m_skillPanel{m_root, "skillPanel"};
    Child<GeneralSheet> page_{m_root, "page"};
    Child<Button> close_{m_root, "btn_close"};
};
