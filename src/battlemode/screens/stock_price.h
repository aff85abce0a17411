#pragma once
// Prices that the player's country pays: white when it can, red when it can't.
#include "battlemode/purse.h"
#include "ui/view.h"

void showPrice(Text& text, int price, bool canPay);

// The theme's part `pay_button`: what is done, and below it the price in gold, wood and iron.
class PayButton : public Cell {
public:
    void onCreate() override { besidePrice_ = text.node().box(); }
    void show(const Stocks& price, const Stocks& left);
    void showFree(); // without a price: its words have all the room
    Child<Button> button{this, ""};
    Child<CustomText> text{this, "Text"};

private:
    Node::Box besidePrice_;
    Child<Node> price_{this, "price"};
};
