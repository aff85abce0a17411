#pragma once
// Today's share of the week's pay, which comes by itself (view 84): it is the player's as soon as this opens.
#include "ui/view.h"

class ui_weekvipReceive : public View<ui_weekvipReceive, View_Id::ui_weekvipReceive> {
public:
    void onStart() override;

private:
    Steps pay();
    void keyExit();
    Child<Node> m_root{this, "Canvas/Panel/bg"}, itemPanel_{m_root, "itemPanel"};
    Child<Node> medals_{itemPanel_, "img_icon0"}, money_{itemPanel_, "img_icon1"};
    Child<Text> left_{m_root, "leftdays"};
    Child<Button> exit_{m_root, "btn_close"};
};
