// Buildings, reforms and envoys of the player: what is refused changes nothing, what is done is paid once.
#include "battlemode/cabinet.h"
#include "europe.h"

#include <gtest/gtest.h>

namespace {
using Answer = Cabinet::Answer;
using Deal = Cabinet::Deal;

class Cabinets : public testing::Test, protected Europe {
protected:
    Cabinets() { begin(), rich(); }
    CountryData& country() { return *game.getPlayerCountryData(); }
    void rich() { country().mGold = country().mWood = country().mIron = 9000; }
    DiplomacyData& pair(int other)
    {
        return *std::ranges::find_if(envoys.mDiplomacyData, [=](const DiplomacyData& d) {
            return std::minmax(d.mCountryIdA, d.mCountryIdB) == std::minmax(+france, other);
        });
    }
    DiplomacyManage& envoys = game.envoys;
    BuildManager& buildings = game.buildings;
    TechReformManager& reforms = game.reforms;
};
}

TEST_F(Cabinets, RaiseABuildingToTheTopAndPullItDown)
{
    const BuildType type = buildings.getCityCenterBuilding(paris)->type;
    while (buildings.getLevel(paris, type) < BMCommonDefine::mMaxBuildingLevel) {
        rich();
        const Stocks price = Purse::building(game, paris, type);
        const int level = buildings.getLevel(paris, type);
        country().mWood = price[1] - 1;
        EXPECT_EQ(Cabinet(game).build(paris, type), Answer::tooDear);
        country().mWood = price[1];
        ASSERT_EQ(Cabinet(game).build(paris, type), Answer::done);
        EXPECT_EQ(Purse::stocksOf(country()), (Stocks{9000 - price[0], 0, 9000 - price[2]}));
        EXPECT_EQ(buildings.getLevel(paris, type), level + 1);
    }
    rich();
    EXPECT_EQ(Cabinet(game).build(paris, type), Answer::atTop);
    const int places = buildings.getBuildingCount(paris);
    Cabinet(game).pullDown(paris, type);
    EXPECT_EQ(country().mGold, 9000) << "nothing comes back";
    EXPECT_EQ(buildings.getBuildingCount(paris), places);
    EXPECT_EQ(Cabinet(game).build(paris, type), Answer::done) << "on its old place";
}

TEST_F(Cabinets, BuildOnFreeSitesOnly)
{
    const int sites = GameConfigData::mCityConfig.at(paris)->buildSlot;
    int built = 0;
    for (const auto& [id, row] : GameConfigData::mBuildingConfig) {
        if (buildings.hasCanBuilding(paris, BuildType(id))) continue;
        rich();
        const bool room = buildings.getBuildingCount(paris) < sites;
        EXPECT_EQ(Cabinet(game).build(paris, BuildType(id)), room ? Answer::done : Answer::noSite);
        built += room;
    }
    EXPECT_EQ(buildings.getBuildingCount(paris), sites) << built;
}

TEST_F(Cabinets, ReformsComeInTheirOrder)
{
    reforms.countryTech[france] = {};
    country().mGold = 0;
    EXPECT_EQ(Cabinet(game).reform(104), Answer::tooDear) << "the price comes first";
    rich();
    EXPECT_EQ(Cabinet(game).reform(104), Answer::earlierFirst);
    for (const int id : {101, 102, 103, 104}) {
        rich();
        EXPECT_EQ(reforms.hasPreTech(france, 104), id == 104) << "one of two is not enough";
        ASSERT_EQ(Cabinet(game).reform(id), Answer::done) << id;
        EXPECT_EQ(country().mGold, 9000 - Purse::reform(id)[0]);
    }
    EXPECT_EQ(Cabinet(game).reform(101), Answer::atTop);
}

TEST_F(Cabinets, EnvoysAskTheirPrice)
{
    struct Case {
        Deal deal;
        DiplomacyState state;
        int liking, gold;
        Answer answer;
        int left, likingThen;
    } const cases[] = {
        {Deal::gift, DiplomacyState::normal, 0, 500, Answer::tooDear, 500, 0},
        {Deal::gift, DiplomacyState::normal, 90, 501, Answer::done, 1, 100},
        {Deal::gift, DiplomacyState::normal, 100, 900, Answer::likedMost, 900, 100},
        {Deal::gift, DiplomacyState::war, 0, 900, Answer::notNow, 900, 0},
        {Deal::trade, DiplomacyState::normal, 100, 900, Answer::notNow, 900, 100},
        {Deal::trade, DiplomacyState::ally, 100, 0, Answer::done, 0, 100},
        {Deal::trade, DiplomacyState::ally, -20, 0, Answer::tooCold, 0, -20},
        {Deal::ally, DiplomacyState::normal, 79, 9000, Answer::tooCold, 9000, 79},
        {Deal::ally, DiplomacyState::normal, 80, 159, Answer::tooDear, 159, 80},
        {Deal::ally, DiplomacyState::normal, 80, 160, Answer::done, 0, 100},
        {Deal::war, DiplomacyState::ally, 100, 0, Answer::done, 0, -100},
        {Deal::war, DiplomacyState::war, -100, 0, Answer::notNow, 0, -100},
        {Deal::peace, DiplomacyState::war, -100, 1200, Answer::done, 0, -49},
        {Deal::peace, DiplomacyState::war, 45, 499, Answer::tooDear, 499, 45},
    };
    reforms.countryTech[france] = {};
    for (const Case& c : cases) {
        SCOPED_TRACE(fmt::format("{} at {} with {}", int(c.deal), c.liking, c.gold));
        pair(austria).mDiplomacyState = c.state, pair(austria).mFriendValue = c.liking, pair(austria).mIsInTrade = false;
        country().mGold = c.gold;
        EXPECT_EQ(Cabinet(game).deal(c.deal, austria), c.answer);
        EXPECT_EQ(country().mGold, c.left);
        EXPECT_EQ(pair(austria).mFriendValue, c.likingThen);
    }
}

TEST_F(Cabinets, NobodyDealsWithTheDeadOrWithRebels)
{
    give(strasbourg, rebels);
    for (const auto& c : std::vector(game.getCountryData(austria)->getCitys())) give(c->mId, russia);
    const auto others = Cabinet(game).partners();
    for (const int id : {+france, +austria, +rebels}) EXPECT_EQ(std::ranges::count(others, id), 0) << id;
    EXPECT_EQ(std::ranges::count(others, +russia), 1);
    for (const Deal deal : {Deal::gift, Deal::war, Deal::peace}) EXPECT_FALSE(Cabinet(game).isOpen(deal, rebels));
}
