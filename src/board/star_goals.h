#pragma once
// The goals of a mission that earn stars.
#include "board/board_logic.h"

struct StarGoals {
    // At the mission's difficulty: three, unless its table says less.
    [[nodiscard]] static std::vector<const levelStarTast*> of(const Battle::Mission& mission);
    // As the board stands now. With `won`, victory meets every goal of rounds, however long it took.
    [[nodiscard]] static bool isMet(const levelStarTast& goal, const BoardLogic& board, bool won = false);
};
