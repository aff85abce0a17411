#pragma once
#include <filesystem>

// The player's files of a program that only tries something out: a folder that goes with it, unless MARSHAL_DATA names one.
class PassingFolder {
public:
    PassingFolder();
    ~PassingFolder();
    PassingFolder(const PassingFolder&) = delete;

private:
    std::filesystem::path folder_; // empty when it stays
};
