#pragma once
// The countries that the computer leads, as the turn loop sees them. This base ends each one's turn at once.
#include "engine/scene/steps.h"

class WarOpponents {
public:
    virtual ~WarOpponents() = default;

    // Their whole turn: risings in their cities, one after another, then country by country. It gives its orders through
    // GameController::handleAiLegion() and awaits them. After each wait it asks IsInAiControl: once that is false the war is over, or left,
    // and it returns without doing anything else.
    virtual engine::Steps aiStart() { co_return; }

    [[nodiscard]] bool IsInAiControl() const { return mIsInAiControl; }
    [[nodiscard]] bool IsSkipAnim() const { return mIsSkipAnim; }
    void setSkipAnim(bool skip) { mIsSkipAnim = skip && mIsInAiControl; } // the player doesn't want to watch the rest of this turn

    // ---- for the turn loop
    void takeControl() { mIsInAiControl = true, mIsSkipAnim = false; }
    void aiForceEnd() { mIsInAiControl = mIsSkipAnim = false; } // also when the turn has come to its end by itself

private:
    bool mIsInAiControl = false, mIsSkipAnim = false;
};
