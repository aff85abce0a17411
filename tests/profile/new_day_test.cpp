#include "engine/services/settings.h"
#include "profile/new_day.h"
#include "profile/player.h"

using P = PlayerData;

namespace {
class NewDay : public Player {
protected:
    NewDay()
    {
        P::loadFromFile();
        P::m_getDailyTask = true;
    }
    ~NewDay() override { Global::m_serverTime = P::never; }
    // The server tells its date; true when a new day began.
    static bool dawns(const std::string& reply, int state = 1)
    {
        const int before = P::m_loginDays;
        Global::timeCallBack(state, reply);
        return P::m_loginDays != before;
    }
};
}

TEST_F(NewDay, BeginsOnceForEachDateOfTheServer)
{
    struct Case {
        const char* what;
        DateTime last;     // when a day began before
        std::string reply; // January is 0
        int state;
        bool begins;
    };
    const Case cases[] = {
        {"the next day", {2024, 3, 5, 23, 10}, "2024,2,6", 1, true},  {"the same day", {2024, 3, 5, 8}, "2024,2,5", 1, false},
        {"a year later", {2024, 3, 5}, "2025,2,5", 1, true},          {"a clock that went back", {2024, 3, 5}, "2024,2,4", 1, false},
        {"the last of January", {2024, 1, 30}, "2024,0,31", 1, true}, {"December", {2024, 11, 30}, "2024,11,1", 1, true},
        {"no such day", {2024, 1, 1}, "2024,1,30", 1, false},         {"words", {2024, 1, 1}, "<html>", 1, false},
        {"nobody answers", {2024, 1, 1}, "2024,2,6", 0, false},       {"no such month", {2024, 1, 1}, "2024,2147483647,6", 1, false},
        {"nor such a day", {2024, 1, 1}, "2024,2,262", 1, false},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        P::m_lastGetDailySignTime = P::lastLoginTime = c.last;
        EXPECT_EQ(dawns(c.reply, c.state), c.begins);
        EXPECT_FALSE(dawns(c.reply, c.state)) << "a second time";
    }
}

TEST_F(NewDay, ComesAgainAfterAStartWithTheClockFarAhead)
{
    P::lastLoginTime = P::m_lastGetDailySignTime = {2026, 5, 19};
    P::m_isGetDailySignRew = true;
    P::m_firstLoginTime = {2031, 1, 1};
    ASSERT_TRUE(dawns("2031,0,1"));
    for (const auto& [date, begins] : {std::pair("2026,4,20", false), {"2026,4,20", false}, {"2026,4,21", true}, {"2026,4,21", false}}) {
        EXPECT_EQ(dawns(date), begins) << date;
        startAgain();
    }
    EXPECT_EQ(P::m_firstLoginTime, DateTime(2026, 5, 20)) << "gifts count from it";
}

TEST_F(NewDay, GiftsForNewPlayersOutlastAStartWithTheClockBehind)
{
    const DateTime first{2026, 5, 20, 18, 30};
    P::m_firstLoginTime = P::lastLoginTime = P::m_lastGetDailySignTime = first;
    for (const char* date : {"2025,4,1", "2026,4,20"}) {
        dawns(date);
        EXPECT_EQ(P::m_firstLoginTime == first, Global::m_serverTime.sameDay(first)) << date;
        startAgain();
    }
    EXPECT_EQ(P::m_firstLoginTime, first);
}

TEST_F(NewDay, IsAskedForUntilSomebodyAnswers)
{
    DateTime::setNow(DateTime{2026, 5, 20, 12});
    engine::Settings::setText("server", "http://127.0.0.1:1");
    ServerDate::ask();
    Global::timeCallBack(0, "nobody is there");
    EXPECT_FALSE(ServerDate::isDue()) << "at once";
    DateTime::setNow(DateTime{2026, 5, 20, 12, 1});
    EXPECT_TRUE(ServerDate::isDue());
    Global::timeCallBack(1, "2026,4,20");
    EXPECT_FALSE(ServerDate::isDue());
    DateTime::setNow(DateTime{2026, 5, 21});
    EXPECT_TRUE(ServerDate::isDue());
}

TEST_F(NewDay, RenewsWhatCountsByTheDayAndKeepsIt)
{
    P::lastLoginTime = P::m_lastGetDailySignTime = {2026, 5, 19};
    P::m_recriutNum = P::mRecuitTroopByAdsCount = P::mGainEggByAdTimes = P::mAdsCount = 3;
    P::m_GainGingerbreadManByAdsCount = P::m_GainGingerbreadManByWinCount = 3;
    P::m_winNum = 4;
    P::m_loginDays = 2'147'483'646;
    P::m_dailyTaskData.clear();
    P::m_isCanGetDailyCoin = false;
    ASSERT_TRUE(dawns("2026,4,20"));
    EXPECT_TRUE(P::m_isCanGetDailyCoin);
    EXPECT_EQ(P::m_loginDays, 0);
    EXPECT_EQ(P::m_recriutNum + P::mRecuitTroopByAdsCount + P::mGainEggByAdTimes + P::mAdsCount, 0);
    EXPECT_FALSE(P::m_getDailyTask);
    EXPECT_GT(P::m_dailyTaskData.size(), 3u);
    EXPECT_EQ(P::m_winNum, 4) << "yesterday's reward was not collected";
    EXPECT_EQ(P::m_curDailySignDay, 0);
    EXPECT_EQ(std::pair(P::m_GainGingerbreadManByAdsCount, P::m_GainGingerbreadManByWinCount), std::pair(0, 0));

    startAgain(); // on the same day
    EXPECT_FALSE(dawns("2026,4,20"));
}

TEST_F(NewDay, GoesOnInTheRoundOfRewardsAfterOneWasCollected)
{
    struct Case {
        int day, nextDay, round;
    };
    for (const Case& c : {Case{0, 1, 0}, {13, 14, 0}, {14, 0, 1}}) {
        SCOPED_TRACE(c.day);
        P::lastLoginTime = P::m_lastGetDailySignTime = {2026, 5, 19};
        P::m_dailySignNum = 0;
        P::m_curDailySignDay = c.day;
        P::m_isGetDailySignRew = true;
        P::m_winNum = 4;
        ASSERT_TRUE(dawns("2026,4,20"));
        EXPECT_EQ(P::m_curDailySignDay, c.nextDay);
        EXPECT_EQ(P::m_dailySignNum, c.round);
        EXPECT_FALSE(P::m_isGetDailySignRew);
        EXPECT_EQ(P::m_winNum, 0);
    }
}
