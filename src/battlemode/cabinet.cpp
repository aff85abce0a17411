#include "battlemode/cabinet.h"

#include "battlemode/bm_common_define.h"
#include "battlemode/build_manager.h"
#include "battlemode/diplomacy_manage.h"
#include "battlemode/game_controller.h"
#include "battlemode/tech_reform_manager.h"

using Answer = Cabinet::Answer;

namespace {
GameController& warOfCabinet() { return *GameController::instance(); }
CountryData& treasury() { return *warOfCabinet().getPlayerCountryData(); }
int playersCountry() { return warOfCabinet().mPlayerCountryId; }

Answer paid(const Stocks& price)
{
    Purse::pay(treasury(), price);
    warOfCabinet().saveToFile();
    warOfCabinet().screen().stateChanged();
    return Answer::done;
}
}

// ---------------------------------------------------------------- cities
Answer Cabinet::mayBuild(int cityId, BuildType type)
{
    const BuildManager& buildings = BuildManager::Instance();
    if (!buildings.hasCanBuilding(cityId, type) && buildings.getBuildingCount(cityId) >= GameConfigData::mCityConfig.at(cityId)->buildSlot)
        return Answer::noSite;
    if (buildings.getLevel(cityId, type) >= BMCommonDefine::mMaxBuildingLevel) return Answer::atTop;
    return Purse::canPay(treasury(), Purse::building(cityId, type)) ? Answer::done : Answer::tooDear;
}

Answer Cabinet::build(int cityId, BuildType type)
{
    if (const Answer answer = mayBuild(cityId, type); answer != Answer::done) return answer;
    BuildManager& buildings = BuildManager::Instance();
    const Stocks price = Purse::building(cityId, type);
    if (buildings.hasCanBuilding(cityId, type))
        buildings.upgrade(cityId, type);
    else
        buildings.addBuild(cityId, type, 1);
    warOfCabinet().screen().cityChanged(cityId);
    return paid(price);
}

void Cabinet::pullDown(int cityId, BuildType type)
{
    BuildManager::Instance().removeBuild(cityId, type);
    warOfCabinet().saveToFile();
    warOfCabinet().screen().cityChanged(cityId);
}

// ---------------------------------------------------------------- reforms
Answer Cabinet::mayReform(int techId)
{
    const TechReformManager& reforms = TechReformManager::Instance();
    if (reforms.hasTech(playersCountry(), techId)) return Answer::atTop;
    if (!Purse::canPay(treasury(), Purse::reform(techId))) return Answer::tooDear;
    return reforms.hasPreTech(playersCountry(), techId) ? Answer::done : Answer::earlierFirst;
}

Answer Cabinet::reform(int techId)
{
    if (const Answer answer = mayReform(techId); answer != Answer::done) return answer;
    TechReformManager::Instance().addTech(playersCountry(), techId);
    return paid(Purse::reform(techId));
}

// ---------------------------------------------------------------- envoys
std::vector<int> Cabinet::partners()
{
    std::vector<int> all;
    for (const auto& [id, country] : warOfCabinet().mCountriesData)
        if (id != playersCountry() && id != BMCommonDefine::mRebelCountry && country->cityCount() > 0) all.push_back(id);
    return all;
}

bool Cabinet::isOpen(Deal deal, int country)
{
    const DiplomacyData* pair = DiplomacyManage::Instance().getDiplomacy(playersCountry(), country);
    if (!pair || country == BMCommonDefine::mRebelCountry) return false; // at peace for ever, or outlaws
    const DiplomacyState state = pair->mDiplomacyState;
    switch (deal) {
    case Deal::gift: return true;
    case Deal::trade: return state == DiplomacyState::ally;
    case Deal::ally: return state != DiplomacyState::ally;
    case Deal::war: return state != DiplomacyState::war;
    case Deal::peace: return state == DiplomacyState::war;
    }
    return false;
}

int Cabinet::price(Deal deal, int country)
{
    const int liking = DiplomacyManage::Instance().getFriendlyValue(playersCountry(), country);
    if (deal == Deal::gift) return DiplomacyManage::getGiftCost();
    if (deal == Deal::ally) return DiplomacyManage::getChangeToAllyGoldCost(liking, playersCountry());
    if (deal == Deal::peace) return DiplomacyManage::getChangeWarToPeaceGoldCost(liking, playersCountry());
    return 0;
}

Answer Cabinet::mayDeal(Deal deal, int country)
{
    const DiplomacyManage& envoys = DiplomacyManage::Instance();
    if (!isOpen(deal, country)) return Answer::notNow;
    const DiplomacyData& pair = *envoys.getDiplomacy(playersCountry(), country);
    if (deal == Deal::gift && pair.mDiplomacyState == DiplomacyState::war) return Answer::notNow;
    if (deal == Deal::trade && pair.mIsInTrade) return Answer::notNow;
    if (deal == Deal::ally && pair.mFriendValue < DiplomacyManage::getChangeToAllyMinFv()) return Answer::tooCold;
    const int gold = treasury().mGold, needed = price(deal, country) + (deal == Deal::gift ? 1 : 0); // nobody gives his last coin
    if (gold < needed) return Answer::tooDear;
    return deal == Deal::gift && envoys.isFvGotMax(playersCountry(), country) ? Answer::likedMost : Answer::done;
}

Answer Cabinet::deal(Deal deal, int country)
{
    if (const Answer answer = mayDeal(deal, country); answer != Answer::done) return answer;
    DiplomacyManage& envoys = DiplomacyManage::Instance();
    const Stocks gold{price(deal, country)};
    const auto change = deal == Deal::gift    ? &DiplomacyManage::toGift
                        : deal == Deal::trade ? &DiplomacyManage::developTrade
                        : deal == Deal::ally  ? &DiplomacyManage::changeToAlly
                        : deal == Deal::war   ? &DiplomacyManage::changeToWar
                                              : &DiplomacyManage::changeWarToPeace;
    (envoys.*change)(playersCountry(), country);
    return paid(gold);
}
