#include "warplay/strategist.h"

#include "battlemode/auto_battle.h"
#include "battlemode/bm_global.h"
#include "profile/player_data.h"

#include <map>
#include <set>

namespace {
constexpr float sure = .4f; // the chance at which he fights

float chanceOf(const War& war, float attack, const CityData& city)
{
    const float defence = city.getBattleValue(war, true);
    if (defence <= 0) return 1;
    int won = 0;
    for (int roll = 50; roll < AutoBattle::rolls; roll += 100) won += AutoBattle::attackerWins(attack, defence, roll);
    return float(won) / 10;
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
    const DiplomacyData* d = game_.envoys.getDiplomacy(game_.mPlayerCountryId, country);
    return d && (d->mDiplomacyState == DiplomacyState::ally || d->mForbidTowarTurnCount > 0);
}

bool Strategist::isAlly(int country) const
{
    return game_.envoys.getDiplomacyState(game_.mPlayerCountryId, country) == DiplomacyState::ally;
}

float Strategist::chance(const Legion& legion, const CityData& city) const
{
    return chanceOf(game_, skill_ * legion.getLegionBattleVal(), city);
}

int Strategist::goals() const
{
    std::set<int> goals;
    for (const auto& own : me().mCities)
        for (const auto& next : around(*own))
            if (!game_.isPlayers(*next) && !isAlly(next->mCountryId) &&
                std::ranges::any_of(own->mLegions, [&](const LegionRef& legion) { return chance(*legion, *next) >= sure; }))
                goals.insert(next->mId);
    return int(goals.size());
}

int Strategist::dangers() const
{
    return int(std::ranges::count_if(me().mCities, [this](const CityRef& own) {
        return std::ranges::any_of(around(*own), [&](const CityRef& next) {
            return !game_.isPlayers(*next) && !isAlly(next->mCountryId) &&
                   std::ranges::any_of(next->mLegions, [&](const LegionRef& legion) {
                       return chanceOf(game_, legion->getLegionBattleVal(), *own) >= sure;
                   });
        });
    }));
}

void Strategist::prepare()
{
    talk();
    earn();
    restoreAndFillUp();
}

Steps Strategist::turn()
{
    Steps blows = strike();
    co_await blows;
    if (!game_.canCommand()) co_return;
    Steps marches = closeUp();
    co_await marches;
    restoreAndFillUp();
    guard();
    reform();
    build();
}

// ---------------------------------------------------------------- envoys: peace with the strongest of too many
int Strategist::tooStrong() const
{
    std::set<int> enemies;
    for (const auto& city : me().mCities)
        for (const auto& next : around(*city))
            if (Cabinet(game_).isOpen(Cabinet::Deal::peace, next->mCountryId)) enemies.insert(next->mCountryId);
    if (enemies.size() < 3) return -1;
    const int strongest = *std::ranges::max_element(enemies, {}, [&](int id) { return game_.getCountryData(id)->cityCount(); });
    return canSpare({Cabinet(game_).price(Cabinet::Deal::peace, strongest)}, .5f) ? strongest : -1;
}

void Strategist::talk()
{
    if (const int enemy = tooStrong(); enemy != -1) Cabinet(game_).deal(Cabinet::Deal::peace, enemy);
}

// ---------------------------------------------------------------- troops
// Every third may be guns, which need others in front of them.
int Strategist::bestTroop(const Muster& muster, int cityId, int place) const
{
    const bool withGuns = place % 3 == 2;
    std::vector<int> units;
    for (const pieces_type branch : {pieces_type_infantry, pieces_type_cavalry, pieces_type_Artillery})
        if (withGuns || branch != pieces_type_Artillery)
            BMGlobal::getCanRecuitTroopList(game_.reforms, game_.mPlayerCountryId, branch, units);
    int best = -1;
    const auto worth = [](int id) { return GameConfigData::mPiecesConfig.at(id).pieceBattleVal; };
    for (const int id : units)
        if (canSpare(Purse::troop(game_, cityId, id), 1) && muster.canPay(Purse::troop(game_, Purse::anywhere, id), Purse::people(id)) &&
            (best == -1 || worth(id) > worth(best)))
            best = id;
    return best;
}

void Strategist::fillUp(const LegionRef& legion) const
{
    Muster muster(game_, legion);
    for (int place = 0; place < muster.places(); ++place) {
        if (muster.at(place)) continue;
        const bool own = std::ranges::any_of(Muster::regiments(game_),
                                             [&](int id) { return muster.recruit(place, PlayerData::getTroopData(id)->m_piecesId, id); });
        if (const int unit = own ? -1 : bestTroop(muster, legion->mCityId, place); unit != -1) muster.recruit(place, unit);
    }
}

// Troop by troop: that takes nobody from the city, and leaves it calm.
void Strategist::heal(const LegionRef& legion) const
{
    for (const auto& army : legion->mArmies) Muster(game_, legion).restore(*army);
}

void Strategist::restoreAndFillUp()
{
    for (const auto& legion : legions()) {
        if (legion->getHpPercent() < .9f) heal(legion);
        if (isAtBorder(*game_.getCityDataByCityId(legion->mCityId))) fillUp(legion);
    }
}

// One of his own as long as one is free, else the cheapest that he can hire.
int Strategist::officer(int cityId) const
{
    for (const auto& [id, general] : PlayerData::mGeneralDatas)
        if (!general->isCustomGeneral() && !Muster::isLeading(game_, id) && !game_.GetDeadGeneral(id)) return id;
    const auto& offer = game_.mRandomGeneralLogic.getCanRecuitRandomGeneral();
    const auto price = [&](int id) { return Purse::general(game_, cityId, id)[0]; };
    const auto cheapest = std::ranges::min_element(offer, {}, price);
    return cheapest != offer.end() && canSpare(Purse::general(game_, cityId, *cheapest), .4f) ? *cheapest : -1;
}

void Strategist::raiseLegion(int cityId)
{
    const int general = officer(cityId);
    if (general == -1) return;
    const LegionRef legion = LegionDraft::begin(game_, cityId).legion();
    Muster(game_, legion).appoint(0, general);
    fillUp(legion);
    if (LegionDraft::raise(game_) != LegionDraft::Result::raised) LegionDraft::drop(game_);
}

// Where the border is open.
void Strategist::guard()
{
    for (const auto& city : me().mCities)
        if (city->mLegions.empty() && isAtBorder(*city)) raiseLegion(city->mId);
}

// ---------------------------------------------------------------- marches
Strategist::CityRef Strategist::goalOf(const Legion& legion, bool spares) const
{
    CityRef goal;
    for (const auto& city : around(*game_.getCityDataByCityId(legion.mCityId))) {
        if (game_.isPlayers(*city) || (spares && isSpared(city->mCountryId)) || chance(legion, *city) < sure) continue;
        if (!goal || city->getBattleValue(game_, true) < goal->getBattleValue(game_, true)) goal = city;
    }
    return goal;
}

bool Strategist::sparesFriends() const
{
    return std::ranges::any_of(me().mCities, [this](const CityRef& city) {
        return std::ranges::any_of(around(*city),
                                   [this](const CityRef& next) { return !game_.isPlayers(*next) && !isAlly(next->mCountryId); });
    });
}

Steps Strategist::strike()
{
    const bool spares = sparesFriends();
    const auto all = legions();
    for (std::size_t i = 0; i < all.size() && game_.canCommand(); ++i) {
        const LegionRef legion = all[i];
        if (legion->isLegionMoved(game_.mCurrentTurn)) continue;
        const CityRef goal = goalOf(*legion, spares);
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
        if (legion->isLegionMoved(game_.mCurrentTurn) || isAtBorder(*city)) continue;
        const int next = wayToBorder(*city);
        if (next == -1) continue;
        Steps order = game_.handleAiLegion(legion, next);
        co_await order;
    }
}

// ---------------------------------------------------------------- at home
int Strategist::nextReform() const
{
    for (const auto& [id, reform] : GameConfigData::mTechReformData)
        if (canSpare(Purse::reform(id), .5f) && Cabinet(game_).mayReform(id) == Cabinet::Answer::done) return id;
    return -1;
}

void Strategist::reform()
{
    if (const int id = nextReform(); id != -1) Cabinet(game_).reform(id);
}

bool Strategist::wants(int cityId, BuildType type, float part) const
{
    const auto offered = game_.buildings.getCanBuildList(cityId); // a works town sells him no bank
    if (std::ranges::find(offered, type) == offered.end()) return false;
    return canSpare(Purse::building(game_, cityId, type), part) && Cabinet(game_).mayBuild(cityId, type) == Cabinet::Answer::done;
}

void Strategist::earn()
{
    for (const auto& city : me().mCities)
        for (const BuildType type : {BuildType::type_busiCenter, BuildType::type_bank}) {
            const Stocks stocks = Purse::stocksOf(me());
            if (2 * stocks[0] > std::min(stocks[1], stocks[2])) return;
            if (wants(city->mId, type, .5f)) Cabinet(game_).build(city->mId, type);
        }
}

void Strategist::build()
{
    for (const auto& city : me().mCities)
        for (const BuildType type : game_.buildings.getCanBuildList(city->mId))
            if (wants(city->mId, type)) Cabinet(game_).build(city->mId, type);
}
