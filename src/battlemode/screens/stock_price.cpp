#include "battlemode/screens/stock_price.h"

REGISTER_COMPONENT(PayButton)

void showPrice(Text& text, int price, bool canPay)
{
    text.setText(toText(price));
    text.setColor(canPay ? Color::bytes(246, 227, 176) : Color::bytes(247, 103, 53));
}

void PayButton::show(const Stocks& price, const Stocks& left)
{
    price_->setShown(true);
    text.node().setBox(besidePrice_);
    for (std::size_t i = 0; i < price.size(); ++i) {
        Node& stock = *price_->child(int(i));
        stock.setShown(price[i] > 0);
        showPrice(stock.the<Text>("txt_num"), price[i], left[i] >= price[i]);
    }
}

void PayButton::showFree()
{
    price_->setShown(false);
    text.node().setBox({.anchorMin = {0, 0}, .anchorMax = {1, 1}});
}
