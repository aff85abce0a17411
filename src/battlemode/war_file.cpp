#include "battlemode/war_file.h"

#include "battlemode/bm_global.h"
#include "battlemode/build_manager.h"
#include "battlemode/city_value_manager.h"
#include "battlemode/diplomacy_manage.h"
#include "battlemode/tech_reform_manager.h"
#include "battlemode/war_check.h"
#include "engine/scene/files.h"
#include "engine/scene/log.h"
#include "engine/scene/saving.h"
#include "foundation/file_utils.h"
#include "foundation/global.h"
#include "profile/player_data.h"

namespace {
using Countries = std::vector<GameController::CountryRef>;

// What older files lack at their end stays as the tables have it.
template<class S, class Map> void newer(S& s, Map& map)
{
    if constexpr (S::reading) {
        Map read;
        if (s.newer(read)) map = std::move(read);
    } else
        s(map);
}

template<class S> void fields(S& s, GameController& game, Countries& countries)
{
    s(countries);
    std::vector<int> eventCities; // always none
    s(game.mState, game.mPlayerCountryId, game.mCurrentTurn, eventCities);
    s(game.mDeadGeneralLogic, game.mDeadSpecialTroopLogic, game.mRandomGeneralLogic);
    game.WarStatistics::fields(s);
    s(DiplomacyManage::Instance().mDiplomacyData);
    newer(s, BuildManager::Instance().buildData);
    newer(s, TechReformManager::Instance().countryTech);
    newer(s, CityValueManager::Instance().populationDic);
    newer(s, CityValueManager::Instance().mStabilityValue);
    s(game.mStartGuidStep);
}

// An order that was under way when the game ended has never been given.
void takeBackOrders(CityData& city)
{
    for (const auto* legions : {&city.mLegions, &city.mRebels})
        for (const auto& legion : *legions) {
            if (legion->isInAction()) legion->removeLastestActionRecord();
            legion->mMoveToCityId = -1;
        }
    city.clearAttackers();
    city.mAttackersId.clear();
}

void useCountries(GameController& game, const Countries& countries)
{
    WarCheck::countries(countries);
    game.mCountriesData.clear();
    for (const auto& country : countries) {
        for (const auto& city : country->mCities) takeBackOrders(*city);
        game.addCountry(country);
    }
}

// Relations, buildings, reforms, people and calm.
void fillFromTables(const Scenario& scenario)
{
    DiplomacyManage::Instance().initStartDiplomacData(scenario);
    BuildManager::Instance().init();
    TechReformManager::Instance().init(scenario);
    CityValueManager::Instance().initFromConfig();
}
}

// ---------------------------------------------------------------- the bytes
Bytes WarFile::write(GameController& game)
{
    ByteWriter out;
    RecordWriter s(out);
    Countries countries = game.GetAllCountories();
    fields(s, game, countries);
    return out.take();
}

void WarFile::read(GameController& game, std::span<const std::uint8_t> bytes)
{
    fillFromTables(*game.scenario());
    ByteReader in(bytes);
    RecordReader s(in);
    Countries countries;
    fields(s, game, countries);
    useCountries(game, countries);
    WarCheck::rest(game);
}

// ---------------------------------------------------------------- the files
std::string WarFile::path(const GameController& game) { return Global::mWritePath + game.scenario()->mGameConfigPath; }
namespace {
bool isKnown(const GameController& game)
{
    return std::ranges::find(PlayerData::mSavedWars, game.mCurSelectedScenario) != PlayerData::mSavedWars.end();
}
}

bool WarFile::exists(const GameController& game)
{
    if (!game.scenario() || !isKnown(game)) return false;
    engine::finishSaving(path(game));
    return FileUtils::fileExists(path(game));
}

// The file stays while the disk has a profile that knows the war: it may hold the only trace of a victory.
void WarFile::remove(const GameController& game)
{
    if (!mIsKept || !game.scenario()) return;
    engine::finishSaving(path(game));
    std::erase(PlayerData::mSavedWars, game.mCurSelectedScenario);
    if (FileUtils::fileExists(path(game)) && PlayerData::saveToFile()) FileUtils::DeleteFile(path(game));
}

void WarFile::save(GameController& game)
{
    if (!mIsKept || !game.scenario()) return;
    if (!isKnown(game)) PlayerData::mSavedWars.push_back(game.mCurSelectedScenario), PlayerData::saveToFile();
    engine::saveFileSoon(path(game), write(game));
}

bool WarFile::load(GameController& game)
{
    if (!exists(game)) return false;
    const std::string file = path(game);
    try {
        const auto bytes = engine::readFile(file);
        if (!bytes) return false;
        read(game, *bytes);
        return true;
    } catch (const std::exception& error) {
        game.mBrokenFile = engine::setAside(file);
        logError("the war can't be read: {}. It lies in {} now", error.what(), game.mBrokenFile);
        return false;
    }
}

void WarFile::loadStart(GameController& game)
{
    const Scenario& scenario = *game.scenario();
    const auto bytes = FileUtils::getFileBinaryData(scenario.mGameConfigPath);
    if (!bytes) throw BadResource(scenario.mGameConfigPath + ": this file is missing");
    ByteReader in(*bytes);
    Countries countries;
    RecordReader{in}(countries);
    useCountries(game, countries);
    for (const auto& city : game.getAllCitys())
        for (const auto& legion : city->mLegions) legion->mName = BMGlobal::getLegionName();
    fillFromTables(scenario);
}
