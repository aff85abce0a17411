#include "board/screens/battle_screen.h"

#include "board/screens/cinema_view.h"

Steps BattleScreen::showTurnPanel(Turn turn)
{
    if (m_ui.alive()) co_await m_ui->showTurnPanel(std::move(turn));
}

Steps BattleScreen::moveBlackEdge(bool open)
{
    if (m_ui.alive()) co_await runOn(*m_ui, m_ui->moveBlackEdge(open));
}

Steps BattleScreen::cinema(int id)
{
    CinemaView* story = CinemaView::showDialog(id);
    if (!story) co_return;
    Signal told;
    story->addExitListener([told](BaseUI&) mutable { told.tell(); });
    co_await told;
}

Steps BattleScreen::teachTip(std::string key, bool waitsForTap)
{
    if (m_ui.alive()) co_await m_guide.tip(m_ui->m_Canvas->node(), std::move(key), waitsForTap);
}
