#include "battlemode/war_check.h"

#include "battlemode/build_manager.h"
#include "battlemode/city_value_manager.h"
#include "battlemode/diplomacy_manage.h"
#include "battlemode/tech_reform_manager.h"

#include <set>

namespace {
using Config = GameConfigData;
constexpr int most = 1'000'000'000; // of whatever is counted: more couldn't be added up

void must(bool holds, const char* what)
{
    if (!holds) throw BadBytes(what);
}
template<class Table, class Id> void known(const Table& table, const Id& id, const char* what)
{
    if (!table.contains(id)) throw BadBytes(fmt::format("there is no {} {}", what, int(id)));
}
void within(int value, int low, int high, const char* what)
{
    if (value < low || value > high) throw BadBytes(fmt::format("{}: {}", what, value));
}

void checkGeneral(int id, int level, const std::vector<int>& skills, const std::vector<int>& levels)
{
    if (id != -1) known(Config::mGeneralDatas, id, "general");
    within(level, 0, 100, "a general's level");
    must(skills.size() == levels.size(), "skills without levels");
    for (const int skill : skills)
        if (skill != -1) known(Config::m_skillData, skill, "skill");
}

void checkArmy(const Army& army)
{
    known(Config::mPiecesConfig, army.mPiecesId, "unit");
    within(army.mLevel, 0, 100, "a troop's level");
    must(army.mHp > 0 && army.mHp < 1e6f && army.mCurHp > 0 && army.mCurHp <= army.mHp, "a troop has no health");
    for (const int skill : army.mSkillId)
        if (skill != -1) known(Config::m_skillData, skill, "skill");
}

void checkLegion(const Legion& legion, int city, int country)
{
    must(legion.mCityId == city && legion.mCountryId == country && legion.Camp() == country, "a legion stands elsewhere");
    known(Config::mTroopLevel, legion.mLevel, "level of legions");
    within(legion.mExp, 0, most, "a legion's experience");
    checkGeneral(legion.mFirstGeneral, legion.mFirstGeneralLevel, legion.mFirstGeneralSkillId, legion.mFirstGeneralSkillLevel);
    checkGeneral(legion.mSecondGeneral, legion.mSecondGeneralLevel, legion.mSecondGeneralSkillId, legion.mSecondGeneralSkillLevel);
    for (const auto& army : legion.mArmies) checkArmy(*army);
}

void checkCity(const CityData& city, int country)
{
    known(Config::mCityConfig, city.mId, "city");
    must(city.mCountryId == country, "a city has two owners");
    within(city.mMaxLegion, 0, 100, "room for legions");
    for (const int next : city.mSurroundingCities) known(Config::mCityConfig, next, "city");
    for (const auto& legion : city.mLegions) checkLegion(*legion, city.mId, country);
    for (const auto& legion : city.mRebels) checkLegion(*legion, city.mId, BMCommonDefine::mRebelCountry);
}

void checkDiplomacy()
{
    for (const DiplomacyData& d : DiplomacyManage::Instance().mDiplomacyData) {
        known(Config::mCountryConfig, d.mCountryIdA, "country"), known(Config::mCountryConfig, d.mCountryIdB, "country");
        within(int(d.mDiplomacyState), 0, int(DiplomacyState::war), "how countries stand");
        within(d.mFriendValue, -100, 100, "friendliness");
    }
}

void checkManagers()
{
    for (const auto& [city, buildings] : BuildManager::Instance().buildData) {
        known(Config::mCityConfig, city, "city");
        for (const Building& building : buildings) {
            known(Config::mBuildingConfig, int(building.type), "building");
            within(building.level, 0, BMCommonDefine::mMaxBuildingLevel, "a building's level");
        }
    }
    for (const auto& [country, reforms] : TechReformManager::Instance().countryTech)
        for (const int reform : reforms) known(Config::mTechReformData, reform, "reform");
    for (const auto& [city, people] : CityValueManager::Instance().populationDic) {
        known(Config::mCityConfig, city, "city");
        within(people, -most, most, "people");
    }
    for (const auto& [city, calm] : CityValueManager::Instance().mStabilityValue) within(calm, 0, 100, "calm");
}
}

void WarCheck::countries(const std::vector<GameController::CountryRef>& countries)
{
    std::set<int> seen, cities;
    within(Legion::maxId, 0, most, "the next legion's number");
    for (const auto& country : countries) {
        known(Config::mCountryConfig, country->mCountryId, "country");
        must(seen.insert(country->mCountryId).second, "a country is there twice");
        for (const int stock : {country->mGold, country->mWood, country->mIron}) within(stock, -most, most, "a stock");
        for (const auto& city : country->mCities) {
            must(cities.insert(city->mId).second, "a city is there twice");
            checkCity(*city, country->mCountryId);
        }
    }
    must(cities.size() == Config::mCityConfig.size(), "a city is missing");
}

void WarCheck::rest(const GameController& game)
{
    must(game.getPlayerCountryData() != nullptr, "the player has no country");
    within(game.mState, State_playerControl, State_scenarioEnd, "the time of a turn");
    within(game.mCurrentTurn, 0, most, "the turn");
    WarStatistics counted = game;
    const auto check = [](int number) { within(number, -most, most, "a number"); };
    counted.fields(check);
    checkDiplomacy();
    checkManagers();
}
