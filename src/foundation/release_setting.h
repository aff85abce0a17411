#pragma once
#include "engine/scene/callback.h"

#include <string>

// Addresses and codes that differ from release to release, by name: rows of the table "release". The settings store can hold another
// value under the same name. An empty text when there is none.
[[nodiscard]] std::string releaseSetting(const std::string& name);

// Opens the address of this name, with something behind it. A release may have none: then the player reads that the page isn't open yet.
void openSetAddress(const std::string& name, const std::string& behind = "");
void openStore(const std::string& app); // an app's page in the store, this game's or another's
inline engine::Event<> pageNotOpen;     // tells the one who shows it
