#pragma once
#include "engine/scene/callback.h"

#include <string>

// Addresses and codes that differ from release to release, by name: rows of the table "release". The settings store can hold another
// value under the same name. An empty text when there is none.
[[nodiscard]] std::string releaseSetting(const std::string& name);

// Opens one of the game's pages, whichever button leads there: its name in that table. A release may have none: then the player reads that
// the page isn't open yet. Either way his visit counts for the day's tasks.
void openPage(const std::string& page);
void openStore(const std::string& app); // an app's page in the store, this game's or another's
inline engine::Event<> pageNotOpen;     // tells the one who shows it
