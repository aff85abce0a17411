#pragma once
// A country has been wiped off the map (view 78): the last one that the player is told of. It passes while he goes on.
#include "engine/stage/animation_widget.h"
#include "ui/view.h"

class ui_battleModeAiLostCountry : public View<ui_battleModeAiLostCountry, View_Id::ui_battleModeAiLostCountry> {
public:
    void onStart() override;

private:
    Steps pass();
    Child<Node> mRoot{this, "Canvas/Panel/bg"};
    Child<Image> flag_{mRoot, "img_flag"}, ImgBg{mRoot, "ImgBg"};
    Child<Group> all_{mRoot, ""};
    Child<AnimationWidget> ImgAnim{mRoot, "emp_spine/ImgAnim"};
    Child<Text> text_{ImgBg, "Text"};
};
