#pragma once
// What many wars have come to.
#include "warplay/story.h"

void printFigures(const std::vector<WarStory>& wars);
void printRows(const std::vector<WarStory>& wars); // how often each row of the computers' rules acts, and in vain
