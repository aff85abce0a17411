#pragma once
// Who shall join a legion, its bag's "Legion": infantry, cavalry and artillery that the country can recruit, and the player's own
// regiments. Below the row, what the chosen one can do and what he costs. Whoever opens it hears the decision.
#include "battlemode/muster.h"
#include "ui/unit_sheet.h"
#include "ui/view.h"

class RecruitOffer : public Cell {
public:
    void show(const PiecesConfig& type, const SpecialTroop* own, bool usable);
    Child<Button> button{this, ""};
    Child<Node> selected{this, "selected"};

private:
    Child<Image> soldier_{this, "img_unit"}, badge_{this, "falg"};
    Child<Text> name_{this, "img_nameBg/txt_unitName"};
    Child<Node> lock_{this, "lock"};
};

class ui_battleModeTroopChoose : public View<ui_battleModeTroopChoose, View_Id::ui_battleModeTroopChoose> {
public:
    enum Tab_Index { Tab_none = -1, Tab_bubing, Tab_qibing, Tab_paobing, Tab_wangpai, Tab_max };
    void initView(const uiParam& bag) override;
    void onDestroy() override;
    void keyTab(int index);
    void keyBuild();

    Callback<int, int> mSelectedCallback; // the type of unit, and the player's own troop or -1
    int mCurTab = Tab_none;

private:
    struct Choice {
        int type = 0, own = -1;
        bool usable = true;
    };
    [[nodiscard]] std::vector<Choice> recruits(int tab) const;
    [[nodiscard]] std::vector<Choice> regiments() const;
    void troopSelected(RecruitOffer& cell, Choice choice);
    void showPrice(const Choice& choice);
    void showSkills(const Choice& choice);
    void revive();

    std::shared_ptr<Legion> legion_;
    Choice chosen_;
    Handle<RecruitOffer> m_curSelectedCell;
    Child<Node> root_{this, "Canvas/Panel/bg"}, row_{root_, "Scroll View/Content"}, tabs_{root_, "tabs/Panel_type/Content"},
        values_{root_, "panel_unit5dAndNumber"}, words_{values_, "panel_words"}, skills_{words_, "panel_troopskill"},
        noSkill_{words_, "txt_noSkill"}, bubble_{words_, "skillPanel"}, radar_{values_, "panel_troop5DGraghArea_upside"},
        price_{root_, "panel_unitWords/cost"}, upkeep_{root_, "panel_unitWords/main"};
    UnitSheet sheet_{words_,
                     {"img_icon1/txt_atkValue", "img_icon2/txt_defValue", "img_icon3/txt_hpValue", "img_icon4/txt_rangeValue",
                      "img_icon5/txt_movementValue"},
                     radar_};
    Child<Text> back_{root_, "panel_unitWords/text_relifetime"};
    Child<Button> recruit_{root_, "btn_recuit"}, revive_{root_, "Resurgence"}, exit_{root_, "btnexit"}, tips_{root_, "btn_tips"};
};
