#include "battlemode/purse.h"

#include "battlemode/bm_common_define.h"
#include "battlemode/build_manager.h"
#include "battlemode/game_controller.h"
#include "battlemode/tech_reform_manager.h"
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

void change(CountryData& country, const Stocks& by, int sign)
{
    country.mGold += sign * by[0], country.mWood += sign * by[1], country.mIron += sign * by[2];
    const GameController* game = GameController::instance();
    if (game && game->mPlayerCountryId == country.mCountryId) BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_FLUSHMONEY);
}
}

bool Purse::canPay(const CountryData& country, const Stocks& price)
{
    return country.mGold >= price[0] && country.mWood >= price[1] && country.mIron >= price[2];
}

void Purse::pay(CountryData& country, const Stocks& price)
{
    GameController* game = GameController::instance();
    if (game && game->mPlayerCountryId == country.mCountryId)
        game->mTotalGoldConsume += price[0], game->mTotalWoodConsume += price[1], game->mTotalIronConsume += price[2];
    change(country, price, -1);
}

void Purse::gain(CountryData& country, const Stocks& amount) { change(country, amount, 1); }

Stocks Purse::reduced(int cityId, Stocks price)
{
    const int camp = cityId == anywhere ? 0 : BuildManager::Instance().getLevel(cityId, BuildType::type_trainCamp);
    if (camp < 1) return price;
    const float off = GameConfigData::mBuildingConfig.at(int(BuildType::type_trainCamp)).mRedcue.at(std::size_t(camp) - 1) * float(camp);
    for (int& value : price) value = int((1 - off) * float(value));
    return price;
}

Stocks Purse::troop(int cityId, int pieceId)
{
    return reduced(cityId, firstThree(GameConfigData::mPiecesConfig.at(pieceId).cmodebuildcostList));
}

int Purse::people(int pieceId)
{
    const auto& list = GameConfigData::mPiecesConfig.at(pieceId).cmodebuildcostList;
    return list.size() > 3 ? list[3] : 0;
}

Stocks Purse::upkeep(int pieceId) { return firstThree(GameConfigData::mPiecesConfig.at(pieceId).maintenanceList); }

Stocks Purse::general(int cityId, int generalId)
{
    const auto* hired = dynamic_cast<const RandomGeneralData*>(GameConfigData::mGeneralDatas.at(generalId).get());
    if (!hired) return {};
    std::vector<int> cost;
    for (const std::string& number : engine::split(hired->Cost, ',')) engine::parse(number, cost.emplace_back());
    return reduced(cityId, firstThree(cost));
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

Stocks Purse::building(int cityId, BuildType type)
{
    const int level = BuildManager::Instance().getLevel(cityId, type);
    const auto city = GameController::instance()->getCityDataByCityId(cityId);
    const float factor =
        TechReformManager::Instance().factor(city ? city->mCountryId : BMCommonDefine::mInavlid, TechReformType::Type_reduceBuildCost);
    Stocks price{};
    for (std::size_t r = 0; r < price.size(); ++r) {
        const auto& costs = GameConfigData::mBuildingConfig.at(int(type)).mCost[r];
        if (std::size_t(level) < costs.size()) price[r] = int(factor * float(costs[std::size_t(level)]));
    }
    return price;
}

Stocks Purse::reform(int techId) { return firstThree(GameConfigData::mTechReformData.at(techId).mCost); }
