#include "profile/ads_script.h"

#include "engine/scene/log.h"
#include "engine/services/adverts.h"
#include "foundation/audio_manager.h"
#include "foundation/market.h"

namespace zem {

namespace {
const std::string network = "house";
bool showing = false, earned = false, closed = false;

void finish(bool success)
{
    auto waiting = std::exchange(AdsScript::mVideoCallback, {}); // who is called may ask for the next video
    waiting(success, network);
}

void mute(bool silent)
{
    if (AudioManager::m_defaultPlayer) AudioManager::m_defaultPlayer->setMuted(silent);
}

void videoRewarded()
{
    showing = false;
    earned = true;
    if (closed) finish(true);
}

void videoClosed()
{
    showing = false;
    closed = true;
    mute(false);
    if (earned) finish(true);
}

void videoFailed(const std::string& why)
{
    showing = false;
    mute(false);
    engine::logWarning("no video was shown: {}", why);
    finish(false);
}
}

void AdsScript::initAds()
{
    using engine::Adverts;
    Adverts::videoRewarded.add(videoRewarded);
    Adverts::videoClosed.add(videoClosed);
    Adverts::videoFailed.add(videoFailed);
    Adverts::noVideo.add([] { Adverts::current().loadVideo(); });
    Adverts::current().loadVideo();
}

bool AdsScript::canplayVideo()
{
    if (showing && !mVideoCallback.empty()) return false;
    mVideoCallback.clear();
    return true;
}

void AdsScript::RequestVideo(const std::string&)
{
    earned = closed = false;
    if (!Market::here().adverts() || !engine::Adverts::current().hasVideo()) return finish(false);
    showing = true;
    mute(true);
    engine::Adverts::current().showVideo();
}

void AdsScript::RequestInterstitial()
{
    if (Market::here().adverts()) engine::Adverts::current().showInterstitial();
}

void Global::keyRecuitTroopAds(engine::Callback<bool, const std::string&> callback)
{
    if (!AdsScript::canplayVideo()) return;
    if (callback) AdsScript::mVideoCallback.add(std::move(callback));
    AdsScript::RequestVideo("");
}

}
