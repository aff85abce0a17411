#pragma once
// The elements of a battle's text: which there are, what each of them needs and may have, and what it says.
#include "board/battle_records.h"
#include "data/table.h"

#include <span>

struct Said {
    int is = -1, owner = -2, rank = 0, general = -1, level = 0; // a piece
    std::string ai;
    bool computer = false;
    int raises = 0, every = 9;     // rounds: what the player loses raises no faster for the enemy than his own towns, which all say theirs
    std::string at, from, targets; // signs of the board
    int rounds = -1, round = 0, number = 0, after = 0, group = -1;
    int above = -1, below = -1;
    std::string animation, command, tip;
    int whom = -1, by = 0;     // 0 the player's, 1 the enemy's units, 2 one
    int marks = 0, range = -1; // 1 green, 2 red
    float wait = 0;
};

struct ElementKind {
    std::string_view name, needs, may; // attributes between blanks
};

// The place of an element's name among these. Complains about other names, and about attributes that are missing or don't belong there.
[[nodiscard]] int kindOf(const Row& row, std::span<const ElementKind> kinds);
[[nodiscard]] Said read(const Row& row);

namespace kinds {
extern const std::vector<ElementKind> root, onBoard, triggers, actions, steps;
extern const std::array<ElementKind, BoardTask::GameMianTask_max> mainTasks;
extern const std::array<ElementKind, BoardTask::BranchTask_max> sideTasks;
}
