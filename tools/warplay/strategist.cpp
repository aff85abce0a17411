#include "warplay/strategist.h"

#include "ai/war/ai_condition_filter.h"
#include "battlemode/auto_battle.h"
#include "battlemode/bm_global.h"
#include "battlemode/build_manager.h"
#include "battlemode/city_value_manager.h"
#include "battlemode/diplomacy_manage.h"
#include "battlemode/tech_reform_manager.h"

#include <map>

namespace {
constexpr float sure = .4f; // the chance at which he fights
constexpr int peopleLeft = 2000, peopleOfRecovery = 500, ownGenerals = 6;

CityValueManager& values() { return CityValueManager::Instance(); }

void join(Legion& legion, int unit)
{
    auto army = std::make_shared<Army>(unit, TechReformManager::Instance().getRecruitPiecesLevel(legion.mCountryId, unit), -1);
    army->mHp = army->mCurHp = GameConfigData::mPiecesConfig.at(unit).mHp;
    while (legion.getArmyAtSortId(army->mSortId)) ++army->mSortId;
    legion.addArmy(std::move(army));
}
}

// ---------------------------------------------------------------- what he sees
std::vector<Strategist::CityRef> Strategist::around(const CityData& city) const
{
    std::vector<CityRef> all;
    for (const int id : city.mSurroundingCities)
        if (auto next = game_.getCityDataByCityId(id)) all.push_back(std::move(next));
    return all;
}

bool Strategist::isAtBorder(const CityData& city) const
{
    return std::ranges::any_of(around(city), [&](const CityRef& next) { return !game_.isPlayers(*next); });
}

bool Strategist::canSpare(const Stocks& price, float part) const
{
    const Stocks stocks = Purse::stocksOf(me());
    for (std::size_t r = 0; r < price.size(); ++r)
        if (float(price[r]) > part * float(stocks[r])) return false;
    return true;
}

bool Strategist::isSpared(int country) const
{
    const DiplomacyData* d = DiplomacyManage::Instance().getDiplomacy(game_.mPlayerCountryId, country);
    return d && (d->mDiplomacyState == DiplomacyState::ally || d->mForbidTowarTurnCount > 0);
}

float Strategist::chance(const Legion& legion, const CityData& city) const
{
    const float attack = skill_ * legion.getLegionBattleVal(), defence = city.getBattleValue(!BMGlobal::isRebelCountry(city.mCountryId));
    if (defence <= 0) return 1;
    int won = 0;
    for (int roll = 50; roll < AutoBattle::rolls; roll += 100) won += AutoBattle::attackerWins(attack, defence, roll);
    return float(won) / 10;
}

Steps Strategist::turn()
{
    talk();
    for (const auto& legion : legions()) restore(*legion);
    Steps blows = strike();
    co_await blows;
    if (!game_.canCommand()) co_return;
    Steps marches = closeUp();
    co_await marches;
    fillUpAtBorders();
    guard();
    reform();
    build();
}

// ---------------------------------------------------------------- envoys: peace with the strongest of too many
void Strategist::talk()
{
    DiplomacyManage& diplomacy = DiplomacyManage::Instance();
    std::vector<int> enemies;
    for (const auto& city : me().mCities)
        for (const auto& next : around(*city)) {
            const int owner = next->mCountryId;
            const bool fights =
                !BMGlobal::isRebelCountry(owner) && diplomacy.getDiplomacyState(game_.mPlayerCountryId, owner) == DiplomacyState::war;
            if (fights && std::ranges::find(enemies, owner) == enemies.end()) enemies.push_back(owner);
        }
    if (enemies.size() < 3) return;
    const int strongest = *std::ranges::max_element(enemies, {}, [&](int id) { return game_.getCountryData(id)->cityCount(); });
    const int price =
        DiplomacyManage::getChangeWarToPeaceGoldCost(diplomacy.getFriendlyValue(game_.mPlayerCountryId, strongest), game_.mPlayerCountryId);
    if (!canSpare({price}, .5f)) return;
    Purse::pay(me(), {price});
    diplomacy.changeWarToPeace(game_.mPlayerCountryId, strongest);
}

// ---------------------------------------------------------------- troops
void Strategist::restore(Legion& legion)
{
    const Stocks price{Purse::recovery(legion)};
    if (legion.getHpPercent() > .9f || !Purse::canPay(me(), price) || values().getPopulationValue(legion.mCityId) < peopleLeft) return;
    Purse::pay(me(), price);
    legion.recoverTroop();
    values().changeSvFromRecover(legion.mCityId);
    values().changePopulationNum(legion.mCityId, -peopleOfRecovery);
}

int Strategist::bestTroop(const CityData& city, float part) const
{
    std::vector<int> units;
    for (const pieces_type branch : {pieces_type_infantry, pieces_type_cavalry, pieces_type_Artillery})
        BMGlobal::getCanRecuitTroopList(game_.mPlayerCountryId, branch, units);
    int best = -1;
    const auto worth = [](int id) { return GameConfigData::mPiecesConfig.at(id).pieceBattleVal; };
    for (const int id : units)
        if (canSpare(Purse::troop(city.mId, id), part) && Purse::people(id) < values().getPopulationValue(city.mId) &&
            (best == -1 || worth(id) > worth(best)))
            best = id;
    return best;
}

bool Strategist::fillUp(Legion& legion)
{
    if (!AiConditionFilter::isLegionCanAddTroop(legion)) return false;
    const int unit = bestTroop(*game_.getCityDataByCityId(legion.mCityId), 1);
    if (unit == -1) return false;
    Purse::pay(me(), Purse::troop(legion.mCityId, unit));
    values().changeSvFromAddOneAmy(legion.mCityId);
    values().changePopulationNum(legion.mCityId, -Purse::people(unit));
    join(legion, unit);
    return true;
}

void Strategist::fillUpAtBorders()
{
    for (const auto& legion : legions())
        if (isAtBorder(*game_.getCityDataByCityId(legion->mCityId)))
            while (fillUp(*legion)) {}
}

// A new legion where the border is open. His own generals cost nothing; once they are all busy he hires.
void Strategist::guard()
{
    for (const auto& city : me().mCities)
        if (city->mLegions.empty() && isAtBorder(*city)) raise(*city);
}

void Strategist::raise(CityData& city)
{
    const int unit = bestTroop(city, .5f);
    const bool hires = int(legions().size()) >= ownGenerals;
    const std::vector<int> offer = hires ? game_.getCanRecuitRandomGeneral() : std::vector<int>();
    if (unit == -1 || (hires && offer.empty())) return;
    const Stocks wage = hires ? Purse::general(city.mId, offer.back()) : Stocks{};
    if (!canSpare(wage, .4f)) return;
    const auto legion = std::make_shared<Legion>(game_.mPlayerCountryId, city.mId);
    legion->mName = BMGlobal::getLegionName();
    if (hires) {
        legion->addFirstGeneral(offer.back(), 0);
        game_.RecuitRandomGeneralList(offer.back());
    }
    Purse::pay(me(), wage);
    Purse::pay(me(), Purse::troop(city.mId, unit));
    values().changePopulationNum(city.mId, -Purse::people(unit));
    join(*legion, unit);
    city.addFriendLegion(legion);
    while (fillUp(*legion)) {}
}

// ---------------------------------------------------------------- marches
Strategist::CityRef Strategist::goalOf(const Legion& legion, bool spares) const
{
    CityRef goal;
    for (const auto& city : around(*game_.getCityDataByCityId(legion.mCityId))) {
        if (game_.isPlayers(*city) || (spares && isSpared(city->mCountryId)) || chance(legion, *city) < sure) continue;
        if (!goal || city->getBattleValue(true) < goal->getBattleValue(true)) goal = city;
    }
    return goal;
}

Steps Strategist::strike()
{
    bool others = false; // as long as there is anybody else, friends are left alone
    for (const auto& city : me().mCities)
        for (const auto& next : around(*city)) others |= !game_.isPlayers(*next) && !isSpared(next->mCountryId);
    const auto all = legions();
    for (std::size_t i = 0; i < all.size() && game_.canCommand(); ++i) {
        const LegionRef legion = all[i];
        if (legion->isLegionMoved()) continue;
        const CityRef goal = goalOf(*legion, others);
        if (!goal) continue;
        Steps order = game_.handleAiLegion(legion, goal->mId);
        co_await order;
    }
}

int Strategist::wayToBorder(const CityData& from) const
{
    std::vector<int> line{from.mId};
    std::map<int, int> firstStep;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const CityRef city = game_.getCityDataByCityId(line[i]);
        if (i > 0 && isAtBorder(*city) && city->canAddFriendLegion()) return firstStep[city->mId];
        for (const auto& next : around(*city))
            if (game_.isPlayers(*next) && next->mId != from.mId && !firstStep.contains(next->mId) &&
                (i > 0 || next->canAddFriendLegion())) {
                firstStep[next->mId] = i > 0 ? firstStep[city->mId] : next->mId;
                line.push_back(next->mId);
            }
    }
    return -1;
}

Steps Strategist::closeUp()
{
    for (const auto all = legions(); const auto& legion : all) {
        const CityRef city = game_.getCityDataByCityId(legion->mCityId);
        if (legion->isLegionMoved() || isAtBorder(*city)) continue;
        const int next = wayToBorder(*city);
        if (next == -1) continue;
        Steps order = game_.handleAiLegion(legion, next);
        co_await order;
    }
}

// ---------------------------------------------------------------- at home
void Strategist::reform()
{
    TechReformManager& reforms = TechReformManager::Instance();
    for (const auto& [id, reform] : GameConfigData::mTechReformData) {
        if (reforms.hasTech(game_.mPlayerCountryId, id) || !reforms.hasPreTech(game_.mPlayerCountryId, id)) continue;
        if (!canSpare(Purse::reform(id), .5f)) continue;
        Purse::pay(me(), Purse::reform(id));
        return reforms.addTech(game_.mPlayerCountryId, id);
    }
}

void Strategist::build()
{
    BuildManager& buildings = BuildManager::Instance();
    for (const auto& city : me().mCities)
        for (const BuildType type : buildings.getCanBuildListForAi(city->mId)) {
            const Stocks price = Purse::building(city->mId, type);
            if (buildings.getLevel(city->mId, type) >= BMCommonDefine::mMaxBuildingLevel || !canSpare(price, .3f)) continue;
            Purse::pay(me(), price);
            buildings.upgrade(city->mId, type);
        }
}
