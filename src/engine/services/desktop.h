#pragma once
// What the game asks of the machine around it.
#include <string>

namespace engine {

// In the player's browser; http and https only, and never through a shell. False when it can't be opened.
bool openAddress(const std::string& address);
void copyToClipboard(const std::string& text);

struct Program {
    static constexpr const char* id = "game.marshalstable";
    static constexpr const char* version = "1.0.0";
};

}
