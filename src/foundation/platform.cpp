#include "foundation/platform.h"

#include <cstdlib>
#include <filesystem>
#include <system_error>
#include <unistd.h>

Platform::Kind Platform::kind = Kind::desktop;

namespace {
std::string variable(const char* name)
{
    const char* value = std::getenv(name);
    return value ? value : "";
}
}

SystemLanguage Platform::systemLanguage()
{
    std::string name;
    for (const char* source : {"MARSHAL_LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"})
        if (name = variable(source); !name.empty()) break;
    if (name.starts_with("zh_TW") || name.starts_with("zh_HK")) return SystemLanguage::ChineseTraditional;
    if (name.starts_with("zh")) return SystemLanguage::ChineseSimplified;
    return name.empty() || name == "C" || name.starts_with("C.") || name.starts_with("en") ? SystemLanguage::English
                                                                                           : SystemLanguage::Other;
}

std::string Platform::placeOfData()
{
    if (std::string folder = variable("MARSHAL_DATA"); !folder.empty())
        return (std::filesystem::path(folder) / "").parent_path(); // without a slash behind it: the server's folder lies beside
    const std::string data = variable("XDG_DATA_HOME");
    return (data.empty() ? variable("HOME") + "/.local/share" : data) + "/marshals-table";
}

std::string Platform::dataFolder()
{
    std::string folder = placeOfData();
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (!error && ::access(folder.c_str(), W_OK) != 0) error.assign(errno, std::generic_category());
    if (error) throw std::system_error(error, "The game can't keep your progress in " + folder);
    return folder;
}
