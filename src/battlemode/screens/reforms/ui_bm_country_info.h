#pragma once
// The player's country: its leader, its flag, and how the war came about.
#include "ui/view.h"

class UI_BMCountryInfo : public View<UI_BMCountryInfo, View_Id::UI_BMCountryInfo> {
public:
    void initView(const uiParam& bag) override;

private:
    Child<Node> mRoot{this, "Canvas/Panel/bg"};
    Child<Button> mExitBtn{mRoot, "btn_exit"};
    Child<Image> mGenenralIcon{mRoot, "img_generalicon"}, mFlag{mRoot, "img_flag"};
    Child<Text> mDesTxt{mRoot, "txt_des"}, country_{mRoot, "ribbon/Text"};
};
