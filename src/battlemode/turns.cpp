#include "battlemode/turns.h"

#include "battlemode/bm_global.h"
#include "battlemode/purse.h"

// ---------------------------------------------------------------- where the war stands
Steps Turns::goOn()
{
    if (game_.mState == State_scenarioEnd) co_return void(game_.showGameEnd()); // the closing pages again
    const bool begins = std::exchange(game_.mIsWillBornRebelGameStart, false);
    Steps next = begins ? firstTurn() : game_.mState == State_AIControl ? computersTurn() : risings();
    co_await next;
}

Steps Turns::firstTurn()
{
    co_await game_.screen().opening();
    game_.mIsHadShowGameStart = true;
    rebelsAreBorn();
    co_await risings();
}

// ---------------------------------------------------------------- rebels
void Turns::bornOneRebel(CityData& city)
{
    const CityValueManager& values = game_.cityValues;
    if (!values.isMaybeRebel(city.mId) || !values.isBornRebel(city.mId) || !city.isCanAddRebel()) return;
    const RebelConfig* config = values.getBornRebelConfig(city.mId);
    if (!config) return;
    const auto rebels = game_.makeLegion(BMCommonDefine::mRebelCountry, city.mId);
    rebels->addFirstGeneral(config->mGeneralId, config->mGeneralLevel);
    for (const int type : config->mPieces) {
        const auto army = std::make_shared<Army>(type, 0, -1);
        army->mSortId = rebels->getArmyCount();
        army->mCurHp = army->mHp = GameConfigData::mPiecesConfig.at(type).mHp;
        rebels->addArmy(army);
    }
    rebels->mCreateThisTurn = true;
    city.addRebel(rebels);
}

void Turns::rebelsAreBorn()
{
    for (const auto& city : game_.getPlayerCountryData()->mCities) game_.host().attempt([&] { bornOneRebel(*city); });
    game_.saveToFile();
}

Steps Turns::risings()
{
    const auto restless = [this] {
        const auto& cities = game_.getPlayerCountryData()->mCities;
        const auto found = std::ranges::find_if(cities, [](const auto& city) { return city->rebelLegionCount() > 0; });
        return found == cities.end() ? -1 : (*found)->mId;
    };
    if (const int first = restless(); first != -1) {
        co_await game_.screen().rebelsRise(first);
    }
    for (int city = restless(); city != -1 && game_.mState == State_playerDealRebel; city = restless()) {
        co_await game_.handleOneRebelLegion(city);
    }
    playersTurn();
}

// ---------------------------------------------------------------- the player's turn
void Turns::playersTurn()
{
    if (game_.mState == State_scenarioEnd || game_.showGameEnd()) return;
    game_.host().attempt([this] { marches_.chooseNothing(); });
    game_.mStep = -1;
    game_.updateCanMoveLegion();
    game_.setState(State_playerControl);
    game_.saveToFile();
    if (game_.mCurrentTurn == 0 && game_.mIsHadShowGameStart) return; // its opening was its banner
    game_.screen().turnBegins();
    tellLostCountries();
}

void Turns::tellLostCountries()
{
    for (const int country : game_.fallenCountries())
        if (!game_.mAiLostCountry.contains(country)) game_.screen().countryLost(country);
}

Steps Turns::endTurn()
{
    game_.host().attempt([this] { payPlayer(); });
    game_.host().attempt([this] { disbandUnpaid(); });
    game_.host().attempt([this] { marches_.chooseNothing(); });
    game_.setState(State_AIControl);
    game_.saveToFile();
    co_await computersTurn();
}

// ---------------------------------------------------------------- the others' turns
Steps Turns::computersTurn()
{
    game_.mAiManage->takeControl();
    co_await game_.host().attempt(othersAct());
    if (!game_.isInAiControl()) co_return;
    game_.mAiManage->aiForceEnd();

    game_.host().attempt([this] { game_.envoys.dealTruces(); });
    ++game_.mCurrentTurn;
    game_.mMaxLegionCount = std::max(game_.mMaxLegionCount, int(game_.getLegionsByCountryId(game_.mPlayerCountryId).size()));
    game_.setState(State_playerDealRebel);
    rebelsAreBorn();
    game_.screen().bordersChanged();
    co_await risings();
}

Steps Turns::othersAct()
{
    game_.host().attempt([this] { game_.envoys.dealEndTurn(); });
    game_.host().attempt([this] { game_.cityValues.dealTurnEnd(); });
    payComputers();
    game_.screen().stateChanged();
    game_.view().overview();
    co_await game_.mAiManage->aiStart();
}

// ---------------------------------------------------------------- money
namespace {
// What is left of income after upkeep. No stock falls below 0.
Stocks payTurn(War& war, CountryData& country)
{
    const Stocks income = country.getAddMaterial(war), upkeep = country.getCostMaterial(war);
    Stocks net{};
    for (std::size_t r = 0; r < net.size(); ++r) net[r] = income[r] - upkeep[r];
    const Stocks stocks = Purse::stocksOf(country);
    Purse::gain(war, country, {std::max(net[0], -stocks[0]), std::max(net[1], -stocks[1]), std::max(net[2], -stocks[2])});
    return net;
}
}

void Turns::payPlayer()
{
    const Stocks net = payTurn(game_, *game_.getPlayerCountryData());
    game_.mTotalGoldIncome += net[0], game_.mTotalWoodIncome += net[1], game_.mTotalIronIncome += net[2];
}

void Turns::payComputers()
{
    for (const auto& [id, country] : game_.mCountriesData)
        if (id != game_.mPlayerCountryId && !country->mCities.empty()) game_.host().attempt([&] { payTurn(game_, *country); });
}

void Turns::disbandUnpaid()
{
    std::vector<std::string> names;
    while (!game_.isCanMaintainCurLegion()) {
        const auto legions = game_.getLegionsByCountryId(game_.mPlayerCountryId);
        if (legions.empty()) break;
        disband(legions[0]);
        for (const auto& army : legions[0]->mArmies) Purse::gain(game_, *game_.getPlayerCountryData(), Purse::refund(*army));
        names.push_back(BMGlobal::getLegionShowName(*legions[0]));
    }
    if (!names.empty()) game_.screen().disbanded(names);
}

void Turns::disband(const GameController::LegionRef& legion)
{
    for (const int general : {legion->mFirstGeneral, legion->mSecondGeneral})
        if (BMGlobal::isRandmGeneral(general)) game_.mRandomGeneralLogic.RecycleRandomGeneralList(general);
    for (const auto& army : legion->mArmies)
        if (army->IsSpecialTroop()) game_.mDeadSpecialTroopLogic.removeUsedSpecialTroop(army->mSpecialTroopId);
    if (const auto city = game_.getCityDataByCityId(legion->mCityId)) city->removeLegion(legion);
    if (game_.mMovedLegion == legion) game_.mMovedLegion = nullptr; // nobody is left to be called back
    game_.updateCanMoveLegion();
    game_.screen().stateChanged();
    game_.screen().cityChanged(legion->mCityId);
}
