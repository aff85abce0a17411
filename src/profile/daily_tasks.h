#pragma once
// What the day's tasks pay. Each is granted once, marked and saved at once; what isn't complete pays nothing.
#include "data/rewards.h"

namespace zem {

struct DailyTasks {
    [[nodiscard]] static Reward rewardOf(const DailyTaskConfig& task);
    static std::vector<Reward> collect(int taskId);

    // What five of them bring on top, with a festival's sweets while it has some.
    [[nodiscard]] static bool isBonusReady();
    [[nodiscard]] static bool hasSweets();
    static std::vector<Reward> collectBonus(bool withFestival);
};

}
