#include "battlemode/screens/hud/ui_battle_mode_result.h"

#include "board/screens/game_ui.h"

REGISTER_COMPONENT(ui_BattleModeResult)

ui_BattleModeResult* ui_BattleModeResult::showDialog(bool win)
{
    auto* view = View::showDialog();
    if (view) view->mIsWin = win;
    return view;
}

void ui_BattleModeResult::onStart()
{
    mMainView = *main_;
    View::onStart();
    on(backBtn, [] { GameUI::leaveBoard("BattleMode"); });
}
