#pragma once
// The server program on this machine, and the game's side of it.
#include "foundation/broadcast.h"
#include "player.h"
#include "profile/back_up_utils.h"

#include <fstream>
#include <thread>

inline pid_t serverProcess() // this test's only child
{
    pid_t process = 0;
    std::ifstream(fmt::format("/proc/self/task/{}/children", ::getpid())) >> process;
    EXPECT_GT(process, 0);
    return process;
}

inline void framesUntil(
    const std::function<bool()>& done, const std::function<void()>& frame = [] { World::frame(.001); })
{
    for (int i = 0; i < 60'000 && !done(); ++i) { // a busy machine may need long
        frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(done()) << "nobody answered";
}

class Online : public Player {
protected:
    Online()
    {
        World::clear();
        BroadcastCenter::clearAllBroadCasts();
        for (const char* name : {ConstantData::SHOW_TOAST, ConstantData::LOGIN_SUCCESS}) BroadcastCenter::registerBroadcast(name);
        BroadcastCenter::addListener(ConstantData::SHOW_TOAST, BroadcastListener([this](const std::string&, DataBundle* bundle) {
                                         toasts.push_back(bundle->getValue("key", std::string()));
                                     }));
    }
    ~Online() override
    {
        World::clear();
        BroadcastCenter::clearAllBroadCasts();
    }
    // Runs frames until the next toast, and gives it.
    std::string nextToast()
    {
        toasts.clear();
        framesUntil([&] { return !toasts.empty(); });
        return toasts.empty() ? "" : toasts[0];
    }
    std::vector<std::string> toasts;
};
