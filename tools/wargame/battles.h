#pragma once
// Whole battles without a window. Each starts with random numbers of its own, and the same ones give the same battle.
#include "board/board_logic.h"
#include "data/units.h"
#include "wargame/tally.h"

#include <functional>
#include <optional>

// The player's side by a plain plan. Who has to know more than the tally looks at the board as the battle ends.
Tally playMission(const Battle& battle, int number, const std::function<void(BoardLogic&)>& ended = {});

// With the army of a career; `regiments` names the type of all of his own.
[[nodiscard]] Tally playMission(const Battle::Mission& mission, int number, int regiments = 0);

// The same with regiments of one arm alone; none where he can't bring it.
[[nodiscard]] std::optional<Tally> playArm(const Battle::Mission& mission, pieces_type arm, int number);

// Who plays the second of two equal armies.
enum class Opponent { itself, charge, other };
void learnOther(); // the graphs of the package that is mounted now

// Two equal armies of chance troops on a battlefield of the strategic map. The first is played by the graphs of its units, the second by
// theirs as well, by one that only goes for the nearest enemy, or by other ones. They change ends, and who begins. "Won" counts for the
// first one.
[[nodiscard]] Tally playEqual(const std::string& ground, Opponent opponent, int number);

// What the first of two equal armies has and the second lacks.
struct Advantage {
    int technology = -1;  // every other unit is one that it serves; those of ships fight at sea
    bool atSea = false;   // so do these
    bool general = false; // one that can be hired, where he is best
    int ranks = 0;        // of one unit, the general's
    int ranksOfAll = 0;
};
[[nodiscard]] Tally playAdvantage(const std::string& ground, const Advantage& advantage, int number);

// Eight troops a side fight for a city on a battlefield, the same kinds on both, others in each battle; it may have a garrison besides. The
// player attacks or defends by the plain plan.
[[nodiscard]] Tally playCity(const std::string& ground, bool attacks, bool garrison, int number);

// A fight for a city of the strategic map, on its own battlefield, to its end.
[[nodiscard]] BattleResult playFight(Battle battle, int number);
