#include "foundation/main_camera.h"
#include "profile/new_day.h"
#include "profile/online.h"
#include "profile/oracle.h"
#include "screens/lobby/homecoming.h"
#include "screens/shop/customer.h"
#include "ui/base_ui.h"
#include "ui/view_id.h"

namespace {
class PopUps : public Customer {
protected:
    PopUps()
    {
        P::setOpenLevel(CampType::type_France, 5); // nobody leads him any more
        P::mIsTeachGeneralView = P::mIsteachGeneralTrain = true;
        P::m_loginDays = 5;
    }
    // Everything that opens by itself, in its order, each closed at once.
    std::string comes(Homecoming::From from = Homecoming::theStart)
    {
        enter("UIScene", Homecoming{.from = from});
        return comesToTheLobby();
    }
    std::string comesToTheLobby()
    {
        UIManager::loadView(int(View_Id::ui_BigMap));
        driver.wait(4);
        std::string all;
        for (int i = 0; i < 8 && UIManager::instance->top()->node().name() != "ui_BigMap(Clone)"; ++i) {
            all += UIManager::instance->top()->node().name() + " ";
            UIManager::instance->top()->close();
            driver.wait(1);
        }
        return all;
    }
};
}

TEST_F(PopUps, OnePackADay)
{
    P::m_popGiftVal = 0;
    P::m_loginDays = 1;
    P::isFirstTimeLogin = true;
    EXPECT_EQ(comes(), "ui_giftDialog(Clone) ");
    EXPECT_EQ(P::m_popGiftVal, 57);
    EXPECT_TRUE(isKept()) << "nor another one after the next start";
    EXPECT_EQ(comes(), "") << "after a battle";
}

TEST_F(PopUps, BeginAShortOfferOnTheThirdDay)
{
    P::m_popGiftVal = 0;
    P::m_loginDays = 2;
    EXPECT_NE(comes(), "");
    const int offer = P::getCurSpecilOfferGift();
    EXPECT_GE(offer, 100);
    EXPECT_EQ(P::m_popGiftVal, offer);
    driver.tap("btn_ArrowBar");
    driver.wait(1);
    EXPECT_TRUE(driver.find("bar/img_spgift")) << "it can be looked at again until its time is over";
}

TEST_F(PopUps, WaitForTheGuide)
{
    P::m_popGiftVal = 0;
    P::m_curOpenedCountry[1] = true;
    EXPECT_EQ(comes(Homecoming::aMission), "") << "it points at the new campaign";
    EXPECT_EQ(comesToTheLobby(), "") << "also when he was elsewhere first";
    P::mIsTeachCampSelect = true;
    EXPECT_NE(comesToTheLobby(), "");
}

TEST_F(PopUps, APackIsOfferedOnceForEachHomecoming)
{
    P::mChristmasPopupCount = P::m_popGiftVal = 0;
    EXPECT_EQ(comes(), "UI_posterPopup(Clone) ");
    EXPECT_EQ(comesToTheLobby(), "");
    EXPECT_NE(comes(Homecoming::aMission), "") << "some have a page of their own";
    EXPECT_GT(P::m_popGiftVal, 0);
}

TEST_F(PopUps, TellOfTheFairOnceADayWhileItGivesSomething)
{
    P::mChristmasPopupCount = 0;
    P::m_popGiftVal = 57;
    EXPECT_EQ(comes(), "UI_posterPopup(Clone) ");
    EXPECT_EQ(comes(), "");
    P::mChristmasPopupCount = 0;
    P::m_GainGingerbreadManDailyTaskCount = P::m_GainGingerbreadManByWinCountTotalCount = P::m_GainGingerBreadManByAdsTotalCount = 140;
    EXPECT_EQ(comes(), "");
}

TEST_F(PopUps, ComeWithANewDayForWhoeverStays)
{
    P::mChristmasPopupCount = 1;
    P::lastLoginTime = P::m_lastGetDailySignTime = today;
    P::mAdsCount = 15;
    Oracle server;
    server.answers[""] = "2026,4,20"; // January is 0
    EXPECT_EQ(comes(), "");
    EXPECT_FALSE(driver.find("img_gift1")) << "all videos were watched";
    ServerDate::ask(*MianCamera::mInstance);
    framesUntil([&] { return server.asked == 1; }, [this] { driver.wait(.02); });
    driver.wait(.5);
    server.answers[""] = "2026,4,21";
    DateTime::setNow(today.plusDays(1));
    framesUntil([] { return UIManager::instance->top()->node().name() == "ui_dailyReward(Clone)"; }, [this] { driver.wait(.02); });
    EXPECT_EQ(P::m_curDailySignDay, 1);
    EXPECT_TRUE(driver.find("img_gift1"));
}
