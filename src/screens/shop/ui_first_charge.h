#pragma once
// The thank-you for the first bill that was signed (view 51). "closeEvent" in its bag follows once it was taken.
#include "ui/view.h"

class ui_firstCharge : public View<ui_firstCharge, View_Id::ui_firstCharge> {
public:
    void onStart() override;

private:
    void refreshShow();
    void getReward();

    CloseEvent mCloseEvent;
    Child<Node> mRoot{this, "Canvas/Panel/bg"}, m_things{mRoot, "said/things"};
    Child<Image> m_icon{mRoot, "img_icon"};
    Child<Text> m_how{mRoot, "said/txt_des"};
    Child<Button> btnBuy{mRoot, "btn_buy"}, btnGet{mRoot, "btn_get"}, m_close{mRoot, "btn_close"};
};
