#include "screens/lobby/video_button.h"

#include "engine/services/reports.h"
#include "foundation/audio_manager.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/ads_script.h"
#include "profile/player_data.h"
#include "profile/video_pay.h"
#include "ui/msg_dialog.h"
#include "ui/ui_item_get.h"

REGISTER_COMPONENT(VideoButton)

bool VideoButton::offered() { return Global::m_currentChannel != channel_amazon && VideoPay::hasMore(); }

void VideoButton::onCreate()
{
    button_->clicked.add(*this, [] { keyAds(); });
}

void VideoButton::onFrame()
{
    const double left = VideoPay::wait();
    button_->setInteractable(left < 0);
    time_->setText(left < 0 ? Msg::getMsgByKey("key_freeAds") : Global::GetTime(float(left)));
    christmas_->setShown(VideoPay::bringsSweets());
    if (!offered()) node().setShown(false);
}

void VideoButton::keyAds(Watched also)
{
    if (!VideoPay::hasMore()) return MsgDialog::tell(Msg::getMsgByKey("key_adsCount", VideoPay::mostADay));
    AudioManager::playAudio("Click_normal");
    if (!AdsScript::canplayVideo()) return;
    AdsScript::mVideoCallback.add([](bool earned, const std::string&) { adsCallBack(earned); });
    if (also) AdsScript::mVideoCallback.add(std::move(also));
    AdsScript::RequestVideo("");
}

void VideoButton::adsCallBack(bool issuccess)
{
    if (!issuccess) return BaseUI::toastKey("key_adsFailed");
    const bool sweets = VideoPay::sweetsLeft();
    ui_itemGet::showRewards(VideoPay::collect());
    if (sweets && !VideoPay::sweetsLeft()) BaseUI::toastKey("key_christmasDailytaslUseUp");
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REDDOT);
    constexpr int worthTelling = 5;
    if (PlayerData::mAdsCount == worthTelling) engine::Analytics::current().log("f_video_5");
}
