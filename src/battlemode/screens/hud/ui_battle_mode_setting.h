#pragma once
// A breath on the strategic map (view 73): volumes, and the way out. "exitaction" of its bag runs once the panel has gone.
#include "engine/stage/controls.h"
#include "ui/view.h"

class ui_BattleModeSetting : public View<ui_BattleModeSetting, View_Id::ui_BattleModeSetting> {
public:
    void onStart() override;

private:
    void leave();
    bool left_ = false;
    Child<Node> mRoot{this, "Canvas/Panel/bg/pausePanel/bg"};
    Child<Slider> sound_{mRoot, "slider_sound"}, music_{mRoot, "slider_music"};
    Child<Button> continue_{mRoot, "btn_continue"}, exit_{mRoot, "btn_exit"};
};
