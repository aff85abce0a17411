#pragma once
// Who speaks in a battle has to be there. Of those who lead a unit from the start, nobody says anything once it has fallen.
#include "board/battle_records.h"

#include <set>

[[nodiscard]] std::set<int> speakersOf(int cinema); // those who are generals of the game

// Puts each dialogue of theirs into an event of its own, at the same place in the order, which their fall cancels.
void silenceTheFallen(LevelFile& level);
