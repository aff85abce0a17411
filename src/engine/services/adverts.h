#pragma once
// Whoever shows adverts: videos that pay, and short ones between screens. Without such a service there are none.
#include "engine/scene/callback.h"

#include <memory>
#include <string>

namespace engine {

class Adverts {
public:
    virtual ~Adverts() = default;
    virtual void loadVideo() {}
    [[nodiscard]] virtual bool hasVideo() const { return false; }
    virtual void showVideo() {}
    virtual void showInterstitial() {}

    [[nodiscard]] static Adverts& service() { return *service_; }
    static void use(std::unique_ptr<Adverts> service) { service_ = std::move(service); }

    // What the service tells, inside a frame. Earning the reward and closing the video may come in either order.
    static inline Event<> videoRewarded, videoClosed, noVideo;
    static inline Event<const std::string&> videoFailed; // why

private:
    static inline std::unique_ptr<Adverts> service_ = std::make_unique<Adverts>();
};

}
