#pragma once
// What programs that try out the profile's file have in common with the tests.
#include "data/game_xml_loader.h"
#include "engine/scene/engine.h"
#include "engine/scene/files.h"
#include "engine/scene/saving.h"
#include "engine/services/settings.h"
#include "folders.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"

#include <filesystem>

inline void loadCatalogue()
{
    if (!GameConfigData::mPiecesConfig.empty()) return;
    Language::init(SystemLanguage::English);
    Resources::mount(PACKAGE_FOLDER);
    Msg::init("xmlData/msg_en");
    GameXmlLoader::loadAll();
    Resources::unmountAll();
}

// An empty data folder that goes away again.
struct DataFolder {
    DataFolder()
    {
        Global::mWritePath = path.string() + "/";
        engine::Settings::open(path / "settings.xml");
    }
    ~DataFolder()
    {
        engine::Settings::open("");
        engine::finishSaving();
        std::filesystem::remove_all(path);
    }
    const std::filesystem::path path = engine::newFolder();
    const std::string profile = path / "gamedata.assets";
};
