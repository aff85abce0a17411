/*
 * Carries out single decisions of a country that the computer plays: it mends, enlarges, raises
 * and moves legions, improves cities, takes up reforms and deals with other countries. Most
 * handlers first look for something that is allowed and can be paid, and return without a change
 * if there is nothing; then they alter the game, take the price through Purse and tell the screen
 * or the reports. The moves of legions are coroutines that wait for the game to finish the march.
 * Nothing is kept here between calls, as all state lives in game_ and in the objects handed in.
 */
#include "ai/war/ai_behavior_execute.h"

#include "ai/war/ai_condition_filter.h"
#include "battlemode/bm_global.h"
#include "foundation/text.h"

namespace {
constexpr std::string_view assault = "key_makeAttack"; // which the player meets himself; what else is done to him he reads in his turn
}

void AiBehaviorExecute::report(std::string_view key, int country, int other) const
{
    // With no second country the text gets an empty string in its place.
    const std::string second = other == BMCommonDefine::mInavlid ? "" : BMGlobal::getReportCountryNameFormat(other);
    const std::string text = Msg::getMsgByKey(std::string(key), BMGlobal::getReportCountryNameFormat(country), second);
    game_.addReport(text);
    // Every report goes into the common list above; only those aimed at the player are kept for
    // his turn as well.
    if (other == game_.getPlayerCountryId() && key != assault) game_.mNewsToTell.push_back(text);
}

// ---------------------------------------------------------------- whom it can pay for
int AiBehaviorExecute::firstAffordable(const std::vector<int>& ids, int country, const std::function<Stocks(int)>& price, int except) const
{
    // The order of ids decides: the first that can be paid is taken, not the cheapest or the best.
    // -1 means that none fits.
    const auto found = std::ranges::find_if(ids, [&](int id) { return id != except && Purse::canPay(purseOf(country), price(id)); });
    return found == ids.end() ? -1 : *found;
}

int AiBehaviorExecute::affordableTroop(int country, int city) const
{
    std::vector<int> units;
    for (const pieces_type branch : {pieces_type_infantry, pieces_type_cavalry, pieces_type_Artillery})
        BMGlobal::getCanRecuitTroopList(game_.reforms, country, branch, units);
    // Shuffled first, since the search stops at the first match; otherwise the same unit would
    // come up each time.
    return firstAffordable(BMGlobal::RandomSort(game_.random, units), country, [&](int id) { return Purse::troop(game_, city, id); });
}

int AiBehaviorExecute::affordableGeneral(const std::vector<int>& offer, int country, int city, int except) const
{
    // Not shuffled: the offer is tried in its own order. except keeps a general from being hired
    // for both posts.
    return firstAffordable(
        offer, country, [&](int id) { return Purse::general(game_, city, id); }, except);
}

void AiBehaviorExecute::join(Legion& legion, int unit) const
{
    auto army = std::make_shared<Army>(unit, game_.reforms.getRecruitPiecesLevel(legion.mCountryId, unit), -1);
    // A new army starts at full health.
    army->mHp = army->mCurHp = GameConfigData::mPiecesConfig.at(unit).mHp;
    while (legion.getArmyAtSortId(army->mSortId)) ++army->mSortId;
    // The free mSortId has to be found before this, because the pointer is given away here.
    legion.addArmy(std::move(army));
}

int AiBehaviorExecute::generalLevel(int country) const
{
    return game_.reforms.getRandomGeneralLevel(country, TechReformType::Type_generalLevel);
}

// ---------------------------------------------------------------- legions
void AiBehaviorExecute::handleAiRecover(Legion& legion)
{
    // Only money is asked, cut to a whole number. The price is fixed before recoverTroop, while
    // the legion still shows its losses, and the same amount is paid afterwards.
    const Stocks price{int(Purse::recovery(legion).money)};
    if (!legion.needRecover() || !Purse::canPay(purseOf(legion.mCountryId), price)) return;
    legion.recoverTroop();
    Purse::pay(game_, purseOf(legion.mCountryId), price);
    game_.cityValues.changeSvFromRecover(legion.mCityId);
    game_.screen().cityChanged(legion.mCityId);
}

void AiBehaviorExecute::handleAiAddArmy(Legion& legion)
{
    if (!AiConditionFilter::isLegionCanAddTroop(game_, legion)) return;
    const int unit = affordableTroop(legion.mCountryId, legion.mCityId);
    if (unit == -1) return;
    // The price is asked and paid before the unit joins, in the state in which affordableTroop
    // found it payable.
    Purse::pay(game_, purseOf(legion.mCountryId), Purse::troop(game_, legion.mCityId, unit));
    join(legion, unit);
    game_.cityValues.changeSvFromAddOneAmy(legion.mCityId);
    game_.screen().cityChanged(legion.mCityId);
}

void AiBehaviorExecute::handleAiAddSecondGeneral(Legion& legion)
{
    if (legion.mSecondGeneral != -1) return;
    // The first general is left out of the search, so he can't become his own second.
    const int general = affordableGeneral(game_.mRandomGeneralLogic.getCanRecruitList(legion.mCountryId), legion.mCountryId, legion.mCityId,
                                          legion.mFirstGeneral);
    if (general == -1) return;
    Purse::pay(game_, purseOf(legion.mCountryId), Purse::general(game_, legion.mCityId, general));
    legion.addSecondGeneral(general, generalLevel(legion.mCountryId));
}

void AiBehaviorExecute::handleAiNewLegion(int country, CityData& city)
{
    // The city must still belong to the country and have room for a legion, and the reforms must
    // grant at least one slot for troops.
    if (city.mCountryId != country || !city.canAddFriendLegion() || game_.reforms.troopSlots(country, 0) < 1) return;
    const std::vector<int> offer = game_.mRandomGeneralLogic.getCanRecruitList(country);
    const int first = affordableGeneral(offer, country, city.mId, -1);
    // General and unit are both found before anything is made or paid, so giving up here leaves no
    // half-made legion behind. A second general is welcome but not needed.
    if (first == -1) return;
    const int unit = affordableTroop(country, city.mId);
    if (unit == -1) return;
    // With 100 gold and three prices of 60 each check passes by itself, yet 180 are paid in the
    // end.
    const int second = affordableGeneral(offer, country, city.mId, first); // each one alone can be paid: the country may run into debt

    const auto legion = game_.makeLegion(country, city.mId);
    legion->addFirstGeneral(first, generalLevel(country));
    Purse::pay(game_, purseOf(country), Purse::general(game_, city.mId, first));
    if (second != -1) {
        legion->addSecondGeneral(second, generalLevel(country));
        Purse::pay(game_, purseOf(country), Purse::general(game_, city.mId, second));
    }
    Purse::pay(game_, purseOf(country), Purse::troop(game_, city.mId, unit));
    join(*legion, unit);
    // The legion enters the city only when it has its general and its first army, and the screen
    // is told after that.
    city.addFriendLegion(legion);
    legion->mCreateThisTurn = true;
    game_.screen().cityChanged(city.mId);
    report("key_makeNewLegion", country);
}

// Both references are taken by value, so the coroutine holds its own copies while it waits for the
// march.
Steps AiBehaviorExecute::handdleAiLegionMove(LegionRef legion, CityRef target)
{
    const CityRef from = game_.getCityDataByCityId(legion->mCityId);
    if (from == target) co_return;
    // A direct neighbour is the goal itself. Otherwise the loop takes the first city of its own
    // next to it that has room; if there is none, to stays -1 and the legion doesn't move.
    int to = from->isCityConnect(target->mId) ? target->mId : -1;
    for (std::size_t i = 0; to == -1 && i < from->mSurroundingCities.size(); ++i) {
        const CityRef next = game_.getCityDataByCityId(from->mSurroundingCities[i]);
        if (next && next->mCountryId == legion->mCountryId && next->canAddFriendLegion()) to = next->mId;
    }
    if (to != -1) co_await game_.handleAiLegion(legion, to);
}

// Where a legion goes that wants to take this city: there, or into a city of the same enemy on the way, or closer through its own.
CityData* AiBehaviorExecute::wayTo(const Legion& legion, CityData& target) const
{
    const auto from = game_.getCityDataByCityId(legion.mCityId);
    if (from->isCityConnect(target.mId)) return &target;
    CityData* own = nullptr;
    // Looks at the neighbours of the target that also touch the legion's city, so at most one city
    // lies between. Say 3 is its own and 4 the enemy's, in that order: 3 is only remembered, and 4
    // is returned as soon as it is met.
    for (const int id : target.mSurroundingCities) {
        const auto between = game_.getCityDataByCityId(id);
        if (!between || !from->isCityConnect(id)) continue;
        if (between->mCountryId == target.mCountryId) return between.get();
        if (!own && between->mCountryId == legion.mCountryId && between->canAddFriendLegion()) own = between.get();
    }
    // Null if neither kind was found; the caller then leaves the legion where it is.
    return own;
}

Steps AiBehaviorExecute::hadleAiLegionAttack(LegionRef legion, CityRef target)
{
    if (legion->mCityId == target->mId) co_return;
    const CityData* to = wayTo(*legion, *target);
    if (!to || !game_.canLegionMoveTohere(*legion, *to)) co_return;
    // A step through its own city makes no news. The report goes out before the march, so it
    // stands ahead of whatever the march brings.
    if (to->mCountryId != legion->mCountryId) {
        const auto now = game_.envoys.getDiplomacyState(legion->mCountryId, to->mCountryId);
        const bool rebels = BMGlobal::isRebelCountry(to->mCountryId);
        // Rebels are asked about first, whatever the state of diplomacy. Against others it is an
        // assault if there is war already, and a broken peace if not.
        report(rebels ? "key_attackRebels" : now == DiplomacyState::war ? assault : "key_breakPeace", legion->mCountryId, to->mCountryId);
    }
    co_await game_.handleAiLegion(legion, to->mId);
}

// ---------------------------------------------------------------- at home
// How much of its price a building's next level brings in each turn. What the country has least of counts thrice.
float AiBehaviorExecute::returnOf(const CityData& city, BuildType type) const
{
    // The level reached so far is also the index of the next one's yield, as the list starts with
    // level 1. The building must be below its top level, or at() throws.
    const std::size_t level = std::size_t(game_.buildings.getLevel(city.mId, type));
    const Stocks price = Purse::building(game_, city.mId, type), stocks = Purse::stocksOf(purseOf(city.mCountryId));
    const auto& yields = GameConfigData::mBuildingConfig.at(int(type)).mTax;
    int gain = 0;
    for (std::size_t r = 0; r < yields.size(); ++r) {
        // Only the increase counts. At level 1 with yields 10 and 25 it is 15, or 45 for the
        // scarcest stock; at a price of 150 in all that gives 0.3.
        const int more = yields[r].at(level) - (level > 0 ? yields[r][level - 1] : 0);
        // Several stocks may share the lowest amount, and then each of them counts thrice.
        gain += stocks[r] == std::ranges::min(stocks) ? 3 * more : more;
    }
    // The three parts of the price are added up as equals, and at least 1 is used, so that a free
    // building doesn't divide by zero.
    return float(gain) / float(std::max(1, price[0] + price[1] + price[2]));
}

BuildType AiBehaviorExecute::bestInvestment(const CityData& city) const
{
    auto types = BMGlobal::RandomSort(game_.random, game_.buildings.getCanBuildListForAi(city.mId)); // of equal ones any
    // Must come before the comparison: returnOf can't look beyond the top level, and a building
    // that can't be paid would be chosen in vain.
    std::erase_if(types, [&](BuildType type) { return !canRaise(city, type); });
    const auto best = std::ranges::max_element(types, {}, [&](BuildType type) { return returnOf(city, type); });
    return best == types.end() ? BuildType::type_none : *best;
}

bool AiBehaviorExecute::canRaise(const CityData& city, BuildType type) const
{
    // The level is tested first, so no price is asked for a level beyond the last.
    return game_.buildings.getLevel(city.mId, type) < BMCommonDefine::mMaxBuildingLevel &&
           Purse::canPay(purseOf(city.mCountryId), Purse::building(game_, city.mId, type));
}

void AiBehaviorExecute::handleAiUpdateBuild(CityData& city, BuildType type)
{
    if (type == BuildType::type_none) type = bestInvestment(city);
    // A type named by the caller hasn't been tested yet, so the test is made here for both ways.
    if (type == BuildType::type_none || !canRaise(city, type)) return;
    // Paid before the upgrade, because the price depends on the level the building has now;
    // afterwards it would be that of the level after.
    Purse::pay(game_, purseOf(city.mCountryId), Purse::building(game_, city.mId, type));
    game_.buildings.upgrade(city.mId, type);
    game_.screen().cityChanged(city.mId);
}

void AiBehaviorExecute::handleAiRelockTecReform(int country, techPage page)
{
    const int reform = game_.reforms.getNextTechId(country, page);
    // -1 means that this page has nothing more to offer.
    if (reform == -1 || game_.reforms.hasTech(country, reform) || !Purse::canPay(purseOf(country), Purse::reform(reform))) return;
    game_.reforms.addTech(country, reform);
    Purse::pay(game_, purseOf(country), Purse::reform(reform));
}

// ---------------------------------------------------------------- envoys
void AiBehaviorExecute::handleAiToWar(int country)
{
    const int other = game_.envoys.getACanToWarCountry(country);
    if (other == -1) return;
    game_.envoys.changeToWar(country, other);
    report("key_makeWar", country, other);
}

// With the first who qualifies, for the price that he asks.
void AiBehaviorExecute::deal(int country, int (DiplomacyManage::*partner)(int, int&) const, void (DiplomacyManage::*agree)(int, int),
                             const char* news) const
{
    int gold = 0;
    // The chosen method of envoys returns the partner and writes the price into gold. On -1 there
    // is no treaty, no payment and no news.
    const int other = (game_.envoys.*partner)(country, gold);
    if (other == -1) return;
    (game_.envoys.*agree)(country, other);
    // Only the first stock, money, is charged; the others stay at zero.
    Purse::pay(game_, purseOf(country), {gold});
    report(news, country, other);
}

void AiBehaviorExecute::handleAiToPeace(int country)
{
    // Peace and alliance differ only in who qualifies, what is agreed and which news is told, so
    // both hand these three to deal.
    deal(country, &DiplomacyManage::getACanToPeaceCountry, &DiplomacyManage::changeWarToPeace, "key_makePeace");
}

void AiBehaviorExecute::handleAiToAlly(int country)
{
    deal(country, &DiplomacyManage::getACanToAllyCountry, &DiplomacyManage::changeToAlly, "key_makeAlly");
}
