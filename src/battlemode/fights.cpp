#include "battlemode/fights.h"

#include "battlemode/auto_battle.h"
#include "battlemode/bm_global.h"
#include "foundation/broadcast.h"

namespace {
void finishOrder(Legion& legion)
{
    legion.mMoveToCityId = -1;
    if (const auto order = legion.getLatestActionRecord()) order->setCmpt(true);
}

int troopsOf(const CityData::Legions& legions)
{
    int count = 0;
    for (const auto& legion : legions) count += legion->getArmyCount();
    return count;
}

float strengthOf(const CityData::Legions& legions)
{
    float sum = 0;
    for (const auto& legion : legions) sum += legion->getLegionBattleVal();
    return sum;
}
}

// ---------------------------------------------------------------- before it
WarFight Fights::prepare(LegionRef attacker, CityData& city, bool rising)
{
    WarFight fight{attacker, attacker->mCityId, city.mId, attacker->mCountryId, city.mCountryId};
    fight.playerAttacks = fight.attackers == game_.mPlayerCountryId;
    fight.playerDefends = fight.owner == game_.mPlayerCountryId;
    isPlayers_ = fight.isPlayers();
    fight.strength = attacker->getLegionBattleVal();
    for (const auto& army : attacker->mArmies) fight.troops.push_back(army->mPiecesId);
    if (!rising && !BMGlobal::isRebelCountry(city.mCountryId) && city.mLegions.empty())
        if (const auto garrison = city.getDefendLegion(game_)) fight.garrisonOnly = city.addFriendLegion(garrison);
    city.mIsDenfenceOnlyFight = fight.garrisonOnly;
    game_.mIsFighting = true;
    return fight;
}

// ---------------------------------------------------------------- its course
Steps Fights::settle(WarFight fight)
{
    const auto outcome = std::make_shared<Outcome>();
    co_await decide(fight, outcome);
    const Retreats retreats = apply(fight, *outcome);
    game_.saveToFile();
    co_await tell(fight, *outcome, retreats);
}

Steps Fights::decide(WarFight fight, std::shared_ptr<Outcome> outcome)
{
    const auto choice = std::make_shared<WarFightChoice>(WarFightChoice::staff);
    if (fight.isPlayers())
        co_await game_.screen().choose(fight, choice);
    else
        co_await game_.view().breathe();
    if (*choice == WarFightChoice::retreat) {
        *outcome = {fight.playerDefends, End::gaveWay};
        co_return;
    }
    if (*choice == WarFightChoice::board) {
        const auto result = std::make_shared<std::unique_ptr<WarFightOutcome>>();
        const BattleMode_State before = game_.mState;
        if (before != State_playerDealRebel) game_.setState(State_handlerEvent);
        co_await game_.screen().fight(fight, result);
        game_.setState(before);
        if (*result) {
            *outcome = {(*result)->attackerWon, (*result)->retreated ? End::leftBoard : End::board};
            co_return;
        }
    }
    *outcome = throwDice(fight);
}

Fights::Outcome Fights::throwDice(const WarFight& fight)
{
    CityData& city = *game_.getCityDataByCityId(fight.to);
    const LegionRef attacker = fight.attacker, defender = city.getFriendLegionByIndex(0);
    const float defence = strengthOf(city.mLegions) + (fight.isBacked() ? city.getGarrisonValue(game_) : 0);
    const bool won = AutoBattle::attackerWins(attacker->getLegionBattleVal(), defence, game_.random.range(0, AutoBattle::rolls)) ||
                     game_.mBMTeachStep == BMCommonDefine::ClickBattleBtn;
    dealDeadArmyInLegion(won ? *attacker : *defender);
    AutoBattle::lose(game_.random, won ? *attacker : *defender, won ? *defender : *attacker);
    dealDeadArmyInLegion(won ? *attacker : *defender);
    dealDeadArmyInLegion(won ? *defender : *attacker);
    return {won, End::dice};
}

// ---------------------------------------------------------------- what it changes
Fights::Retreats Fights::apply(const WarFight& fight, Outcome outcome)
{
    CityData& city = *game_.getCityDataByCityId(fight.to);
    for (const auto& attacker : city.mAttackers) finishOrder(*attacker);
    Retreats retreats;
    if (outcome.attackerWon)
        retreats = cityFalls(fight, city, outcome.end);
    else
        cityHolds(fight, city, outcome.end);
    city.clearRebel();
    city.mIsDenfenceOnlyFight = game_.mIsFighting = false;
    bury(city);
    count(fight, outcome);
    game_.updateCanMoveLegion();
    return retreats;
}

void Fights::cityHolds(const WarFight& fight, CityData& city, End end)
{
    const bool noneGetsAway = end == End::board && fight.playerDefends;
    if (noneGetsAway) game_.mUnitEliminatedCount += troopsOf(city.mAttackers);
    for (const auto& attacker : CityData::Legions(city.mAttackers)) {
        if (end == End::leftBoard) halve(*attacker);
        if (!noneGetsAway) dealDeadArmyInLegion(*attacker);
        if (attacker->getArmyCount() > 0 && !noneGetsAway) continue;
        if (const auto home = game_.getCityDataByCityId(attacker->mCityId)) home->removeLegion(attacker);
        dealMyDeadLegion(*attacker);
    }
    city.clearAttackers();
    if (fight.garrisonOnly) city.clearFriends();
    if (fight.isRising()) game_.cityValues.changeSvFromKillRebel(city.mId);
}

// The dice let a garrison get away to the next city, a board the legions that were led there.
Fights::Retreats Fights::cityFalls(const WarFight& fight, CityData& city, End end)
{
    Retreats retreats;
    if (end == End::dice ? fight.garrisonOnly : fight.playerDefends && !fight.garrisonOnly) retreats = fallBack(city, fight.garrisonOnly);
    if (fight.playerAttacks) game_.mUnitEliminatedCount += troopsOf(city.mLegions);
    if (!fight.garrisonOnly)
        for (const auto& legion : city.mLegions) dealMyDeadLegion(*legion);
    handleOccupy(city);
    return retreats;
}

// Who finds no room stays, and is lost with the city.
Fights::Retreats Fights::fallBack(CityData& city, bool garrison)
{
    Retreats retreats;
    for (const auto& [legion, next] : game_.waysOut(city)) {
        city.removeLegion(legion);
        // Its commanders belong to the city; the player may have given them to a legion of his own.
        if (garrison && game_.isPlayers(*next)) legion->mFirstGeneral = legion->mSecondGeneral = -1;
        halve(*legion);
        if (legion->getArmyCount() > 0) {
            next->addFriendLegion(legion);
            retreats.push_back({legion, next->mId});
        } else if (!garrison)
            dealMyDeadLegion(*legion);
    }
    return retreats;
}

void Fights::handleOccupy(CityData& city)
{
    for (const auto& attacker : city.mAttackers) {
        finishOrder(*attacker);
        if (const auto home = game_.getCityDataByCityId(attacker->mCityId)) home->removeLegion(attacker);
    }
    const auto self = game_.getCityDataByCityId(city.mId);
    const int loser = city.mCountryId;
    city.cityDefeated();
    const int conqueror = city.mCountryId;
    game_.getCountryData(loser)->removeCity(self);
    if (!game_.getCountryData(conqueror)) game_.addCountry(std::make_shared<CountryData>(conqueror));
    game_.getCountryData(conqueror)->addCity(self);
    if (loser == game_.mPlayerCountryId) ++game_.mCityLostCount;
    if (conqueror == game_.mPlayerCountryId) ++game_.mCityOccupyCount;

    game_.envoys.dealOccpy(loser, conqueror);
    if (BMGlobal::isRebelCountry(loser))
        game_.cityValues.changeSvFromKillRebel(city.mId);
    else
        game_.cityValues.changeSvFromOccupy(city.mId);
    BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_FLUSHMONEY);
}

// Who gives a city up without a fight has lost none.
void Fights::count(const WarFight& fight, Outcome outcome)
{
    if (!fight.isPlayers()) return;
    if (outcome.end == End::gaveWay && fight.playerDefends) return;
    ++(outcome.attackerWon == fight.playerAttacks ? game_.mBattleWinCount : game_.mBattleLossCount);
}

// ---------------------------------------------------------------- the dead
void Fights::bury(CityData& city)
{
    for (const auto& legion : CityData::Legions(city.mLegions)) {
        dealDeadArmyInLegion(*legion);
        if (legion->getArmyCount() > 0) continue;
        city.removeLegion(legion);
        dealMyDeadLegion(*legion);
    }
}

void Fights::halve(Legion& legion)
{
    dealDeadArmyInLegion(legion);
    for (const auto& army : legion.mArmies) army->retreat();
    dealDeadArmyInLegion(legion);
}

void Fights::dealDeadArmyInLegion(Legion& legion)
{
    const bool players = legion.mCountryId == game_.mPlayerCountryId;
    for (const auto& army : legion.mArmies) {
        if (army->mCurHp > 0) continue;
        if (players && army->IsSpecialTroop()) addDeadSpecialTroopData(army->mSpecialTroopId);
        game_.mUnitLostCount += players;
        game_.mUnitEliminatedCount += !players && isPlayers_;
    }
    legion.clearZeroHpArmy();
}

void Fights::dealMyDeadLegion(const Legion& legion)
{
    if (legion.mCountryId != game_.mPlayerCountryId) return;
    for (const int general : {legion.mFirstGeneral, legion.mSecondGeneral}) {
        if (BMGlobal::isRandmGeneral(general)) game_.mRandomGeneralLogic.removeHaveRandomGeneralList(general);
        if (BMGlobal::isNormalGeneral(general)) game_.mDeadGeneralLogic.addOneDeadGeneral(general, game_.mCurrentTurn);
    }
    for (const auto& army : legion.mArmies)
        if (army->IsSpecialTroop()) addDeadSpecialTroopData(army->mSpecialTroopId);
    game_.mUnitLostCount += legion.getArmyCount();
    BroadcastCenter::BoradCast(GameController::LEGION_CHANGE);
}

void Fights::addDeadSpecialTroopData(int troopId)
{
    game_.mDeadSpecialTroopLogic.addOneDeadSpecialTroop(troopId, game_.mCurrentTurn);
    game_.mDeadSpecialTroopLogic.removeUsedSpecialTroop(troopId);
    std::erase(game_.mTempUseSpecialtroopList, troopId);
}

// ---------------------------------------------------------------- and how it is seen
// Who skips the others' turn is told all the same how his staff has fared. What he gave up himself, he knows.
WarView& Fights::eyes(const WarFight& fight, End end) const
{
    return fight.isPlayers() && end != End::gaveWay ? game_.screen() : game_.view();
}

Steps Fights::tell(WarFight fight, Outcome outcome, Retreats retreats)
{
    if (outcome.end == End::board || outcome.end == End::leftBoard)
        co_await game_.backOnMap(); // whoever returns sees how it ended
    else if (!(outcome.end == End::gaveWay && fight.playerAttacks)) {
        Steps shown = outcome.attackerWon ? eyes(fight, outcome.end).conquer(fight) : eyes(fight, outcome.end).repulse(fight);
        co_await shown;
        eyes(fight, outcome.end).sound(fight, outcome.attackerWon == fight.playerAttacks ? "map_win" : "map_lose");
        for (const Retreat& retreat : retreats) co_await game_.view().fallBack(retreat.legion, fight.to, retreat.to);
    }
    for (const Retreat& retreat : retreats) game_.screen().cityChanged(retreat.to);
    game_.tellMoved(fight.from, fight.to, outcome.attackerWon);
}

Steps Fights::occupy(WarFight fight)
{
    CityData& city = *game_.getCityDataByCityId(fight.to);
    handleOccupy(city);
    city.clearRebel();
    game_.mIsFighting = false;
    game_.updateCanMoveLegion();
    game_.saveToFile();
    co_await eyes(fight).occupy(fight);
    game_.tellMoved(fight.from, fight.to, true);
}
