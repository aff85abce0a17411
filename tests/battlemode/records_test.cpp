// What the strategic map keeps of countries, cities and legions.
#include "battlemode/bm_common_define.h"
#include "battlemode/war.h"
#include "profile/player_files.h"
#include "sample_file.h"

#include <gtest/gtest.h>

namespace {
constexpr int france = 0, austria = 4;

std::shared_ptr<Army> army(int type, float hp)
{
    auto made = std::make_shared<Army>(type, 1, -1);
    made->mHp = GameConfigData::mPiecesConfig.at(type).mHp;
    made->mCurHp = hp * made->mHp;
    return made;
}

template<class T> T again(const T& record)
{
    ByteWriter out;
    record.saveToStream(out);
    const Bytes bytes = out.take();
    ByteReader in(bytes);
    T read = SerializeObject::loadFromBinary<T>(in);
    EXPECT_TRUE(in.atEnd());
    return read;
}

struct MapRecords : testing::Test {
    MapRecords() { loadCatalogue(); }
};
}

TEST_F(MapRecords, OrdersHoldEveryKindOfValue)
{
    ActionRecord order(ActionType::type_moveToAttack, 7);
    EXPECT_TRUE(order.addParam("from", 48) && order.addParam("name", std::string("Élan")) && order.addParam("letter", u'é'));
    EXPECT_TRUE(order.addParam("part", 2.5) && order.addParam("small", std::int8_t(-3)) && order.addParam("far", std::uint64_t(1) << 60));
    EXPECT_TRUE(order.addParam("exact", ActionRecord::Decimal{5, 0, 0, 1 << 16}));
    EXPECT_FALSE(order.addParam("day", DateTime(1805, 12, 2)));
    const ActionRecord read = again(order);
    EXPECT_EQ(read.mParams.size(), 7);
    for (const auto& [key, value] : order.mParams) EXPECT_EQ(read.mParams.at(key), value) << key;
    EXPECT_EQ(read.getParamByKey("from", -1), 48);
    EXPECT_EQ(read.getParamByKey("part", -1), 2);
    EXPECT_EQ(read.getParamByKey("to", -1), -1);

    ByteWriter out;
    out.write(std::uint8_t(1)), out.write(7), out.write(false), out.write(1), out.write("when"), out.write(std::uint8_t(16));
    const Bytes strange = out.take();
    ByteReader in(strange);
    EXPECT_THROW(ActionRecord().loadFromStream(in), BadBytes);
}

TEST_F(MapRecords, ACountryIsReadAsItWasWritten)
{
    CountryData country(france);
    country.mGold = 10, country.mIron = 20, country.mWood = 30;
    const auto city = std::make_shared<CityData>(48, france), other = std::make_shared<CityData>(46, austria);
    city->addSurroundingCity(47), city->addSurroundingCity(47);
    country.addCity(city);
    const auto legion = std::make_shared<Legion>(0, france, 48), enemy = std::make_shared<Legion>(0, austria, 46);
    legion->addFirstGeneral(5, 3, {1, 2}, {4, 5});
    legion->addArmy(army(104, 1)), legion->addArmy(army(107, .5f));
    legion->addActionRecord(std::make_shared<ActionRecord>(ActionType::type_moveToFriend, 2));
    ASSERT_TRUE(city->addFriendLegion(legion) && city->addAttacker(enemy));
    legion->mNextLegion = 500;
    ByteWriter out;
    country.saveToStream(out);

    const Bytes bytes = out.take();
    ByteReader in(bytes);
    const auto read = SerializeObject::loadFromBinary<CountryData>(in);
    const CityData& c = *read.getCityById(48);
    EXPECT_EQ(c.mSurroundingCities, std::vector{47});
    EXPECT_EQ(c.mAttackersId, std::vector{enemy->mId});
    const Legion& l = *c.getFriendLegionByIndex(0);
    EXPECT_EQ(l.mNextLegion, 500) << "new legions get new numbers";
    EXPECT_EQ(l.getFirstGeneralSkillLevelBySkilId(2), 5);
    EXPECT_EQ(l.getFirstGeneralSkillLevelBySkilId(9), 0);
    EXPECT_FLOAT_EQ(l.getHpPercent(), legion->getHpPercent());
    EXPECT_EQ(l.getTypeList(), (std::vector{pieces_type_infantry, pieces_type_cavalry}));
    EXPECT_TRUE(l.isInAction());
    EXPECT_TRUE(read.mGold == 10 && read.mIron == 20 && read.mWood == 30);
}

TEST_F(MapRecords, CitiesTakeInAndFall)
{
    CityData city(46, austria);
    const auto own = std::make_shared<Legion>(0, austria, 46), second = std::make_shared<Legion>(0, austria, 45),
               french = std::make_shared<Legion>(0, france, 48);
    EXPECT_FALSE(city.addFriendLegion(french)) << "another side's";
    EXPECT_TRUE(city.addFriendLegion(own));
    EXPECT_FALSE(city.addFriendLegion(second)) << "full";
    EXPECT_FALSE(city.addAttacker(second)) << "the owner's";
    EXPECT_TRUE(city.addAttacker(french));
    EXPECT_EQ(french->mMoveToCityId, 46);
    city.addRebel(second), city.addRebel(second);
    EXPECT_EQ(city.rebelLegionCount(), 1);
    city.cityDefeated();
    EXPECT_TRUE(city.mCountryId == france && city.preCountryId == austria && french->mCityId == 46 && city.attackLegionCount() == 0);

    War war;
    EXPECT_FALSE(city.getDefendLegion(war)) << "no defence, no garrison";
    war.buildings.addBuild(46, BuildType::type_cityDefend, 2);
    const auto garrison = city.getDefendLegion(war);
    ASSERT_TRUE(garrison);
    const CountryConfg& owner = GameConfigData::mCountryConfig.at(france);
    EXPECT_EQ(garrison->getArmyCount(), int(owner.defenseTroop[1].size()));
    EXPECT_EQ(std::pair(garrison->mFirstGeneral, garrison->mSecondGeneral),
              std::pair(owner.defenseGeneral[1][0], owner.defenseGeneral[1][1]));
    EXPECT_FALSE(garrison->needRecover());
    EXPECT_EQ(city.getGarrisonValue(war), garrison->getLegionBattleVal());
    city.mCountryId = BMCommonDefine::mRebelCountry;
    EXPECT_EQ(city.getGarrisonValue(war), 0);
}

TEST_F(MapRecords, ALegionActsOnceATurn)
{
    Legion legion(0, france, 48);
    EXPECT_FALSE(legion.isInAction() || legion.isLegionMoved(3));
    for (const int turn : {2, 3}) {
        const auto order = std::make_shared<ActionRecord>(turn == 2 ? ActionType::type_moveToAttack : ActionType::type_moveToFriend, turn);
        legion.addActionRecord(order);
        EXPECT_TRUE(legion.isInAction() && !legion.isLegionMoved(3));
        order->setCmpt(true);
        EXPECT_EQ(legion.isLegionMoved(3), turn == 3);
    }
    EXPECT_EQ(legion.getLatestActionRecord(ActionType::type_moveToAttack)->TurnCount(), 2);
}

TEST_F(MapRecords, KeepTheirPlacesInTheFile)
{
    int n = 0;
    const auto next = [&n](auto&... fields) { ((fields = std::remove_reference_t<decltype(fields)>(++n)), ...); };
    ActionRecord order(ActionType::type_none, 0);
    next(order.mTurnCount), order.isCmpt = true;
    order.addParam("yes", true), order.addParam("a", u'a'), order.addParam("é", u'é'), order.addParam("兵", u'兵');
    order.addParam("1", std::int8_t(-1)), order.addParam("2", std::uint8_t(2)), order.addParam("3", std::int16_t(-3));
    order.addParam("4", std::uint16_t(4)), order.addParam("5", -5), order.addParam("6", 6u), order.addParam("7", std::int64_t(-7));
    order.addParam("8", std::uint64_t(8)), order.addParam("9", 9.f), order.addParam("10", 10.), order.addParam("name", std::string("Élan"));
    order.addParam("exact", ActionRecord::Decimal{11, 12, 13, 14});
    Army troop;
    next(troop.mPiecesId, troop.mLevel, troop.mCurHp, troop.mHp, troop.mSpecialTroopId, troop.mSortId);
    troop.mSkillId = {21, 22};
    const auto legion = std::make_shared<Legion>(), attacker = std::make_shared<Legion>();
    next(legion->mId, legion->mCityId, legion->mMoveToCityId, legion->mCountryId, legion->mCamp, legion->mLevel, legion->mExp);
    next(legion->mFirstGeneral, legion->mFirstGeneralLevel, legion->mSecondGeneral, legion->mSecondGeneralLevel, attacker->mId);
    legion->mFirstGeneralSkillId = {31}, legion->mFirstGeneralSkillLevel = {32, 33}, legion->mSecondGeneralSkillId = {34, 35, 36};
    legion->mName = "1,2,3", legion->mArmies = {std::make_shared<Army>(troop)};
    legion->mActionList = {std::make_shared<ActionRecord>(order)};
    const auto city = std::make_shared<CityData>();
    next(city->mId, city->mMaxLegion, city->mCountryId, city->mCamp);
    city->mSurroundingCities = {41, 42}, city->mLegions = {legion}, city->mAttackers = {attacker}, city->mRebels = {attacker};
    CountryData country;
    next(country.mGold, country.mIron, country.mWood, country.mCountryId);
    country.mCities = {city};

    legion->mNextLegion = attacker->mNextLegion = 500;
    ByteWriter out;
    country.saveToStream(out);
    const Bytes old = sampleFile("battlemode/sample/country.assets");
    EXPECT_TRUE(out.bytes() == old);
    ByteReader in(old);
    auto read = SerializeObject::loadFromBinary<CountryData>(in);
    EXPECT_EQ(read.mCities.at(0)->mAttackersId, std::vector{attacker->mId});
    read.mCities[0]->mAttackers = {attacker}; // whoever has all legions finds them
    ByteWriter again;
    read.saveToStream(again);
    EXPECT_TRUE(again.bytes() == old);
}
