#pragma once
// The shipped catalogue, an empty data folder and a clock that stands still: what tests of the profile start from.
#include "player_files.h"
#include "profile/own_server.h"

#include <cstdlib>
#include <gtest/gtest.h>

// While it lives the game has a server of its own, beside the given data folder, and nobody is signed in.
struct OwnServerFolder {
    explicit OwnServerFolder(std::string dataFolder) : folder(std::move(dataFolder))
    {
        ::setenv("MARSHAL_DATA", folder.c_str(), 1);
        Global::m_unionId = Global::m_nickName = "";
    }
    ~OwnServerFolder()
    {
        OwnServer::stop();
        std::filesystem::remove_all(folder + "-server");
        ::unsetenv("MARSHAL_DATA");
    }
    const std::string folder;
};

class Player : public testing::Test {
protected:
    Player()
    {
        loadCatalogue();
        DateTime::setNow(today);
        PlayerData::resetToInitial();
    }
    ~Player() override
    {
        DateTime::setNow({});
        PlayerData::resetToInitial();
        Global::m_curSelectCamp = CampType::type_none;
    }

    [[nodiscard]] Bytes saved() const { return engine::readFile(data.profile).value_or(Bytes{}); }
    // Whoever switches off now finds everything again.
    [[nodiscard]] bool isKept() const
    {
        const Bytes file = saved();
        PlayerData::saveToFile();
        return saved() == file;
    }
    static void startAgain() // with what the disk has
    {
        PlayerData::resetToInitial();
        PlayerData::loadFromFile();
    }
    void put(std::span<const std::uint8_t> bytes) const { engine::writeFile(data.profile, bytes); }

    const DataFolder data;
    const std::filesystem::path folder = data.path;
    const OwnServerFolder server{folder};
    const DateTime today{2026, 5, 20, 9, 30};
};
