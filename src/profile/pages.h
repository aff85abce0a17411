#pragma once
#include <string>

// The game's pages, by their names in the table "release".
void openPage(const std::string& page);
void visitPage(const std::string& page); // counts for the day's tasks as well, also where the page isn't open yet
void countVisit();
