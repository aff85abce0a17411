#pragma once
// A part of the battle's screen that slides in over the board.
#include "board/board_logic.h"
#include "ui/sliding_panel.h"

class GameUI;

class BattlePanel : public SlidingPanel {
protected:
    [[nodiscard]] GameUI& ui() const;
    [[nodiscard]] BoardLogic& board() const;
};
