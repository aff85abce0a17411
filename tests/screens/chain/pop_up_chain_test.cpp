#include "engine/services/settings.h"
#include "profile/new_day.h"
#include "profile/online.h"
#include "profile/oracle.h"
#include "screens/lobby/homecoming.h"
#include "screens/shop/customer.h"
#include "ui/base_ui.h"
#include "ui/guid_view.h"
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
    // Everything that opens by itself, in its order, with a pack's number; each is closed at once.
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
            BaseUI& top = *UIManager::instance->top();
            const int pack = top.m_paramSession.getValue("shopIdx", -1);
            all += top.node().name() + (pack < 0 ? " " : fmt::format(" {} ", pack));
            top.close();
            driver.wait(1);
        }
        return all;
    }
};
}

TEST_F(PopUps, APackGreetsEachNewDay)
{
    for (const int pack : {shopItem_62, shopItem_57}) {
        for (int day = 0; day < 2; ++day) {
            P::isFirstTimeLogin = true;
            EXPECT_EQ(comes(), fmt::format("ui_giftDialog(Clone) {} ", int(pack)));
            EXPECT_TRUE(isKept());
            EXPECT_EQ(comes(), "") << "that day";
        }
        Products::markBought(product(pack));
    }
    P::isFirstTimeLogin = true;
    EXPECT_EQ(comes(), "") << "he has both";
}

TEST_F(PopUps, APackIsDrawnAtTheStartAndAfterEachBattle)
{
    Global::m_canShowGift = true;
    for (int shown = 1; shown < 4; ++shown) {
        Global::hasPopGiftItem.clear();
        EXPECT_NE(comes(), "") << "some have a page of their own";
        EXPECT_GT(P::m_popGiftVal, 0);
        EXPECT_EQ(P::m_popGiftNum, shown);
        EXPECT_TRUE(isKept());
        EXPECT_EQ(comes(), "");
        enter("GameScene");
    }
    P::m_isGetDailySignRew = false;
    EXPECT_EQ(comes(), "ui_dailyReward(Clone) ") << "none follows the roll call";
    P::m_isGetDailySignRew = true;
    EXPECT_EQ(comes(), "");
}

TEST_F(PopUps, BeginAShortOfferOnTheThirdDay)
{
    P::m_loginDays = 1;
    P::lastLoginTime = P::m_lastGetDailySignTime = today;
    Global::timeCallBack(1, "2026,4,21"); // January is 0
    P::isFirstTimeLogin = false;          // he has seen what comes before it
    P::m_isGetDailySignRew = true;
    P::mChristmasPopupCount = 1;
    EXPECT_NE(comes(), "");
    const int offer = P::getCurSpecilOfferGift();
    EXPECT_GE(offer, 100);
    EXPECT_EQ(comes(), "");
    driver.tap("btn_ArrowBar");
    driver.wait(1);
    EXPECT_TRUE(driver.find("bar/img_spgift")) << "it can be looked at again until its time is over";
    P::setCurSpecilOfferGift(-1);
    EXPECT_EQ(comes(), "") << "one is enough for a day";
}

TEST_F(PopUps, WaitForTheGuide)
{
    P::isFirstTimeLogin = Global::m_canShowGift = true;
    P::m_curOpenedCountry[1] = true;
    EXPECT_EQ(comes(Homecoming::aMission), "") << "it points at the new campaign";
    EXPECT_EQ(comesToTheLobby(), "") << "also when he was elsewhere first";
    P::mIsTeachCampSelect = true;
    EXPECT_EQ(comesToTheLobby(), "ui_giftDialog(Clone) 62 ");
    EXPECT_EQ(comesToTheLobby(), "") << "none is drawn until he has fought again";
}

TEST_F(PopUps, TellOfTheFairOnceADayWhileItIsOpen)
{
    P::m_GainGingerbreadManDailyTaskCount = P::m_GainGingerbreadManByWinCountTotalCount = P::m_GainGingerBreadManByAdsTotalCount = 140;
    P::mChristmasPopupCount = 0;
    EXPECT_EQ(comes(), "UI_posterPopup(Clone) ") << "its wares are there, whatever can still be earned";
    EXPECT_EQ(comes(), "");
}

TEST_F(PopUps, OtherGamesAreToldOfFirstAndOnceAsSoonAsThereAreAny)
{
    P::setOpenLevel(CampType::type_France, 0); // he will be led, but behind it
    EXPECT_EQ(comes(), "");
    Settings::setText("storePage", "https://example.org/");
    Global::m_canShowGift = true;
    EXPECT_EQ(comes(), "ui_recommend(Clone) ");
    EXPECT_FALSE(Global::m_canShowGift);
    EXPECT_FALSE(allInScene<GuidView>().empty());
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
    ServerDate::ask();
    framesUntil([&] { return server.asked == 1; }, [this] { driver.wait(.02); });
    driver.wait(.5);
    server.answers[""] = "2026,4,21";
    DateTime::setNow(today.plusDays(1));
    framesUntil([] { return UIManager::instance->top()->node().name() == "ui_dailyReward(Clone)"; }, [this] { driver.wait(.02); });
    EXPECT_EQ(P::m_curDailySignDay, 1);
    EXPECT_TRUE(driver.find("img_gift1"));
}

TEST_F(PopUps, ANewDayBeginsAlsoForWhoHasGoneOnBeforeTheServerAnswers)
{
    P::lastLoginTime = P::m_lastGetDailySignTime = today.plusDays(-1);
    Oracle server;
    server.answers[""] = "2026,4,20";
    server.silent = true;
    enter("UIScene");
    ServerDate::ask();
    enter("BattleMode");
    server.silent = false;
    framesUntil([] { return P::lastLoginTime.sameDay(DateTime::now()); }, [this] { driver.wait(.02); });
}
