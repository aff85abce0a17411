#pragma once
// An older panel of settings: the borders of tiles, the volumes and the way to the cloud save. It has no number; whoever wants it makes it
// from its layout.
#include "ui/view.h"

class ui_setting : public BaseUI {
public:
    void onStart() override;
    void keyMapGrid(bool shown);
    void keyExit();

private:
    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<Toggle> mGridBtn{m_root, "btn_grid"};
    Child<Node> knob_{mGridBtn, "img_btn"};
    Child<Slider> sound_{m_root, "slider_sound"}, music_{m_root, "slider_music"};
    Child<Button> exit_{m_root, "btn_exit"}, save_{m_root, "btn_save"};
};
