#include "battlemode/war.h"

#include "battlemode/bm_common_define.h"
#include "battlemode/bm_global.h"
#include "battlemode/purse.h"

using LegionRef = War::LegionRef;
using CityRef = War::CityRef;
using CountryRef = War::CountryRef;

War::War(int scenario, const engine::Random& dice) : random(dice), mCurSelectedScenario(scenario) {}
War::War(War&& other) : War(-1, other.random) { *this = std::move(other); }

// ---------------------------------------------------------------- countries, cities, legions
CountryRef War::getCountryData(int countryId) const
{
    const auto* country = mCountriesData.find(countryId);
    return country ? *country : nullptr;
}

std::vector<CountryRef> War::GetAllCountories() const
{
    std::vector<CountryRef> all;
    for (const auto& [id, country] : mCountriesData) all.push_back(country);
    return all;
}

CityRef War::getCityDataByCityId(int cityId) const
{
    for (const auto& [id, country] : mCountriesData)
        if (auto city = country->getCityById(cityId)) return city;
    return nullptr;
}

std::vector<CityRef> War::getAllCitys() const
{
    std::vector<CityRef> all;
    for (const auto& [id, country] : mCountriesData) all.insert(all.end(), country->mCities.begin(), country->mCities.end());
    return all;
}

std::vector<LegionRef> War::getLegionByCityId(int cityId) const
{
    const auto city = getCityDataByCityId(cityId);
    return city ? city->mLegions : std::vector<LegionRef>();
}

std::vector<LegionRef> War::getLegionsByCountryId(int countryId) const
{
    std::vector<LegionRef> all;
    if (const auto country = getCountryData(countryId))
        for (const auto& city : country->mCities) all.insert(all.end(), city->mLegions.begin(), city->mLegions.end());
    return all;
}

bool War::canDefendCities(int general) const
{
    const auto isHis = [general](const LegionRef& legion) { return legion->isLedBy(general); };
    return !GetDeadGeneral(general) &&
           std::ranges::none_of(getAllCitys(), [&](const CityRef& city) { return std::ranges::any_of(city->mLegions, isHis); });
}

bool War::isCountryRuin(int countryId) const
{
    const auto country = getCountryData(countryId);
    return !country || country->mCities.empty();
}

std::vector<int> War::fallenCountries() const
{
    std::vector<int> fallen;
    for (const auto& [id, country] : mCountriesData)
        if (id != mPlayerCountryId && id != BMCommonDefine::mRebelCountry && country->mCities.empty()) fallen.push_back(id);
    return fallen;
}

void War::knowFallen()
{
    for (const int country : fallenCountries())
        if (mAiLostCountry.add(country, true)) mCurOccupyCountry = country;
}

const Scenario* War::scenario() const { return GameConfigData::mScenarioConfig.find(mCurSelectedScenario); }

float War::getScenarioResourceBoost(int countryId) const
{
    if (countryId == mPlayerCountryId) return 1;
    const auto* start = scenario() ? scenario()->getCountryConfigByCountryId(countryId) : nullptr;
    return (start ? start->mAiResourceBoost : 2) * rivalsBoost();
}

// Who has conquered much meets a Europe that pays for its coalition; who is weak is left to find his feet.
float War::rivalsBoost() const
{
    const auto country = getPlayerCountryData();
    const auto* start = scenario() ? scenario()->getCountryConfigByCountryId(mPlayerCountryId) : nullptr;
    if (!start || !country) return 1;
    const auto [wakes, whole] = start->mRivalsWake;
    const float share = std::clamp(float(country->cityCount() - wakes) / float(whole - wakes), 0.f, 1.f);
    return std::lerp(start->mRivalsBoost[0], start->mRivalsBoost[1], share);
}

bool War::isSpared(const CityData& city) const
{
    return !isPlayers(city) && envoys.getDiplomacyState(mPlayerCountryId, city.mCountryId) != DiplomacyState::war;
}

LegionRef War::makeLegion(int countryId, int cityId)
{
    const auto legion = std::make_shared<Legion>(mNextLegion++, countryId, cityId);
    legion->mName = BMGlobal::getLegionName(random);
    return legion;
}

// ---------------------------------------------------------------- where legions may go
bool War::canLegionMoveTohere(const Legion& legion, const CityData& city) const
{
    const int there = legion.mCountryId == city.mCountryId ? city.friendLegionCount() : city.attackLegionCount();
    return !legion.isLegionMoved(mCurrentTurn) && there < city.mMaxLegion;
}

LegionRef War::legionThatCanGo(const CityData& from, const CityData& to) const
{
    const auto found = std::ranges::find_if(from.mLegions, [&](const LegionRef& legion) { return canLegionMoveTohere(*legion, to); });
    return found == from.mLegions.end() ? nullptr : *found;
}

std::vector<int> War::canMoveCitys(int cityId) const
{
    std::vector<int> open;
    if (const auto city = getCityDataByCityId(cityId))
        for (const int id : city->mSurroundingCities)
            if (const auto next = getCityDataByCityId(id); next && legionThatCanGo(*city, *next)) open.push_back(id);
    return open;
}

War::WaysOut War::waysOut(const CityData& city) const
{
    std::vector<LegionRef> legions = city.mLegions;
    std::ranges::sort(legions, {}, [](const LegionRef& legion) { return std::pair(-legion->mLevel, legion->mId); });
    WaysOut ways;
    for (const int id : city.mSurroundingCities) {
        const auto next = getCityDataByCityId(id);
        if (!next || next->mCountryId != city.mCountryId) continue;
        for (int room = next->mMaxLegion - next->friendLegionCount(); room > 0 && ways.size() < legions.size();) {
            const LegionRef& legion = legions[ways.size()];
            room -= legion->outlivesRetreat(); // else its place is free again
            ways.emplace_back(legion, next);
        }
    }
    return ways;
}

Retreat War::retreatFrom(const CityData& city) const
{
    const WaysOut ways = waysOut(city);
    Retreat retreat;
    for (const LegionRef& legion : city.mLegions)
        for (const auto& army : legion->mArmies)
            retreat.add(*army, std::ranges::find(ways, legion, &WaysOut::value_type::first) != ways.end());
    return retreat;
}

void War::keepQuiet()
{
    for (const auto& city : getAllCitys())
        if (isPlayers(*city))
            cityValues.calm(city->mId);
        else
            for (const auto& legion : city->mLegions) legion->rest(mCurrentTurn);
}

// ---------------------------------------------------------------- its end, and money
bool War::IsOccupyAllCitys() const
{
    return std::ranges::all_of(mCountriesData,
                               [this](const auto& entry) { return entry.first == mPlayerCountryId || entry.second->mCities.empty(); });
}

bool War::isCanMaintainCurLegion() const
{
    const auto country = getPlayerCountryData();
    const Stocks stocks = Purse::stocksOf(*country), income = country->getAddMaterial(*this), upkeep = country->getCostMaterial(*this);
    for (std::size_t r = 0; r < stocks.size(); ++r)
        if (stocks[r] + income[r] - upkeep[r] < 0) return false;
    return true;
}
