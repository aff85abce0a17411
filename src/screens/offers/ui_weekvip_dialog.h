#pragma once
// The week's pay (view 36): for sale, or today's share of it. "closeEvent" and "targetPos" in its bag, as for every pack.
#include "ui/view.h"

class ui_weekvipDialog : public View<ui_weekvipDialog, View_Id::ui_weekvipDialog> {
public:
    void onStart() override;

private:
    void show();
    void showDays();
    void keyReceive();
    void keyExit();

    CloseEvent closeEvent;
    Child<Node> m_root{this, "Canvas/Panel/bg"}, days_{m_root, "days"};
    Child<Image> icon_{m_root, "img_icon"};
    Child<Text> left_{m_root, "leftdays"}, before_{m_root, "txt_pseudo"}, free_{m_root, "txt_free"}, notify_{m_root, "txt_notify_purchase"};
    Child<Button> buy_{m_root, "btn_buy"}, receive_{m_root, "btn_receive"}, exit_{m_root, "btn_close"};
    Child<Text> price_{buy_, "txt_num"};
    Child<CustomText> received_{receive_, "txt_num"};
};
