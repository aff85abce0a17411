#pragma once
// Whole battles without a window. Each starts with random numbers of its own, and the same ones give the same battle.
#include "data/missions.h"
#include "wargame/tally.h"

struct Mission {
    CampType camp = CampType::type_France;
    int index = 0; // in its campaign
    game_DiffcultMode difficulty{};
    [[nodiscard]] const LevelData& level() const;
    [[nodiscard]] std::string file() const; // of the level at its difficulty
};

// The player's side by a plain plan, with as many troops of his own as the level takes.
[[nodiscard]] Tally playMission(const Mission& mission, int number);

// Two equal armies on a battlefield of the strategic map. One is played by the graphs of its units, the other by theirs as well or, with
// `charge`, by one that only goes for the nearest enemy. They change ends, and who begins. "Won" counts for the first one.
[[nodiscard]] Tally playEqual(const std::string& ground, bool charge, int number);
