#pragma once
// A poster of the strategic map for players who have not come far enough to enter it.
#include "ui/view.h"

class ui_conquerorbg : public View<ui_conquerorbg, View_Id::ui_conquerorbg> {
public:
    void onStart() override;

private:
    Child<Node> mRoot{this, "Canvas/Panel/bg"};
    Child<Image> poster_{mRoot, "zizoreded"};
    Child<Text> m_condition{mRoot, "txt_condition"};
    Child<Button> btn_exit{mRoot, "btn_exit"}, btngo{mRoot, "btn_go"}, btnqq{mRoot, "btn_qq"};
    Child<Node> groupTip_{mRoot, "img_des2_0"}, m_medal{btnqq, "img_medal"};
};
