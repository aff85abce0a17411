#pragma once
#include <string>

// The server that the game runs for a player on one machine. It ends with the game, also when that is killed.
struct OwnServer {
    // Starts it when it does not run. Without its program the address is there all the same, and nobody answers.
    [[nodiscard]] static std::string address();
    static void stop();
    // Where services on this machine keep what is theirs: beside the game's own folder, so that it outlasts that.
    [[nodiscard]] static std::string folder();
    // The damaged file with the player's copies that the server has set aside, once; empty when there is none.
    [[nodiscard]] static std::string takeBrokenFile();
};
