#pragma once
// The server's date, and what begins anew with it.
#include "engine/scene/callback.h"

#include <string>

namespace zem {

// It is asked for at the start, and again as long as nobody answers; who stays for the next day asks, too.
struct ServerDate {
    static void
    ask(engine::Callback<> dawned = {}); // told when a new day has begun; the answer counts in whatever scene it finds the player
    [[nodiscard]] static bool isDue();   // it is another day on this machine, or nobody has answered for a while
};

namespace Global {
void timeCallBack(int state, const std::string& data); // the time service's answer; state 1 when there is one
void DailyRewardInit();                                // renews what counts by the day, once for each date of the server
void ResetCelebrationCount();                          // what a festival counts anew each day
}

}
