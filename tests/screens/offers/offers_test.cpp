#include "profile/rewards.h"
#include "profile/weeks_pay.h"
#include "screens/offers/ui_may_day_gift.h"
#include "screens/offers/ui_recommend.h"
#include "screens/offers/ui_weekvip_receive.h"
#include "screens/shop/customer.h"

namespace {
using OfferScreens = Customer;
}

TEST_F(OfferScreens, TheWeeksPayComesOnSevenDays)
{
    PurchaseHelper::pauchesSuccess("20,1,weekvip");
    int paid = 1;
    for (int day = 0; day < 9; ++day) {
        DateTime::setNow(today.plusDays(day));
        if (!WeeksPay::waits()) continue;
        (void)WeeksPay::collect();
        EXPECT_FALSE(WeeksPay::waits()) << "once a day";
        EXPECT_TRUE(isKept());
        ++paid;
    }
    EXPECT_EQ(paid, 7);
    EXPECT_FALSE(P::m_isVip);

    PurchaseHelper::pauchesSuccess("20,1,weekvip");
    DateTime::setNow(DateTime::now().plusDays(365)); // the same date of another year
    EXPECT_TRUE(WeeksPay::waits());
    const int medals = P::Medal;
    ui_weekvipReceive::showDialog();
    driver.wait(3);
    EXPECT_EQ(P::Medal - medals, Global::m_VipMedal);
    tap("ui_weekvipReceive(Clone)/Canvas/Panel/bg/btn_close");
    EXPECT_EQ(count("ui_weekvipReceive"), 0);
}

TEST_F(OfferScreens, APairOfPacksMovesOn)
{
    struct Case {
        CampType camp;
        std::vector<int> bought;
        std::pair<int, int> shown;
    };
    for (const Case& c : {Case{CampType::type_France, {}, {55, 50}},
                          {CampType::type_France, {55}, {51, 50}},
                          {CampType::type_France, {55, 51, 50}, {46, 54}},
                          {CampType::type_Other, {46}, {46, 54}},
                          {CampType::type_Other, {46, 54}, {51, 50}}}) {
        P::m_boughtShopItem = 0;
        for (const int id : c.bought) Products::markBought(product(id));
        Global::m_curSelectCamp = c.camp;
        EXPECT_EQ(ui_MayDayGift::packs(), c.shown);
    }
    Global::m_curSelectCamp = CampType::type_France;
}

TEST_F(OfferScreens, OtherGamesBringMedalsOnceADay)
{
    P::m_dailyTaskData = {std::make_shared<DailyTaskData>(22)};
    const int medals = P::Medal;
    ui_recommend::showDialog();
    tap("sequel/btn_enter");
    EXPECT_EQ(P::getCompleteDailyTaskNum(), 1) << "also while there is nothing to see";
    tap("btn_medal");
    tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    EXPECT_EQ(P::Medal - medals, 50);
    tap("ui_recommend(Clone)/Canvas/Panel/bg/btn_close");
    ui_recommend::showDialog();
    driver.wait(.5);
    EXPECT_FALSE(driver.find("btn_medal"));
}
