#include "engine/services/store.h"
#include "profile/ads_script.h"
#include "screens/adverts/house_adverts.h"
#include "screens/days/day_strip.h"
#include "screens/days/ui_daily_reward.h"
#include "screens/days/ui_dailytaskreward.h"
#include "screens/days/ui_gift_card.h"
#include "screens/shop/customer.h"

namespace {
class Days : public Customer {
protected:
    [[nodiscard]] static DayStrip& strip() { return *UIManager::instance->top()->node().getBelow<DayStrip>(); }
    void tapCard(int day)
    {
        const auto cards = strip().node().allBelow<DayCard>();
        driver.tap(cards[std::size_t(day)]->button.node().position().xy());
        driver.wait(1.2);
    }
    void thanks() { tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close"); }
};
}

TEST_F(Days, ACardIsBroughtToTheMiddleAndStampedThere)
{
    P::m_curDailySignDay = 3;
    P::m_isGetDailySignRew = false;
    ui_dailyReward::showDialog();
    driver.wait(1.5);
    EXPECT_EQ(strip().centred(), 3);
    tapCard(4);
    EXPECT_EQ(std::pair(strip().centred(), count("ui_itemGet")), std::pair(4, 0)) << "it is tomorrow's";
    tapCard(3);
    EXPECT_FALSE(P::m_isGetDailySignRew) << "it only came back";
    const int medals = P::Medal;
    tapCard(3);
    EXPECT_EQ(P::Medal, medals + GameConfigData::mDailyReward.at(0).m_itemList[3].m_rewardNum);
    thanks();
    tapCard(3);
    EXPECT_EQ(count("ui_itemGet"), 0) << "once a day";
    startAgain();
    EXPECT_TRUE(P::m_isGetDailySignRew && P::Medal > medals) << "both are saved";
}

TEST_F(Days, TheStripRestsOnAWholeCard)
{
    P::m_curDailySignDay = 5;
    ui_dailyReward::showDialog();
    driver.wait(1.5);
    for (const float pull : {-200.f, 75.f, -1000.f}) {
        driver.drag(Vec2{0, 20}, Vec2{pull, 0}, .3);
        driver.wait(3);
        const Node& card = strip().node().allBelow<DayCard>()[std::size_t(strip().centred())]->node();
        EXPECT_NEAR(card.position().x, strip().node().position().x, 1) << pull;
    }
    EXPECT_EQ(strip().centred(), 14);
}

TEST_F(Days, TheDiaryIsBoughtThenReadInAnyOrder)
{
    P::m_firstLoginTime = today.plusDays(-3).plusSeconds(-60);
    ui_giftCard::showDialog();
    driver.wait(1.5);
    EXPECT_EQ(strip().centred(), 3);
    tapCard(3);
    EXPECT_EQ(count("ui_gfftCardDialog"), 1);
    tap("ui_gfftCardDialog(Clone)/Canvas/Panel/bg/btn_buy");
    tap("btn_sign");
    thanks();
    tapCard(1);
    tapCard(1);
    thanks();
    EXPECT_EQ(P::m_giftCatdVal, 1 << 1);
    tapCard(4);
    tapCard(4);
    EXPECT_EQ(P::m_giftCatdVal, 1 << 1) << "its day hasn't come";
    for (int day = 0; day < int(GameConfigData::mGiftCardData.size()); ++day) {
        EXPECT_FALSE(Products::soldOut(product(34))) << "a gift is left on day " << day;
        fieldDiary.collect(day);
    }
    EXPECT_TRUE(Products::soldOut(product(34)));
}

TEST_F(Days, WhoLooksOnSeesTheNextDayBegin)
{
    Products::markBought(product(34));
    P::m_giftCatdVal = 1;
    P::m_firstLoginTime = today.plusDays(-1).plusSeconds(5);
    ui_dailytaskreward::showDialog();
    tap("LeftPanel/toggle3");
    const auto& diary = driver.get("GiftCard/days/scroll").the<DayStrip>();
    EXPECT_EQ(std::pair(diary.centred(), diary.ready()), std::pair(0, false));
    driver.wait(6);
    EXPECT_EQ(std::pair(diary.centred(), diary.ready()), std::pair(1, true));
}

TEST_F(Days, NobodyHasToWaitUntilTodaysCardLiesInTheMiddle)
{
    const char* button = "ui_dailyReward(Clone)/Canvas/Panel/bg/btn_close";
    const Vec2 middle{0, 20};
    const auto comes = [&] {
        P::m_curDailySignDay = 13;
        P::m_isGetDailySignRew = false;
        ui_dailyReward::showDialog();
        driver.wait(.4);
    };
    for (const double onCard : {-1., 0., .2}) { // seconds; or on the button
        comes();
        EXPECT_EQ(driver.text(button), Msg::getMsgByKey("key_tapget"));
        onCard >= 0 ? driver.tap(middle, onCard) : driver.tap(button);
        driver.wait(1.2);
        thanks();
        tap(button);
        EXPECT_EQ(count("ui_dailyReward"), 0);
    }
    comes();
    driver.drag(middle, middle + Vec2{200, 0}, .1);
    EXPECT_EQ(driver.text(button), Msg::getMsgByKey("key_tapclose")) << "he looks at an earlier one";
}

TEST_F(Days, ATabOpensAtTodaysCardAlsoWhileItsCardsStillMove)
{
    P::m_curDailySignDay = 6;
    P::m_isGetDailySignRew = false;
    ui_dailytaskreward::showDialog();
    driver.wait(.6);
    for (const char* tab : {"LeftPanel/toggle2", "LeftPanel/toggle1", "LeftPanel/toggle2"}) driver.tap(tab);
    driver.wait(2);
    EXPECT_EQ(driver.get("DailyReward/days/scroll").the<DayStrip>().centred(), 6);
}

TEST_F(Days, ACardIsStampedToItsEndWhateverTabIsOpened)
{
    Products::markBought(product(34));
    P::m_firstLoginTime = today.plusSeconds(-60);
    ui_dailytaskreward::showDialog();
    tap("LeftPanel/toggle3");
    const Handle<DayCard> card = *driver.get("GiftCard/days/scroll").allBelow<DayCard>().front();
    driver.tap(card->button.node().position().xy());
    for (const char* tab : {"LeftPanel/toggle1", "LeftPanel/toggle3"}) driver.tap(tab);
    EXPECT_EQ(count("ui_itemGet"), 0) << "it is stamped";
    driver.wait(1.2);
    EXPECT_TRUE(card.alive());
    EXPECT_EQ(count("ui_itemGet"), 1);
}

TEST_F(Days, TasksStandInTheirOrder)
{
    struct Case {
        const char* what;
        DailyTaskData first, second;
        int order;
    };
    const auto task = [](int id, int done, bool collected) {
        DailyTaskData t(id);
        t.m_curVal = done;
        t.m_hasGet = collected;
        return t;
    };
    for (const Case& c : {Case{"ready before under way", task(2, 1, false), task(0, 0, false), -1},
                          {"collected last", task(0, 1, true), task(2, 0, false), 1},
                          {"then by their number", task(2, 0, false), task(0, 0, false), 1},
                          {"equal", task(2, 0, false), task(2, 0, false), 0}})
        EXPECT_EQ(TaskCompare::Compare(c.first, c.second), c.order) << c.what;
}

TEST_F(Days, FiveTasksBringABonus)
{
    P::isOpenChristmas = true;
    P::m_GainGingerbreadManDailyTaskCount = 13;
    P::m_dailyTaskData.clear();
    for (const int id : {2, 3, 4, 5, 6}) P::m_dailyTaskData.push_back(std::make_shared<DailyTaskData>(id));
    ui_dailytaskreward::showDialog();
    driver.wait(.6);
    const int coins = P::Money, medals = P::Medal, sweets = P::ChristmasGingerbreadCount;
    EXPECT_FALSE(driver.get("DailyTask/btn_get").the<Button>().interactable());
    for (const auto& task : P::m_dailyTaskData) task->m_curVal = 40;
    UIManager::instance->top()->close();
    driver.wait(.6);
    ui_dailytaskreward::showDialog();
    tap("rightPanel/Viewport/Content/dailyTaskItem(Clone)/btn_get");
    EXPECT_GT(P::Money, coins);
    EXPECT_EQ(P::getCompleteDailyTaskNumRedDot(), 4) << "each is paid once";
    EXPECT_TRUE(isKept());
    thanks();
    tap("DailyTask/btn_get");
    thanks();
    EXPECT_EQ(std::pair(P::Medal - medals, P::ChristmasGingerbreadCount - sweets), std::pair(30, 100));
    EXPECT_TRUE(isKept());
    EXPECT_FALSE(driver.get("DailyTask/btn_get").the<Button>().interactable());
    EXPECT_FALSE(driver.find("DailyTask/Image2")) << "that was the last gingerbread";
}

TEST_F(Days, AVideoIsWatchedFromTheTasksWhereverTheyOpen)
{
    AdsScript::initAds();
    P::m_dailyTaskData = {std::make_shared<DailyTaskData>(0)};
    UIManager::loadView(int(View_Id::ui_shop)); // in place of the lobby
    driver.wait(1);
    ui_dailytaskreward::showDialog();
    tap("btn_goto");
    const int medals = P::Medal;
    driver.wait(AdvertCard::seconds);
    tap("btn_done");
    EXPECT_EQ(P::Medal, medals + 5);
    thanks();
    EXPECT_TRUE(driver.find("rightPanel/Viewport/Content/dailyTaskItem(Clone)/btn_get"));
}
