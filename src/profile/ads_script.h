#pragma once
// Videos that pay, and adverts between screens. A screen that wants to grant something asks and hears how it went:
//
//     if (!AdsScript::canplayVideo()) return;
//     AdsScript::mVideoCallback.add(*this, [this](bool earned, const std::string&) { if (earned) grant(); });
//     AdsScript::RequestVideo("");
#include "engine/scene/callback.h"

#include <string>

namespace zem {

struct AdsScript {
    using VideoComplete = engine::Event<bool, const std::string&>; // whether the reward was earned, and who showed the video

    static void initAds();                    // once
    [[nodiscard]] static bool canplayVideo(); // false while another one is shown; else earlier callbacks are dropped
    static void RequestVideo(const std::string& network);
    static void RequestInterstitial();

    // They hear of one video and are gone afterwards, and with their owners.
    static inline VideoComplete mVideoCallback;
};

namespace Global {
void keyRecuitTroopAds(engine::Callback<bool, const std::string&> callback); // a video that speeds up recruiting
}

}
