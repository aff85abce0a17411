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
    Child<Node> mRoot{this, "Canvas/Panel/bg"}, things_{mRoot, "said/things"};
    Child<Image> m_icon{mRoot, "img_icon"};
    Child<Text> how_{mRoot, "said/txt_des"};
    Child<Button> btnBuy{mRoot, "btn_buy"}, btnGet{mRoot, "btn_get"}, close_{mRoot, "btn_close"};
};
