#pragma once
// Before a fight for a city (view 56): who stands against whom, and who shall lead the player's troops.
#include "battlemode/screens/hud/commander_panel.h"
#include "battlemode/war_fight.h"
#include "ui/view.h"

class ui_battleModeEventInfo : public View<ui_battleModeEventInfo, View_Id::ui_battleModeEventInfo> {
public:
    struct Side {
        int country = 0, general = 0, strength = 0;
        bool own = false;
    };
    void onStart() override;
    // The player's answer, once this is told. The first choice counts.
    [[nodiscard]] engine::Signal ask(WarFight fight, std::shared_ptr<WarFightChoice> answer);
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
    void showFight(const WarFight& fight);
    void keyBattle();
    void keyReteat();
    void showTwiceTip(bool shown);
    Steps leave(WarFightChoice choice, double seconds);
    Steps comeIn();
    std::shared_ptr<WarFightChoice> answer_;
    engine::OwnSignal answered_;
    bool defends_ = false, chosen_ = false;
    void part(); // the bar, as the strengths are
    int attackers_ = 0, defenders_ = 0, walls_ = 0;
    Child<Node> balance_{mRoot, "balance"}, parting_{balance_, "parting"};
    Child<Image> attackersShare_{balance_, "attacker"}, defendersShare_{balance_, "defender"};
    Child<Image> attackersPlate_{attacker, "img_battleicon"}, defendersPlate_{defender, "img_battleicon"};
};
