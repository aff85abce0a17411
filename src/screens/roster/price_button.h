#pragma once
// A <price_button/> for something that rises level by level.
#include "ui/child.h"
#include "ui/custom_widgets.h"

class PriceButton : public Component, public HasChildren {
public:
    void onCreate() override;
    void offer(int price, const std::string& key = "key_Upgrade"); // reddish as long as the purse hasn't got it
    void close();                                                  // there is nothing left to buy
    Child<Button> button{this, ""};

private:
    void show(const std::string& key, bool priced);
    void colour();
    int price_ = 0;
    Child<Image> ground_{this, ""};
    Child<CustomText> name_{this, "txt_name"};
    Child<Node> sign_{this, "img_money"};
    Child<Text> number_{this, "txt_num"};
};
