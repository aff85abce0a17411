#include "ai/war/ai_behavior_execute.h"

#include "ai/war/ai_condition_filter.h"
#include "battlemode/bm_global.h"
#include "battlemode/build_manager.h"
#include "battlemode/city_value_manager.h"
#include "battlemode/diplomacy_manage.h"
#include "battlemode/game_controller.h"
#include "battlemode/purse.h"
#include "foundation/text.h"

namespace {
GameController& game() { return *GameController::instance(); }
CountryData& purseOf(int country) { return *game().getCountryData(country); }

constexpr std::string_view attack = "key_makeAttack"; // which the player meets himself; what else is done to him he reads in his turn

void report(std::string_view key, int country, int other = BMCommonDefine::mInavlid)
{
    const std::string second = other == BMCommonDefine::mInavlid ? "" : BMGlobal::getReportCountryNameFormat(other);
    const std::string text = Msg::getMsgByKey(std::string(key), BMGlobal::getReportCountryNameFormat(country), second);
    game().addReport(text);
    if (other == game().getPlayerCountryId() && key != attack) game().mNewsToTell.push_back(text);
}

// ---------------------------------------------------------------- whom it can pay for
int firstAffordable(const std::vector<int>& ids, int country, const std::function<Stocks(int)>& price, int except = -1)
{
    const auto found = std::ranges::find_if(ids, [&](int id) { return id != except && Purse::canPay(purseOf(country), price(id)); });
    return found == ids.end() ? -1 : *found;
}

int affordableTroop(int country, int city)
{
    std::vector<int> units;
    for (const pieces_type branch : {pieces_type_infantry, pieces_type_cavalry, pieces_type_Artillery})
        BMGlobal::getCanRecuitTroopList(country, branch, units);
    return firstAffordable(BMGlobal::RandomSort(units), country, [city](int id) { return Purse::troop(city, id); });
}

int affordableGeneral(const std::vector<int>& offer, int country, int city, int except)
{
    return firstAffordable(
        offer, country, [city](int id) { return Purse::general(city, id); }, except);
}

void join(Legion& legion, int unit)
{
    auto army = std::make_shared<Army>(unit, TechReformManager::Instance().getRecruitPiecesLevel(legion.mCountryId, unit), -1);
    army->mHp = army->mCurHp = GameConfigData::mPiecesConfig.at(unit).mHp;
    while (legion.getArmyAtSortId(army->mSortId)) ++army->mSortId;
    legion.addArmy(std::move(army));
}

int generalLevel(int country) { return TechReformManager::Instance().getRandomGeneralLevel(country, TechReformType::Type_generalLevel); }
}

// ---------------------------------------------------------------- legions
void AiBehaviorExecute::handleAiRecover(Legion& legion)
{
    const Stocks price{int(Purse::recovery(legion).money)};
    if (!legion.needRecover() || !Purse::canPay(purseOf(legion.mCountryId), price)) return;
    legion.recoverTroop();
    Purse::pay(purseOf(legion.mCountryId), price);
    CityValueManager::Instance().changeSvFromRecover(legion.mCityId);
    game().screen().cityChanged(legion.mCityId);
}

void AiBehaviorExecute::handleAiAddArmy(Legion& legion)
{
    if (!AiConditionFilter::isLegionCanAddTroop(legion)) return;
    const int unit = affordableTroop(legion.mCountryId, legion.mCityId);
    if (unit == -1) return;
    Purse::pay(purseOf(legion.mCountryId), Purse::troop(legion.mCityId, unit));
    join(legion, unit);
    CityValueManager::Instance().changeSvFromAddOneAmy(legion.mCityId);
    game().screen().cityChanged(legion.mCityId);
}

void AiBehaviorExecute::handleAiAddSecondGeneral(Legion& legion)
{
    if (legion.mSecondGeneral != -1) return;
    const int general =
        affordableGeneral(game().getCanRecruitList(legion.mCountryId), legion.mCountryId, legion.mCityId, legion.mFirstGeneral);
    if (general == -1) return;
    Purse::pay(purseOf(legion.mCountryId), Purse::general(legion.mCityId, general));
    legion.addSecondGeneral(general, generalLevel(legion.mCountryId));
}

void AiBehaviorExecute::handleAiNewLegion(int country, CityData& city)
{
    if (city.mCountryId != country || !city.canAddFriendLegion() || TechReformManager::Instance().troopSlots(country, 0) < 1) return;
    const std::vector<int> offer = game().getCanRecruitList(country);
    const int first = affordableGeneral(offer, country, city.mId, -1);
    if (first == -1) return;
    const int unit = affordableTroop(country, city.mId);
    if (unit == -1) return;
    const int second = affordableGeneral(offer, country, city.mId, first); // each one alone can be paid: the country may run into debt

    const auto legion = std::make_shared<Legion>(country, city.mId);
    legion->mName = BMGlobal::getLegionName();
    legion->addFirstGeneral(first, generalLevel(country));
    Purse::pay(purseOf(country), Purse::general(city.mId, first));
    if (second != -1) {
        legion->addSecondGeneral(second, generalLevel(country));
        Purse::pay(purseOf(country), Purse::general(city.mId, second));
    }
    Purse::pay(purseOf(country), Purse::troop(city.mId, unit));
    join(*legion, unit);
    city.addFriendLegion(legion);
    legion->mCreateThisTurn = true;
    game().screen().cityChanged(city.mId);
    report("key_makeNewLegion", country);
}

Steps AiBehaviorExecute::handdleAiLegionMove(LegionRef legion, CityRef target)
{
    const CityRef from = game().getCityDataByCityId(legion->mCityId);
    if (from == target) co_return;
    int to = from->isCityConnect(target->mId) ? target->mId : -1;
    for (std::size_t i = 0; to == -1 && i < from->mSurroundingCities.size(); ++i) {
        const CityRef next = game().getCityDataByCityId(from->mSurroundingCities[i]);
        if (next && next->mCountryId == legion->mCountryId && next->canAddFriendLegion()) to = next->mId;
    }
    if (to != -1) co_await game().handleAiLegion(legion, to);
}

namespace {
// Where a legion goes that wants to take this city: there, or into a city of the same enemy on the way, or closer through its own.
CityData* wayTo(const Legion& legion, CityData& target)
{
    const auto from = game().getCityDataByCityId(legion.mCityId);
    if (from->isCityConnect(target.mId)) return &target;
    CityData* own = nullptr;
    for (const int id : target.mSurroundingCities) {
        const auto between = game().getCityDataByCityId(id);
        if (!between || !from->isCityConnect(id)) continue;
        if (between->mCountryId == target.mCountryId) return between.get();
        if (!own && between->mCountryId == legion.mCountryId && between->canAddFriendLegion()) own = between.get();
    }
    return own;
}
}

Steps AiBehaviorExecute::hadleAiLegionAttack(LegionRef legion, CityRef target)
{
    if (legion->mCityId == target->mId) co_return;
    const CityData* to = wayTo(*legion, *target);
    if (!to || !GameController::canLegionMoveTohere(*legion, *to)) co_return;
    if (to->mCountryId != legion->mCountryId) {
        const auto now = DiplomacyManage::Instance().getDiplomacyState(legion->mCountryId, to->mCountryId);
        const bool rebels = BMGlobal::isRebelCountry(to->mCountryId);
        report(rebels ? "key_attackRebels" : now == DiplomacyState::war ? attack : "key_breakPeace", legion->mCountryId, to->mCountryId);
    }
    co_await game().handleAiLegion(legion, to->mId);
}

// ---------------------------------------------------------------- at home
void AiBehaviorExecute::handleAiUpdateBuild(CityData& city, BuildType type)
{
    BuildManager& buildings = BuildManager::Instance();
    if (type == BuildType::type_none) {
        const auto types = BMGlobal::RandomSort(buildings.getCanBuildListForAi(city.mId));
        if (types.empty()) return;
        type = types.front();
    }
    const Stocks price = Purse::building(city.mId, type);
    if (buildings.getLevel(city.mId, type) >= BMCommonDefine::mMaxBuildingLevel || !Purse::canPay(purseOf(city.mCountryId), price)) return;
    Purse::pay(purseOf(city.mCountryId), price);
    buildings.upgrade(city.mId, type);
    game().screen().cityChanged(city.mId);
}

void AiBehaviorExecute::handleAiRelockTecReform(int country, techPage page)
{
    const int reform = TechReformManager::Instance().getNextTechId(country, page);
    if (reform == -1 || TechReformManager::Instance().hasTech(country, reform) || !Purse::canPay(purseOf(country), Purse::reform(reform)))
        return;
    TechReformManager::Instance().addTech(country, reform);
    Purse::pay(purseOf(country), Purse::reform(reform));
}

// ---------------------------------------------------------------- envoys
void AiBehaviorExecute::handleAiToWar(int country)
{
    const int other = DiplomacyManage::Instance().getACanToWarCountry(country);
    if (other == -1) return;
    DiplomacyManage::Instance().changeToWar(country, other);
    report("key_makeWar", country, other);
}

namespace {
// With the first who qualifies, for the price that he asks.
void deal(int country, int (DiplomacyManage::*partner)(int, int&) const, void (DiplomacyManage::*agree)(int, int), const char* news)
{
    int gold = 0;
    const int other = (DiplomacyManage::Instance().*partner)(country, gold);
    if (other == -1) return;
    (DiplomacyManage::Instance().*agree)(country, other);
    Purse::pay(purseOf(country), {gold});
    report(news, country, other);
}
}

void AiBehaviorExecute::handleAiToPeace(int country)
{
    deal(country, &DiplomacyManage::getACanToPeaceCountry, &DiplomacyManage::changeWarToPeace, "key_makePeace");
}

void AiBehaviorExecute::handleAiToAlly(int country)
{
    deal(country, &DiplomacyManage::getACanToAllyCountry, &DiplomacyManage::changeToAlly, "key_makeAlly");
}
