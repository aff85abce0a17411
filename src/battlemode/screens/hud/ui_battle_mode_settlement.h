#pragma once
// The result of a fight for a city, on its board (view 58): "isWin" and "isRetreat" in its bag, and "openEvent", which tells the strategic
// map. It runs at once; the button only leads back there.
#include "battlemode/screens/hud/commander_panel.h"
#include "board/battle.h"
#include "ui/view.h"

class ui_battleModeSettlement : public View<ui_battleModeSettlement, View_Id::ui_battleModeSettlement> {
public:
    void onStart() override;

private:
    void showSides();
    void showSide(CommanderPanel& side, const std::vector<Battle::Legion>& legions, int country);
    void showResult();
    [[nodiscard]] std::string lostAfterwards(const BoardLogic& board) const;
    Steps comeIn();
    Steps goBack();

    bool mIsWin = false;
    Child<Node> mRoot{this, "Canvas/Panel/newSettle"}, cost_{mRoot, "empty"};
    Child<CommanderPanel> player_{mRoot, "attackerFlag"}, enemy_{mRoot, "defenderFlag"};
    Child<Text> totalKill{cost_, "txt_killval"}, totalLost{cost_, "txt_lossval"};
    Child<Button> backBtn{mRoot, "btn_battle"};
    Child<AnimationWidget> resAnim{mRoot, "resAnim"}, flgAnim{mRoot, "flagAnim"};
    Child<AnimationWidget> playerMarkAnim{mRoot, "markp"}, enemyMarkAnim{mRoot, "marke"};
    Child<Text> result_{resAnim, "txt_result"}, fate_{cost_, "txt_city"}, retreat_{cost_, "retreat/txt"};
};
