#include "ai/war/ai_condition_filter.h"

#include "battlemode/bm_global.h"
#include "battlemode/prey.h"

using enum AiBehaviorExecuteType;
using Legions = AiConditionFilter::Legions;
using Cities = AiConditionFilter::Cities;
using CityRef = AiConditionFilter::CityRef;

namespace {
constexpr std::size_t kinds = std::size_t(LegionInCitySvLessThan) + 1;

float strengthOf(const War& war, const CityData& city) { return city.getBattleValue(war, true); }
int worthOf(const War& war, const CityData& city) { return war.buildings.getBuildTotalLevel(city.mId); }

struct Strengths {
    float own = 0, enemies = 0;
};
Strengths strengthsOf(const War& war, int country)
{
    Strengths sum;
    for (const auto& [id, other] : war.mCountriesData) {
        float* side = id == country ? &sum.own : war.envoys.getDiplomacyState(country, id) == DiplomacyState::war ? &sum.enemies : nullptr;
        if (!side) continue;
        for (const auto& city : other->mCities)
            for (const auto& legion : city->mLegions) *side += legion->getLegionBattleVal();
    }
    return sum;
}

// ---------------------------------------------------------------- tests by kind; a kind without one doesn't stand in such a list
using LegionTest = bool (*)(const AiConditionFilter&, const Legion&, int v, const CityData* target);
std::array<LegionTest, kinds> makeLegionTests()
{
    std::array<LegionTest, kinds> tests{};
    const auto add = [&](AiBehaviorExecuteType kind, LegionTest test) { tests[std::size_t(kind)] = test; };
    using F = AiConditionFilter;
    add(HpLost, [](const F&, const Legion& l, int v, const CityData*) { return l.needRecover() == (v == 1); });
    add(BattleValueIsHigher, [](const F& f, const Legion& l, int v, const CityData* target) {
        return !target || (l.getLegionBattleVal() >= strengthOf(f.war(), *target)) == (v == 1);
    });
    add(HaveLegionCanRecuit,
        [](const F& f, const Legion& l, int v, const CityData*) { return F::isLegionCanAddTroop(f.war(), l) == (v == 1); });
    add(LegionBattleValueBigThan, [](const F&, const Legion& l, int v, const CityData*) { return l.getLegionBattleVal() >= float(v); });
    add(LegionBattleValueLessThan, [](const F&, const Legion& l, int v, const CityData*) { return l.getLegionBattleVal() < float(v); });
    add(LegionHpLessThan, [](const F&, const Legion& l, int v, const CityData*) { return l.getHpPercent() * 100 < float(v); });
    add(HaveLegionNoSecondGeneral, [](const F&, const Legion& l, int v, const CityData*) { return (l.mSecondGeneral == -1) == (v == 1); });
    add(LegionInFrontline, [](const F& f, const Legion& l, int v, const CityData*) { return f.isLegionInFrontline(l) == (v == 1); });
    add(LegionCanMoveToOwnCity,
        [](const F& f, const Legion& l, int v, const CityData*) { return f.isLegionCanMoveToOwnOtherCity(l) == (v == 1); });
    add(LegionInCitySvBigThan,
        [](const F& f, const Legion& l, int v, const CityData*) { return f.war().cityValues.getStabilityValue(l.mCityId) >= v; });
    add(LegionInCitySvLessThan,
        [](const F& f, const Legion& l, int v, const CityData*) { return f.war().cityValues.getStabilityValue(l.mCityId) < v; });
    return tests;
}

using CityTest = bool (*)(const AiConditionFilter&, const CityData&, int v);
std::array<CityTest, kinds> makeCityTests()
{
    std::array<CityTest, kinds> tests{};
    const auto add = [&](AiBehaviorExecuteType kind, CityTest test) { tests[std::size_t(kind)] = test; };
    using F = AiConditionFilter;
    add(CityValueBigThan, [](const F& f, const CityData& c, int v) { return worthOf(f.war(), c) >= v; });
    add(CityValueLessThan, [](const F& f, const CityData& c, int v) { return worthOf(f.war(), c) < v; });
    add(HaveCityCanBuild, [](const F& f, const CityData& c, int v) { return f.war().buildings.hasCanBuildSlot(c.mId) == (v == 1); });
    add(CityInFrontlineHaveNoLegion,
        [](const F& f, const CityData& c, int v) { return f.isCityInFrontline(c) && c.mLegions.empty() == (v == 1); });
    add(CityInFrontLine, [](const F& f, const CityData& c, int v) { return f.isCityInFrontline(c) == (v == 1); });
    add(CityHaveNotLegion, [](const F&, const CityData& c, int v) { return c.mLegions.empty() == (v == 1); });
    add(CityPopulationCapBigThan,
        [](const F& f, const CityData& c, int v) { return f.war().cityValues.getCityPopulationMaxNum(c.mId) >= v; });
    add(CityPopulationCapLessThan,
        [](const F& f, const CityData& c, int v) { return f.war().cityValues.getCityPopulationMaxNum(c.mId) < v; });
    add(CityPopulationBigThan, [](const F& f, const CityData& c, int v) { return f.war().cityValues.getPopulationValue(c.mId) >= v; });
    add(CityPopulationLessThan, [](const F& f, const CityData& c, int v) { return f.war().cityValues.getPopulationValue(c.mId) < v; });
    add(CitySvBigThan, [](const F& f, const CityData& c, int v) { return f.war().cityValues.getStabilityValue(c.mId) >= v; });
    add(CitySvLessThan, [](const F& f, const CityData& c, int v) { return f.war().cityValues.getStabilityValue(c.mId) < v; });
    add(NeighborRebelCity,
        [](const F& f, const CityData& c, int) { return BMGlobal::isRebelCountry(c.mCountryId) && f.isOtherCountryCityInFrontline(c); });
    return tests;
}

bool isExtreme(AiBehaviorExecuteType kind)
{
    return kind == NeighborEnemyCityValueBiggest || kind == NeighborEnemyLegionBattleValueBiggest ||
           kind == NeighborEnemyLegionBattleValueLeast;
}

void keepExtreme(const War& war, Cities& list, AiBehaviorExecuteType kind) // of equal ones the first
{
    if (list.size() < 2) return;
    const auto value = [&war, kind](const CityRef& c) {
        return kind == NeighborEnemyCityValueBiggest           ? float(worthOf(war, *c))
               : kind == NeighborEnemyLegionBattleValueBiggest ? strengthOf(war, *c)
                                                               : -strengthOf(war, *c);
    };
    list = {*std::ranges::max_element(list, {}, value)};
}
}

// ---------------------------------------------------------------- what conditions ask
bool AiConditionFilter::isLegionCanAddTroop(const War& war, const Legion& legion)
{
    return legion.getArmyCount() < war.reforms.troopSlots(legion.mCountryId, legion.mLevel);
}

bool AiConditionFilter::isCityInFrontline(const CityData& city) const
{
    return anyNeighbour(city, [&](const CityData& c) { return c.mCountryId != city.mCountryId; });
}

bool AiConditionFilter::isOtherCountryCityInFrontline(const CityData& city) const
{
    return city.mCountryId != country_ && anyNeighbour(city, [this](const CityData& c) { return c.mCountryId == country_; });
}

bool AiConditionFilter::isLegionInFrontline(const Legion& legion) const
{
    const CityRef* city = all_.find(legion.mCityId);
    return city && (*city)->mCountryId == legion.mCountryId && isCityInFrontline(**city);
}

bool AiConditionFilter::isLegionCanMoveToOwnOtherCity(const Legion& legion) const
{
    const CityRef* city = all_.find(legion.mCityId);
    return city && (*city)->mCountryId == legion.mCountryId &&
           anyNeighbour(**city, [&](const CityData& c) { return c.mCountryId == legion.mCountryId && c.canAddFriendLegion(); });
}

bool AiConditionFilter::isEnemyForAttack(const CityData& city) const
{
    return city.mCountryId != country_ && war_.envoys.isAiEnimyForAttack(country_, city.mCountryId);
}

std::vector<int> AiConditionFilter::getTargetCityNerghborByRange(const CityData& target, int range) const
{
    std::vector<int> found;
    if (range <= 0) return found;
    found = target.mSurroundingCities;
    for (int r = 2; r <= range; ++r)
        for (std::size_t i = 0, ring = found.size(); i < ring; ++i)
            if (const CityRef* city = all_.find(found[i]))
                for (const int id : (*city)->mSurroundingCities)
                    if (std::ranges::find(found, id) == found.end()) found.push_back(id);
    return found;
}

// ---------------------------------------------------------------- legions
Legions AiConditionFilter::ownLegions() const { return war_.getLegionsByCountryId(country_); }

void AiConditionFilter::nearest(Legions& list, const CityData& target) const
{
    if (list.size() < 2) return;
    for (int range = 1; range <= 4; ++range) {
        const std::vector<int> around = getTargetCityNerghborByRange(target, range);
        const auto found =
            std::ranges::find_if(list, [&](const LegionRef& l) { return std::ranges::find(around, l->mCityId) != around.end(); });
        if (found != list.end()) {
            list = {LegionRef(*found)};
            return;
        }
    }
    list.resize(1);
}

Legions AiConditionFilter::legions(const Conditions& conditions, const CityRef& target) const
{
    static const auto tests = makeLegionTests();
    Legions list;
    bool first = true;
    for (const auto& [kind, v] : conditions) {
        const LegionTest test = tests.at(std::size_t(kind));
        const bool needsTarget = kind == BattleValueIsHigher || kind == LegionNearestToTargetCity;
        const bool stands = test || kind == LegionNearestToTargetCity || kind == LegionBattleValueIsBiggest;
        if (first && stands && (target || !needsTarget)) list = ownLegions();
        if (test)
            std::erase_if(list, [&](const LegionRef& l) { return !test(*this, *l, v, target.get()); });
        else if (kind == LegionNearestToTargetCity && target)
            nearest(list, *target);
        else if (kind == LegionBattleValueIsBiggest && list.size() > 1) {
            // Of equal ones the first when it collects, the last when it narrows.
            if (!first) std::ranges::reverse(list);
            list = {LegionRef(*std::ranges::max_element(list, {}, [](const LegionRef& l) { return l->getLegionBattleVal(); }))};
        }
        if (list.empty()) break;
        first = false;
    }
    return list;
}

// ---------------------------------------------------------------- cities
Cities AiConditionFilter::source(const aiBehaviorCondtion& first, bool enemies) const
{
    const CountryData& own = *war_.getCountryData(country_);
    Cities list;
    if (first.mExecuteType == NeighborRebelCity) {
        for (const auto& city : own.mCities)
            for (const int id : city->mSurroundingCities)
                if (const CityRef* neighbour = all_.find(id)) list.push_back(*neighbour);
    } else if (isExtreme(first.mExecuteType) || (enemies && first.mExecuteType != CityInFrontlineHaveNoLegion)) {
        for (const auto& [id, city] : all_)
            if (isEnemyForAttack(*city)) list.push_back(city);
    } else
        list = own.mCities;
    return list;
}

Cities AiConditionFilter::cities(const Conditions& conditions, bool enemies) const
{
    static const auto tests = makeCityTests();
    Cities list;
    bool first = true;
    for (const auto& condition : conditions) {
        const auto kind = condition.mExecuteType;
        const CityTest test = tests.at(std::size_t(kind));
        if (first && (test || isExtreme(kind))) list = source(condition, enemies);
        if (test)
            std::erase_if(list, [&](const CityRef& c) { return !test(*this, *c, condition.mValue); });
        else if (isExtreme(kind)) {
            std::erase_if(list, [&](const CityRef& c) { return isEnemyForAttack(*c) && !isOtherCountryCityInFrontline(*c); });
            keepExtreme(war_, list, kind);
        }
        if (list.empty()) break;
        first = false;
    }
    return list;
}

// ---------------------------------------------------------------- the country itself
namespace {
bool countryHolds(const War& war, int country, AiBehaviorExecuteType kind, int v)
{
    struct Page {
        AiBehaviorExecuteType more, less;
        techPage page;
    };
    static constexpr Page pages[] = {{TecReformLandCountBigThan, TecReformLandCountLessThan, techPage::page_Infan},
                                     {TecReformCavalvyCountBigThan, TecReformCavalvyCountLessThan, techPage::page_cava},
                                     {TecReformCannonCountBigThan, TecReformCannonCountLessThan, techPage::page_arti},
                                     {TecReformMilitaryCountBigThan, TecReformMilitaryCountLessThan, techPage::page_milit},
                                     {TecReformBuildCountBigThan, TecReformBuildCountLessThan, techPage::page_inter}};
    for (const Page& p : pages) {
        if (kind == p.more) return war.reforms.getThisPageCount(country, p.page) > v;
        if (kind == p.less) return war.reforms.getThisPageCount(country, p.page) < v;
    }
    if (kind == ResourceLeast) {
        const CountryData& c = *war.getCountryData(country);
        const int stocks[] = {c.mGold, c.mWood, c.mIron};
        return v >= 0 && v < 3 && stocks[v] == std::ranges::min(stocks);
    }
    if (kind == EnemyMeBattleValueCapLessThan || kind == EnemyMeBattleValueCapBigThan) {
        const Strengths s = strengthsOf(war, country);
        return kind == EnemyMeBattleValueCapLessThan ? s.enemies - s.own < float(v) : s.enemies - s.own > float(v);
    }
    if (kind == CityHaveNotLegion) { // all of a neighbour's
        const int prey = war.envoys.getACanToWarCountry(country);
        return prey != -1 && isPrey(war, prey) == (v == 1);
    }
    return true;
}
}

bool AiConditionFilter::holds(const Conditions& conditions) const
{
    return std::ranges::all_of(conditions, [this](const auto& c) { return countryHolds(war_, country_, c.mExecuteType, c.mValue); });
}

int AiConditionFilter::getAtackValue(const War& war, int country)
{
    const auto* start = war.scenario() ? war.scenario()->getCountryConfigByCountryId(country) : nullptr;
    if (war.isCountryRuin(country) || !start) return 0;
    const Strengths s = strengthsOf(war, country);
    const int value = (start->mAiType != aiType::defend ? 30 : -30) + (s.own >= s.enemies ? 40 : 0) + (s.enemies - s.own < 600 ? 10 : -40);
    return std::clamp(value, -100, 100);
}

int AiConditionFilter::getDiplomacyValue(const War& war, int country)
{
    if (war.isCountryRuin(country)) return 0;
    int allies = 0, others = 0;
    for (const auto& [id, other] : war.mCountriesData)
        if (id != country) (war.envoys.getDiplomacyState(country, id) == DiplomacyState::ally ? allies : others)++;
    if (others == 0) return -100;
    if (allies == 0) return 100;
    return allies > others ? -30 : allies == others ? -10 : 30;
}
