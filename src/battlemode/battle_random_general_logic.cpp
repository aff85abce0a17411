#include "battlemode/battle_random_general_logic.h"

#include "battlemode/bm_global.h"
#include "battlemode/war.h"

#include <map>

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

bool isOfAny(int general, const std::vector<int>& pools)
{
    return std::ranges::any_of(pools, [general](int pool) { return isOf(general, pool); });
}

bool holds(const std::vector<int>& list, int id) { return std::ranges::find(list, id) != list.end(); }

using Posts = std::map<int, int>; // how many legions a general leads
constexpr int lastOfAll = 1000;

Posts postsIn(const War& war)
{
    Posts posts;
    for (const auto& [id, country] : war.mCountriesData)
        for (const auto& city : country->mCities)
            for (const auto& legion : city->mLegions) ++posts[legion->mFirstGeneral], ++posts[legion->mSecondGeneral];
    return posts;
}

// The last one of the pool with the fewest posts; -1 when nobody is of it.
int freest(const std::vector<int>& list, int pool, Posts& posts)
{
    int chosen = -1;
    for (auto id = list.rbegin(); id != list.rend(); ++id)
        if (isOf(*id, pool) && (chosen == -1 || posts[*id] < posts[chosen])) chosen = *id;
    return chosen;
}
}

std::vector<int>& BattleRandomGeneralLogic::getCanRecuitRandomGeneral()
{
    dismissClosedPools();
    refill();
    if (const int missing = BMGlobal::MaxRandGeneralCount - int(offer_.size()); missing > 0) bornARecuitRandomGenral(missing);
    return offer_;
}

// A reform brings better officers: whom it leaves behind makes room for them.
void BattleRandomGeneralLogic::dismissClosedPools()
{
    std::erase_if(offer_, [pools = poolsOf(war_, war_.mPlayerCountryId)](int id) { return !isOfAny(id, pools); });
}

// Who is left of a pool that the player's reforms have closed doesn't keep the others away.
void BattleRandomGeneralLogic::refill()
{
    const std::vector<int> pools = poolsOf(war_, war_.mPlayerCountryId);
    if (std::ranges::any_of(mRandGeneralList, [&](int id) { return isOfAny(id, pools); })) return;
    mRandGeneralList = hirable();
    std::erase_if(mRandGeneralList, [this](int id) { return holds(offer_, id) || holds(have_, id); });
}

void BattleRandomGeneralLogic::bornARecuitRandomGenral(int count)
{
    const std::vector<int> pools = poolsOf(war_, war_.mPlayerCountryId);
    Posts posts = postsIn(war_);
    for (auto pool = pools.rbegin(); pool != pools.rend() && count > 0; ++pool, --count) {
        const int found = freest(mRandGeneralList, *pool, posts);
        if (found == -1) continue;
        if (!holds(offer_, found)) offer_.push_back(found);
        std::erase(mRandGeneralList, found);
    }
}

std::vector<int> BattleRandomGeneralLogic::getCanRecruitList(int countryId) const
{
    std::vector<int> all = hirable(), offer;
    const std::vector<int> pools = poolsOf(war_, countryId);
    Posts posts = postsIn(war_);
    for (const auto* players : {&offer_, &have_})
        for (const int id : *players) posts[id] += lastOfAll; // or he meets his own officer as an enemy
    int left = BMGlobal::MaxRandGeneralCount;
    for (auto pool = pools.rbegin(); pool != pools.rend() && left > 0; ++pool, --left) {
        const int chosen = freest(all, *pool, posts);
        if (chosen == -1) continue;
        offer.push_back(chosen);
        std::erase(all, chosen);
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
