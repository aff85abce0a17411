#pragma once
// A general's skills, level by level, for coins.
#include "profile/general.h"
#include "screens/roster/price_button.h"
#include "ui/base_ui.h"

class SkillRow : public Component, public HasChildren {
public:
    void show(const General& general, int slot);
    void showFree(bool open); // open: he may still learn something for it
    void shine();
    Child<PriceButton> price{this, "btn_cost"};
    Child<Button> learn{this, "free/btn_learn"};

private:
    void showGround(bool shown);
    Child<Node> left_{this, "bg_lift"}, right_{this, "bg_right"}, free_{this, "free"};
    Child<Image> icon_{this, "img_icon"};
    Child<Text> name_{this, "txt_name"}, detail_{this, "txt_detail"}, level_{this, "num_level"};
};

class SkillUpgrade : public Component, public HasChildren {
public:
    void show(int general);
    Event<> trainingWanted;
    void onCreate() override;
    Child<Node> tabs{this, "bg_tab"}, list{this, "skillListPanel"};
    Child<Button> toTraining{this, "img_secondTitle/btn_training"};

private:
    void keyUpgrade(int slot, int row);
    int general_ = -1;
};
