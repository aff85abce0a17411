#pragma once

namespace zem::Common {

// The start-up, once in a process: language, the player's files, texts, tables, profile, broadcasts, services. The first main
// camera runs it, and whatever needs the tables and finds them empty. What is missing or broken is thrown.
struct GameLoader {
    static void initData();
};

}
