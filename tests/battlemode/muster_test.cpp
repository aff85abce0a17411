// The player raises legions, fills them, heals them and sends them home.
#include "battlemode/muster.h"
#include "europe.h"
#include "profile/player_data.h"

#include <gtest/gtest.h>

namespace {
class Musters : public testing::Test, protected Europe {
protected:
    static constexpr int hussars = 107, guns = 115, ship = 117, owned = 31; // a general who leads nobody yet
    Musters()
    {
        begin();
        country().mGold = country().mWood = country().mIron = 5000;
        PlayerData::resetToInitial();
        PlayerData::addGeneral(owned);
        regiment = PlayerData::addSpecialTroop(CountryType::type_France, "Old Guard", line, 1)->m_idx;
        PlayerData::addSpecialTroop(CountryType::type_France, "Redoutable", ship, 1); // no legion can take it along
        for (const int id : {paris, strasbourg}) city(id).clearFriends();
        values.populationDic[paris] = 20'000;
    }
    ~Musters() override { PlayerData::resetToInitial(); }
    CountryData& country() { return *game.getPlayerCountryData(); }
    Muster draft() { return Muster(game, LegionDraft::begin(game, paris).legion()); }
    Muster standing() { return Muster(game, raise(strasbourg, line, 2)); }
    int officer() { return game.mRandomGeneralLogic.getCanRecuitRandomGeneral().at(0); }
    Bytes saved() { return game.saveToFile(), WarFile::write(game); }

    CityValueManager& values = game.cityValues;
    int regiment = -1;
};
}

TEST_F(Musters, ADraftIsPaidWhenItIsRaised)
{
    Muster muster = draft();
    const int calm = values.getStabilityValue(paris), hired = officer();
    ASSERT_TRUE(muster.appoint(0, hired));
    EXPECT_EQ(LegionDraft::raise(game), LegionDraft::Result::incomplete);
    ASSERT_TRUE(muster.recruit(3, line));
    ASSERT_TRUE(muster.recruit(1, line, regiment));
    EXPECT_FALSE(muster.recruit(1, line)) << "the place is taken";
    EXPECT_FALSE(muster.recruit(0, line, regiment)) << "it can't march twice";
    EXPECT_EQ(Purse::stocksOf(country()), (Stocks{5000, 5000, 5000}));

    const LegionDraft& legion = *game.mDraft;
    const Stocks price = legion.price(), upkeep = country().getCostMaterial(game, legion.legion().get());
    const int people = legion.people();
    for (std::size_t i = 0; i < 3; ++i) EXPECT_EQ(price[i], Purse::troop(game, paris, line)[i] + Purse::general(game, paris, hired)[i]);
    country().mGold = price[0] - 1;
    EXPECT_EQ(LegionDraft::raise(game), LegionDraft::Result::tooDear);
    country().mGold = price[0], country().mWood = price[1], country().mIron = price[2];
    values.populationDic[paris] = people;
    EXPECT_FALSE(muster.canPay({1})) << "the draft takes all";
    city(paris).mMaxLegion = 0;
    EXPECT_EQ(LegionDraft::raise(game), LegionDraft::Result::noRoom);
    city(paris).mMaxLegion = 1;
    const int spent = game.mTotalGoldConsume;
    const Stocks income = legion.income();
    EXPECT_LT(income[0], country().getAddMaterial(game)[0]) << "recruits are missed at home";
    ASSERT_EQ(LegionDraft::raise(game), LegionDraft::Result::raised);
    EXPECT_EQ(country().getAddMaterial(game), income);

    EXPECT_EQ(Purse::stocksOf(country()), Stocks{});
    EXPECT_EQ(country().getCostMaterial(game), upkeep);
    EXPECT_EQ(values.getPopulationValue(paris), 0);
    EXPECT_EQ(values.getStabilityValue(paris), calm - 5) << "a regiment of his own disturbs nobody";
    EXPECT_EQ(game.mTotalGoldConsume, spent + price[0]);
    EXPECT_EQ(game.mGeneralRecuitedCount, 1);
    EXPECT_TRUE(legionIn(paris)->isLegionMoved(game.mCurrentTurn));
    EXPECT_TRUE(legionIn(paris)->mArmies.at(0)->IsSpecialTroop()) << "they stand in the order of their places";
    EXPECT_TRUE(Muster::regiments(game).empty());
    EXPECT_TRUE(readFile(WarFile::path(game)) == WarFile::write(game)) << "who closes the game here has it";
}

TEST_F(Musters, ADroppedDraftGivesAllBack)
{
    const int hired = officer(), ids = game.mNextLegion;
    const Bytes before = saved();
    for (const bool anew : {false, true}) {
        Muster muster = draft();
        ASSERT_TRUE(muster.appoint(0, hired));
        ASSERT_TRUE(muster.appoint(1, owned));
        ASSERT_TRUE(muster.recruit(0, line, regiment));
        EXPECT_TRUE(Muster::regiments(game).empty());
        EXPECT_TRUE(Muster::isLeading(game, owned));
        const int next = std::exchange(game.mNextLegion, ids); // numbers may run ahead
        game.saveToFile();
        EXPECT_TRUE(readFile(WarFile::path(game)) == before) << "the saved war knows nothing of it";
        game.mNextLegion = next;
        if (anew)
            LegionDraft::begin(game, paris);
        else
            LegionDraft::drop(game);
        EXPECT_EQ(Muster::regiments(game), std::vector{regiment});
        EXPECT_EQ(officer(), hired);
        EXPECT_FALSE(Muster::isLeading(game, owned));
    }
    LegionDraft::drop(game);
    game.mNextLegion = ids; // nobody needs them again
    EXPECT_TRUE(saved() == before);
}

TEST_F(Musters, AStandingLegionPaysAtOnce)
{
    Muster muster = standing();
    const auto& legion = *legionIn(strasbourg);
    const Stocks price = Purse::troop(game, strasbourg, guns);
    const int people = values.getPopulationValue(strasbourg), calm = values.getStabilityValue(strasbourg);
    ASSERT_TRUE(muster.recruit(2, guns));
    EXPECT_EQ(country().mGold, 5000 - price[0]);
    EXPECT_EQ(game.mTotalWoodConsume, price[1]);
    EXPECT_EQ(values.getPopulationValue(strasbourg), people - Purse::people(guns));
    EXPECT_EQ(values.getStabilityValue(strasbourg), calm - 5);
    country().mIron = 0;
    EXPECT_FALSE(muster.recruit(3, guns));
    EXPECT_EQ(legion.getArmyCount(), 3);

    const auto gun = muster.at(2);
    EXPECT_TRUE(muster.exchange(*gun, 0));
    EXPECT_TRUE(muster.exchange(*gun, 1)) << "from its new place";
    EXPECT_EQ(muster.placeOf(*gun), 1);
    EXPECT_FALSE(muster.exchange(*gun, 5)) << "nobody is there";
}

TEST_F(Musters, WhatThePlayerHasTrainedCounts)
{
    PlayerData::getGeneralById(owned)->Level = 4;
    PlayerData::getTroopData(regiment)->setLevel(5);
    Muster muster = standing();
    ASSERT_TRUE(muster.appoint(0, owned));
    EXPECT_EQ(legionIn(strasbourg)->mFirstGeneralLevel, 4);
    EXPECT_FALSE(muster.appoint(1, owned)) << "nobody leads twice";
    ASSERT_TRUE(muster.recruit(2, line, regiment));
    EXPECT_FLOAT_EQ(muster.at(2)->mHp, PlayerData::getTroopData(regiment)->getBaseHp());
    EXPECT_FALSE(muster.canDismiss(*muster.at(2)));
    PlayerData::resetToInitial(); // an older backup
    EXPECT_TRUE(muster.canDismiss(*muster.at(2))) << "it is an ordinary troop now";
}

// He leaves the war, changes something there, and goes on.
TEST_F(Musters, RegimentsServeAsTheRosterHasThem)
{
    SpecialTroop& troop = *PlayerData::getTroopData(regiment);
    const auto goesOn = [&]() -> Army& {
        game.saveToFile();
        EXPECT_TRUE(game.resumeGame());
        return *legionIn(strasbourg)->mArmies.at(2);
    };
    Muster muster = standing();
    ASSERT_TRUE(muster.recruit(2, line, regiment));
    muster.at(2)->mCurHp /= 2;

    troop.setLevel(9);
    Army& promoted = goesOn();
    EXPECT_FLOAT_EQ(promoted.mHp, troop.getBaseHp());
    EXPECT_FLOAT_EQ(promoted.mCurHp, troop.getBaseHp() / 2);

    troop.addTroopItem(hussars);
    troop.PiecesId = hussars;
    Army& riding = goesOn();
    EXPECT_EQ(riding.mPiecesId, hussars);
    EXPECT_FLOAT_EQ(riding.mHp, troop.getBaseHp());
    const int level = troop.getLevel();
    const float strength = riding.mHp;

    troop.addTroopItem(ship);
    troop.PiecesId = ship;
    Army& ashore = goesOn();
    EXPECT_TRUE(ashore.mPiecesId == hussars && ashore.IsSpecialTroop()) << "no legion goes to sea";
    EXPECT_FALSE(ashore.regiment()) << "the ship's training is of no use here";
    EXPECT_EQ(ashore.mLevel, level);
    EXPECT_FLOAT_EQ(ashore.mHp, strength);
    troop.PiecesId = hussars;
    EXPECT_TRUE(goesOn().regiment());

    legionIn(strasbourg)->mArmies.at(2)->mPiecesId = guns; // an older roster is back: this number was never a battery
    const Army& stranger = goesOn();
    EXPECT_EQ(stranger.mPiecesId, guns);
    EXPECT_FALSE(stranger.IsSpecialTroop());
    EXPECT_FLOAT_EQ(stranger.mHp, GameConfigData::mPiecesConfig.at(guns).mHp);
    EXPECT_EQ(Muster::regiments(game), std::vector{regiment}) << "it can be called on";
}

TEST_F(Musters, HealingCostsMoneyAndPeople)
{
    Muster muster = standing();
    EXPECT_EQ(muster.restore(), Muster::Healed::nobodyIsHurt);
    Army& hurt = *muster.at(0);
    hurt.mCurHp = hurt.mHp / 2;
    const float price = float(GameConfigData::mPiecesConfig.at(line).mCoastMoney) / 2;
    country().mGold = int(std::ceil(price)) - 1;
    EXPECT_EQ(muster.restore(), Muster::Healed::tooDear);
    country().mGold = int(std::ceil(price));
    const int calm = values.getStabilityValue(strasbourg), people = values.getPopulationValue(strasbourg);
    EXPECT_EQ(muster.restore(), Muster::Healed::yes);
    EXPECT_EQ(values.getPopulationValue(strasbourg), people - Purse::people(line) / 2);
    EXPECT_FALSE(hurt.isHpLost());
    EXPECT_EQ(country().mGold, int(std::ceil(price)) - int(price));
    EXPECT_EQ(values.getStabilityValue(strasbourg), calm - 10);
}

TEST_F(Musters, WithItsLastTroopALegionIsGone)
{
    Muster muster = standing();
    const auto first = muster.at(0), last = muster.at(1);
    const int hired = officer(), half = GameConfigData::mPiecesConfig.at(line).mCoastMoney / 2;
    ASSERT_TRUE(muster.appoint(0, hired));
    const int gold = country().mGold;
    muster.dismiss(first);
    muster.dismiss(first);
    EXPECT_EQ(country().mGold, gold + half) << "once";
    EXPECT_TRUE(legionIn(strasbourg));
    muster.dismiss(last);
    EXPECT_FALSE(legionIn(strasbourg));
    EXPECT_EQ(std::ranges::count(game.mRandomGeneralLogic.getHaveRandomGeneralList(), hired), 0);
}

TEST_F(Musters, TheFallenComeBackAfterFourTurns)
{
    game.mCurrentTurn = 7;
    game.mDeadGeneralLogic.addOneDeadGeneral(owned, 4);
    game.mDeadSpecialTroopLogic.addOneDeadSpecialTroop(regiment, 3);
    Muster::welcomeBack(game);
    EXPECT_EQ(Muster::turnsUntilBack(game, 4), 1);
    Muster muster = standing();
    EXPECT_FALSE(muster.appoint(0, owned));
    EXPECT_TRUE(muster.recruit(2, line, regiment));
    ++game.mCurrentTurn;
    Muster::welcomeBack(game);
    EXPECT_TRUE(muster.appoint(0, owned));
}

// Whatever he orders, no stock falls below 0, nobody serves twice, and the war that is loaded is the one that was saved.
TEST_F(Musters, AHundredTurnsOfOrders)
{
    Random dice(5);
    for (int turn = 0; turn < 100; ++turn) {
        ++game.mCurrentTurn;
        Purse::gain(game, country(), {300, 200, 200});
        for (int order = 0; order < 8; ++order) {
            const auto& cities = country().getCitys();
            CityData& here = *cities[std::size_t(dice.range(0, int(cities.size())))];
            if (here.canAddFriendLegion() && dice.range(0, 3) > 0) LegionDraft::begin(game, here.mId);
            const auto legion = game.mDraft ? game.mDraft->legion() : here.getFriendLegionByIndex(0);
            if (!legion) continue;
            Muster muster(game, legion);
            for (int i = 0; i < 4; ++i) {
                const auto offer = game.mRandomGeneralLogic.getCanRecuitRandomGeneral();
                const int place = dice.range(0, 8), own = dice.range(0, 4) ? -1 : regiment;
                if (dice.range(0, 2)) (void)muster.recruit(place, dice.range(0, 2) ? line : guns, own);
                if (!offer.empty()) (void)muster.appoint(dice.range(0, 2), dice.range(0, 2) ? owned : offer[0]);
            }
            if (const auto army = muster.at(dice.range(0, 8)); army && !muster.isDraft()) {
                army->mCurHp *= .7f;
                if (dice.range(0, 2))
                    (void)muster.restore();
                else
                    muster.dismiss(army);
            }
            if (game.mDraft && dice.range(0, 4)) (void)LegionDraft::raise(game);
            LegionDraft::drop(game);
        }
        const Stocks left = Purse::stocksOf(country());
        ASSERT_GE(std::ranges::min(left), 0) << turn;
        std::set<int> leaders, troops;
        for (const auto& legion : game.getLegionsByCountryId(france)) {
            EXPECT_GT(legion->getArmyCount(), 0);
            for (const int id : {legion->mFirstGeneral, legion->mSecondGeneral}) ASSERT_TRUE(id == -1 || leaders.insert(id).second) << id;
            for (const auto& army : legion->mArmies) ASSERT_TRUE(!army->IsSpecialTroop() || troops.insert(army->mSpecialTroopId).second);
        }
    }
    const Bytes before = saved();
    game.goOnWith(WarFile::read(game, before));
    EXPECT_TRUE(WarFile::write(game) == before);
}
