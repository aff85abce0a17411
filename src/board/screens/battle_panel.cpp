#include "board/screens/battle_panel.h"

#include "board/screens/game_ui.h"

GameUI& BattlePanel::ui() const { return *node().getAbove<GameUI>(); }
BoardLogic& BattlePanel::board() const { return *ui().mBoardLogic; }
