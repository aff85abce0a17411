// How long the game stands still while it saves a profile that has everything, and while it reads it. Saving should take less than
// 5 ms, most of it until the disk has the file.
#include "data/game_xml_loader.h"
#include "engine/scene/files.h"
#include "engine/scene/log.h"
#include "engine/scene/resources.h"
#include "folders.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"

#include <benchmark/benchmark.h>
#include <chrono>
#include <filesystem>
#include <thread>

namespace {
// The profile gets one troop for each unit that may be shown in troops, and each troop takes every
// such unit of its own country. Three units of one country therefore make three troops and nine
// calls of addTroopItem. The loops walk the tables of GameConfigData, so these must be loaded
// before.
void getEverything()
{
    PlayerData::initData();
    PlayerData::openAll();
    for (const auto& [id, general] : GameConfigData::mGeneralDatas) PlayerData::addGeneral(id);
    for (const auto& [id, unit] : GameConfigData::mPiecesConfig) {
        if (!unit.m_canShowInTroop) continue;
        const auto troop = PlayerData::addSpecialTroop(CountryType(unit.m_country), unit.mName, id, 1);
        for (const auto& [other, config] : GameConfigData::mPiecesConfig)
            if (config.m_canShowInTroop && config.m_country == unit.m_country) troop->addTroopItem(other);
    }
    for (const auto& [id, science] : GameConfigData::mScienceData) PlayerData::addScienceByCountry(id, science.m_country);
}

void profileIsSaved(benchmark::State& state)
{
    // The time is taken by hand around saveToFile, so the pause at the end of each round isn't
    // counted.
    for (auto _ : state) {
        const auto begun = std::chrono::steady_clock::now();
        PlayerData::saveToFile();
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count());
        std::this_thread::sleep_for(std::chrono::milliseconds(100)); // players don't save without a pause, and the disk uses it
    }
    state.counters["bytes"] = double(std::filesystem::file_size(Global::mWritePath + "gamedata.assets"));
    state.counters["troops"] = PlayerData::getAllTroopCount();
}
// One save per repetition gives fifty separate times, and the report shows how they spread instead
// of listing them.
BENCHMARK(profileIsSaved)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1)->Repetitions(50)->ReportAggregatesOnly();

void profileIsRead(benchmark::State& state)
{
    for (auto _ : state) PlayerData::loadFromFile();
}
BENCHMARK(profileIsRead)->Unit(benchmark::kMillisecond)->UseRealTime();
}

int main(int count, char** arguments)
{
    Resources::mount(PACKAGE_FOLDER);
    Msg::init("xmlData/msg_en");
    // getEverything has nothing to add until these tables are read.
    GameXmlLoader::loadAll();
    const std::string folder = engine::newFolder();
    // The slash belongs to the path, as profileIsSaved appends the file's name without one.
    Global::mWritePath = folder + "/";
    engine::setLogLevel(engine::LogLevel::warning);
    getEverything();
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
    std::filesystem::remove_all(folder);
}
