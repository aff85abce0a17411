#pragma once
// The adverts of a machine without an advert service: handbills of the time. A video is a card with a countdown; it pays when the
// player lets the time pass, and can be put away before.
#include "engine/services/adverts.h"
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "foundation/types.h"
#include "ui/child.h"

class HouseAdverts : public Adverts {
public:
    // The settings store can hold "none" (no video is there) or "fail" (it does not start) under "adverts", to try out those ways.
    [[nodiscard]] bool hasVideo() const override;
    void showVideo() override;
};

class AdvertCard : public Component, public HasChildren {
public:
    void onStart() override;
    void onFrame() override;
    static constexpr double seconds = 5;

private:
    Child<Node> bill_{this, "Canvas/Panel/bill"};
    Child<Text> title_{bill_, "txt_title"}, words_{bill_, "txt_words"}, left_{bill_, "wait/Text"};
    Child<Image> time_{bill_, "wait/fill"};
    Child<Node> wait_{bill_, "wait"};
    Child<Button> close_{bill_, "btn_close"}, done_{bill_, "btn_done"};
    double begun_ = 0;
    bool earned_ = false;
};
