#pragma once
// The star track (view 34): a gift for everybody every ten stars, and below it that of the honours. In its bag: "closeEvent"; "targetPos",
// the button into which it flies; "camp", where it isn't the chosen campaign's; "specilId", the short offer that led here, which then sells
// the honours.
#include "engine/stage/scroll_view.h"
#include "profile/star_track.h"
#include "ui/view.h"

// One of both gifts of a tier.
class StarGift : public Component, public HasChildren {
public:
    void show(const StarTrack& track, int tier, StarTrack::Row row);
    Child<Button> button{this, "bg"};

private:
    Child<Image> ground_{this, "bg"}, icon_{this, "img_icon"};
    Child<Text> name_{this, "txt_name"};
    Child<Node> light_{this, "sp_light"}, sign_{this, "sign"}, mask_{this, "mask"}, lock_{this, "img_lock"}, locked_{this, "mask1"};
};

class StarTier : public Cell {
public:
    void show(const StarTrack& track, int tier);
    Child<StarGift> top{this, "top"}, bottom{this, "bottom"};

private:
    Child<Image> way_{this, "line/fill"}, star_{this, "start"};
    Child<Text> number_{this, "start/txt_starNum"};
};

class ui_starAward : public View<ui_starAward, View_Id::ui_starAward> {
public:
    void onStart() override;

private:
    void build();
    void showPrice();
    void updatePanel();
    void key(int tier, StarTrack::Row row);
    Steps getReward(int tier, StarTrack::Row row);
    void keyExit();

    StarTrack track_;
    bool m_isSpecialGift = false, stamping_ = false;
    int sold_ = 0; // the product that gives the honours
    CloseEvent closeEvent;
    std::vector<Handle<StarTier>> tiers_;
    Child<Node> m_root{this, "Canvas/Panel/bg"}, rows_{m_root, "rows"}, time_{m_root, "img_time"};
    Child<Image> title_{m_root, "title/img_title"}, off_{m_root, "img_off"};
    Child<Text> stars_{m_root, "txt_starNum"}, total_{rows_, "img_right/txt_num"}, honours_{rows_, "img_left/Text"};
    Child<Text> before_{rows_, "txt_pseudo"}, price_{rows_, "btn_buy/txt_num"}, notify_{m_root, "paid/txt_notify_purchase"};
    Child<Button> buy_{rows_, "btn_buy"}, exit_{m_root, "btn_close"};
    Child<ScrollView> scroll_{m_root, "scroll"};
};
