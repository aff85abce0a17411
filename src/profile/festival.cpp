#include "profile/festival.h"

#include "data/game_config_data.h"
#include "foundation/market.h"
#include "profile/player_data.h"
#include "profile/rewards.h"

namespace zem {

namespace {
using P = PlayerData;

template<class Config> std::vector<Festival::Step> stepsOf(const OrderedMap<int, Config>& table, int Config::*gain)
{
    std::vector<Festival::Step> all;
    for (const auto& [id, step] : table) all.push_back({Market::here().yuan ? step.mYuan : step.mDollar, step.*gain});
    return all;
}
std::vector<Festival::Step> winterSteps()
{
    return stepsOf(GameConfigData::mAnniversaryPayRewardConfig, &AnniversaryPayRewardConfig::mGainItemCount);
}
std::vector<Festival::Step> springSteps() { return stepsOf(GameConfigData::mEasterPayStepConfig, &EasterPayStepConfig::mGainEggCount); }

Festival winter(int regiment)
{
    return {.wares = GameConfigData::mAnniversaryExChangeConfig,
            .steps = winterSteps,
            .coinsForOne = [] { return 20; },
            .balance = P::ChristmasGingerbreadCount,
            .paid = P::PayInChristmas,
            .exchanged = P::mGainChristmasItemCount,
            .received = P::mRecievedPayChristmasItemStep,
            .regiment = regiment,
            .anyNumber = true};
}
}

const Festival winterFair = winter(1), jubilee = winter(2);
const Festival springFair{.wares = GameConfigData::mEasterExChangeConfig,
                          .steps = springSteps,
                          .coinsForOne = [] { return GameConfigData::mEasterExChangeConfig.at(6).mCount; }, // the ware for a single egg
                          .balance = P::EggCount,
                          .paid = P::PayInEaster,
                          .exchanged = P::mGainEasterItemCount,
                          .received = P::mRecievedPayEggStep,
                          .regiment = 1,
                          .anyNumber = false};

// ---------------------------------------------------------------- wares
bool Festival::IsHaveStcok(const ExChangeConfig& ware) const { return ware.mStock == -1 || (ware.mStock > 0 && left(ware) > 0); }

bool Festival::isOwned(const ExChangeConfig& ware) const
{
    if (ware.mType == general) return P::hasGeneral(ware.mItemId);
    return ware.mType == troop && ware.mId == regiment && P::isHavePieceInSpecialTroop(ware.mItemId);
}

int Festival::forEach(const ExChangeConfig& ware) const
{
    const bool coins = ware.mType != metal && ware.mType != troop && ware.mType != general;
    return coins && anyNumber ? ware.mCount / ware.mExpendCount : 0;
}

std::vector<Reward> Festival::exchange(const ExChangeConfig& ware, int items) const
{
    if (items <= 0 || !P::spend(balance, items)) return {};
    ++exchanged.at(std::size_t(ware.mId));
    std::vector<Reward> gains;
    if (ware.mType == troop) {
        P::addTroopSlot(P::recruit(ware.mItemId)->m_countryId);
        gains = {{TYPE_TROOP, std::to_string(ware.mItemId)}};
    } else if (ware.mType == general) {
        gains = Global::addItems({{TYPE_GENERAL, std::to_string(ware.mItemId)}});
    } else {
        const int each = forEach(ware);
        gains = Global::addItems({{ware.mType == metal ? TYPE_MEDAL : TYPE_MONEY, "", each > 0 ? items * each : ware.mCount}});
    }
    P::saveToFile();
    return gains;
}

// ---------------------------------------------------------------- the thank-you
bool Festival::waits() const
{
    const auto all = steps();
    for (int i = 0; i < int(all.size()); ++i)
        if (isReached(all[std::size_t(i)]) && !isReceived(i)) return true;
    return false;
}

void Festival::receive(int number) const
{
    received |= 1 << number;
    balance += steps().at(std::size_t(number)).gain;
    P::saveToFile();
}

// ---------------------------------------------------------------- its end
std::vector<Reward> Festival::sellRest() const
{
    auto gains = Global::addItems({{TYPE_MONEY, "", worthOfRest()}});
    balance = 0;
    P::saveToFile();
    return gains;
}

}
