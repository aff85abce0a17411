#include "battlemode/war_file.h"

#include "battlemode/bm_global.h"
#include "battlemode/build_manager.h"
#include "battlemode/city_value_manager.h"
#include "battlemode/diplomacy_manage.h"
#include "battlemode/tech_reform_manager.h"
#include "engine/scene/files.h"
#include "engine/scene/log.h"
#include "foundation/file_utils.h"
#include "foundation/global.h"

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

// ---------------------------------------------------------------- what a file may hold
template<class Table, class Id> void mustHave(const Table& table, Id id, const char* what)
{
    if (!table.contains(id)) throw BadBytes(fmt::format("there is no {} {}", what, int(id)));
}

void check(const Legion& legion)
{
    mustHave(GameConfigData::mCountryConfig, legion.mCountryId, "country");
    for (const int general : {legion.mFirstGeneral, legion.mSecondGeneral})
        if (general != -1) mustHave(GameConfigData::mGeneralDatas, general, "general");
    for (const auto& army : legion.mArmies) {
        mustHave(GameConfigData::mPiecesConfig, army->mPiecesId, "unit");
        if (!(army->mHp > 0 && army->mCurHp <= army->mHp)) throw BadBytes("a troop has no health");
    }
}

void check(const CountryData& country)
{
    mustHave(GameConfigData::mCountryConfig, country.mCountryId, "country");
    for (const auto& city : country.mCities) {
        mustHave(GameConfigData::mCityConfig, city->mId, "city");
        if (city->mCountryId != country.mCountryId) throw BadBytes("a city has two owners");
        for (const auto* legions : {&city->mLegions, &city->mRebels})
            for (const auto& legion : *legions) check(*legion);
    }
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
    game.mCountriesData.clear();
    for (const auto& country : countries) {
        check(*country);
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
    if (!game.getPlayerCountryData()) throw BadBytes("the player has no country");
    if (game.mState < State_playerControl || game.mState >= State_max) throw BadBytes("this is no time of a turn");
}

// ---------------------------------------------------------------- the files
std::string WarFile::path(const GameController& game) { return Global::mWritePath + game.scenario()->mGameConfigPath; }
bool WarFile::exists(const GameController& game) { return game.scenario() && FileUtils::fileExists(path(game)); }

void WarFile::remove(const GameController& game)
{
    if (game.scenario()) FileUtils::DeleteFile(path(game));
}

void WarFile::save(GameController& game)
{
    if (mIsKept && game.scenario()) engine::saveFile(path(game), write(game));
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
