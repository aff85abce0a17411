#pragma once
// What the player gets for a war that is over. The first victory with each country pays more, once.
#include "data/campaign.h"

struct WarReward {
    int medals = 0, coins = 0;
    bool operator==(const WarReward&) const = default;

    [[nodiscard]] static bool firstWinPaid(int scenario, const ScenarioCountryConfig& start);
    [[nodiscard]] static WarReward of(int scenario, const ScenarioCountryConfig& start, bool won, int turn); // turns from 0
    // Money, medals and the mark of a first victory reach the player's file together.
    static void pay(int scenario, const ScenarioCountryConfig& start, bool won, const WarReward& reward);
};
