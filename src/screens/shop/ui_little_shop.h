#pragma once
// What the player lacks (view 50): "Lacktype" in its bag, 0 for coins, 1 for medals; "inBattle" where it opens above one. It tells first
// how medals are won.
#include "data/rewards.h"
#include "engine/stage/image.h"
#include "ui/view.h"

class ui_LittleShop : public View<ui_LittleShop, View_Id::ui_LittleShop> {
public:
    void onStart() override;

private:
    void updateItem();
    void KeyBuy(const ShopData& product);
    void KeyExit();

    RewardType missing_ = TYPE_NONE;
    bool inBattle_ = false;
    Child<Node> mRoot{this, "Canvas/Panel/bg"}, mCellTransform{mRoot, "row/img_bg"}, won_{mRoot, "row/won"};
    Child<CustomText> m_title{mRoot, "title"};
    Child<Text> doubleTip_{mRoot, "txt_des"};
    Child<Node> free_{mRoot, "txt_free"};
    Child<Button> exit_{mRoot, "btn_exit"};
};
