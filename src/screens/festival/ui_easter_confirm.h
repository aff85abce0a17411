#pragma once
// Asks before a festival's items are given away (view 60), and how many, where that is the player's choice. In its bag: "giftName";
// "eggCount", the items; "confirmEvent", which learns how many he gave; and, where they are told, "itemIcon" and "giftIcon", pictures of
// both. "spare" are those that he doesn't need for something better: above them he reads "warning".
#include "ui/view.h"

class ui_easterConfirm : public View<ui_easterConfirm, View_Id::ui_easterConfirm> {
public:
    // `price` is what each item brings: he chooses up to `maxNum` of them. 0: all or nothing.
    static ui_easterConfirm* showDialog(const uiParam& bag, int viewId, int maxNum, int price);
    static ui_easterConfirm* showView(int viewId, int maxNum, int price);
    void onStart() override;

    Callback<int> confirmEvent;
    int m_maxNum = 0, m_price = 0, m_selectNum = 0;

private:
    static ui_easterConfirm* priced(ui_easterConfirm* dialog, int maxNum, int price);
    void choose(float share);
    void refresh();

    std::string giftName_;
    Child<Node> m_root{this, "Canvas/Panel/bg"}, trade_{m_root, "trade"}, select_{m_root, "num_select"};
    Child<Image> gift_{m_root, "img_gift"};
    Child<Text> warning_{m_root, "txt_warning"}, most_{select_, "txt_curNum"}, chosen_{select_, "txt_selectNum"};
    Child<Slider> slider_{select_, "Slider"};
    Child<Button> close_{m_root, "btn_close"}, ok_{m_root, "btn_ok"};
};
