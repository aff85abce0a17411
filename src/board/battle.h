#pragma once
// What is fought, where, by whom and from which record. Whoever starts a battle makes one of these and hands it to BattleStart::make(); the
// board keeps it, no rule looks elsewhere for what was chosen, and a BattleResult comes back.
#include "data/missions.h"
#include "units/army.h"

#include <array>
#include <functional>
#include <optional>

namespace zem::Common {
struct CityConfig;
}

struct BattleResult {
    enum class End { won, lost, retreated };
    struct Troop {
        int legion = -1, slot = 0; // of Battle::Legion
        float health = 0;          // it has fallen when nothing is left
    };
    End end = End::retreated;    // for the player
    int kills = 0, losses = 0;   // of units, by the player and of his own
    std::vector<Troop> troops{}; // all that the legions of both sides brought to a fight for a city
    std::array<int, 3> loot{};   // for the player's country: money, wood, iron
};

struct Battle {
    // ---- a mission, by its place in the tables
    struct Mission {
        CampType campaign = CampType::type_none;
        int level = -1; // in its campaign
        game_DiffcultMode difficulty = game_DiffcultMode_easy;
        [[nodiscard]] bool inFrance() const { return campaign == CampType::type_France; }
        [[nodiscard]] const LevelData* data() const; // none where the tables have nothing
        [[nodiscard]] std::string file() const;      // its level file at this difficulty, in the package
        [[nodiscard]] std::string record() const;    // where the player's files keep it while it is unfinished
    };
    // ---- a fight for a city. The board works with copies: what became of the troops is in the result.
    struct General {
        int id = -1, level = 0;
    };
    struct Legion {
        int id = -1;
        std::vector<Army> armies{};        // a troop's slot is its place here
        std::array<General, 2> generals{}; // with the first two of them
        bool getsAway = true;              // from a battle that is lost: else it is lost with its city
    };
    struct City {
        int id = -1;                      // of city.xml, which names its battlefields
        int attacker = -1, defender = -1; // countries
        bool playerAttacks = false;
        std::vector<Legion> attackers, defenders;
        std::vector<Army> garrison;  // backs the defenders
        bool garrisonOnly = false;   // there are no others: what defends the city belongs to it
        int fort = -1;               // id of pieces.xml
        std::array<int, 4> stocks{}; // the player's, by materials
        int scenario = 0;            // of the war
        [[nodiscard]] const CityConfig* data() const;
        [[nodiscard]] int player() const { return playerAttacks ? attacker : defender; }
        [[nodiscard]] int enemy() const { return playerAttacks ? defender : attacker; }
    };

    Mission mission{};                       // unless it is for a city
    bool goesOn = false;                     // from the mission's record, which also knows the troops and the commander
    std::array<int, 20> troops = noTroops(); // the player's own by slot, -1 for an empty one
    int leader = -1;                         // the general who commands
    std::vector<int> usedGenerals{};         // whom the player has sent to his units so far
    std::optional<City> city{};
    std::function<void(const BattleResult&)> ended{}; // once, when the player leaves the battle

    [[nodiscard]] static std::array<int, 20> noTroops();
};
