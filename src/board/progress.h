#pragma once
#include "board/goals.h"

// How many of a task's targets are still to be taken or defeated; 0 where it isn't a matter of number.
[[nodiscard]] int targetsLeft(const BoardLogic& board, const Goals::GameTaskData& task);
[[nodiscard]] int targetsLeft(const BoardLogic& board, const Goals::BranchTaskData& task);
[[nodiscard]] std::string withCount(std::string text, int left, std::size_t all); // where there are several
