#pragma once
// The long road east (view 88): a pack, and beside it a survey.
#include "ui/view.h"

class ui_russianGift : public View<ui_russianGift, View_Id::ui_russianGift> {
public:
    void onStart() override;

private:
    void refresh();
    void keyExit();
    Child<Node> mRoot{this, "Canvas/Panel/bg"};
    Child<Image> image_title{mRoot, "bg_title"}, image_text{mRoot, "bg_text"};
    Child<Button> trs_questionnaire{mRoot, "btn_questionnaire"}, trs_buyGift{mRoot, "btn_buyGift"}, exit_{mRoot, "btn_close"};
    Child<Node> quill_{trs_questionnaire, "Image"};
};
