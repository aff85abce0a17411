#include "battlemode/marches.h"

#include "foundation/broadcast.h"

using LegionRef = GameController::LegionRef;

// ---------------------------------------------------------------- what the player has chosen
LegionRef Marches::sentBy(int cityId) const
{
    const auto city = game_.getCityDataByCityId(cityId), chosen = game_.getCityDataByCityId(game_.mCurSelectedCity);
    const bool orders = game_.canCommand() && city && chosen && game_.isPlayers(*chosen) && chosen->isCityConnect(cityId);
    return orders ? game_.legionThatCanGo(*chosen, *city) : nullptr;
}

void Marches::tap(int cityId)
{
    if (!game_.canCommand() || !game_.getCityDataByCityId(cityId)) return;
    if (cityId == game_.mCurSelectedCity) return chooseNothing();
    if (const LegionRef legion = sentBy(cityId)) return game_.onLegionOrdered(legion, cityId);
    choose(cityId);
}

void Marches::choose(int cityId)
{
    chooseNothing();
    const CityData& city = *game_.getCityDataByCityId(cityId);
    if (!game_.isPlayers(city) || city.mLegions.empty())
        for (const int id : city.mSurroundingCities)
            if (const auto next = game_.getCityDataByCityId(id); next && game_.isPlayers(*next) && !next->mLegions.empty())
                game_.CurSelectCities.push_back(id);
    game_.mCurSelectedCity = cityId;
    game_.screen().stateChanged();
}

void Marches::chooseNothing()
{
    game_.mMovedLegion = nullptr;
    letGo();
}

void Marches::letGo()
{
    game_.mCurSelectedCity = game_.mNextCity = -1;
    game_.CurSelectCities.clear();
    BroadcastCenter::BoradCast(GameController::BROADCAST_YINCANG);
    game_.screen().stateChanged();
}

// ---------------------------------------------------------------- an order
Steps Marches::playersOrder(LegionRef legion, int toCity)
{
    chooseNothing();
    game_.mStep = GameController::carriesOut;
    game_.mCurSelectedCity = toCity;
    game_.screen().stateChanged();
    co_await order(legion, toCity);
    if (game_.mState == State_scenarioEnd) co_return;
    game_.mStep = -1;
    if (!game_.canUndoMove()) game_.mCurSelectedCity = -1;
    game_.updateCanMoveLegion();
    game_.screen().stateChanged();
}

Steps Marches::order(LegionRef legion, int toCity)
{
    const auto home = game_.getCityDataByCityId(legion->mCityId), to = game_.getCityDataByCityId(toCity);
    if (!home || !to || home->indexOfFriendLegion(legion) < 0 || !game_.canLegionMoveTohere(*legion, *to)) co_return;
    if (game_.showGameEnd()) co_return;
    const bool friendly = legion->Camp() == to->mCountryId;
    record(*legion, friendly ? ActionType::type_moveToFriend : ActionType::type_moveToAttack, toCity);
    game_.updateCanMoveLegion(); // it is under way
    Steps done = friendly ? move(legion, home->mId, toCity) : attack(legion, toCity);
    co_await done;
}

void Marches::record(Legion& legion, ActionType type, int to) const
{
    const auto order = std::make_shared<ActionRecord>(type, game_.mCurrentTurn);
    order->addParam("from", legion.mCityId), order->addParam("to", to), order->addParam("legion", legion.mId);
    legion.addActionRecord(order);
}

void Marches::canBeUndone(const LegionRef& legion)
{
    if (!game_.isInAiControl() && legion->mCountryId == game_.mPlayerCountryId) game_.mMovedLegion = legion;
}

Steps Marches::move(LegionRef legion, int from, int to)
{
    game_.getCityDataByCityId(from)->removeLegion(legion);
    game_.getCityDataByCityId(to)->addFriendLegion(legion);
    legion->getLatestActionRecord()->setCmpt(true);
    canBeUndone(legion);
    game_.saveToFile();
    co_await game_.view().march(legion, from, to);
    game_.tellMoved(from, to, false);
}

Steps Marches::attack(LegionRef legion, int to)
{
    CityData& city = *game_.getCityDataByCityId(to);
    if (!city.addAttacker(legion)) co_return legion->removeLastestActionRecord();
    const WarFight fight = fights_.prepare(legion, city, false);
    game_.envoys.changeToWar(fight.owner, fight.attackers);
    game_.cityValues.changeSvFromAttack(to);
    if (city.mLegions.empty()) {
        canBeUndone(legion);
        co_await fights_.occupy(fight);
        co_return;
    }
    Steps seen = fight.playerDefends ? game_.view().lookClosely(to) : game_.view().look(to);
    co_await seen;
    co_await fights_.settle(fight);
}

// ---------------------------------------------------------------- back again. A city that was taken stays so.
Steps Marches::undo()
{
    const LegionRef legion = game_.mMovedLegion;
    chooseNothing();
    const auto order = legion ? legion->getLatestActionRecord() : nullptr;
    const auto from = order ? game_.getCityDataByCityId(order->getParamByKey("from", -1)) : nullptr;
    const auto to = legion ? game_.getCityDataByCityId(legion->mCityId) : nullptr;
    if (!from || !to || !game_.isPlayers(*from) || !from->canAddFriendLegion()) co_return;
    legion->removeLastestActionRecord();
    to->removeLegion(legion);
    from->addFriendLegion(legion);
    game_.mStep = GameController::carriesOut;
    game_.mCurSelectedCity = from->mId;
    game_.updateCanMoveLegion();
    game_.screen().stateChanged();
    game_.saveToFile();
    co_await game_.view().march(legion, to->mId, from->mId);
    game_.mStep = game_.mCurSelectedCity = -1;
    game_.tellMoved(to->mId, from->mId, false);
}

// ---------------------------------------------------------------- rebels
Steps Marches::rise(int cityId)
{
    CityData& city = *game_.getCityDataByCityId(cityId);
    const LegionRef rebels = city.getRebelLegionByIndex(0);
    if (!rebels || game_.showGameEnd()) co_return;
    record(*rebels, ActionType::type_moveToAttack, cityId);
    if (!city.addAttacker(rebels)) co_return city.clearRebel();
    const WarFight fight = fights_.prepare(rebels, city, true);
    if (city.mLegions.empty()) {
        co_await fights_.occupy(fight);
        co_return;
    }
    if (!fight.playerDefends) co_await game_.view().look(cityId);
    co_await fights_.settle(fight);
}
