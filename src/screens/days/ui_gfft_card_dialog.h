#pragma once
// Buying the field diary (view 33): what it brings at once, what follows, and what it costs. "closeEvent" in its bag follows when it
// closes.
#include "engine/stage/scroll_view.h"
#include "ui/view.h"

class GiftCardItem : public Cell {
public:
    Child<Image> icon{this, "img_icon"};
    Child<Text> name{this, "txt_name"};
};

class ui_gfftCardDialog : public View<ui_gfftCardDialog, View_Id::ui_gfftCardDialog> {
public:
    void onStart() override;

private:
    void showGifts();
    void keyExit();
    CloseEvent closeEvent;
    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<Node> now_{m_root, "topscroll"}, later_{m_root, "bottomscroll"};
    Child<ScrollView> m_topCellParent{now_, "scroll"}, m_bottomCellParent{later_, "scroll"};
    Child<Image> icon_{m_root, "img_icon"};
    Child<Text> name_{m_root, "txt_name"}, before_{m_root, "txt_pseudo"};
    Child<Button> buy_{m_root, "btn_buy"}, exit_{m_root, "btn_close"};
    Child<Text> price_{buy_, "txt_num"};
};
