#include "board/screens/battle_panel.h"

#include "board/screens/game_ui.h"

GameUI& BattlePanel::ui() const { return *node().getAbove<GameUI>(); }
BoardLogic& BattlePanel::board() const { return *ui().mBoardLogic; }

// Where nothing of it is seen.
float BattlePanel::above() const { return std::max(500.f, (Screen::reference().y + m_bg->size().y) / 2); }

void BattlePanel::open()
{
    node().setShown(true);
    if (!std::exchange(m_open, true)) m_bg->setAnchoredPosition({0, above()});
    ui().slideIn(*m_bg, {}, .5, Ease::OutBack);
    fadeTo(node(), 1, .3);
}

void BattlePanel::close(Callback<> gone)
{
    m_open = false;
    fadeTo(node(), 0, .3);
    ui().slideOut(*m_bg, {0, above()}, .3).then(*this, [this, gone] {
        if (m_open) return; // it was opened again meanwhile
        node().setShown(false);
        gone();
    });
}
