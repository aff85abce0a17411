#include "profile/video_pay.h"

#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "profile/player_data.h"
#include "profile/rewards.h"

namespace zem {

namespace {
using P = PlayerData;
constexpr int withMedals = 10, medals = 5, money = 500, eggs = 10;

std::vector<Reward> videoGains()
{
    if (P::mAdsCount >= withMedals) return Global::addItems({{TYPE_MONEY, "", money}});
    auto gains = Global::addItems({{TYPE_MEDAL, "", medals}});
    if (VideoPay::bringsSweets()) {
        ++P::m_GainGingerbreadManByAdsCount;
        ++P::m_GainGingerBreadManByAdsTotalCount;
        P::ChristmasGingerbreadCount += Global::mChristmasByAdsOnTime;
        gains.push_back({TYPE_GINGER_BREAD, "", Global::mChristmasByAdsOnTime});
    } else if (Global::mIsOpenEaster && P::mGainEggByAdTimes < Global::mEggByAdLimitTime) {
        ++P::mGainEggByAdTimes;
        P::EggCount += eggs;
        gains.push_back({TYPE_EGG, "", eggs});
    }
    return gains;
}
}

bool VideoPay::hasMore() { return P::mAdsCount < mostADay; }

double VideoPay::wait()
{
    if (const auto now = DateTime::now(); now < P::m_preWatchAdTime) { // the clock was set back
        P::m_preWatchAdTime = now;
        P::storeSettings();
    }
    return ConstantData::Ads_Time - DateTime::now().since(P::m_preWatchAdTime);
}

bool VideoPay::sweetsLeft() { return P::isOpenChristmas && P::m_GainGingerBreadManByAdsTotalCount < Global::mChristmasByAdsTotalCount; }

bool VideoPay::bringsSweets()
{
    return sweetsLeft() && P::mAdsCount < withMedals && P::m_GainGingerbreadManByAdsCount < Global::mChristmasByAdsEverydayCount;
}

std::vector<Reward> VideoPay::collect()
{
    auto gains = videoGains();
    ++P::mAdsCount;
    P::updateDailyTask({condition_watchAd});
    P::m_preWatchAdTime = DateTime::now();
    P::saveToFile();
    return gains;
}

}
