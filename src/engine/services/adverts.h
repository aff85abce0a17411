#pragma once
#include "engine/scene/callback.h"
#include "engine/services/service.h"

#include <string>

namespace engine {

// Whoever shows adverts: videos that pay, and short ones between screens.
class Adverts : public Service<Adverts> {
public:
    virtual void loadVideo() {}
    [[nodiscard]] virtual bool hasVideo() const { return false; }
    virtual void showVideo() {}
    virtual void showInterstitial() {}

    // What the service tells, inside a frame. Earning the reward and closing the video may come in either order.
    static inline Event<> videoRewarded, videoClosed, noVideo;
    static inline Event<const std::string&> videoFailed; // why
};

}
