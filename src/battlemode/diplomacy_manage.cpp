#include "battlemode/diplomacy_manage.h"

#include "battlemode/bm_global.h"
#include "battlemode/prey.h"
#include "battlemode/war.h"

namespace {
bool concerns(const DiplomacyData& d, int country) { return d.mCountryIdA == country || d.mCountryIdB == country; }
int otherThan(int country, const DiplomacyData& d) { return d.mCountryIdA == country ? d.mCountryIdB : d.mCountryIdA; }

bool areNeighbours(const War& war, int a, int b)
{
    const auto holds = [&war, b](int city) {
        const auto there = war.getCityDataByCityId(city);
        return there && there->mCountryId == b;
    };
    const auto data = war.getCountryData(a);
    return data &&
           std::ranges::any_of(data->mCities, [&](const auto& city) { return std::ranges::any_of(city->mSurroundingCities, holds); });
}

// How the turn changes what they think of each other.
int drift(const DiplomacyData& d)
{
    return GameConfigData::mFriendlyDatas.at(DiplomacyManage::getFvStateByFv(d.mFriendValue)).mDampValue.at(std::size_t(d.mDiplomacyState));
}
}

void DiplomacyManage::initStartDiplomacData(const Scenario& scenario)
{
    mDiplomacyData.clear();
    for (const ScenarioCountryConfig& country : scenario.mCountryConfigs)
        for (const auto& [other, state] : country.m_diplomacy) {
            if (find(country.m_countryId, other)) continue;
            DiplomacyData d{country.m_countryId, other};
            d.mFriendValue = country.m_friendlyVal.at(other);
            d.mDiplomacyState = DiplomacyState(state);
            d.mIsInTrade = country.mTradeValue.at(other);
            d.mForbidTowarTurnCount = country.mPeaceValue.at(other) ? getToPeachForbidTowarTurnCount() : 0;
            mDiplomacyData.push_back(d);
        }
}

DiplomacyData* DiplomacyManage::find(int a, int b)
{
    const auto found = std::ranges::find_if(mDiplomacyData, [=](const DiplomacyData& d) { return concerns(d, a) && otherThan(a, d) == b; });
    return found == mDiplomacyData.end() ? nullptr : &*found;
}

std::vector<int> DiplomacyManage::partners(int country, DiplomacyState state) const
{
    std::vector<int> found;
    for (const DiplomacyData& d : mDiplomacyData)
        if (concerns(d, country) && d.mDiplomacyState == state) found.push_back(otherThan(country, d));
    return found;
}

void DiplomacyManage::like(int country, const std::vector<int>& others, int change)
{
    for (const int other : others)
        if (DiplomacyData* d = find(country, other)) d->mFriendValue = friendValueAdd(d->mFriendValue, change);
}

// ---------------------------------------------------------------- what countries do
void DiplomacyManage::changeToWar(int a, int b)
{
    if (BMGlobal::isRebelCountry(a) || BMGlobal::isRebelCountry(b)) return;
    like(a, partners(b, DiplomacyState::war), 10);
    like(a, partners(b, DiplomacyState::ally), -20);
    if (DiplomacyData* d = find(a, b)) d->mIsInTrade = false, d->mFriendValue = minFv, d->mDiplomacyState = DiplomacyState::war;
}

void DiplomacyManage::changeWarToPeace(int a, int b)
{
    DiplomacyData* d = find(a, b);
    if (!d) return;
    d->mForbidTowarTurnCount = getToPeachForbidTowarTurnCount();
    d->mFriendValue = -49;
    d->mDiplomacyState = DiplomacyState::normal;
}

void DiplomacyManage::changeToAlly(int a, int b)
{
    if (DiplomacyData* d = find(a, b)) d->mFriendValue = maxFv, d->mDiplomacyState = DiplomacyState::ally;
}

void DiplomacyManage::developTrade(int a, int b)
{
    if (DiplomacyData* d = find(a, b)) d->mIsInTrade = true;
}

void DiplomacyManage::toGift(int giver, int receiver)
{
    if (BMGlobal::isRebelCountry(giver) || BMGlobal::isRebelCountry(receiver)) return;
    if (DiplomacyData* d = find(giver, receiver)) {
        d->mFriendValue = friendValueAdd(d->mFriendValue, getAddGiftFv());
        d->mForbidGiftTurnCount = 3;
    }
}

void DiplomacyManage::dealOccpy(int loser, int conqueror)
{
    if (BMGlobal::isRebelCountry(loser) || BMGlobal::isRebelCountry(conqueror)) return;
    like(loser, partners(conqueror, DiplomacyState::ally), -10);
}

void DiplomacyManage::dealEndTurn()
{
    for (DiplomacyData& d : mDiplomacyData) {
        const int value = d.mFriendValue + drift(d);
        d.mFriendValue = friendValueAdd(value, 0);
        if (value < 0 || war_.isCountryRuin(d.mCountryIdA) || war_.isCountryRuin(d.mCountryIdB)) d.mIsInTrade = false;
        if (d.mIsInTrade) d.mFriendValue = friendValueAdd(d.mFriendValue, 1);
        d.mForbidGiftTurnCount = std::max(0, d.mForbidGiftTurnCount - 1);
    }
}

void DiplomacyManage::dealTruces()
{
    for (DiplomacyData& d : mDiplomacyData) d.mForbidTowarTurnCount = std::max(0, d.mForbidTowarTurnCount - 1);
}

// ---------------------------------------------------------------- how a pair stands
const DiplomacyData* DiplomacyManage::getDiplomacy(int a, int b) const { return const_cast<DiplomacyManage*>(this)->find(a, b); }

DiplomacyState DiplomacyManage::getDiplomacyState(int a, int b) const
{
    const DiplomacyData* d = getDiplomacy(a, b);
    return d ? d->mDiplomacyState : DiplomacyState::normal;
}

int DiplomacyManage::getFriendlyValue(int a, int b) const
{
    const DiplomacyData* d = getDiplomacy(a, b);
    return d ? d->mFriendValue : 0;
}

bool DiplomacyManage::isInTruce(int a, int b) const
{
    const DiplomacyData* d = getDiplomacy(a, b);
    return d && d->mDiplomacyState == DiplomacyState::normal && d->mForbidTowarTurnCount > 0;
}

bool DiplomacyManage::isAiEnimyForAttack(int a, int b) const
{
    const DiplomacyData* d = getDiplomacy(a, b);
    return d && d->mDiplomacyState != DiplomacyState::ally && !isInTruce(a, b);
}

FriendlyType DiplomacyManage::getFvStateByFv(int value)
{
    for (const auto& [type, band] : GameConfigData::mFriendlyDatas)
        if (band.mFriendValueMinCap <= value && value <= band.mFriendValueMaxCap) return type;
    return FriendlyType::enthusiastic;
}

// ---------------------------------------------------------------- prices
int DiplomacyManage::getChangeToAllyGoldCost(int friendliness, int payer) const
{
    return int(war_.reforms.factor(payer, TechReformType::Type_redeceDiplomacyCost) * float(300 - 3 * friendliness) + 100);
}

int DiplomacyManage::getChangeWarToPeaceGoldCost(int friendliness, int payer) const
{
    return int(war_.reforms.factor(payer, TechReformType::Type_redeceDiplomacyCost) * float(500 + 5 * std::max(0, 40 - friendliness)));
}

int DiplomacyManage::getTradeAddGoldOneTurn(int country) const
{
    return int(100 * war_.reforms.factor(country, TechReformType::Type_increaseTrade));
}

bool DiplomacyManage::bearsTrade(const DiplomacyData& pair) { return pair.mFriendValue + drift(pair) >= 0; }

int DiplomacyManage::getTradeIncome(int country) const
{
    const auto pays = [this, country](const DiplomacyData& d) {
        return d.mIsInTrade && concerns(d, country) && bearsTrade(d) && !war_.isCountryRuin(otherThan(country, d));
    };
    return int(std::ranges::count_if(mDiplomacyData, pays)) * getTradeAddGoldOneTurn(country);
}

// ---------------------------------------------------------------- partners
void DiplomacyManage::getWarAllyTradeListByWar(int country, std::vector<int>& war, std::vector<int>& ally, std::vector<int>& trade) const
{
    for (const DiplomacyData& d : mDiplomacyData) {
        if (!concerns(d, country)) continue;
        if (d.mIsInTrade) trade.push_back(otherThan(country, d));
        if (d.mDiplomacyState == DiplomacyState::war) war.push_back(otherThan(country, d));
        if (d.mDiplomacyState == DiplomacyState::ally) ally.push_back(otherThan(country, d));
    }
}

void DiplomacyManage::getAllEnemy(int country, std::vector<int>& list) const
{
    list.clear();
    for (const DiplomacyData& d : mDiplomacyData)
        if (concerns(d, country) && isAiEnimyForAttack(d.mCountryIdA, d.mCountryIdB)) list.push_back(otherThan(country, d));
}

void DiplomacyManage::getAllAlly(int country, std::vector<int>& list) const { list = partners(country, DiplomacyState::ally); }

int DiplomacyManage::getACanToWarCountry(int country) const
{
    const DiplomacyData* worst = nullptr;
    const auto guardedAndLiked = [&](const DiplomacyData& d) { return std::pair{!isPrey(war_, otherThan(country, d)), d.mFriendValue}; };
    for (const DiplomacyData& d : mDiplomacyData) {
        const int other = otherThan(country, d);
        if (concerns(d, country) && !BMGlobal::isRebelCountry(other) && d.mDiplomacyState != DiplomacyState::war &&
            (!worst || guardedAndLiked(d) < guardedAndLiked(*worst)) && areNeighbours(war_, country, other))
            worst = &d;
    }
    return worst && worst->mForbidTowarTurnCount == 0 ? otherThan(country, *worst) : -1;
}

int DiplomacyManage::getACanToAllyCountry(int country, int& gold) const
{
    const int money = war_.getCountryData(country)->mGold;
    for (const DiplomacyData& d : mDiplomacyData) {
        const int other = otherThan(country, d), price = getChangeToAllyGoldCost(d.mFriendValue, country);
        if (concerns(d, country) && !BMGlobal::isRebelCountry(other) && d.mDiplomacyState != DiplomacyState::ally &&
            !war_.isCountryRuin(other) && d.mFriendValue >= getChangeToAllyMinFv() && price <= money)
            return gold = price, other;
    }
    return -1;
}

int DiplomacyManage::getACanToPeaceCountry(int country, int& gold) const
{
    const int money = war_.getCountryData(country)->mGold;
    int strongest = -1, cities = 0;
    for (const DiplomacyData& d : mDiplomacyData) {
        const int other = otherThan(country, d), price = getChangeWarToPeaceGoldCost(d.mFriendValue, country);
        if (!concerns(d, country) || BMGlobal::isRebelCountry(other) || d.mDiplomacyState != DiplomacyState::war || price > money) continue;
        const auto data = war_.getCountryData(other);
        if (data && data->cityCount() > cities) cities = data->cityCount(), strongest = other, gold = price;
    }
    return strongest;
}
