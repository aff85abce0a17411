#pragma once
// Feeds damaged copies of good files to readers. A reader may refuse them with the errors that it names; anything else, or
// more than ten seconds for one of them, ends the program with status 1 and leaves the file "damaged" in the current folder.
//
//     PROGRAM [SECONDS [SEED]]        for all readers together; 60 seconds when nothing is said
//     PROGRAM damaged READER          once more what that reader could not take
#include "engine/scene/bytes.h"

#include <functional>
#include <string>
#include <vector>

struct Reader {
    std::string name;
    std::vector<std::string> good;
    std::function<void(const std::string& bytes)> read; // throws only what it should
};

int fuzz(int count, char** arguments, const std::vector<Reader>& readers);
