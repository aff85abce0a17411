#pragma once
// A part of the battle's screen that slides in from above, over a board that darkens, and out again.
#include "board/board_logic.h"
#include "ui/child.h"

class GameUI;

class BattlePanel : public Component, public HasChildren {
public:
    void open();
    void close(Callback<> gone = {}); // from now on it answers nothing
    [[nodiscard]] bool isOpen() const { return m_open; }

protected:
    [[nodiscard]] GameUI& ui() const;
    [[nodiscard]] BoardLogic& board() const;
    Child<Node> m_bg{this, "bg"};

private:
    [[nodiscard]] float above() const;
    bool m_open = false;
};
