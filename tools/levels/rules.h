#pragma once
// What the rules of the game could never fulfil, and what every battle must have.
#include "board/battle_records.h"
#include "data/game_config_data.h"
#include "ground.h"
#include "said.h"

// `variant`: the difficulty of a mission. Throws BadResource with the line of the text.
void checkRules(const LevelFile& level, const Row& text, const Ground& ground, const LevelData* mission, int variant);
