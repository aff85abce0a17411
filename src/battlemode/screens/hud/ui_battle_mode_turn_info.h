#pragma once
// Whose turn it is on the strategic map (view 61): a ribbon that passes, while every touch goes through.
#include "engine/stage/animation_widget.h"
#include "ui/view.h"

class ui_battleModeTurnInfo : public View<ui_battleModeTurnInfo, View_Id::ui_battleModeTurnInfo> {
public:
    void show(int turn); // from 1, which begins the war; then it closes

    Child<Node> mRoot{this, "Canvas/Panel/bg"};
    Child<AnimationWidget> start{mRoot, "start_game"}, yourTurn{mRoot, "your_turn"};
    Child<Image> hundreds{yourTurn, "num_0"}, tens{yourTurn, "num_1"}, units{yourTurn, "num_2"};

private:
    Steps pass(Handle<AnimationWidget> banner);
};
