#include "ai/war/ai_manage.h"

#include "ai/war/ai_behavior_execute.h"
#include "battlemode/bm_global.h"
#include "foundation/text.h"

#include <optional>
#include <set>

using enum AiBehaviorType;

namespace {
// The row that raises this type of building alone, where there is one.
std::optional<AiBehaviorType> rowFor(BuildType type)
{
    switch (type) {
    case BuildType::type_indusCenter: return UpgradeIndusCenter;
    case BuildType::type_woodFact: return UpgradeWoodFact;
    case BuildType::type_ironFact: return UpgradeIronFact;
    case BuildType::type_busiCenter: return UpgradeBusiCenter;
    case BuildType::type_bank: return UpgradeBank;
    case BuildType::type_supplyFact: return UpgradeSupplyFact;
    case BuildType::type_militaryCenter: return UpgradeMilitaryCenter;
    case BuildType::type_trainCamp: return UpgradeTrainCamp;
    case BuildType::type_fort: return UpgradeFort;
    case BuildType::type_cityDefend:
    case BuildType::type_none: break;
    }
    return {};
}

BuildType raisedBy(AiBehaviorType row)
{
    for (int type = 0; type <= int(BuildType::Max); ++type)
        if (rowFor(BuildType(type)) == row) return BuildType(type);
    return BuildType::type_none;
}
bool raisesAType(AiBehaviorType row) { return raisedBy(row) != BuildType::type_none; }

techPage pageOf(AiBehaviorType type)
{
    switch (type) {
    case UpdateTecReformCavalvy: return techPage::page_cava;
    case UpdateTecReformCannon: return techPage::page_arti;
    case UpdateTecReformMilitary: return techPage::page_milit;
    case UpdateTecReformBuild: return techPage::page_inter;
    default: return techPage::page_Infan;
    }
}
}

// ---------------------------------------------------------------- the whole turn
Steps AiManage::aiStart()
{
    collectCities();
    co_await game_.host().attempt(handleAllAiCountryRebel());
    std::set<int> had;
    while (IsInAiControl()) {
        const std::vector<int> left = countries();
        const auto next = std::ranges::find_if(left, [&](int id) { return !had.contains(id); });
        if (next == left.end()) break;
        const int country = *next;
        had.insert(country);
        game_.showReport(country);
        co_await game_.host().attempt(playCountry(country));
    }
    if (!IsInAiControl()) co_return;
    for (const auto& legion : game_.getLegionsByCountryId(BMCommonDefine::mRebelCountry)) legion->recoverTroop();
}

std::vector<int> AiManage::countries() const
{
    std::vector<int> ids;
    for (const auto& [id, country] : game_.mCountriesData)
        if (id != game_.mPlayerCountryId && !BMGlobal::isRebelCountry(id) && !game_.isCountryRuin(id)) ids.push_back(id);
    return ids;
}

// Once for each war: in this order they are weighed up, whoever holds them later.
void AiManage::collectCities()
{
    if (game_.mAllCityDatas.empty())
        for (const auto& city : game_.getAllCitys()) game_.mAllCityDatas[city->mId] = city;
}

Steps AiManage::handleAllAiCountryRebel()
{
    std::vector<int> restless;
    for (const int country : countries())
        for (const auto& city : game_.getCountryData(country)->mCities) {
            game_.host().attempt([&] { game_.bornOneRebel(*city); });
            if (city->rebelLegionCount() > 0) restless.push_back(city->mId);
        }
    for (std::size_t i = 0; i < restless.size() && IsInAiControl(); ++i) {
        const int city = restless[i];
        game_.showReport(game_.getCityDataByCityId(city)->mCountryId);
        game_.addReport(Msg::getMsgByKey("key_risingAbroad", game_.cityConfig(city).mName));
        co_await game_.handleOneRebelLegion(city);
        co_await game_.view().breathe();
    }
}

// ---------------------------------------------------------------- one country
AiStateType AiManage::getAiStateType(const War& war, int country)
{
    const CountryData& data = *war.getCountryData(country);
    const int attack = AiConditionFilter::getAtackValue(war, country), diplomacy = AiConditionFilter::getDiplomacyValue(war, country);
    const auto yields = data.getAddMaterial(war);
    const int least = std::min({data.mGold, data.mIron, data.mWood});
    const auto holds = [&](AiStateConditionType kind, int v) {
        switch (kind) {
        case AiStateConditionType::AttackMoreThan: return attack > v;
        case AiStateConditionType::DiplomacyMoreThan: return diplomacy > v;
        case AiStateConditionType::AttackLessThan: return attack < v;
        case AiStateConditionType::DiplomacyLessThan: return diplomacy < v;
        case AiStateConditionType::AnyResourceProductMoreThan: return std::ranges::max(yields) >= v;
        case AiStateConditionType::AnyResourceProductLessThan: return std::ranges::min(yields) < v;
        case AiStateConditionType::LeastResourceBigThan: return least >= v;
        case AiStateConditionType::LeastResourceLessThan: return least < v;
        }
        return false;
    };
    for (const auto& [id, row] : GameConfigData::mAiStateData)
        if (std::ranges::all_of(row.mCondition, [&](const auto& c) { return holds(c.first, c.second); })) return row.mStateType;
    return AiStateType::Attack;
}

const std::vector<aiBehaviorData>& AiManage::getAiBehaviorDatas(AiStateType state)
{
    switch (state) {
    case AiStateType::Attack: return GameConfigData::mAiAttackData;
    case AiStateType::Defend: return GameConfigData::mAiDefendData;
    case AiStateType::Build: return GameConfigData::mAiBuildData;
    case AiStateType::Diplomacy: return GameConfigData::mAiDiplomacyData;
    }
    static const std::vector<aiBehaviorData> none;
    return none;
}

Steps AiManage::playCountry(int country)
{
    collectCities();
    mCurExecuteCountry = country;
    mExcutedData.clear();
    state_ = getAiStateType(game_, country);
    used_.assign(getAiBehaviorDatas(state_).size(), false);
    const bool inControl = IsInAiControl(); // somebody may end it during any wait
    more_ = true;
    for (std::size_t deeds = 0; more_ && deeds <= used_.size(); ++deeds) {
        co_await game_.host().attempt(doNext());
        while (frame_.isFull()) co_await nextFrame();
        if (IsInAiControl() != inControl || game_.isCountryRuin(country)) co_return;
    }
}

// A row counts as used while it is tried: one that fails has had its turn.
Steps AiManage::doNext()
{
    collectCities();
    const auto& rows = getAiBehaviorDatas(state_);
    std::optional<AiExcuteData> deed;
    std::size_t row = 0;
    for (; row < rows.size() && !deed; ++row) {
        if (used_[row]) continue;
        used_[row] = true;
        deed = dealOneBehaviorData(rows[row]);
        used_[row] = deed.has_value();
    }
    more_ = deed && int(mExcutedData.size()) + 1 < mOneTurnAiExcuteTime;
    if (!deed) co_return;
    mExcutedData.push_back(*deed);
    const std::function<Steps()> act = [this, deed] { return executeAiBehavior(*deed); };
    co_await game_.carryOut(act);
    mDeeds({mCurExecuteCountry, state_, rows[row - 1], *deed});
    co_await game_.view().breathe();
}

// ---------------------------------------------------------------- who acts, and on what
bool AiManage::hasDone(AiBehaviorType type, const std::shared_ptr<Legion>& legion, const std::shared_ptr<CityData>& city) const
{
    return std::ranges::any_of(mExcutedData, [&](const AiExcuteData& d) {
        return d.mBType == type && (legion ? d.mExecuteLegion == legion : d.mExecuteCity == city);
    });
}

std::optional<AiExcuteData> AiManage::dealOneBehaviorData(const aiBehaviorData& row) const
{
    switch (row.mBehaviorType) {
    case Recover:
    case AddTroop:
    case RecruitGeneral:
    case MoveLegion:
    case ToAttack: return forLegion(row);
    case UpgradeBuild:
    case ToBuild:
    case BuildLegion: return forCity(row);
    default: break;
    }
    if (raisesAType(row.mBehaviorType)) return forCity(row);
    const bool envoys = row.mBehaviorType == BreakAlly || row.mBehaviorType == ToPeace || row.mBehaviorType == ToAlly;
    const AiConditionFilter filter(game_, mCurExecuteCountry);
    if (!filter.holds(envoys ? row.mTargetCondition : row.mOperatorCondition)) return {};
    return AiExcuteData{row.mBehaviorType, nullptr, nullptr, mCurExecuteCountry};
}

std::optional<AiExcuteData> AiManage::forLegion(const aiBehaviorData& row) const
{
    const AiConditionFilter filter(game_, mCurExecuteCountry);
    const bool marches = row.mBehaviorType == MoveLegion || row.mBehaviorType == ToAttack;
    std::shared_ptr<CityData> target;
    if (marches) {
        const auto cities = filter.cities(row.mTargetCondition, row.mBehaviorType == ToAttack);
        if (cities.empty()) return {};
        target = cities.front();
    }
    for (const auto& legion : filter.legions(row.mOperatorCondition, target)) {
        if (marches && legion->isLegionMoved(game_.mCurrentTurn)) continue;
        if (row.mBehaviorType == ToAttack && hasDone(ToAttack, legion, nullptr)) continue;
        return AiExcuteData{row.mBehaviorType, legion, target, -1};
    }
    return {};
}

std::optional<AiExcuteData> AiManage::forCity(const aiBehaviorData& row) const
{
    const AiConditionFilter filter(game_, mCurExecuteCountry);
    const bool raises = row.mBehaviorType == UpgradeBuild || raisesAType(row.mBehaviorType);
    for (const auto& city : filter.cities(row.mOperatorCondition, false)) {
        if (raises && hasDone(row.mBehaviorType, nullptr, city)) continue;
        if (raisesAType(row.mBehaviorType) && !game_.buildings.isCanBuildForAiWithType(city->mId, raisedBy(row.mBehaviorType))) return {};
        return AiExcuteData{row.mBehaviorType, nullptr, city, -1};
    }
    return {};
}

// ---------------------------------------------------------------- the deed
Steps AiManage::executeAiBehavior(AiExcuteData deed)
{
    AiBehaviorExecute execute(game_);
    const int country = mCurExecuteCountry;
    const auto& [type, legion, city, ofCountry] = deed;
    const bool own = city && city->mCountryId == country;
    switch (type) {
    case Recover: execute.handleAiRecover(*legion); break;
    case AddTroop: execute.handleAiAddArmy(*legion); break;
    case RecruitGeneral: execute.handleAiAddSecondGeneral(*legion); break;
    case MoveLegion:
        if (!own || city->canAddFriendLegion()) co_await execute.handdleAiLegionMove(legion, city);
        break;
    case ToAttack:
        if (!own) co_await execute.hadleAiLegionAttack(legion, city);
        break;
    case BuildLegion: execute.handleAiNewLegion(country, *city); break;
    case UpgradeBuild: execute.handleAiUpdateBuild(*city, BuildType::type_none); break;
    case BreakAlly: execute.handleAiToWar(country); break;
    case ToPeace: execute.handleAiToPeace(country); break;
    case ToAlly: execute.handleAiToAlly(country); break;
    case UpdateTecReformLand:
    case UpdateTecReformCavalvy:
    case UpdateTecReformCannon:
    case UpdateTecReformMilitary:
    case UpdateTecReformBuild: execute.handleAiRelockTecReform(country, pageOf(type)); break;
    case ToBuild:
    case UseEventCard:
    case EndTurn: break; // they only use up a turn
    default:
        if (raisesAType(type) && own) execute.handleAiUpdateBuild(*city, raisedBy(type));
    }
}
