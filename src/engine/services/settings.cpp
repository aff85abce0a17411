#include "engine/services/settings.h"

#include "engine/scene/files.h"
#include "engine/scene/log.h"
#include "engine/scene/xml.h"

#include <map>
#include <sstream>

namespace engine {

namespace {
std::string file;
std::map<std::string, std::string> values, onDisk;

template<class T> T get(const std::string& key, T otherwise)
{
    const auto found = values.find(key);
    if (found != values.end()) parse(found->second, otherwise);
    return otherwise;
}
}

void Settings::open(const std::string& path)
{
    file = path;
    values.clear();
    onDisk.clear();
    const auto bytes = readFile(path);
    if (!bytes) return;
    try {
        const XmlFile xml(path, std::string(bytes->begin(), bytes->end()));
        for (const auto n : xml.root("settings").children("set"))
            values[xml.get<std::string>(n, "name")] = xml.get<std::string>(n, "value");
        onDisk = values;
    } catch (const BadResource& error) {
        values.clear();
        logError("{}; it lies in {} now", error.what(), setAside(path));
    }
}

bool Settings::flush()
{
    if (file.empty() || values == onDisk) return true;
    pugi::xml_document document;
    auto root = document.append_child("settings");
    for (const auto& [key, value] : values) {
        auto n = root.append_child("set");
        n.append_attribute("name") = key.c_str();
        n.append_attribute("value") = value.c_str();
    }
    std::ostringstream out;
    document.save(out, " ");
    if (!saveFile(file, out.str())) return false;
    onDisk = values;
    return true;
}

int Settings::getInt(const std::string& key, int otherwise) { return get(key, otherwise); }
float Settings::getFloat(const std::string& key, float otherwise) { return get(key, otherwise); }
std::string Settings::getText(const std::string& key, const std::string& otherwise) { return get(key, otherwise); }
void Settings::setInt(const std::string& key, int value) { values[key] = toText(value); }
void Settings::setFloat(const std::string& key, float value) { values[key] = toText(value); }
void Settings::setText(const std::string& key, const std::string& value) { values[key] = value; }
bool Settings::has(const std::string& key) { return values.contains(key); }
void Settings::remove(const std::string& key) { values.erase(key); }

}
