#include "battlemode/purse.h"

#include "battlemode/bm_common_define.h"
#include "battlemode/war.h"
#include "data/game_config_data.h"
#include "engine/scene/parse.h"
#include "foundation/broadcast.h"

namespace {
Stocks firstThree(const std::vector<int>& list) // what the table leaves out costs nothing
{
    Stocks stocks{};
    std::copy_n(list.begin(), std::min<std::size_t>(3, list.size()), stocks.begin());
    return stocks;
}

void change(const War& war, CountryData& country, const Stocks& by, int sign)
{
    country.mGold += sign * by[0], country.mWood += sign * by[1], country.mIron += sign * by[2];
    if (war.mPlayerCountryId == country.mCountryId) BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_FLUSHMONEY);
}
}

bool Purse::canPay(const CountryData& country, const Stocks& price)
{
    return country.mGold >= price[0] && country.mWood >= price[1] && country.mIron >= price[2];
}

void Purse::pay(War& war, CountryData& country, const Stocks& price)
{
    if (war.mPlayerCountryId == country.mCountryId)
        war.mTotalGoldConsume += price[0], war.mTotalWoodConsume += price[1], war.mTotalIronConsume += price[2];
    change(war, country, price, -1);
}

void Purse::gain(const War& war, CountryData& country, const Stocks& amount) { change(war, country, amount, 1); }

Stocks Purse::reduced(const War& war, int cityId, Stocks price)
{
    const int camp = cityId == anywhere ? 0 : war.buildings.getLevel(cityId, BuildType::type_trainCamp);
    if (camp < 1) return price;
    const float off = BuildManager::discount(BuildType::type_trainCamp, camp);
    for (int& value : price) value = int((1 - off) * float(value));
    return price;
}

Stocks Purse::troop(const War& war, int cityId, int pieceId)
{
    return reduced(war, cityId, firstThree(GameConfigData::mPiecesConfig.at(pieceId).cmodebuildcostList));
}

int Purse::people(int pieceId)
{
    const auto& list = GameConfigData::mPiecesConfig.at(pieceId).cmodebuildcostList;
    return list.size() > 3 ? list[3] : 0;
}

Stocks Purse::upkeep(int pieceId) { return firstThree(GameConfigData::mPiecesConfig.at(pieceId).maintenanceList); }

Stocks Purse::general(const War& war, int cityId, int generalId)
{
    const auto* hired = dynamic_cast<const RandomGeneralData*>(GameConfigData::mGeneralDatas.at(generalId).get());
    if (!hired) return {};
    std::vector<int> cost;
    for (const std::string& number : engine::split(hired->Cost, ',')) engine::parse(number, cost.emplace_back());
    return reduced(war, cityId, firstThree(cost));
}

Purse::Recovery Purse::recovery(const Army& army)
{
    if (!army.isHpLost()) return {};
    const float lost = (army.mHp - army.mCurHp) / army.mHp;
    return {lost * float(GameConfigData::mPiecesConfig.at(army.mPiecesId).mCoastMoney), lost * float(people(army.mPiecesId))};
}

Purse::Recovery Purse::recovery(const Legion& legion)
{
    Recovery sum;
    for (const auto& army : legion.mArmies) {
        const Recovery one = recovery(*army);
        sum.money += one.money, sum.people += one.people;
    }
    return sum;
}

Stocks Purse::refund(const Army& army)
{
    const int half = int(double(army.mCurHp / army.mHp * float(GameConfigData::mPiecesConfig.at(army.mPiecesId).mCoastMoney)) * .5);
    return {half, half, half};
}

Stocks Purse::building(const War& war, int cityId, BuildType type)
{
    const int level = war.buildings.getLevel(cityId, type);
    const auto city = war.getCityDataByCityId(cityId);
    const float factor = war.reforms.factor(city ? city->mCountryId : BMCommonDefine::mInavlid, TechReformType::Type_reduceBuildCost);
    Stocks price{};
    for (std::size_t r = 0; r < price.size(); ++r) {
        const auto& costs = GameConfigData::mBuildingConfig.at(int(type)).mCost[r];
        if (std::size_t(level) < costs.size()) price[r] = int(factor * float(costs[std::size_t(level)]));
    }
    return price;
}

Stocks Purse::reform(int techId) { return firstThree(GameConfigData::mTechReformData.at(techId).mCost); }
