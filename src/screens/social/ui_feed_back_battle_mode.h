#pragma once
// After the first war for Europe (view 80): how was it? Its buttons lead to the game's pages; a tap beside them closes it.
#include "ui/view.h"

class UI_FeedBackBattleMode : public View<UI_FeedBackBattleMode, View_Id::UI_FeedBackBattleMode> {
public:
    void onStart() override;
    [[nodiscard]] static bool leadsSomewhere(); // a release may have no pages: then it doesn't open by itself

private:
    Child<Button> backdrop_{this, "Canvas/Panel"};
    Child<Node> panel_{backdrop_, "GiftPanel"};
    Child<Image> img_word{panel_, "img_word"};
    Child<Button> btn_go{panel_, "btn_go"}, btn_ins{panel_, "btn_ins"}, btn_qq{panel_, "btn_qq"}, btn_tb{panel_, "btn_tb"};
};
