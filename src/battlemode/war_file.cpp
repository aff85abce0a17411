#include "battlemode/war_file.h"

#include "battlemode/bm_global.h"
#include "battlemode/war_check.h"
#include "engine/scene/files.h"
#include "engine/scene/log.h"
#include "engine/scene/saving.h"
#include "foundation/file_utils.h"
#include "foundation/global.h"
#include "profile/player_data.h"

#include <set>

namespace {
using Countries = std::vector<War::CountryRef>;

// What older files lack at their end stays as the tables have it.
template<class S, class Map> void newer(S& s, Map& map)
{
    if constexpr (S::reading) {
        Map read;
        if (s.newer(read)) map = std::move(read);
    } else
        s(map);
}

template<class S> void fields(S& s, War& war, Countries& countries, std::vector<int>& fallen)
{
    s(countries);
    std::vector<int> eventCities; // always none
    s(war.mState, war.mPlayerCountryId, war.mCurrentTurn, eventCities);
    s(war.mDeadGeneralLogic, war.mDeadSpecialTroopLogic, war.mRandomGeneralLogic);
    war.WarStatistics::fields(s);
    s(war.envoys.mDiplomacyData);
    newer(s, war.buildings.buildData);
    newer(s, war.reforms.countryTech);
    newer(s, war.cityValues.populationDic);
    newer(s, war.cityValues.mStabilityValue);
    s(war.mStartGuidStep);
    std::vector<std::string>& news = war.mNewsToTell;
    // The last fields are only written where they hold something, and then those before them as well: a reader knows them by their order.
    if (S::reading || !fallen.empty() || !news.empty()) s.newer(fallen); // those that are still news to the player
    if (S::reading || !news.empty()) s.newer(news);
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

template<class Do> void forLegions(const Countries& countries, Do act)
{
    for (const auto& country : countries)
        for (const auto& city : country->mCities)
            for (const auto* legions : {&city->mLegions, &city->mRebels}) std::ranges::for_each(*legions, [&](const auto& l) { act(*l); });
}

// Each legion tells the next one's number. Where that can't be, all of them are numbered anew.
int nextLegion(const Countries& countries)
{
    int next = 0;
    std::set<int> numbers;
    bool sound = true;
    forLegions(countries, [&](const Legion& legion) {
        next = std::max(next, legion.mNextLegion);
        sound = numbers.insert(legion.mId).second && sound;
    });
    if (sound && (numbers.empty() || (*numbers.begin() >= 0 && *numbers.rbegin() < next && next < 1'000'000'000))) return next;
    next = 0;
    forLegions(countries, [&](Legion& legion) { legion.mId = next++; });
    return next;
}

void useCountries(War& war, const Countries& countries)
{
    WarCheck::countries(war, countries);
    for (const auto& country : countries) {
        for (const auto& city : country->mCities) takeBackOrders(*city);
        war.addCountry(country);
    }
    war.mNextLegion = nextLegion(countries);
}

// Relations, buildings, reforms, people and calm.
void fillFromTables(War& war)
{
    war.envoys.initStartDiplomacData(*war.scenario());
    war.buildings.init();
    war.reforms.init(*war.scenario());
    war.cityValues.initFromConfig();
}
}

// ---------------------------------------------------------------- the bytes
Bytes WarFile::write(const War& war)
{
    ByteWriter out;
    RecordWriter s(out);
    Countries countries = war.GetAllCountories();
    forLegions(countries, [&](Legion& legion) { legion.mNextLegion = war.mNextLegion; });
    std::vector<int> fallen;
    for (const int country : war.fallenCountries())
        if (!war.mAiLostCountry.contains(country)) fallen.push_back(country);
    fields(s, const_cast<War&>(war), countries, fallen); // a writer only looks
    return out.take();
}

War WarFile::read(const War& before, std::span<const std::uint8_t> bytes)
{
    War war = before.another();
    fillFromTables(war);
    ByteReader in(bytes);
    RecordReader s(in);
    Countries countries;
    std::vector<int> fallen;
    fields(s, war, countries, fallen);
    useCountries(war, countries);
    for (const int country : war.fallenCountries())
        if (std::ranges::find(fallen, country) == fallen.end()) war.mAiLostCountry[country] = true;
    WarCheck::rest(war);
    return war;
}

// ---------------------------------------------------------------- the files
std::string WarFile::path(const War& war) { return Global::mWritePath + war.scenario()->mGameConfigPath; }
namespace {
bool isKnown(const War& war) { return std::ranges::find(PlayerData::mSavedWars, war.mCurSelectedScenario) != PlayerData::mSavedWars.end(); }
}

bool WarFile::exists(const War& war) { return war.scenario() && isKnown(war) && engine::fileExists(path(war)); }

// The file stays while the disk has a profile that knows the war: it may hold the only trace of a victory.
void WarFile::remove(const War& war)
{
    if (!isKept || !war.scenario()) return;
    std::erase(PlayerData::mSavedWars, war.mCurSelectedScenario);
    if (engine::fileExists(path(war)) && PlayerData::saveToFile()) engine::removeFile(path(war));
}

void WarFile::save(const War& war)
{
    if (!isKept || !war.scenario()) return;
    if (!isKnown(war)) PlayerData::mSavedWars.push_back(war.mCurSelectedScenario), PlayerData::saveToFile();
    engine::saveFileSoon(path(war), write(war));
}

void WarFile::saveProfileAfter(const War& war)
{
    if (engine::finishSaving(path(war))) PlayerData::saveToFile();
}

std::optional<War> WarFile::load(const War& before, std::string& broken)
{
    if (!exists(before)) return {};
    const std::string file = path(before);
    try {
        const auto bytes = engine::readFile(file);
        if (!bytes) return {};
        return read(before, *bytes);
    } catch (const std::exception& error) {
        broken = engine::setAside(file);
        logError("the war can't be read: {}. It lies in {} now", error.what(), broken);
        return {};
    }
}

War WarFile::loadStart(const War& before)
{
    War war = before.another();
    const Scenario& scenario = *war.scenario();
    const auto bytes = FileUtils::getFileBinaryData(scenario.mGameConfigPath);
    if (!bytes) throw BadResource(scenario.mGameConfigPath + ": this file is missing");
    ByteReader in(*bytes);
    Countries countries;
    RecordReader{in}(countries);
    useCountries(war, countries);
    for (const auto& city : war.getAllCitys())
        for (const auto& legion : city->mLegions) legion->mName = BMGlobal::getLegionName(war.random);
    fillFromTables(war);
    return war;
}
