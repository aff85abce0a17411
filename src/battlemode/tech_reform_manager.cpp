#include "battlemode/tech_reform_manager.h"

#include "battlemode/bm_global.h"
#include "foundation/record_stream.h"

using enum TechReformType;

namespace {
struct Branch {
    pieces_type type;
    std::array<TechReformType, 3> grades;
    TechReformType level;
};
constexpr Branch branches[] = {
    {pieces_type_infantry, {Type_juniorInfantry, Type_mediumInfantry, Type_highInfantry}, Type_infantryLevel},
    {pieces_type_cavalry, {Type_juniorCavalry, Type_mediumCavalry, Type_highCavalry}, Type_cavalryLevel},
    {pieces_type_Artillery, {Type_juniorArtillery, Type_mediumArtillery, Type_highArtillery}, Type_artilleryLevel}};

const std::vector<int>& madeBy(const TechReformManager& reforms, int countryId)
{
    static const std::vector<int> none;
    const auto* made = reforms.countryTech.find(countryId);
    return made ? *made : none;
}
}

void TechReformManager::init(const Scenario& scenario)
{
    for (const ScenarioCountryConfig& country : scenario.mCountryConfigs) {
        countryTech[country.m_countryId].clear();
        for (const int tech : country.startTech) addTech(country.m_countryId, tech);
    }
}

void TechReformManager::addTech(int countryId, int techId)
{
    if (!hasTech(countryId, techId)) countryTech[countryId].push_back(techId);
}

bool TechReformManager::hasTech(int countryId, int techId) const
{
    const auto& made = madeBy(*this, countryId);
    return std::ranges::find(made, techId) != made.end();
}

bool TechReformManager::hasTech(int countryId, TechReformType type) const
{
    return std::ranges::any_of(madeBy(*this, countryId), [type](int id) { return getConfigData(id).type == type; });
}

bool TechReformManager::hasPreTech(int countryId, int techId) const
{
    if (!countryTech.contains(countryId)) return false;
    const auto& before = getConfigData(techId).preIds;
    return before == std::vector{-1} || std::ranges::all_of(before, [&](int id) { return hasTech(countryId, id); });
}

// ---------------------------------------------------------------- effects
int TechReformManager::getMaxEffectTechId(int countryId, TechReformType type) const
{
    int last = -1;
    for (const int id : madeBy(*this, countryId))
        if (getConfigData(id).type == type && getConfigData(id).effectVal > -1) last = id;
    return last;
}

float TechReformManager::getEffectVal(int countryId, TechReformType type) const
{
    const int id = getMaxEffectTechId(countryId, type);
    return id == -1 ? 0 : getConfigData(id).effectVal;
}

int TechReformManager::getMaxPieceLevel(int countryId, pieces_type branch) const
{
    const auto found = std::ranges::find(branches, branch, &Branch::type);
    if (found == std::end(branches)) return -1;
    for (int grade = 2; grade >= 0; --grade)
        if (hasTech(countryId, found->grades[std::size_t(grade)])) return grade;
    return -1;
}

int TechReformManager::getRecruitPiecesLevel(int countryId, int piecesId) const
{
    const PiecesConfig& unit = GameConfigData::mPiecesConfig.at(piecesId);
    for (const Branch& branch : branches)
        if (BMGlobal::typeOf(unit, branch.type) && hasTech(countryId, branch.level)) return int(getEffectVal(countryId, branch.level));
    return 0;
}

int TechReformManager::getRandomGeneralLevel(int countryId, TechReformType type) const
{
    int level = 0;
    for (const int id : madeBy(*this, countryId))
        if (getConfigData(id).type == type) level = std::max(level, int(getConfigData(id).effectVal));
    return level;
}

std::vector<int> TechReformManager::getRandomGeneralRandId(int countryId, TechReformType type) const
{
    int highest = -1;
    for (const int id : madeBy(*this, countryId))
        if (getConfigData(id).type == type) highest = std::max(highest, id);
    return highest == -1 ? std::vector{1, 2, 3} : getConfigData(highest).generalRandId;
}

int TechReformManager::troopSlots(int countryId, int legionLevel) const
{
    return GameConfigData::mTroopLevel.at(legionLevel).troopsolt + int(getEffectVal(countryId, Type_troopSlotInLegion));
}

// ---------------------------------------------------------------- the tree
void TechReformManager::sortById(OrderedMap<int, std::vector<TechReformData>>& map)
{
    for (const auto& [id, reform] : GameConfigData::mTechReformData) map[reform.pageId].push_back(reform);
    for (auto& [page, reforms] : map) std::ranges::stable_sort(reforms, {}, &TechReformData::id);
}

int TechReformManager::getTechCount(int countryId, techPage page) const
{
    return int(std::ranges::count_if(madeBy(*this, countryId), [page](int id) { return getConfigData(id).pageId == int(page); }));
}

int TechReformManager::getNextTechId(int countryId, techPage page) const
{
    int first = -1, last = -1;
    for (const auto& [id, reform] : GameConfigData::mTechReformData) {
        if (reform.pageId != int(page)) continue;
        if (first == -1) first = id;
        if (hasTech(countryId, id)) last = id;
    }
    if (last == -1) return first;
    int next = -1;
    for (const auto& [id, reform] : GameConfigData::mTechReformData) {
        if (std::ranges::find(reform.preIds, last) == reform.preIds.end()) continue;
        const auto missing = std::ranges::find_if(reform.preIds, [&](int before) { return !hasTech(countryId, before); });
        if (missing != reform.preIds.end()) return *missing;
        next = id;
    }
    return next;
}
