#pragma once
// The shipped catalogue, an empty data folder and a clock that stands still: what tests of the profile start from.
#include "data/game_xml_loader.h"
#include "engine/scene/engine.h"
#include "engine/services/settings.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

inline void loadCatalogue()
{
    if (!GameConfigData::mPiecesConfig.empty()) return;
    Language::init(SystemLanguage::English);
    Resources::mount(PACKAGE_FOLDER);
    Msg::init("xmlData/msg_en");
    GameXmlLoader::loadAll();
    Resources::unmountAll();
}

class Player : public testing::Test {
protected:
    Player()
    {
        loadCatalogue();
        std::filesystem::create_directories(folder);
        Global::mWritePath = folder.string() + "/";
        engine::Settings::open(folder / "settings.xml");
        DateTime::setNow(today);
        PlayerData::resetToInitial();
    }
    ~Player() override
    {
        engine::Settings::open("");
        DateTime::setNow({});
        PlayerData::resetToInitial();
        Global::m_curSelectCamp = CampType::type_none;
        std::filesystem::remove_all(folder);
    }

    [[nodiscard]] std::string file() const { return folder / "gamedata.assets"; }
    [[nodiscard]] Bytes saved() const { return engine::readFile(file()).value_or(Bytes{}); }
    void put(std::span<const std::uint8_t> bytes) const { engine::writeFile(file(), bytes); }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("player" + std::to_string(::getpid()));
    const DateTime today{2026, 5, 20, 9, 30};
};
