#include "battlemode/battle_random_general_logic.h"

#include "battlemode/bm_global.h"
#include "battlemode/war.h"

#include <set>

namespace {
std::vector<int> hirable()
{
    std::vector<int> all;
    for (const auto& [id, general] : GameConfigData::mGeneralDatas)
        if (BMGlobal::isRandmGeneral(id)) all.push_back(id);
    return all;
}

std::vector<int> poolsOf(const War& war, int country)
{
    return war.reforms.getRandomGeneralRandId(country, TechReformType::Type_generalRandArea);
}

bool isOf(int general, int pool)
{
    const auto* hired = dynamic_cast<const RandomGeneralData*>(GameConfigData::mGeneralDatas.at(general).get());
    return hired && hired->randomPoolId == pool;
}

bool holds(const std::vector<int>& list, int id) { return std::ranges::find(list, id) != list.end(); }

std::set<int> leading(const War& war)
{
    std::set<int> busy;
    for (const auto& [id, country] : war.mCountriesData)
        for (const auto& city : country->mCities)
            for (const auto& legion : city->mLegions) busy.insert({legion->mFirstGeneral, legion->mSecondGeneral});
    return busy;
}
}

std::vector<int>& BattleRandomGeneralLogic::getCanRecuitRandomGeneral()
{
    refill();
    if (const int missing = BMGlobal::MaxRandGeneralCount - int(offer_.size()); missing > 0) bornARecuitRandomGenral(missing);
    return offer_;
}

// Who is left of a pool that the player's reforms have closed doesn't keep the others away.
void BattleRandomGeneralLogic::refill()
{
    const std::vector<int> pools = poolsOf(war_, war_.mPlayerCountryId);
    const auto comes = [&](int id) { return std::ranges::any_of(pools, [id](int pool) { return isOf(id, pool); }); };
    if (std::ranges::any_of(mRandGeneralList, comes)) return;
    mRandGeneralList = hirable();
    std::erase_if(mRandGeneralList, [this](int id) { return holds(offer_, id) || holds(have_, id); });
}

void BattleRandomGeneralLogic::bornARecuitRandomGenral(int count)
{
    const std::vector<int> pools = poolsOf(war_, war_.mPlayerCountryId);
    for (auto pool = pools.rbegin(); pool != pools.rend() && count > 0; ++pool, --count) {
        const auto found = std::find_if(mRandGeneralList.rbegin(), mRandGeneralList.rend(), [&](int id) { return isOf(id, *pool); });
        if (found == mRandGeneralList.rend()) continue;
        if (!holds(offer_, *found)) offer_.push_back(*found);
        mRandGeneralList.erase(std::next(found).base());
    }
}

std::vector<int> BattleRandomGeneralLogic::getCanRecruitList(int countryId) const
{
    const std::vector<int> all = hirable(), pools = poolsOf(war_, countryId);
    const std::set<int> busy = leading(war_);
    std::vector<int> offer;
    int left = BMGlobal::MaxRandGeneralCount;
    for (auto pool = pools.rbegin(); pool != pools.rend() && left > 0; ++pool, --left) {
        int chosen = -1;
        for (auto id = all.rbegin(); id != all.rend(); ++id) {
            if (!isOf(*id, *pool) || holds(offer, *id)) continue;
            if (chosen == -1 || !busy.contains(*id)) chosen = *id;
            if (!busy.contains(*id)) break;
        }
        if (chosen != -1) offer.push_back(chosen);
    }
    return offer;
}

void BattleRandomGeneralLogic::RecuitRandomGeneralList(int id)
{
    std::erase(offer_, id);
    if (!holds(have_, id)) have_.push_back(id);
}

void BattleRandomGeneralLogic::RecycleRandomGeneralList(int id)
{
    std::erase(have_, id);
    refill();
    std::erase(mRandGeneralList, id);
    mRandGeneralList.push_back(id);
}

void BattleRandomGeneralLogic::removeHaveRandomGeneralList(int id) { std::erase(have_, id); }
