#pragma once
// The week's pay, once it was bought: medals and coins for each of seven days. The pack itself is that of the first.
#include "data/rewards.h"

namespace zem {

struct WeeksPay {
    [[nodiscard]] static bool waits();    // today's wasn't collected yet
    [[nodiscard]] static int daysLeft();  // behind today's
    static std::vector<Reward> collect(); // marks it, grants it, and saves both at once
};

}
