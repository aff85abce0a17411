#include "resources.h"

#include "files.h"
#include "parse.h"

#include <filesystem>
#include <map>

namespace engine {

namespace {
namespace fs = std::filesystem;

struct Entry {
    std::string path;                         // as written, without extension
    std::map<std::string, std::string> files; // by extension
};
std::map<std::string, Entry, std::less<>>& index()
{
    static std::map<std::string, Entry, std::less<>> entries;
    return entries;
}

// "a/b@2x.png" is "a/b" with the extension "@2x.png", "a/b.figure.xml" has ".figure.xml".
std::size_t extensionStart(std::string_view path)
{
    const std::size_t name = path.rfind('/') + 1;
    return std::min(path.find_first_of(".@", name), path.size());
}

std::string& language()
{
    static std::string folder = "en";
    return folder;
}

std::string key(std::string_view path)
{
    std::string found = lowerCase(path.starts_with('/') ? path.substr(1) : path);
    if (const auto star = found.find("/*/"); star != found.npos) found.replace(star + 1, 1, language());
    return found;
}

// Twice: what was in use until now stays once.
void forget()
{
    for (int i = 0; i < 2; ++i) Resources::dropUnused()();
}
}

void Resources::setLanguage(const std::string& folder)
{
    if (const std::string now = lowerCase(folder); std::exchange(language(), now) != now) forget();
}

void Resources::mount(const std::string& folder)
{
    if (!fs::is_directory(folder)) throw BadResource(folder + ": there is no such folder");
    for (const auto& file : fs::recursive_directory_iterator(folder)) {
        if (!file.is_regular_file()) continue;
        const std::string path = file.path().lexically_relative(folder).generic_string();
        const std::size_t dot = extensionStart(path);
        Entry& entry = index()[key(path.substr(0, dot))];
        entry.path = path.substr(0, dot);
        entry.files[lowerCase(path.substr(dot))] = file.path().string();
    }
}

void Resources::unmountAll()
{
    index().clear();
    forget(); // what comes next may have the same paths
}

std::optional<std::string> Resources::file(std::string_view path, std::initializer_list<std::string_view> extensions)
{
    const auto entry = index().find(key(path));
    if (entry == index().end()) return {};
    for (const std::string_view e : extensions)
        if (const auto f = entry->second.files.find(std::string(e)); f != entry->second.files.end()) return f->second;
    if (extensions.size() == 0) return entry->second.files.begin()->second;
    return {};
}

bool Resources::has(std::string_view path) { return index().contains(key(path)); }

Bytes Resources::bytes(std::string_view path)
{
    if (const auto name = file(path, {".bytes", ".assets"}))
        if (auto bytes = readFile(*name)) return std::move(*bytes);
    throw BadResource(std::string(path) + ": this file is missing");
}

std::string Resources::text(std::string_view path)
{
    if (const auto name = file(path, {".xml", ".txt"}))
        if (const auto bytes = readFile(*name)) return {bytes->begin(), bytes->end()};
    throw BadResource(std::string(path) + ": this file is missing");
}

std::vector<std::string> Resources::below(std::string_view folder)
{
    std::vector<std::string> found;
    const std::string start = folder.empty() || folder.ends_with('/') ? key(folder) : key(folder) + "/";
    for (auto it = index().lower_bound(start); it != index().end() && it->first.starts_with(start); ++it) found.push_back(it->second.path);
    return found;
}

Event<>& Resources::dropUnused()
{
    static Event<> event;
    return event;
}

}
