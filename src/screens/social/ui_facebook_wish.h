#pragma once
// The colours call (view 48): as more and more volunteers report, there are coins for the player, and in the end a marshal who leads them.
#include "ui/view.h"

class ui_facebookWish : public View<ui_facebookWish, View_Id::ui_facebookWish> {
public:
    enum PeopleTpye : int { PeopleTpye_9000, PeopleTpye_11000, PeopleTpye_13000, PeopleTpye_15000 };

    void onStart() override;
    void SetBtnState();
    void showGeneralAbility();
    void showProgress();
    void showFacebookwishLeftTime();
    void KeyGetReward(PeopleTpye tier);
    void showFacebookButtonState(bool givesGeneral);
    void keyGetGeneral();

private:
    void progressCallBack(bool arrived, const std::string& reply);
    void keyDailyCoin();
    void keyFollow();

    bool mIsCanGetGeneral = false;
    int people_ = 0; // who have reported; 0: nobody told
    Child<Node> mRoot{this, "Canvas/Panel/bg"};
    Child<Slider> mSlider{mRoot, "Slider"};
    Child<Text> peopleText_{mRoot, "txt_people"}, txtTime{mRoot, "txtTime"};
    std::array<Child<Button>, 4> tiers_{
        Child<Button>{mRoot, "btn_9000reward"}, {mRoot, "btn_11000reward"}, {mRoot, "btn_13000reward"}, {mRoot, "btn_15000reward"}};
    Child<Button> btn_close{mRoot, "btn_close"}, btn_facebook{mRoot, "btn_facebook"}, btn_dailyCoin{mRoot, "btn_dailyCoin"};
    Child<Image> portrait_{mRoot, "ui_generalAbility/portrait"};
    Child<Node> words_{mRoot, "ui_generalAbility/part_abilityWords"}, radar_{mRoot, "ui_generalAbility/part_five"};
};
