#pragma once
// Videos that pay, one a minute and so many a day: medals, and later in the day coins; during a festival a few of its items as well.
#include "data/rewards.h"

namespace zem {

struct VideoPay {
    static constexpr int mostADay = 15;
    [[nodiscard]] static bool hasMore();      // today
    [[nodiscard]] static double wait();       // seconds until the next one; below 0 it may come
    [[nodiscard]] static bool bringsSweets(); // the next one
    [[nodiscard]] static bool sweetsLeft();   // for this fair
    static std::vector<Reward> collect();     // counts the video, grants what it brings, and saves both at once
};

}
