#pragma once
// A fight for a city, as one value from the order to its last step. Whoever decides it, dice or a board, answers with an outcome.
#include "battlemode/bm_common_define.h"
#include "battlemode/legion.h"

struct WarFight {
    [[nodiscard]] bool isPlayers() const { return playerAttacks || playerDefends; }
    [[nodiscard]] bool isRising() const { return from == to; } // rebels against the city in which they rose
    // The city's garrison stands behind its legions. Rebels have none, neither in their cities nor against them.
    [[nodiscard]] bool isBacked() const { return !isRising() && !garrisonOnly && owner != BMCommonDefine::mRebelCountry; }

    std::shared_ptr<Legion> attacker;
    int from = -1, to = -1;         // cities
    int attackers = -1, owner = -1; // countries: who attacks, and whose city it was when the order was given
    bool playerAttacks = false, playerDefends = false;
    bool garrisonOnly = false; // nobody else defends the city
    std::vector<int> troops{}; // the attacker's, by type, as the fight begins,
    float strength = 0;        // and what they are worth then
};

// Who leads the player's troops, as he answers before a fight.
enum class WarFightChoice { staff, board, retreat };

struct WarFightOutcome {
    bool attackerWon = false;
    bool retreated = false; // the player has left the board
};
