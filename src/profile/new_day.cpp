#include "profile/new_day.h"

#include "data/rewards.h"
#include "engine/scene/parse.h"
#include "engine/scene/world.h"
#include "engine/services/settings.h"
#include "foundation/global.h"
#include "profile/http_utils.h"
#include "profile/player_data.h"
#include "profile/products.h"

#include <climits>
#include <optional>

namespace zem {

using P = PlayerData;

namespace {
std::optional<engine::DateTime> asked;
class Messenger : public engine::Component {};
}

void ServerDate::ask(engine::Callback<> dawned)
{
    asked = engine::DateTime::now();
    const auto offset = std::int64_t(engine::DateTime::utcOffset() * 1000);
    engine::Node& messenger = engine::Node::make("Messenger");
    engine::surviveScenes(messenger);
    HttpUtils::GET(messenger.add<Messenger>(), HttpUtils::serverAddress() + "/FileServerTest/servlet/getServerTime",
                   {{"offsetMill", engine::toText(offset)}, {"retFormet", "YMD"}},
                   [dawned, messenger = engine::Handle<engine::Node>(messenger)](int state, const std::string& date) {
                       destroy(*messenger);
                       const engine::DateTime before = P::lastLoginTime;
                       Global::timeCallBack(state, date);
                       if (P::lastLoginTime != before) dawned();
                   });
}

bool ServerDate::isDue()
{
    constexpr double pause = 10; // seconds
    const auto now = engine::DateTime::now();
    const bool known = Global::m_serverTime.year() != P::never.year();
    return asked && (!asked->sameDay(now) || (!known && now.since(*asked) >= pause));
}

void Global::timeCallBack(int state, const std::string& data)
{
    const auto parts = engine::split(data, ',');
    int year = 0, month = 0, day = 0; // January is 0
    const bool date = state == 1 && parts.size() == 3 && engine::parse(parts[0], year) && engine::parse(parts[1], month) && month < 12 &&
                      engine::parse(parts[2], day);
    m_serverTime = (date ? engine::DateTime::of(year, month + 1, day) : std::nullopt).value_or(P::never);
    DailyRewardInit();
}

namespace {
void nextSignInDay()
{
    P::m_hasRateToday = P::m_rateLater = P::m_showSpecialGift = false;
    P::m_winNum = P::m_popGiftNum = 0;
    if (++P::m_curDailySignDay >= DailyRewardGroupData::days) return P::initDailySign(false);
    P::m_isGetDailySignRew = false;
    P::m_lastGetDailySignTime = Global::m_serverTime;
}

// On every third day, unless one still runs.
void bringShortOffer()
{
    constexpr int every = 3;
    if (P::m_loginDays % every == every - 1 && P::getCurSpecilOfferGift() < 0) P::mPretreatmentSpecilOfferGift = Products::shortOffer();
}

bool isToCome(engine::DateTime day) { return day.date() > Global::m_serverTime.plusDays(1); } // a day's difference is a journey's

// Gifts for new players count from the first day. Where that is still to come, the clock stood ahead then or stands behind now: today counts
// until the clock has come there, but not for who has played for so long that he is new no more.
bool correctFirstDay()
{
    constexpr const char* kept = "firstDay";
    engine::DateTime& first = P::m_firstLoginTime;
    const auto before = engine::DateTime::parse(engine::Settings::getText(kept));
    if (isToCome(first)) {
        if (!before) engine::Settings::setText(kept, first.text());
        first = Global::m_serverTime;
    } else if (before && (P::m_loginDays > Global::m_TotalDailyCardDay || !isToCome(*before))) {
        if (P::m_loginDays <= Global::m_TotalDailyCardDay) first = *before;
        engine::Settings::remove(kept);
    } else {
        return false;
    }
    engine::Settings::flush();
    return true;
}

// Days that began while the clock stood far ahead would keep away all others until then.
void returnToThePresent()
{
    bool changed = correctFirstDay();
    for (engine::DateTime* day : {&P::m_lastGetDailySignTime, &P::lastLoginTime})
        if (isToCome(*day)) *day = Global::m_serverTime, changed = true;
    if (P::mCurSpecilOfferGift >= 0 && isToCome(P::mSpecilOfferStartTime))
        P::setCurSpecilOfferGift(-1), changed = true; // it would run until then
    if (changed) P::saveToFile();
}
}

void Global::DailyRewardInit()
{
    if (m_serverTime.year() == P::never.year()) return;
    returnToThePresent();
    const auto passed = [](engine::DateTime day) { return m_serverTime.date() > day.date(); };
    if (!passed(P::m_lastGetDailySignTime) || !passed(P::lastLoginTime)) return;
    P::lastLoginTime = m_serverTime; // a day begins once, whether or not its reward is collected

    P::mGainEggByTastTimes = P::mGainEggByAdTimes = P::mGainEggByWinTimes = P::mEasterPosterPopCount = 0;
    P::m_recriutNum = P::m_getMoneyFromFbNum = P::mRecuitTroopByAdsCount = P::mAdsCount = 0;
    P::m_popGiftVal = 0;
    P::m_getDailyTask = P::m_hasOpenFBToday = false;
    P::m_loginDays = P::m_loginDays >= INT_MAX - 1 ? 0 : P::m_loginDays + 1;
    constexpr int monday = 1;
    if (engine::DateTime::now().dayOfWeek() == monday) P::mSpecilOfferCount = 0;
    bringShortOffer();
    if (P::m_isGetDailySignRew) nextSignInDay();
    P::m_isCanGetDailyCoin = true;
    P::resetDailyTask();
    ResetCelebrationCount();
    P::isFirstTimeLogin = true;
    P::mPopupFansPanel = P::mTodayIsGetSequelReward = false;
    P::saveToFile();
}

void Global::ResetCelebrationCount()
{
    PlayerData::m_GainGingerbreadManByAdsCount = 0;
    PlayerData::m_GainGingerbreadManByWinCount = 0;
    PlayerData::mChristmasPopupCount = 0;
    PlayerData::inChristmasIsFirstWinInThisDay = 0;
}

}
