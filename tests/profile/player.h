#pragma once
// The shipped catalogue, an empty data folder and a clock that stands still: what tests of the profile start from.
#include "player_files.h"

#include <gtest/gtest.h>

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
    void put(std::span<const std::uint8_t> bytes) const { engine::writeFile(data.profile, bytes); }

    const DataFolder data;
    const std::filesystem::path folder = data.path;
    const DateTime today{2026, 5, 20, 9, 30};
};
