#pragma once
// The end of a war (view 76): what it has brought, and all that it was. "isWin" in its bag. The reward is the player's before anything
// moves.
#include "battlemode/war_reward.h"
#include "engine/stage/animation_widget.h"
#include "ui/view.h"

class ui_BattleModeTotalSettlement : public View<ui_BattleModeTotalSettlement, View_Id::ui_BattleModeTotalSettlement> {
public:
    void onStart() override;

private:
    void flushAllInfo(); // pays
    void showStatistics();
    Steps showResultEffect();
    void count(const Child<Text>& number, int to);
    void goBack();

    bool mIsWin = false, left_ = false;
    WarReward reward_;
    Child<Node> panel_{this, "Canvas/Panel"}, realBg{panel_, "bg/realBg"}, left{realBg, "realBgL"}, uiLeft{left, "uiLeft"};
    Child<Node> statistics_{realBg, "realBgR/uiRight/ScrollView/Viewport/Content"}, uiEftEndPos{panel_, "uiEftEndPos"};
    Child<Image> iconGeneral{left, "iconGeneral"}, imgFlag0{uiLeft, "goalBg/imgFlag0"};
    Child<Text> CountryTxt{uiLeft, "goalBg/CountryTxt"}, ScenarioTxt{uiLeft, "goalBg/ScenarioTxt"};
    Child<Text> medals_{uiLeft, "recordBg/IconBadge/Text"}, coins_{uiLeft, "recordBg/IconSilver/Text"};
    Child<AnimationWidget> ui_eft{panel_, "ui_eft"};
    Child<Text> result_{ui_eft, "txt_result"};
    Child<Button> btnBack{panel_, "bg/btnBack"};
};
