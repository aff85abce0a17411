#pragma once
// The shop (view 19): offers, generals, regiments, medals and coins. "pageIdx" in its bag is the page that it shows first, "closeCallback"
// follows when it closes. Opened without a bag it leads back to the lobby, or to the choice of a country at war.
#include "data/rewards.h"
#include "engine/stage/scroll_view.h"
#include "ui/ui_top_component.h"
#include "ui/view.h"

class ui_shop : public View<ui_shop, View_Id::ui_shop, true> {
public:
    void onStart() override;
    void onFrame() override;
    void keyPage(int page);

private:
    void bind();
    void keyReturn();
    void updateBottomPanel(); // the goods of the page
    void showTips();
    void fit(Vec2 room);
    static void showInside(const ShopData& product);
    static void keyBuy(const ShopData& product);
    static void thank(); // not at war

    int curSelectPageIdx = -1;
    bool packs_ = true;          // not heaps
    std::optional<Vec2> fitted_; // the room for which the goods have their size now
    Node::Box place_;            // of the goods, where nothing lies above them
    CloseEvent closeEvent;
    Child<Node> m_root{this, "Canvas/Panel"};
    Child<ui_topComponent> m_titlePanel{m_root, "ui_topComponent"};
    Child<Node> m_topPanel{m_root, "topPanel"}, pages_{m_topPanel, "bg1/Content"}, m_select{m_topPanel, "select"};
    Child<Image> double_{pages_, "btn3/img_double"};
    Child<Node> m_bottomPanel{m_root, "bottomPanel"}, won_{m_bottomPanel, "won"};
    Child<ScrollView> goods_{m_bottomPanel, "itemPanel"};
    Child<Group> strip_{m_bottomPanel, "strip"};
    Child<Text> doubleTip_{strip_, "txt_doubleRewardTip"}, free_{strip_, "txt_adTip"};
};
