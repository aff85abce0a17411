#pragma once
// A package of a few files for one test.
#include "engine/scene/files.h"
#include "engine/scene/resources.h"

#include <filesystem>
#include <fstream>
#include <string>
#include <utility>

class Package {
public:
    explicit Package(std::initializer_list<std::pair<std::string, std::string>> files)
    {
        for (const auto& [path, text] : files) {
            std::filesystem::create_directories((folder / path).parent_path());
            std::ofstream(folder / path) << text;
        }
        engine::Resources::mount(folder.string());
    }
    ~Package()
    {
        engine::Resources::unmountAll();
        engine::Resources::dropUnused()();
        std::filesystem::remove_all(folder);
    }
    const std::filesystem::path folder = engine::newFolder();
};
