#include "screens/offers/ui_weekvip_receive.h"
#include "screens/offers/weeks_pay.h"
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
