#include "screens/roster/price_button.h"

#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "profile/player_data.h"

REGISTER_COMPONENT(PriceButton)

void PriceButton::onCreate()
{
    BroadcastCenter::addListener(ConstantData::REFRESH_REFRESH_MONEY,
                                 BroadcastListener(*this, [this](const std::string&, DataBundle*) { colour(); }));
}

void PriceButton::offer(int price, const std::string& key)
{
    price_ = price;
    number_->setText(std::to_string(price));
    colour();
    show(key, true);
}

void PriceButton::colour()
{
    constexpr Color enough{.965f, .89f, .69f, 1}, tooMuch{1, .6f, .5f, 1};
    const bool medals = sign_->the<Image>().picture() == "UI/common/battle/resource_cash";
    number_->setColor(price_ > (medals ? PlayerData::Medal : PlayerData::Money) ? tooMuch : enough);
}

void PriceButton::close() { show("key_levelMax", false); }

// Without a price its words have the whole button.
void PriceButton::show(const std::string& key, bool priced)
{
    name_->flushTextKey(key);
    Node::Box room = name_.node().box();
    const float share = sign_->box().anchorMin.x;
    room.anchorMax.x = priced ? share : 1;
    name_.node().setBox(room);
    sign_->setShown(priced);
    number_.node().setShown(priced);
    button->setInteractable(priced);
    ground_->setPicture(priced ? "UI/theme/button_good" : "UI/theme/button_off");
}
