#pragma once
// What the player orders at home and abroad: buildings, reforms, and how his country deals with others. What is done is paid, saved and
// told to whatever shows it; otherwise nothing changes, and the answer says why.
#include "battlemode/purse.h"

struct Cabinet {
    enum class Answer { done, tooDear, noSite, atTop, earlierFirst, tooCold, likedMost, notNow };

    // ---- cities
    [[nodiscard]] static Answer mayBuild(int cityId, BuildType type); // its next level
    static Answer build(int cityId, BuildType type);
    static void pullDown(int cityId, BuildType type); // the place stays this building's

    // ---- reforms
    [[nodiscard]] static Answer mayReform(int techId);
    static Answer reform(int techId);

    // ---- envoys
    enum class Deal { gift, trade, ally, war, peace };
    [[nodiscard]] static std::vector<int> partners();         // whom he can deal with: who holds a city, but no rebels
    [[nodiscard]] static bool isOpen(Deal deal, int country); // as the two stand to each other
    [[nodiscard]] static int price(Deal deal, int country);
    [[nodiscard]] static Answer mayDeal(Deal deal, int country);
    static Answer deal(Deal deal, int country);
};
