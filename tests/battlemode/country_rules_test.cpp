// What countries live on, and how they deal with one another.
#include "ai/war/ai_behavior_execute.h"
#include "battlemode/battle_random_general_logic.h"
#include "battlemode/bm_global.h"
#include "battlemode/build_manager.h"
#include "battlemode/city_value_manager.h"
#include "battlemode/diplomacy_manage.h"
#include "battlemode/purse.h"
#include "battlemode/tech_reform_manager.h"
#include "battlemode/the_fallen.h"
#include "board/city_records.h"
#include "profile/player_files.h"

#include <gtest/gtest.h>

namespace {
constexpr int russia = 3, britain = 2;

struct Catalogue { // before the records, which read it
    Catalogue() { loadCatalogue(); }
};

struct CountryRules : testing::Test, private Catalogue, protected CityRecords {
    CountryRules()
    {
        game.reforms.countryTech.clear();
        game.cityValues.initFromConfig();
        game.envoys.mDiplomacyData.clear();
        game.mCurSelectedScenario = 0;
    }

    DiplomacyData& pair(int a, int b, DiplomacyState state, int value)
    {
        DiplomacyData& d = game.envoys.mDiplomacyData.emplace_back();
        d.mCountryIdA = a, d.mCountryIdB = b, d.mDiplomacyState = state, d.mFriendValue = value;
        return d;
    }
    void calm(int city, int value, int people) const { values.mStabilityValue[city] = value, values.populationDic[city] = people; }

    CityValueManager& values = game.cityValues;
    BuildManager& buildings = game.buildings;
    DiplomacyManage& envoys = game.envoys;
    TechReformManager& reforms = game.reforms;
};
}

TEST_F(CountryRules, ACalmCityWithManyPeopleYieldsMore)
{
    buildings.addBuild(home, BuildType::type_busiCenter, 1);
    const int full = buildings.getMaterialAdd(home, 0);
    ASSERT_GT(full, 0);
    struct {
        int calm, people;
        double factor;
    } const cases[] = {{100, 10'000, .8}, {100, 10'001, 1}, {100, 6'000, .6}, {50, 30'001, .65}, {0, 999'999, 0}, {100, 999'999, 3.5}};
    for (const auto& c : cases) {
        calm(home, c.calm, c.people);
        Stocks yield{};
        cityOf(france).getAddMaterial(game, yield);
        EXPECT_NEAR(yield[0], full * c.factor, 1) << c.calm << " " << c.people;
    }
    calm(home, 100, 10'001);
    CountryData prussia(1); // helped by its row of the scenario, and by the player's: the more he has conquered, the more
    prussia.addCity(game.getCityDataByCityId(home));
    const ScenarioCountryConfig& start = *game.scenario()->getCountryConfigByCountryId(france);
    const auto [weak, strong] = start.mRivalsBoost;
    const auto [wakes, whole] = start.mRivalsWake;
    const float step = (strong - weak) / float(whole - wakes);
    for (const auto& [cities, rivals] :
         {std::pair{1, weak}, {wakes, weak}, {wakes + 1, weak + step}, {whole, strong}, {whole + 9, strong}}) {
        game.getPlayerCountryData()->mCities.resize(std::size_t(cities), game.getCityDataByCityId(home));
        EXPECT_NEAR(prussia.getAddMaterial(game)[0], 1.25f * rivals * float(full), 1) << cities << " cities";
    }
    game.getPlayerCountryData()->mCities.resize(1);
    buildings.removeBuild(home, BuildType::type_busiCenter);
    EXPECT_EQ(buildings.getMaterialAdd(home, 0), 0);
    EXPECT_EQ(buildings.getBuildingCount(home), 1) << "the place stays that building's";
    EXPECT_TRUE(buildings.upgrade(home, BuildType::type_busiCenter));
    EXPECT_EQ(buildings.getLevel(home, BuildType::type_busiCenter), 1);
    EXPECT_TRUE(buildings.upgrade(home, BuildType::type_busiCenter));
    EXPECT_GT(buildings.getMaterialAdd(home, 0), full);
}

TEST_F(CountryRules, ABuildingBringsWhatItsPageSays)
{
    calm(home, 80, 40'000);
    buildings.addBuild(home, BuildType::type_woodFact, 1); // no city is without any
    for (const auto type :
         {BuildType::type_cityDefend, BuildType::type_busiCenter, BuildType::type_supplyFact, BuildType::type_trainCamp}) {
        for (const int level : {0, 1}) {
            const BuildingUse now = buildings.use(home, type, level), next = buildings.use(home, type, level + 1);
            EXPECT_EQ(buildings.getLevel(home, type), level) << "asking changes nothing";
            const Stocks yield = cityOf(france).getAddMaterial(game);
            const int people = values.getPopulationAdd(home), most = values.getCityPopulationMaxNum(home);
            level ? void(buildings.upgrade(home, type)) : buildings.addBuild(home, type, 1);
            for (std::size_t r = 0; r < yield.size(); ++r)
                EXPECT_EQ(cityOf(france).getAddMaterial(game)[r] - yield[r], next.yield[r] - now.yield[r]);
            EXPECT_EQ(values.getPopulationAdd(home) - people, next.newPeople - now.newPeople);
            EXPECT_EQ(values.getCityPopulationMaxNum(home) - most, next.mostPeople - now.mostPeople);
        }
    }
    EXPECT_EQ(buildings.use(home, BuildType::type_trainCamp, 3).discount, 24);
}

TEST_F(CountryRules, SupplyDepotsFeedAllLegionsAndNeverPay)
{
    const Stocks before = game.getCountryData(france)->getCostMaterial(game);
    ASSERT_GT(before[0], 0);
    buildings.addBuild(home, BuildType::type_supplyFact, 2);
    const float off = GameConfigData::mBuildingConfig.at(int(BuildType::type_supplyFact)).mRedcue[1] * 2;
    EXPECT_EQ(game.getCountryData(france)->getCostMaterial(game)[0], int((1 - off) * float(before[0])));
    for (int city = 100; city < 160; ++city) {
        game.getCountryData(france)->addCity(std::make_shared<CityData>(city, france));
        buildings.addBuild(city, BuildType::type_supplyFact, 5);
    }
    EXPECT_EQ(game.getCountryData(france)->getCostMaterial(game), Stocks{});
}

TEST_F(CountryRules, UnrestBringsRebels)
{
    const std::pair<int, int> chances[] = {{0, 110}, {30, 55}, {59, 1}, {60, 0}};
    for (const auto& [value, percent] : chances) {
        calm(home, value, 0);
        EXPECT_EQ(values.getRebelPercent(home), percent);
        EXPECT_EQ(values.isMaybeRebel(home), value < 60);
    }
    cityOf(france).addSurroundingCity(frontier);
    calm(home, 100, 5'000), calm(frontier, 20, 5'000);
    values.addSv(-1, 50), values.addSv(frontier, -50);
    EXPECT_EQ(values.getStabilityValue(frontier), 0);
    cityOf(austria).mCountryId = BMCommonDefine::mRebelCountry;
    values.dealTurnEnd();
    EXPECT_EQ(values.getStabilityValue(home), 95) << "a garrison soothes, rebels next door don't";
    EXPECT_EQ(values.getStabilityValue(frontier), 10);
    EXPECT_EQ(values.getPopulationValue(home), 5'000 + 524);
    calm(home, 100, values.getCityPopulationMaxNum(home));
    values.dealTurnEnd();
    EXPECT_EQ(values.getPopulationValue(home), values.getCityPopulationMaxNum(home)) << "it is full";
}

TEST_F(CountryRules, WarChangesWhoLikesWhom)
{
    game.addCountry(std::make_shared<CountryData>(russia));
    pair(france, austria, DiplomacyState::normal, 50).mIsInTrade = true;
    pair(austria, russia, DiplomacyState::war, -100);
    pair(austria, britain, DiplomacyState::ally, 100);
    pair(france, russia, DiplomacyState::normal, 0), pair(britain, france, DiplomacyState::normal, 0);
    EXPECT_EQ(envoys.getTradeIncome(france), 100);

    envoys.changeToWar(france, BMCommonDefine::mRebelCountry);
    envoys.changeToWar(france, austria);
    EXPECT_EQ(envoys.getFriendlyValue(france, russia), 10);
    EXPECT_EQ(envoys.getFriendlyValue(france, britain), -20);
    EXPECT_EQ(envoys.getDiplomacyState(austria, france), DiplomacyState::war);
    EXPECT_EQ(envoys.getTradeIncome(france), 0);

    envoys.dealOccpy(france, austria);
    EXPECT_EQ(envoys.getFriendlyValue(france, britain), -30) << "a friend of who took its city";

    envoys.changeWarToPeace(france, austria);
    EXPECT_EQ(envoys.getFriendlyValue(france, austria), -49);
    for (int turn = 0; turn < 3; ++turn) { // a truce shields for three of the computers' turns
        envoys.dealEndTurn();
        EXPECT_FALSE(envoys.isAiEnimyForAttack(austria, france)) << turn;
        EXPECT_EQ(envoys.getACanToWarCountry(austria), -1) << "not before it is over";
        envoys.dealTruces();
    }
    EXPECT_TRUE(envoys.isAiEnimyForAttack(austria, france));
    EXPECT_EQ(envoys.getACanToWarCountry(austria), -1) << "they share no border";
    cityOf(austria).mSurroundingCities = {home, 25};
    EXPECT_EQ(envoys.getACanToWarCountry(austria), france);
    envoys.changeToWar(austria, france);
    EXPECT_EQ(envoys.getACanToWarCountry(austria), -1) << "nor does it break with a far ally";
    game.getCountryData(russia)->addCity(std::make_shared<CityData>(25, russia));
    envoys.changeToAlly(austria, russia);
    EXPECT_EQ(envoys.getACanToWarCountry(austria), russia) << "friends come last";
    envoys.changeWarToPeace(austria, france);
    EXPECT_EQ(envoys.getACanToWarCountry(austria), -1) << "a truce holds between neighbours, too";
}

TEST_F(CountryRules, TradeEndsWithDislikeAndWithACountry)
{
    DiplomacyData& d = pair(france, austria, DiplomacyState::ally, 100);
    d.mIsInTrade = true;
    envoys.dealEndTurn();
    EXPECT_TRUE(d.mIsInTrade);
    EXPECT_EQ(d.mFriendValue, 100);
    game.getCountryData(austria)->mCities.clear();
    EXPECT_EQ(envoys.getTradeIncome(france), 0);
    envoys.dealEndTurn();
    EXPECT_FALSE(d.mIsInTrade);
}

TEST_F(CountryRules, TheComputersEnvoysArePaidToo)
{
    DiplomacyData& d = pair(france, austria, DiplomacyState::war, -100);
    int& gold = game.getCountryData(austria)->mGold = 1300;
    AiBehaviorExecute(game).handleAiToPeace(austria);
    EXPECT_EQ(std::pair(d.mDiplomacyState, gold), std::pair(DiplomacyState::normal, 100));
    d.mFriendValue = 100;
    AiBehaviorExecute(game).handleAiToAlly(austria);
    EXPECT_EQ(std::pair(d.mDiplomacyState, gold), std::pair(DiplomacyState::ally, 0));
}

TEST_F(CountryRules, EnvoysHaveTheirPrice)
{
    const std::pair<int, int> alliances[] = {{80, 160}, {100, 100}}, peaces[] = {{-100, 1200}, {40, 500}, {90, 500}};
    for (const auto& [value, gold] : alliances) EXPECT_EQ(envoys.getChangeToAllyGoldCost(value, france), gold);
    for (const auto& [value, gold] : peaces) EXPECT_EQ(envoys.getChangeWarToPeaceGoldCost(value, france), gold);
    pair(france, austria, DiplomacyState::war, -100);
    int gold = 7;
    EXPECT_EQ(envoys.getACanToPeaceCountry(france, gold), -1);
    EXPECT_EQ(gold, 7);
    game.getCountryData(france)->mGold = 1200;
    EXPECT_EQ(envoys.getACanToPeaceCountry(france, gold), austria);
    EXPECT_EQ(gold, 1200);

    const auto large = std::make_shared<CountryData>(russia);
    for (const int city : {25, 24}) large->addCity(std::make_shared<CityData>(city, russia));
    game.addCountry(large);
    pair(russia, france, DiplomacyState::war, 0);
    EXPECT_EQ(envoys.getACanToPeaceCountry(france, gold), russia) << "the one with the most cities";
    EXPECT_EQ(gold, 700);
}

TEST_F(CountryRules, CampsAndReformsMakeThingsCheaper)
{
    const Stocks full = Purse::troop(game, Purse::anywhere, line);
    buildings.addBuild(home, BuildType::type_trainCamp, 3);
    const float off = GameConfigData::mBuildingConfig.at(int(BuildType::type_trainCamp)).mRedcue[2] * 3;
    EXPECT_EQ(Purse::troop(game, home, line)[0], int((1 - off) * float(full[0])));
    EXPECT_EQ(Purse::troop(game, frontier, line), full);
    const int wall = Purse::building(game, home, BuildType::type_cityDefend)[0];
    for (const auto& [id, reform] : GameConfigData::mTechReformData)
        if (reform.type == TechReformType::Type_reduceBuildCost) reforms.addTech(france, id);
    EXPECT_EQ(Purse::building(game, home, BuildType::type_cityDefend)[0],
              int(reforms.factor(france, TechReformType::Type_reduceBuildCost) * float(wall)));
    EXPECT_LT(Purse::building(game, home, BuildType::type_cityDefend)[0], wall);

    CountryData country(france);
    Purse::gain(game, country, full);
    EXPECT_TRUE(Purse::canPay(country, full));
    Purse::pay(game, country, full);
    EXPECT_FALSE(Purse::canPay(country, full));
    EXPECT_EQ(Purse::stocksOf(country), Stocks{});

    french->mArmies[0]->mCurHp /= 2;
    EXPECT_EQ(int(Purse::recovery(*french).money), GameConfigData::mPiecesConfig.at(line).mCoastMoney / 2);
}

TEST_F(CountryRules, TheLastReformOfAKindCounts)
{
    std::vector<int> kind;
    for (const auto& [id, reform] : GameConfigData::mTechReformData)
        if (reform.type == TechReformType::Type_maintenCost) kind.push_back(id);
    ASSERT_GE(kind.size(), 2u);
    EXPECT_EQ(reforms.getEffectVal(france, TechReformType::Type_maintenCost), 0);
    EXPECT_FALSE(reforms.hasPreTech(france, kind[0])) << "nobody has heard of the country";
    for (const int id : {kind[1], kind[0], kind[1]}) reforms.addTech(france, id);
    EXPECT_EQ(reforms.countryTech.at(france).size(), 2u);
    EXPECT_EQ(reforms.getMaxEffectTechId(france, TechReformType::Type_maintenCost), kind[0]);

    for (int page = 0; page < int(techPage::Max); ++page) { // a computer country comes to the end of every page
        int next = 0;
        for (int i = 0; i < 60 && (next = reforms.getNextTechId(russia, techPage(page))) != -1; ++i) reforms.addTech(russia, next);
        EXPECT_EQ(next, -1) << page;
    }
    EXPECT_EQ(reforms.getMaxPieceLevel(russia, pieces_type_infantry), 2);
    EXPECT_EQ(reforms.getMaxPieceLevel(austria, pieces_type_infantry), -1);
}

TEST_F(CountryRules, HiredGeneralsAreNotOfferedTwice)
{
    BattleRandomGeneralLogic& generals = game.mRandomGeneralLogic;
    const std::vector<int> first = generals.getCanRecuitRandomGeneral();
    ASSERT_EQ(first.size(), 3u);
    generals.RecuitRandomGeneralList(first[1]);
    ASSERT_EQ(generals.getCanRecuitRandomGeneral().size(), 3u);

    engine::ByteWriter out;
    RecordWriter{out}(generals);
    const auto bytes = out.take();
    engine::ByteReader in(bytes);
    RecordReader{in}(generals);
    std::set<int> seen(first.begin(), first.end());
    seen.insert(generals.getCanRecuitRandomGeneral().begin(), generals.getCanRecuitRandomGeneral().end());
    for (int i = 0; i < 40; ++i) { // through the whole table and round again
        const int id = generals.getCanRecuitRandomGeneral().at(0);
        EXPECT_EQ(std::ranges::count(generals.getHaveRandomGeneralList(), id), 0) << id;
        generals.RecuitRandomGeneralList(id);
        if (generals.getCanRecuitRandomGeneral().empty()) break;
    }

    const auto offer = generals.getCanRecruitList(austria);
    ASSERT_FALSE(offer.empty());
    EXPECT_EQ(generals.getCanRecruitList(austria), offer);
    austrians->mFirstGeneral = offer[0];
    EXPECT_NE(generals.getCanRecruitList(russia)[0], offer[0]) << "who leads nobody comes first";
}

TEST_F(CountryRules, OfficersServeOneCountryAsLongAsThereAreOthers)
{
    const std::vector<int> players = game.mRandomGeneralLogic.getCanRecuitRandomGeneral();
    std::map<int, int> posts;
    for (int i = 0; i < 28; ++i) { // each of the pool's other seven four times
        const auto legion = game.makeLegion(austria, austrians->mCityId);
        game.getCityDataByCityId(austrians->mCityId)->mLegions.push_back(legion);
        legion->mFirstGeneral = game.mRandomGeneralLogic.getCanRecruitList(austria).at(0);
        EXPECT_EQ(std::ranges::count(players, legion->mFirstGeneral), 0) << "the player was offered him";
        EXPECT_LE(++posts[legion->mFirstGeneral], 4);
    }
}

TEST_F(CountryRules, OfficersForHireNeverRunOut)
{
    for (const auto& [id, reform] : GameConfigData::mTechReformData)
        if (reform.type == TechReformType::Type_generalRandArea) game.reforms.addTech(game.mPlayerCountryId, id);
    BattleRandomGeneralLogic& generals = game.mRandomGeneralLogic;
    for (int i = 0; i < 60; ++i) { // each falls at once
        ASSERT_FALSE(generals.getCanRecuitRandomGeneral().empty()) << i;
        const int id = generals.getCanRecuitRandomGeneral().at(0);
        generals.RecuitRandomGeneralList(id);
        generals.removeHaveRandomGeneralList(id);
    }
}

TEST_F(CountryRules, TheFallenAreFoundOneByOne)
{
    DeadGeneralLogic fallen;
    fallen.addOneDeadGeneral(5, 2), fallen.addOneDeadGeneral(5, 9);
    fallen.removeDeadGeneralById(5);
    ASSERT_TRUE(fallen.getDeadGeneralById(5));
    EXPECT_EQ(fallen.getDeadGeneralById(5)->mTurn, 9);
}

TEST_F(CountryRules, TextsAndShuffles)
{
    Legion legion(0, france, home);
    const auto& middle = GameConfigData::mRandomNameConfig.at(2);
    legion.mName = "0,9999,0";
    EXPECT_NE(BMGlobal::getLegionShowName(legion).find(middle.back()), std::string::npos);
    const std::vector<int> mixed = BMGlobal::RandomSort(game.random, std::vector{1, 2, 3, 4});
    EXPECT_EQ(mixed.back(), 1);
    EXPECT_EQ(std::set(mixed.begin(), mixed.end()).size(), 4u);
    for (int i = 0; i < 100; ++i) {
        const float loss = BMGlobal::getAutoBattleHpLoss(game.random, 40, 40);
        EXPECT_TRUE(loss >= .25f && loss <= .75f) << loss;
    }
}
