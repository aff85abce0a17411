#pragma once
// The goals of a mission that earn stars.
#include "board/board_logic.h"

struct StarGoals {
    // Of the mission under way, at its difficulty: three, unless its table says less.
    [[nodiscard]] static std::vector<const levelStarTast*> current();
    // As the board stands now. With `won`, victory meets every goal of rounds, however long it took.
    [[nodiscard]] static bool isMet(const levelStarTast& goal, const BoardLogic& board, bool won = false);
};
