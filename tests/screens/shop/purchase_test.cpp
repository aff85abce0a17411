#include "customer.h"
#include "data/game_config_data.h"
#include "engine/services/store.h"
#include "screens/shop/goods.h"

namespace {
constexpr int lannes = 4, lannesPack = 37;
using Purchase = Customer;
}

TEST_F(Purchase, IsMadeWhenTheBillIsSigned)
{
    const int medals = P::Medal, coins = P::Money;
    const Bytes before = saved();
    PurchaseHelper::buy(lannesPack);
    PurchaseHelper::buy(35); // one bill at a time
    driver.wait(.5);
    EXPECT_EQ(driver.text("paid/sum"), "−$4.99");
    tap("btn_win");
    PurchaseHelper::buy(lannesPack);
    driver.wait(.5);
    driver.back();
    driver.wait(.5);
    EXPECT_EQ(count("ui_exitGame"), 0);
    EXPECT_FALSE(Store::current().asking());
    EXPECT_TRUE(heard.empty() && !P::hasGeneral(lannes) && saved() == before);

    PurchaseHelper::buy(lannesPack);
    enter(); // the screen that sold it has gone
    tap("btn_sign");
    EXPECT_EQ(heard, std::vector{lannesPack});
    EXPECT_TRUE(P::hasGeneral(lannes));
    EXPECT_EQ(std::pair(P::Medal - medals, P::Money - coins), std::pair(300, 3000));
    startAgain();
    EXPECT_TRUE(P::hasGeneral(lannes) && P::hasBoughtShopItem(lannesPack)) << "all of it was saved";

    EXPECT_EQ(count("ui_getGeneral"), 1);
    driver.wait(4);
    driver.tap("ui_getGeneral(Clone)/Canvas/Panel/bg/btn_close");
    driver.wait(1);
    EXPECT_EQ(count("ui_itemGet"), 1) << "then the rest";

    PurchaseHelper::buy(lannesPack);
    EXPECT_FALSE(Store::current().asking()) << "he is sold once";
}

TEST_F(Purchase, BringsWhatThePackTold)
{
    const auto tell = [](const std::vector<Reward>& rewards) {
        std::string all;
        for (const Thing& thing : things(rewards)) all += thing.name + "; ";
        return all;
    };
    P::addGeneral(lannes); // from here on nobody who has joined is promised again
    for (const auto& [id, pack] : GameConfigData::mShopData) {
        if (pack.m_payType != PayType::TYPE_DOLLAR || !Products::canBuy(pack)) continue;
        const std::string told = tell(packedIn(pack));
        EXPECT_EQ(tell(Products::receive(pack, false)), told) << id;
    }
    EXPECT_TRUE(P::hasBoughtShopItem(lannesPack));
}

TEST_F(Purchase, BringsWhatBelongsToIt)
{
    P::setCurSpecilOfferGift(100); // the week's pay for less
    P::isOpenChristmas = true;
    PurchaseHelper::pauchesSuccess("100,1,weekvip_offer");
    EXPECT_TRUE(P::m_isVip && P::hasBoughtShopItem(20) && P::getCurSpecilOfferGift() == -1);
    EXPECT_EQ(P::mFirstChargeState, hadCharge);
    EXPECT_EQ(std::pair(P::m_payCount, P::PayInChristmas()), std::pair(Products::find(100)->Price, Products::find(100)->Price));

    P::setCurSpecilOfferGift(106); // Lannes for less
    P::mFirstChargeState = gotReward;
    const int sweets = P::ChristmasGingerbreadCount;
    PurchaseHelper::pauchesSuccess("58,1,gingerbread");
    EXPECT_EQ(P::ChristmasGingerbreadCount, sweets + 1500);
    EXPECT_EQ(P::getCurSpecilOfferGift(), 106);
    EXPECT_EQ(P::mFirstChargeState, gotReward);
    PurchaseHelper::pauchesSuccess("37,1,lannes");
    EXPECT_EQ(P::getCurSpecilOfferGift(), -1) << "what it stands for is his";

    const int popUps = count("ui_itemGet");
    PurchaseHelper::pauchesSuccess("0,1,medals_30", PurchaseHelper::Goods::quiet); // a battle shows nothing above itself
    EXPECT_EQ(count("ui_itemGet"), popUps);
    PurchaseHelper::pauchesSuccess("0,1,medals_30");
    EXPECT_EQ(count("ui_itemGet"), popUps + 1);

    const int medals = P::Medal;
    PurchaseHelper::pauchesSuccess("4000,1,nothing");
    PurchaseHelper::pauchesSuccess("");
    EXPECT_EQ(P::Medal, medals);
    PurchaseHelper::pauchesSuccess("22,1,horse_grenadiers");
    EXPECT_EQ(heard, (std::vector{100, 58, 37, 0, 0, 22}));
}
