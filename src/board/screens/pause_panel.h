#pragma once
// The player takes a breath: sounds, the grid on the ground, and the way out of the battle. The computer waits with its next unit.
#include "board/screens/battle_panel.h"
#include "engine/stage/controls.h"

class PausePanel : public BattlePanel {
public:
    void begin();
    void show();

private:
    void goOn();
    void leave();
    void keyMapGrid(bool shown);

    Child<Button> m_exit{m_bg, "btn_exit"}, m_continue{m_bg, "btn_continue"};
    Child<Node> m_leaves{m_exit, "Text"}, m_retreats{m_exit, "BattleText"};
    Child<Toggle> m_grid{m_bg, "btn_grid"};
    Child<Slider> m_sound{m_bg, "slider_sound"}, m_music{m_bg, "slider_music"};
};
