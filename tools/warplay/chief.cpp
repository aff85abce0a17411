#include "warplay/chief.h"

using Deal = Cabinet::Deal;

// ---------------------------------------------------------------- envoys
void Chief::befriend()
{
    const Cabinet cabinet(game_);
    for (const int country : cabinet.partners()) {
        cabinet.deal(Deal::trade, country);
        if (cabinet.isOpen(Deal::peace, country)) continue;
        if (canSpare({cabinet.price(Deal::ally, country)}, .5f)) cabinet.deal(Deal::ally, country);
        const bool likes = game_.envoys.getFriendlyValue(game_.mPlayerCountryId, country) >= 40;
        if (likes && canSpare({cabinet.price(Deal::gift, country)}, .3f)) cabinet.deal(Deal::gift, country);
    }
}

// From all but the weakest enemy.
void Chief::buyPeace()
{
    const Cabinet cabinet(game_);
    auto enemies = cabinet.partners();
    std::erase_if(enemies, [&](int id) { return !cabinet.isOpen(Deal::peace, id); });
    std::ranges::sort(enemies, {}, [this](int id) { return game_.getCountryData(id)->cityCount(); });
    for (std::size_t i = 1; i < enemies.size(); ++i)
        if (canSpare({cabinet.price(Deal::peace, enemies[i])}, .5f)) cabinet.deal(Deal::peace, enemies[i]);
}

// ---------------------------------------------------------------- troops
void Chief::arm()
{
    auto all = legions();
    std::ranges::stable_sort(all, std::greater(), &Legion::getLegionBattleVal);
    for (const auto& legion : all) heal(legion);
    for (const auto& legion : all)
        if (isAtBorder(*game_.getCityDataByCityId(legion->mCityId))) fillUp(legion);
}

// Also a second legion in a city, where money is left.
void Chief::raise()
{
    std::vector<CityRef> cities(me().mCities.begin(), me().mCities.end());
    std::erase_if(cities, [this](const CityRef& city) { return !isAtBorder(*city) || !city->canAddFriendLegion(); });
    std::ranges::stable_sort(cities, {}, [](const CityRef& city) { return city->mLegions.size(); });
    for (const CityRef& city : cities)
        if (me().mGold >= (city->mLegions.empty() ? 500 : 1500)) raiseLegion(city->mId);
}

// ---------------------------------------------------------------- marches
// Rich cities, well defended ones, and those of an enemy who has few.
float Chief::worth(const CityData& city) const
{
    const auto owner = game_.getCountryData(city.mCountryId);
    return (isSpared(city.mCountryId) ? .5f : 1) * (1 + 3.f / float(1 + (owner ? owner->cityCount() : 1))) *
           (city.mLegions.empty() ? 1 : 1.4f);
}

Strategist::CityRef Chief::target(const Legion& legion) const
{
    CityRef best;
    float most = 0;
    const bool spares = manner_.makesFriends && sparesFriends();
    for (const auto& city : around(*game_.getCityDataByCityId(legion.mCityId))) {
        if (game_.isPlayers(*city) || (spares && isSpared(city->mCountryId))) continue;
        const float hope = chance(legion, *city);
        if (hope >= manner_.sure && hope * worth(*city) > most) most = hope * worth(*city), best = city;
    }
    return best;
}

Steps Chief::attack()
{
    constexpr int rounds = 3; // others go on where the first ones have failed
    for (int round = 0; round < rounds; ++round) {
        auto all = legions();
        std::ranges::stable_sort(all, std::greater(), &Legion::getLegionBattleVal);
        for (std::size_t i = 0; i < all.size() && game_.canCommand(); ++i) {
            const LegionRef legion = all[i];
            const CityRef goal = legion->isLegionMoved(game_.mCurrentTurn) ? nullptr : target(*legion);
            if (!goal) continue;
            Steps order = game_.handleAiLegion(legion, goal->mId);
            co_await order;
        }
    }
}

// ---------------------------------------------------------------- at home
bool Chief::buildCheapest(float part)
{
    int at = -1, least = 0;
    BuildType what{};
    for (const auto& city : me().mCities)
        for (const BuildType type : game_.buildings.getCanBuildList(city->mId)) {
            const Stocks price = Purse::building(game_, city->mId, type);
            if ((at == -1 || price[0] < least) && canSpare(price, part) &&
                Cabinet(game_).mayBuild(city->mId, type) == Cabinet::Answer::done)
                least = price[0], at = city->mId, what = type;
        }
    return at != -1 && Cabinet(game_).build(at, what) == Cabinet::Answer::done;
}

void Chief::invest(float part)
{
    for (const auto& [id, reform] : GameConfigData::mTechReformData)
        if (canSpare(Purse::reform(id), part)) Cabinet(game_).reform(id);
    while (buildCheapest(part)) {}
}

Steps Chief::play()
{
    if (manner_.makesFriends) befriend(), buyPeace();
    arm();
    if (!onlyBuilds()) {
        Steps blows = attack();
        co_await blows;
    }
    if (!game_.canCommand()) co_return;
    Steps marches = closeUp();
    co_await marches;
    arm();
    if (onlyBuilds())
        guard();
    else
        raise();
    invest(onlyBuilds() ? .9f : manner_.invests);
}
