#pragma once
// Gifts for single things that the player did. What each brings, and when, stands in gifts.cpp; screens only show it.
#include "data/rewards.h"

#include <functional>

namespace zem {

struct Gift {
    std::vector<Reward> brings;
    std::function<bool()> taken;
    std::function<void()> mark;
    int people = 0;                                   // who must have come before, as the server counts them
    std::function<bool()> open = [] { return true; }; // for the player himself

    [[nodiscard]] bool ready(int arrived = 0) const { return arrived >= people && open() && !taken(); }
    // Marks it, grants it, and saves both at once. What the player got by it; nothing for one that was taken or isn't open.
    std::vector<Reward> collect() const;
};

struct Gifts {
    static constexpr int marshalId = 57;
    static const Gift firstBill, examination, easterEgg, friendsCode;
    static const Gift chatGroup, videoPage, chatPage;                                     // once, for looking there
    static const Gift dailyVisit, dailyCoins, nextGame;                                   // once a day
    static const std::vector<Gift> friends;                                               // for those who entered the player's code
    static const std::vector<Gift> volunteers;                                            // one after the other
    static const Gift marshal;                                                            // who leads them: marshalId
    static std::vector<Reward> redeem(const std::string& code, const std::string& reply); // the server's; once for each question
};

// Medals for a gift code by the server's reply; 0 for a wrong one.
[[nodiscard]] int medalsFor(const std::string& reply);

}
