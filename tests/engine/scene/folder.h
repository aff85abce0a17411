#pragma once
// A package of a few small files that a test writes.
#include "engine/scene/files.h"
#include "engine/scene/resources.h"

#include <filesystem>
#include <string>
#include <utility>
#include <vector>

namespace engine {

class Folder {
public:
    explicit Folder(const std::vector<std::pair<std::string, std::string>>& files)
    {
        for (const auto& [name, text] : files) write(name, text);
        Resources::mount(path.string());
    }
    ~Folder()
    {
        Resources::unmountAll();
        std::filesystem::remove_all(path);
    }
    Folder(const Folder&) = delete;
    Folder& operator=(const Folder&) = delete;
    void write(const std::string& name, const std::string& text) const
    {
        std::filesystem::create_directories((path / name).parent_path());
        writeFile((path / name).string(), text);
    }
    const std::filesystem::path path = newFolder();
};

}
