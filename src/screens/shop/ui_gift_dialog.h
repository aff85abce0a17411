#pragma once
// One pack (view 23): who and what is in it, what it costs, and how the same comes without a bill. In its bag: "shopIdx"; "targetPos", the
// place in the world of the button into which it flies when it is closed; "closeEvent", which follows then and after a purchase;
// "showAddTroop" for a free slot of the player's troops, which it fills, with a button that leads to the types of units instead.
#include "data/rewards.h"
#include "ui/view.h"

class ui_giftDialog : public View<ui_giftDialog, View_Id::ui_giftDialog> {
public:
    void onStart() override;

private:
    void showGoods(const ShopData& pack);
    void showPreviews(const ShopData& pack);
    void showPrice(const ShopData& pack);
    void showOffer(const ShopData& pack);
    void bind(const ShopData& pack);
    void keyExit();
    void keyTroop();
    void keyEgg();

    CloseEvent closeEvent;
    Child<Node> m_root{this, "Canvas/Panel/bg"}, said_{m_root, "said"};
    Child<Image> m_icon{m_root, "img_icon"}, off_{m_root, "img_off"}, soldOut_{m_root, "img_soldout"};
    Child<Text> m_name{said_, "txt_name"}, about_{said_, "txt_des"}, otherWay_{said_, "txt_won"};
    Child<Node> things_{said_, "things"};
    std::array<Child<Node>, 5> panels_{
        Child<Node>{m_root, "btn_num1"}, {m_root, "btn_num2"}, {m_root, "btn_num3"}, {m_root, "btn_num4"}, {m_root, "btn_num8"}};
    Child<Button> buy_{m_root, "btn_buy"}, getTroop_{m_root, "btn_getTroop"}, egg_{m_root, "eggBtn"}, close_{m_root, "btn_close"};
    Child<Text> before_{m_root, "txt_pseudo"}, m_price{buy_, "txt_num"}, notify_{m_root, "txt_notify_purchase"};
    Child<Node> m_time{m_root, "img_time"};
};
