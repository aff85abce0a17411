#pragma once
// Two packs side by side (view 77), the next ones that the player hasn't got; "targetPos" and "closeEvent" in its bag, as for one.
#include "screens/shop/goods_card.h"
#include "ui/view.h"

class ui_MayDayGift : public View<ui_MayDayGift, View_Id::ui_MayDayGift> {
public:
    void onStart() override;
    [[nodiscard]] static std::pair<int, int> packs(); // of the chosen campaign

private:
    void show();
    void keyExit();
    int shop1 = 0, shop2 = 0; // at the left and at the right
    Child<Node> mRoot{this, "Canvas/Panel/bg/realBg"};
    Child<PackCard> left_{mRoot, "left"}, right_{mRoot, "right"};
    Child<Button> exit_{mRoot, "btn_close"};
};
