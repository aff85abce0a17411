#pragma once
// Where the game is sold, as the player's language tells: its money, its pages, and what is allowed there.
#include "foundation/platform.h"

struct Market {
    [[nodiscard]] static const Market& here();

    const char* currency; // the sign of its money
    bool yuan;            // that is what tables call the other of two prices
    const char* account;  // who keeps the accounts of those who have not signed in
    bool chatAccounts;    // the phone signs one in by a chat app, not by a social network
    bool pagesOfItsOwn;   // a forum, a video page and a chat group instead of those that the world reads
    bool guardsPhones;    // iPhones: the player's age is asked; no adverts, and no saves in the cloud

    [[nodiscard]] bool asksForAge() const { return guardsPhones && Platform::kind == Platform::Kind::iphone; }
    [[nodiscard]] bool adverts() const { return !asksForAge(); }
    [[nodiscard]] bool cloudSaves() const { return !asksForAge(); }
};

inline constexpr Market worldMarket{"$", false, "GoogleGames", false, false, false},
    chineseMarket{"¥", true, "GameCenter", true, true, true};
