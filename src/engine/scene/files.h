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
// For what the game keeps while somebody plays: nobody has to stop when the disk is full. False when it was not written; the old file is
// whole then, and the log tells why.
bool saveFile(const std::string& path, std::span<const std::uint8_t> bytes);
bool saveFile(const std::string& path, std::string_view text);
// True once when saveFile() begins to fail, for whoever tells the player; again only after a file that failed was written.
[[nodiscard]] bool savingBeganToFail();
// An empty folder among the system's passing files, which nobody else has. Who asks for it removes it.
[[nodiscard]] std::string newFolder();
// Keeps a file for this process until it ends, however that comes about. False while another process has it.
[[nodiscard]] bool holdFile(const std::string& path);
// Renames what can't be read to a name that is still free, and tells that name.
std::string setAside(const std::string& path);

}
