#pragma once
// The offers of the lobby: a round button at the map's edge, and behind it a bar that slides out when it is tapped. What is earned stands
// outside.
//
// An offer is a row of the table in offer_bar.cpp: when it is there, when it is new, and what it opens. The bar shows those that are there,
// and is itself there as soon as one of them is. The button bears a dot while something in the bar is new.
#include "engine/stage/controls.h"
#include "foundation/types.h"
#include "ui/child.h"

class OfferBar : public Component, public HasChildren {
public:
    void onCreate() override;
    void refresh();    // what is there may have changed; after a purchase it does so by itself
    void keyIconBar(); // out, or back
    void slide(bool out);

private:
    struct Offer;
    static const Offer offers[];
    void showOffer(Node& button, const Offer& offer);
    bool open_ = false;
    Child<Button> arrow_{this, "btn_ArrowBar"};
    Child<Node> dot_{arrow_, "img_reddot"}, window_{this, "window"}, bar_{window_, "bar"};
};
