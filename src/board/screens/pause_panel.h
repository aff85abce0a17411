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
    [[nodiscard]] std::string whatIsLost() const;
    void keyMapGrid(bool shown);

    Child<Button> exit_{m_bg, "btn_exit"}, continue_{m_bg, "btn_continue"};
    Child<Node> leaves_{exit_, "Text"}, retreats_{exit_, "BattleText"};
    Child<Toggle> grid_{m_bg, "btn_grid"};
    Child<Slider> sound_{m_bg, "slider_sound"}, music_{m_bg, "slider_music"};
};
