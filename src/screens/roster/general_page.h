#pragma once
// One general in full: who he is, what he strengthens, what he commands. Here he is won over and promoted.
#include "data/generals.h"
#include "profile/general.h"
#include "screens/roster/price_button.h"
#include "ui/base_ui.h"

class GeneralPage : public Component, public HasChildren {
public:
    void onCreate() override;
    void show(int id);
    void refresh() { show(general_); }
    [[nodiscard]] int general() const { return general_; }

    Event<int> bought, turned;       // his id; by how many generals
    Event<bool> skillsWanted;        // true: to learn a new one
    Event<> aboutOwn, commandWanted; // of the player's own general

    Child<Node> abilities{this, "ui_generalAbility"}, skills{this, "ui_generalSkill"};
    Child<Button> skillButton{this, "btn_train"};
    Child<Button> infoButton{this, "btn_upgrade/custom_info"};

private:
    void bind();
    void showPhoto(const GeneralData& row, General* own);
    void showRank(const GeneralData& row, int level);
    void showSkills(const GeneralData& row, General* own);
    void showSlot(int slot, int skill, int level, bool visible, General* own);
    void showButtons(const GeneralData& row, General* own);
    void keyBuyGeneral();
    void keyUpgrade();
    void keyGift();
    void keySetName();
    void celebrate(const GeneralData& row, int level);
    [[nodiscard]] BaseUI& screen() const { return *node().getAbove<BaseUI>(); }

    int general_ = -1;
    Handle<Node> light_; // of his promotion
    Child<Node> photo_{this, "ui_generalPhoto"};
    Child<Image> ground_{photo_, "ground"}, frame_{photo_, "img_box"}, portrait_{photo_, "img_bg/img_general"},
        flag_{portrait_, "img_flag"};
    Child<Text> name_{portrait_, "txt"}, level_{photo_, "txt_level/Text"}, story_{photo_, "txt_describ"};
    Child<Button> left_{portrait_, "btn_arrow_l"}, right_{portrait_, "btn_arrow_r"}, setName_{portrait_, "setname"};
    Child<Node> ranks_{photo_, "ranks"};
    Child<Node> words_{abilities, "part_abilityWords"}, radar_{abilities, "part_five"};
    Child<Node> slots_{skills, "img_skillPart"}, bubble_{this, "skillPanel"};
    Child<PriceButton> m_buyBtn{this, "btn_buy"}, m_upgredeBtn{this, "btn_upgrade"};
    Child<Button> m_giftBtn{this, "btn_gift"};
    Child<Text> mTipForActivity{this, "txt_tip_activity"};
};
