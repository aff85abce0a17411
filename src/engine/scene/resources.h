#pragma once
// What the game ships, by path without extension, in upper or lower case alike: "UI/theme/button", "xmlData/en/pieces".
#include "bytes.h"
#include "callback.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A broken or missing resource that the game can't do without; the text names the file and what is wrong with it.
struct BadResource : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Resources {
public:
    // Reads what lies below the folder. A later folder hides the same paths of earlier ones.
    static void mount(const std::string& folder);
    static void unmountAll();

    // The file behind a path, with the first of the given extensions that exists (".png", ".figure.xml"); empty: any.
    [[nodiscard]] static std::optional<std::string> file(std::string_view path, std::initializer_list<std::string_view> extensions);
    [[nodiscard]] static bool has(std::string_view path);         // with whatever extension
    [[nodiscard]] static std::string text(std::string_view path); // .xml or .txt; throws BadResource when it is missing
    [[nodiscard]] static Bytes bytes(std::string_view path);      // .bytes or .assets; the same
    // Paths below a folder, in order, without extensions.
    [[nodiscard]] static std::vector<std::string> below(std::string_view folder);

    // The folder that * stands for in a path: "UI/*/title/name" is "UI/en/title/name" at first.
    static void setLanguage(const std::string& folder);

    // Whoever caches pictures, sounds or templates drops what nobody uses when this is called.
    static Event<>& dropUnused();
};

}
