#pragma once
// How a troop gets its strength back: by itself within two hours, sooner with a video, or at once for money. The caller saves the profile.
#include "profile/troop.h"

namespace zem {

class TroopRecovery {
public:
    explicit TroopRecovery(SpecialTroop& troop) : troop_(troop) {}
    [[nodiscard]] bool running() const { return troop_.getIsNeedRecuit(); }
    [[nodiscard]] bool needed() const { return troop_.getHpPercent() < 1; }
    [[nodiscard]] int secondsNeeded() const; // from its beginning
    [[nodiscard]] int secondsLeft() const;   // 0 when its time is over
    [[nodiscard]] int price() const;         // of the rest, in money
    void begin();
    void complete();
    bool shorten(); // by one video; true when that was enough
    // Ends the recovery of all troops whose time is over, and returns them. One that would begin later than now, because the clock was
    // set back, begins now. Saves the profile when anything has changed.
    static std::vector<int> completeDue();

private:
    SpecialTroop& troop_;
};

}
