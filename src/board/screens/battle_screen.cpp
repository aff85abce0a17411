#include "board/screens/battle_screen.h"

#include "board/screens/cinema_view.h"
#include "board/screens/ui_deploy_troop.h"

namespace {
Steps untilGoingOn(Handle<GameUI> ui)
{
    while (ui.alive() && ui->isPaused()) co_await nextFrame();
}
}

Steps BattleScreen::pause(double length)
{
    const Handle<GameUI> ui = ui_;
    co_await seconds(length);
    co_await untilGoingOn(ui);
}

Steps BattleScreen::showTurnPanel(Turn turn)
{
    updateTaskPanel(); // the enemy has moved
    if (ui_.alive()) co_await ui_->showTurnPanel(std::move(turn));
}

Steps BattleScreen::moveBlackEdge(bool open)
{
    if (ui_.alive()) co_await runOn(*ui_, ui_->moveBlackEdge(open));
}

namespace {
Signal closed(BaseUI* view)
{
    Signal told;
    if (view)
        view->addExitListener([told](BaseUI&) mutable { told.tell(); });
    else
        told.tell();
    return told;
}
}

// Whoever speaks stands above the middle or below it, so what has just happened lies there.
Steps BattleScreen::cinema(int id, Tiles about)
{
    const auto latest = std::find_if(about.rbegin(), about.rend(), [](const Tile& t) { return t.alive() && !t->isCovered(); });
    if (latest != about.rend()) co_await look((*latest)->node().position().xy());
    co_await untilGoingOn(ui_); // or it would lie above a question
    CinemaView* story = CinemaView::showDialog(id);
    if (story) story->mAbout = std::move(about);
    co_await closed(story);
}

Steps BattleScreen::deploy() { co_await closed(ui_deployTroop::showDialog(*board_)); }

Steps BattleScreen::teachTip(std::string key, bool waitsForTap)
{
    if (ui_.alive()) co_await guide_.tip(ui_->m_Canvas->node(), std::move(key), waitsForTap);
}

Steps BattleScreen::teachGoals()
{
    if (ui_.alive()) co_await runOn(*ui_, ui_->handleGameTaregtTeach());
}
