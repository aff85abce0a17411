#pragma once
// Before a fight for a city (view 56). It shows what it is told; nothing answers its buttons yet.
#include "battlemode/screens/hud/commander_panel.h"
#include "ui/view.h"

class ui_battleModeEventInfo : public View<ui_battleModeEventInfo, View_Id::ui_battleModeEventInfo> {
public:
    struct Side {
        int country = 0, general = 0, strength = 0;
        bool own = false;
    };
    void onStart() override;
    void show(const std::string& city, const Side& attacker, const Side& defender);
    void showDefences(int walls, const std::string& fort); // 0 and "" for none
    void showLeader(bool staff);                           // on the main button

    Child<Node> mRoot{this, "Canvas/Panel/bg"}, twiceTip{this, "Canvas/Panel/twiceTipBg"}, twiceTipMask{this, "Canvas/Panel/twiceTipMask"};
    Child<CommanderPanel> attacker{mRoot, "attackerFlag"}, defender{mRoot, "defenderFlag"};
    Child<Node> attackList{attacker, "legionList/Content"}, defendList{defender, "legionList/Content"};
    Child<Text> mAtkBattleVal{attacker, "img_battleicon/Text"}, mDefBattleVal{defender, "img_battleicon/Text"};
    Child<Text> mCityDefendVal{defender, "txt_citydefend/Text"}, mCityFort{defender, "txt_cityfort/Text"};
    Child<Button> btnbattle{mRoot, "btn_handle"}, btnretreat{mRoot, "btn_retreat"};
    Child<Button> btnConfirm{twiceTip, "btn_confirm"}, btnExit{twiceTip, "btn_exit"};
    Child<Toggle> autoBattle{mRoot, "auto"};
    Child<AnimationWidget> vsAnim{mRoot, "anim_battle"};
    Child<Text> title{mRoot, "title/Text"}, question{twiceTip, "txt_question"};

private:
    Steps comeIn();
    void part(); // the bar, as the strengths are
    int attackers_ = 0, defenders_ = 0, walls_ = 0;
    Child<Node> balance_{mRoot, "balance"}, parting_{balance_, "parting"};
    Child<Image> attackersShare_{balance_, "attacker"}, defendersShare_{balance_, "defender"};
    Child<Image> attackersPlate_{attacker, "img_battleicon"}, defendersPlate_{defender, "img_battleicon"};
};
