#pragma once
// A fight for a city as the board has it: the board gets copies of all who take part, and what became of them comes back to their legions.
#include "battlemode/war_fight.h"
#include "board/battle.h"

struct War;

struct BoardFight {
    [[nodiscard]] static Battle battle(War& war, const WarFight& fight); // throws BadResource when its city isn't there
    static WarFightOutcome takeBack(War& war, const WarFight& fight, const BattleResult& result);
};
