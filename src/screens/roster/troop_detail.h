#pragma once
// One of the player's troops in full: what it can do, how it is, what it has done. Here it recovers, rises, learns and changes its arm.
#include "profile/troop.h"
#include "screens/roster/price_button.h"
#include "ui/base_ui.h"
#include "ui/unit_sheet.h"

class TroopDetail : public Component, public HasChildren {
public:
    void onCreate() override;
    void onFrame() override; // a troop that recovers
    void updateRightPanel(int troopIdx, bool isFromUpgrade = false);
    void keyUpgrade();
    [[nodiscard]] int troop() const { return troopIdx_; }

    Event<> changed;     // the list shows something else now
    Event<> badgeWanted; // another name or emblem
    Child<PriceButton> upgrade{this, "panel_btn/btn_upgrade"};
    Child<Node> strength{this, "panel_troop5DGraghArea/panel_troopHP&EXP"}, values{this, "panel_troop5DGraghArea"},
        buttons{this, "panel_btn"};
    Child<Button> change{this, "btn_troopChange"};

private:
    void showWho(const SpecialTroop& troop);
    void showSkills(const SpecialTroop& troop);
    void showStrength(const SpecialTroop& troop);
    void fillHealth(int troop, float health);
    void showExperience(const SpecialTroop& troop);
    void showButtons(const SpecialTroop& troop);
    void celebrate(const SpecialTroop& troop);
    void keyChange();
    void keyResetSkills();
    void redraw();
    [[nodiscard]] BaseUI& screen() const { return *node().getAbove<BaseUI>(); }
    [[nodiscard]] std::shared_ptr<SpecialTroop> current() const;

    int troopIdx_ = -1;
    int filled_ = -1; // the troop whose health is on the bar
    Child<Image> ground_{this, "img_troop_bg/ground"}, picture_{this, "img_troop"}, quality_{this, "img_quality"},
        rank_{this, "img_battteLevel"};
    Child<Text> type_{this, "txt_type"}, name_{this, "txt_name"}, level_{this, "txt_level"};
    Child<Node> skills_{this, "panel_troopskill"}, bubble_{this, "skillPanel"};
    Child<Node> numbers_{values, "panel_troop5DGraghArea_downside"}, radar_{values, "panel_troop5DGraghArea_upside"};
    UnitSheet sheet_{numbers_, UnitSheet::plainNames, radar_};
    Child<Node> record_{values, "panel_troopRecord/panel_combatRecord1"};
    Child<Image> badge_{values, "panel_troopRecord/btn_changeMedal"};
    Child<Button> changeBadge_{values, "panel_troopRecord/btn_changeMedal"}, changeName_{values, "panel_troopRecord/btn_changeMedal2"};
    Child<Image> health_{strength, "panel_troopHP/img_HP_bg/img_HP_bar"}, experience_{this, "panel_troopEXP/img_EXP_bg/img_EXP_bar"};
    Child<Text> healthText_{strength, "panel_troopHP/img_HP_bg/txt_HP_bar"}, experienceText_{this, "panel_troopEXP/img_EXP_bg/txt_EXP_bar"};
    Child<Text> remaining_{strength, "txt_remaintime"}, using_{buttons, "using_tip/Text"};
    Child<Button> recruit_{buttons, "btn_recruit"}, reset_{this, "btn_resetSkill"};
    Child<Image> recruitGround_{buttons, "btn_recruit"};
    Child<CustomText> recruitText_{recruit_, "Text"};
};

// A level more for money; false when nothing came of it.
bool raiseTroop(SpecialTroop& troop);
[[nodiscard]] int skillSlotOfLevel(int level); // that opens with it; -1: none
