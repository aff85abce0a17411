#pragma once
#include <string>

// Addresses and codes that differ from release to release, by name: rows of the table "release". The settings store can hold another
// value under the same name. An empty text when there is none.
[[nodiscard]] std::string releaseSetting(const std::string& name);
