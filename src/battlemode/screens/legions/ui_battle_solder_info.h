#pragma once
// A troop of a legion: what it can do, how it fares, who leads it; it is healed, put under a general or sent home. Its bag: "Legion",
// "sortId" (its place), and "solderInfo", which is told when the dialog has gone.
#include "battlemode/muster.h"
#include "ui/unit_sheet.h"
#include "ui/view.h"

class ui_BattleSolderInfo : public View<ui_BattleSolderInfo, View_Id::ui_BattleSolderInfo> {
public:
    void initView(const uiParam& bag) override;
    void FlushRightPanel(); // generals, and what can be done
    void FlushHpButton();
    void SetSkill();
    void SelectGeneral(int rank); // it marches under him
    void disband();
    void KeyExit();
    void showTwiceTip();
    void hideTwiceTip();

    std::shared_ptr<Legion> mLegion;
    std::shared_ptr<Army> army;

private:
    void recover();
    void showUnit();
    [[nodiscard]] std::string whoGoesToo() const; // with the last troop
    Child<Node> root_{this, "Canvas/Panel/bg"}, left_{root_, "panel_leftPart"}, values_{left_, "panel_ability"},
        radar_{left_, "panel_troop5DGraghArea_upside"}, skills_{left_, "panel_troopskill"}, upkeep_{left_, "panei_maintenance"},
        right_{root_, "panel_rightPart"}, bubble_{root_, "skillPanel"};
    UnitSheet sheet_{
        values_, {"atk/txt_ATK_value", "def/txt_DEF_value", "hp/txt_HP_value", "range/txt_Range_value", "mov/txt_Mov_value"}, radar_};
    Child<Button> close_{root_, "Box_base/btn_close"}, tips_{root_, "btn_tips"}, recover_{root_, "button/button01"},
        dismiss_{root_, "button/button02"};
    Child<Text> price_{recover_, "txt_des"}, description_{root_, "txt_des"}, name_{root_, "img_HP_bg/txt_type"},
        health_{root_, "img_HP_bg/txt_HP"};
    Child<Image> bar_{root_, "img_HP_bg/img_HP_bar"}, badge_{root_, "Box_base/img_mask/bg_box/img_xz"},
        picture_{root_, "Box_base/img_mask/bg_box/img_unit"};
    struct Leader {
        Leader(const ChildBase& panel, const char* box) :
            button(panel, box), face(button, "general"), mark(button, "select_box"), name(button, "txt_name")
        {
        }
        Child<Button> button;
        Child<Image> face;
        Child<Node> mark;
        Child<Text> name;
    } leaders_[2]{{right_, "general_box"}, {right_, "general_box2"}};
    Child<Node> twiceTip{root_, "twiceTipBg"}, twiceTipMask{root_, "twiceTipMask"};
    Child<Button> confirm_{twiceTip, "btn_confirm"}, cancel_{twiceTip, "btn_exit"};
};
