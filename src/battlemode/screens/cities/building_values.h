#pragma once
// What the buildings of a city are good for, and the question before the player pays for one.
#include "battlemode/cabinet.h"
#include "battlemode/screens/stock_price.h"

// What it is good for now and at its next level, in rows of which only those are shown that say something.
void showUse(Node& rows, int cityId, BuildType type);

// "Build it for this price?"
class PriceQuestion : public Cell {
public:
    void onCreate() override;
    void ask(const Stocks& price, Callback<> ok);

private:
    void answer(bool yes);
    Callback<> ok_;
    Child<Node> letter_{this, "bg"}, prices_{letter_, "res"};
    Child<Button> yes_{letter_, "btnParent/btnOk"}, no_{letter_, "btnParent/btnCancel"};
};

bool buildHere(int cityId, BuildType type); // its next level; the player is told when it can't be
void tellWhyNot(Cabinet::Answer answer);

constexpr float buildersTime = 2;
void letBuildersWork(Node& place); // is shown for so long
