#include "screens/lobby/video_button.h"

#include "engine/services/reports.h"
#include "engine/services/settings.h"
#include "foundation/audio_manager.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/ads_script.h"
#include "profile/player_data.h"
#include "ui/msg_dialog.h"
#include "ui/ui_item_get.h"

REGISTER_COMPONENT(VideoButton)

namespace {
constexpr int mostADay = 15, withMedals = 10, medals = 5, money = 500, festivalItems = 10;
using P = PlayerData;

bool bringsGingerbread()
{
    return P::isOpenChristmas && P::mAdsCount < withMedals && P::m_GainGingerbreadManByAdsCount < Global::mChristmasByAdsEverydayCount &&
           P::m_GainGingerBreadManByAdsTotalCount < Global::mChristmasByAdsTotalCount;
}
}

bool VideoButton::offered() { return Global::m_currentChannel != channel_amazon && P::mAdsCount < mostADay; }

void VideoButton::onCreate()
{
    button_->clicked.add(*this, [] { keyAds(); });
}

void VideoButton::onFrame()
{
    if (const auto now = DateTime::now(); now < P::m_preWatchAdTime) { // the clock was set back
        P::m_preWatchAdTime = now;
        P::storeSettings();
    }
    const double left = ConstantData::Ads_Time - DateTime::now().since(P::m_preWatchAdTime);
    button_->setInteractable(left < 0);
    time_->setText(left < 0 ? Msg::getMsgByKey("key_freeAds") : Global::GetTime(float(left)));
    christmas_->setShown(bringsGingerbread());
    if (!offered()) node().setShown(false);
}

void VideoButton::keyAds(Watched also)
{
    if (P::mAdsCount >= mostADay) return MsgDialog::tell(Msg::getMsgByKey("key_adsCount", mostADay));
    AudioManager::playAudio("Click_normal");
    if (!AdsScript::canplayVideo()) return;
    AdsScript::mVideoCallback.add([](bool earned, const std::string&) { adsCallBack(earned); });
    if (also) AdsScript::mVideoCallback.add(std::move(also));
    AdsScript::RequestVideo("");
}

// Medals, and later in the day coins; during a festival a few of its items as well.
void VideoButton::pay()
{
    if (P::mAdsCount >= withMedals) {
        P::Money += money;
        ui_itemGet::showRewards({{TYPE_MONEY, "", money}});
        return;
    }
    P::Medal += medals;
    std::vector<Reward> rewards{{TYPE_MEDAL, "", medals}};
    bool last = false; // gingerbread that videos bring
    if (bringsGingerbread()) {
        ++P::m_GainGingerbreadManByAdsCount;
        P::ChristmasGingerbreadCount += Global::mChristmasByAdsOnTime;
        last = ++P::m_GainGingerBreadManByAdsTotalCount == Global::mChristmasByAdsTotalCount;
        rewards.push_back({TYPE_GINGER_BREAD, "", Global::mChristmasByAdsOnTime});
    } else if (Global::mIsOpenEaster && P::mGainEggByAdTimes < Global::mEggByAdLimitTime) {
        ++P::mGainEggByAdTimes;
        P::EggCount += festivalItems;
        rewards.push_back({TYPE_EGG, "", festivalItems});
    }
    ui_itemGet::showRewards(rewards);
    if (last) BaseUI::toastKey("key_christmasDailytaslUseUp");
}

void VideoButton::adsCallBack(bool issuccess)
{
    if (!issuccess) return BaseUI::toastKey("key_adsFailed");
    pay();
    ++P::mAdsCount;
    P::updateDailyTask({condition_watchAd});
    P::m_preWatchAdTime = DateTime::now();
    P::saveToFile();
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REDDOT);
    constexpr int worthTelling = 5;
    if (P::mAdsCount == worthTelling) engine::Analytics::current().log("f_video_5");
}
