#pragma once
#include <string>

// Opens one of the game's pages, whichever button leads there: its name in the table "release". The visit counts for the day's tasks, also where
// the page isn't open yet.
void openPage(const std::string& page);
