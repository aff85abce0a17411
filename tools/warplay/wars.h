#pragma once
// Whole wars without a window. Each has a number, and the same one gives the same war.
#include "warplay/story.h"

enum class WarPlan { nothing, computer, plain, builder, diplomat, raider }; // by which the player's side is led

struct WarWishes {
    int country = 0, turns = 150; // the player's; how long it lasts at most
    WarPlan plan = WarPlan::computer;
    float skill = 1, rivals = 0; // what all others earn more, in place of what the table says; 0: as it says
    bool onBoard = false;        // he fights his battles out; else dice decide them
    bool tells = false;
};
[[nodiscard]] WarStory playWar(const WarWishes& wishes, int number);
