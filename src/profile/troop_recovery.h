#pragma once
// How a troop gets its strength back: by itself within two hours, sooner with a video, or at once for money. The caller saves the profile.
#include "profile/troop.h"

namespace zem {

class TroopRecovery {
public:
    explicit TroopRecovery(SpecialTroop& troop) : troop_(troop) {}
    [[nodiscard]] bool running() const { return troop_.getIsNeedRecuit(); }
    [[nodiscard]] bool needed() const { return troop_.getHpPercent() < 1; }
    [[nodiscard]] int secondsLeft() const; // 0 when its time is over
    [[nodiscard]] int price() const;       // of the rest, in money
    void begin();
    void complete();
    bool shorten(); // by one video; true when that was enough

private:
    SpecialTroop& troop_;
};

}
