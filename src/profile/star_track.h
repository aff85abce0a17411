#pragma once
// The star track of a campaign: every ten stars bring a gift for everybody, and a second one for whoever has its honours.
#include "data/rewards.h"

namespace zem {

struct StarTrack {
    enum Row { free, honours };
    static constexpr int starsATier = 10;

    [[nodiscard]] static StarTrack chosen(); // of the campaign that the player looks at
    [[nodiscard]] int stars() const;
    [[nodiscard]] int reached() const; // tiers
    [[nodiscard]] static int tiers();
    [[nodiscard]] int product() const; // what gives the honours
    [[nodiscard]] bool hasHonours() const;

    [[nodiscard]] Reward reward(int tier, Row row) const;
    [[nodiscard]] Reward comes(int tier, Row row) const; // in its place, for whom the player has already
    [[nodiscard]] bool taken(int tier, Row row) const;
    [[nodiscard]] bool ready(int tier, Row row) const;
    // Marks it, grants it, and saves both at once. What the player got by it.
    std::vector<Reward> collect(int tier, Row row) const;

    CampType camp = CampType::type_France;
};

}
