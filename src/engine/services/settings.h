#pragma once
// Small values by name that outlive the process: whole numbers, decimals and texts. They are on disk after flush().
#include <string>

namespace engine {

class Settings {
public:
    // Reads the file, when it is there. A file that can't be read is set aside and the store starts empty.
    static void open(const std::string& file);
    static bool flush(); // false when it can't be written; the next one tries again

    [[nodiscard]] static int getInt(const std::string& key, int otherwise = 0);
    [[nodiscard]] static float getFloat(const std::string& key, float otherwise = 0);
    [[nodiscard]] static std::string getText(const std::string& key, const std::string& otherwise = "");
    static void setInt(const std::string& key, int value);
    static void setFloat(const std::string& key, float value);
    static void setText(const std::string& key, const std::string& value);
    [[nodiscard]] static bool has(const std::string& key);
    static void remove(const std::string& key);
};

}
