#include "foundation/release_setting.h"

#include "engine/scene/resources.h"
#include "engine/scene/xml.h"
#include "engine/services/desktop.h"
#include "engine/services/settings.h"
#include "foundation/iphone.h"
#include "foundation/platform.h"

std::string releaseSetting(const std::string& name)
{
    if (engine::Settings::has(name)) return engine::Settings::getText(name);
    constexpr const char* table = "xmlData/release";
    if (!engine::Resources::has(table)) return "";
    const engine::XmlFile file(table);
    for (const auto row : file.root("Release").children("Item"))
        if (file.get<std::string>(row, "name") == name) return file.get<std::string>(row, "value");
    return "";
}

void openSetAddress(const std::string& name, const std::string& behind)
{
    const std::string address = releaseSetting(name);
    if (address.empty()) return pageNotOpen();
    if (Platform::likeAndroid())
        engine::openAddress(address + behind);
    else if (zem::IOSBrige::s_InstanceExists())
        zem::IOSBrige::s_instance->requestToWeb(address + behind);
}

void openStore(const std::string& app) { openSetAddress("storePage", app); }
