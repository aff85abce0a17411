#pragma once
// Files outside the package. A file that the game writes is complete or not there: it goes to a second file first, is
// flushed to the disk, and then takes the place of the old one. Only the player's own user may read it.
#include "bytes.h"

#include <optional>
#include <string>

namespace engine {

[[nodiscard]] std::optional<Bytes> readFile(const std::string& path);
void writeFile(const std::string& path, std::span<const std::uint8_t> bytes); // throws std::system_error with the path
void writeFile(const std::string& path, std::string_view text);
// Renames what can't be read to a name that is still free, and tells that name.
std::string setAside(const std::string& path);

}
