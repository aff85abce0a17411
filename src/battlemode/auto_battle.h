#pragma once
// A fight that nobody leads on a board: who wins it, and at what price.
#include "battlemode/legion.h"
#include "engine/scene/random.h"

struct AutoBattle {
    static constexpr int rolls = 1001; // dice give 0 to 1000

    // With a third of all strength the attacker always loses, with two thirds he nearly always wins.
    [[nodiscard]] static bool attackerWins(float attack, float defence, int roll);
    // Both lose health; the loser more, and the winner never his last troop. The dead stay in their legions.
    static void lose(engine::Random& random, Legion& winner, Legion& loser);
};
