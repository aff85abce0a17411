#pragma once
#include <stdexcept>

namespace zem::Common {

// Another copy of the game has the player's files open: two would write over each other's progress.
struct AlreadyRunning : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The start-up, once in a process: language, the player's files, texts, tables, profile, broadcasts, services. The first main
// camera runs it, and whatever needs the tables and finds them empty. What is missing or broken is thrown.
struct GameLoader {
    static void initData();
};

}
