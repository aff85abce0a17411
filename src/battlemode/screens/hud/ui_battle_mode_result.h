#pragma once
// A short result of a fight for a city (view 74), with one way: back to the map. Nothing opens it.
#include "ui/fairy_base_ui.h"
#include "ui/view.h"

class ui_BattleModeResult : public View<ui_BattleModeResult, View_Id::ui_BattleModeResult, false, FairyBaseUI> {
public:
    static ui_BattleModeResult* showDialog(bool win);
    void onStart() override;
    bool mIsWin = false;

private:
    Child<Node> main_{this, "Canvas/Panel"};
    Child<Button> backBtn{main_, "backBtn"};
};
