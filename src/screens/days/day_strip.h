#pragma once
// A strip of day cards, of which the middle one is larger. Pulled, it comes to rest on a whole card and stays there. A tap on a card brings
// it to the middle; there it is collected, if its day has come: it is stamped, and the player gets what is on it.
#include "engine/scene/tween.h"
#include "engine/stage/animation_widget.h"
#include "engine/stage/controls.h"
#include "engine/stage/scroll_view.h"
#include "engine/stage/text.h"
#include "profile/calendar.h"
#include "ui/child.h"

class DayCard : public Cell {
public:
    void show(const Calendar& calendar, const RewardItemData& gift, int day);
    Steps stamp();
    Child<Button> button{this, "bg"};

private:
    Child<Image> ground_{this, "bg"}, icon_{this, "mask/img_icon"}, ribbon_{this, "img_namebg"}, sign_{this, "sign"};
    Child<Text> word_{this, "day/Text1"}, number_{this, "day/txt_day"}, name_{this, "txt_name"};
    Child<Node> dark_{this, "bg_black"}, light_{this, "sp_light"}, lock_{this, "img_lock"};
    Child<AnimationWidget> stamping_{this, "sp_get"};
};

class DayStrip : public Component, public HasChildren {
public:
    void initPanel(const Calendar& calendar); // opens at today's card
    void refresh();                           // the cards
    void onFrame() override;
    [[nodiscard]] int centred() const { return m_curScaleItemdx; } // the day in the middle, or on its way there
    [[nodiscard]] bool ready() const;                              // it can be collected now
    void getReward(Callback<> then = {});                          // of that day; then: when the player has seen it
    [[nodiscard]] bool busy() const { return stamping_; }

    bool anywhere = false; // collects cards that don't lie in the middle, too
    Event<> changed;       // another day lies in the middle, or it was collected
    Event<> locked;        // a tap on a card that isn't bought

private:
    void makeCards();
    void key(int day);
    Steps collect(int day, Callback<> then = {});
    void centre(int day, double seconds);
    void setCentred(int day);
    void scaleCards();
    [[nodiscard]] float away(int day) const; // of a card from the middle, in units

    const Calendar* calendar_ = nullptr;
    int started_ = 0; // days of the calendar, as the cards show them
    int m_curScaleItemdx = -1;
    Tween glide_;      // of a card to the middle
    float before_ = 0; // where the strip stood in the last frame
    bool stamping_ = false;
    std::vector<Handle<DayCard>> cards_;
    Child<ScrollView> scroll_{this, ""};
};
