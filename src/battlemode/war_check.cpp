#include "battlemode/war_check.h"

#include "battlemode/bm_common_define.h"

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
void cut(int& value, int low, int high) { value = std::clamp(value, low, high); }

void checkGeneral(int id, int& level, const std::vector<int>& skills, const std::vector<int>& levels)
{
    if (id != -1) known(Config::mGeneralDatas, id, "general");
    cut(level, 0, 100);
    must(skills.size() == levels.size(), "skills without levels");
    for (const int skill : skills)
        if (skill != -1) known(Config::m_skillData, skill, "skill");
}

void checkArmy(Army& army)
{
    known(Config::mPiecesConfig, army.mPiecesId, "unit");
    cut(army.mLevel, 0, 100);
    if (!(army.mHp > 0 && army.mHp < 1e6f)) army.mHp = Config::mPiecesConfig.at(army.mPiecesId).mHp;
    must(army.mCurHp > 0, "a troop has no health");
    army.mCurHp = std::min(army.mCurHp, army.mHp);
    for (const int skill : army.mSkillId)
        if (skill != -1) known(Config::m_skillData, skill, "skill");
}

void checkLegion(Legion& legion, int city, int country)
{
    must(legion.mCityId == city && legion.mCountryId == country && legion.Camp() == country, "a legion stands elsewhere");
    cut(legion.mLevel, 0, int(Config::mTroopLevel.size()) - 1);
    cut(legion.mExp, 0, most);
    checkGeneral(legion.mFirstGeneral, legion.mFirstGeneralLevel, legion.mFirstGeneralSkillId, legion.mFirstGeneralSkillLevel);
    checkGeneral(legion.mSecondGeneral, legion.mSecondGeneralLevel, legion.mSecondGeneralSkillId, legion.mSecondGeneralSkillLevel);
    for (const auto& army : legion.mArmies) checkArmy(*army);
}

void checkCity(const Global::CityTable& cities, CityData& city, int country)
{
    known(cities, city.mId, "city");
    must(city.mCountryId == country, "a city has two owners");
    cut(city.mMaxLegion, 0, 100);
    for (const int next : city.mSurroundingCities) known(cities, next, "city");
    for (const auto& legion : city.mLegions) checkLegion(*legion, city.mId, country);
    for (const auto& legion : city.mRebels) checkLegion(*legion, city.mId, BMCommonDefine::mRebelCountry);
}

void checkDiplomacy(DiplomacyManage& envoys)
{
    for (DiplomacyData& d : envoys.mDiplomacyData) {
        known(Config::mCountryConfig, d.mCountryIdA, "country"), known(Config::mCountryConfig, d.mCountryIdB, "country");
        must(d.mDiplomacyState >= DiplomacyState(0) && d.mDiplomacyState <= DiplomacyState::war, "nobody knows how countries stand");
        cut(d.mFriendValue, -100, 100);
    }
}

void checkManagers(War& war)
{
    for (auto& [city, buildings] : war.buildings.buildData) {
        known(war.cityConfigs(), city, "city");
        for (Building& building : buildings) {
            known(Config::mBuildingConfig, int(building.type), "building");
            cut(building.level, 0, BMCommonDefine::mMaxBuildingLevel);
        }
    }
    for (const auto& [country, reforms] : war.reforms.countryTech)
        for (const int reform : reforms) known(Config::mTechReformData, reform, "reform");
    for (auto& [city, people] : war.cityValues.populationDic) {
        known(war.cityConfigs(), city, "city");
        cut(people, -most, most);
    }
    for (auto& [city, calm] : war.cityValues.mStabilityValue) cut(calm, 0, 100);
}
}

void WarCheck::countries(const War& war, const std::vector<War::CountryRef>& countries)
{
    std::set<int> seen, cities;
    for (const auto& country : countries) {
        known(Config::mCountryConfig, country->mCountryId, "country");
        must(seen.insert(country->mCountryId).second, "a country is there twice");
        for (int* stock : {&country->mGold, &country->mWood, &country->mIron}) cut(*stock, -most, most);
        for (const auto& city : country->mCities) {
            must(cities.insert(city->mId).second, "a city is there twice");
            checkCity(war.cityConfigs(), *city, country->mCountryId);
        }
    }
    must(cities.size() == war.cityConfigs().size(), "a city is missing");
}

void WarCheck::rest(War& war)
{
    must(war.getPlayerCountryData() != nullptr, "the player has no country");
    must(war.mState >= State_playerControl && war.mState <= State_scenarioEnd, "a turn has no such time");
    cut(war.mCurrentTurn, 0, most);
    const auto count = [](int& number) { cut(number, -most, most); };
    war.WarStatistics::fields(count);
    checkDiplomacy(war.envoys);
    checkManagers(war);
}
