#include "battlemode/cabinet.h"

using Answer = Cabinet::Answer;

Answer Cabinet::paid(const Stocks& price) const
{
    Purse::pay(game_, treasury(), price);
    game_.saveToFile();
    game_.screen().stateChanged();
    return Answer::done;
}

// ---------------------------------------------------------------- cities
Answer Cabinet::mayBuild(int cityId, BuildType type) const
{
    const BuildManager& buildings = game_.buildings;
    if (!buildings.hasCanBuilding(cityId, type) && buildings.getBuildingCount(cityId) >= game_.cityConfig(cityId).buildSlot)
        return Answer::noSite;
    if (buildings.getLevel(cityId, type) >= BMCommonDefine::mMaxBuildingLevel) return Answer::atTop;
    return Purse::canPay(treasury(), Purse::building(game_, cityId, type)) ? Answer::done : Answer::tooDear;
}

Answer Cabinet::build(int cityId, BuildType type) const
{
    if (const Answer answer = mayBuild(cityId, type); answer != Answer::done) return answer;
    BuildManager& buildings = game_.buildings;
    const Stocks price = Purse::building(game_, cityId, type);
    if (buildings.hasCanBuilding(cityId, type))
        buildings.upgrade(cityId, type);
    else
        buildings.addBuild(cityId, type, 1);
    game_.screen().cityChanged(cityId);
    return paid(price);
}

void Cabinet::pullDown(int cityId, BuildType type) const
{
    game_.buildings.removeBuild(cityId, type);
    game_.saveToFile();
    game_.screen().cityChanged(cityId);
}

// ---------------------------------------------------------------- reforms
Answer Cabinet::mayReform(int techId) const
{
    const TechReformManager& reforms = game_.reforms;
    if (reforms.hasTech(game_.mPlayerCountryId, techId)) return Answer::atTop;
    if (!Purse::canPay(treasury(), Purse::reform(techId))) return Answer::tooDear;
    return reforms.hasPreTech(game_.mPlayerCountryId, techId) ? Answer::done : Answer::earlierFirst;
}

Answer Cabinet::reform(int techId) const
{
    if (const Answer answer = mayReform(techId); answer != Answer::done) return answer;
    game_.reforms.addTech(game_.mPlayerCountryId, techId);
    for (const auto& city : treasury().mCities) game_.screen().cityChanged(city->mId); // they may yield more
    return paid(Purse::reform(techId));
}

// ---------------------------------------------------------------- envoys
std::vector<int> Cabinet::partners() const
{
    std::vector<int> all;
    for (const auto& [id, country] : game_.mCountriesData)
        if (id != game_.mPlayerCountryId && id != BMCommonDefine::mRebelCountry && country->cityCount() > 0) all.push_back(id);
    return all;
}

bool Cabinet::isOpen(Deal deal, int country) const
{
    const DiplomacyData* pair = game_.envoys.getDiplomacy(game_.mPlayerCountryId, country);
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

int Cabinet::price(Deal deal, int country) const
{
    const int liking = game_.envoys.getFriendlyValue(game_.mPlayerCountryId, country);
    if (deal == Deal::gift) return DiplomacyManage::getGiftCost();
    if (deal == Deal::ally) return game_.envoys.getChangeToAllyGoldCost(liking, game_.mPlayerCountryId);
    if (deal == Deal::peace) return game_.envoys.getChangeWarToPeaceGoldCost(liking, game_.mPlayerCountryId);
    return 0;
}

Answer Cabinet::mayDeal(Deal deal, int country) const
{
    const DiplomacyManage& envoys = game_.envoys;
    if (!isOpen(deal, country)) return Answer::notNow;
    const DiplomacyData& pair = *envoys.getDiplomacy(game_.mPlayerCountryId, country);
    if (deal == Deal::gift && pair.mDiplomacyState == DiplomacyState::war) return Answer::notNow;
    if (deal == Deal::trade && pair.mIsInTrade) return Answer::notNow;
    if (deal == Deal::trade && !DiplomacyManage::bearsTrade(pair)) return Answer::tooCold;
    if (deal == Deal::ally && pair.mFriendValue < DiplomacyManage::getChangeToAllyMinFv()) return Answer::tooCold;
    const int gold = treasury().mGold, needed = price(deal, country) + (deal == Deal::gift ? 1 : 0); // nobody gives his last coin
    if (gold < needed) return Answer::tooDear;
    return deal == Deal::gift && envoys.isFvGotMax(game_.mPlayerCountryId, country) ? Answer::likedMost : Answer::done;
}

Answer Cabinet::deal(Deal deal, int country) const
{
    if (const Answer answer = mayDeal(deal, country); answer != Answer::done) return answer;
    DiplomacyManage& envoys = game_.envoys;
    const Stocks gold{price(deal, country)};
    const auto change = deal == Deal::gift    ? &DiplomacyManage::toGift
                        : deal == Deal::trade ? &DiplomacyManage::developTrade
                        : deal == Deal::ally  ? &DiplomacyManage::changeToAlly
                        : deal == Deal::war   ? &DiplomacyManage::changeToWar
                                              : &DiplomacyManage::changeWarToPeace;
    (envoys.*change)(game_.mPlayerCountryId, country);
    return paid(gold);
}
