#include "data/ai_datas.h"
#include "data/game_xml_loader.h"
#include "engine/scene/engine.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "package.h"

#include <gtest/gtest.h>

namespace {
using C = GameConfigData;

// Row by row an element with these attributes, changed by what a test is about.
std::string row(const char* tag, std::map<std::string, std::string> attributes, const std::map<std::string, std::string>& changes)
{
    for (const auto& [name, value] : changes) attributes[name] = value;
    std::string text = fmt::format("<{}", tag);
    for (const auto& [name, value] : attributes) text += fmt::format(" {}=\"{}\"", name, value);
    return text + "/>";
}
// Attributes from "name name=value": 0 where there is no value.
std::map<std::string, std::string> attributes(std::string_view text)
{
    std::map<std::string, std::string> found;
    for (const std::string& word : words(text)) {
        const auto equals = word.find('=');
        found[word.substr(0, equals)] = equals == word.npos ? "0" : word.substr(equals + 1);
    }
    return found;
}

class Records : public testing::Test {
protected:
    void SetUp() override
    {
        Language::init(SystemLanguage::English);
        clear(); // others have loaded the whole catalogue
    }
    void TearDown() override { clear(); }
    static void clear()
    {
        C::mTypechian.clear(), C::m_skillData.clear(), C::mGeneralDatas.clear(), C::mPiecesConfig.clear();
        Global::m_maxLevel = {}, Global::m_maxLevelCamp = {};
        Global::tempCityConfig.clear();
        World::clear();
    }
};

void types() // ships and infantry of two kinds, all below land
{
    for (const auto& [type, above, index] : {std::tuple{0, -1, -1}, {3, 0, -1}, {4, 0, -1}, {18, 4, 0}, {20, 18, 1}, {45, 3, -1}}) {
        PTypechian& node = C::mTypechian[pieces_type(type)];
        node.type = pieces_type(type), node.previous = pieces_type(above), node.mSuppressIdx = index;
    }
    PTypechian::SpressIdCount = 2;
}
}

TEST_F(Records, UnitsKnowTheirTypesAndSkills)
{
    types();
    PiecesConfig unit;
    unit.mType = pieces_type_tujibubing, unit.mName = "Guards", unit.skillIdxs = {5, 6};
    for (const int type : {20, 18, 4, 0}) EXPECT_TRUE(C::isPieceTypeOf(pieces_type(type), unit)) << type;
    EXPECT_FALSE(C::isPieceTypeOf(pieces_type_navy, unit));
    EXPECT_EQ(Global::getMainPieceType(pieces_type_tujibubing), pieces_type_infantry);
    EXPECT_EQ(Global::getMainPieceType(pieces_type_bubing), pieces_type_infantry);
    EXPECT_EQ(Global::getMainPieceType(pieces_type_infantry), pieces_type_land);

    const LogCapture log;
    unit.mType = pieces_plane;
    EXPECT_FALSE(C::isPieceTypeOf(pieces_type_land, unit));
    EXPECT_TRUE(log.has("typeOf-error:Guards"));

    for (const int id : {5, 6}) C::m_skillData[id] = std::make_shared<PassiveSkillData>(); // tables may be loaded
    C::m_skillData.at(6)->m_icon = "UI/skill/charge";
    EXPECT_EQ(unit.getShowSkillIdx(), std::vector{6});
}

TEST_F(Records, ATypeIsNotAboveItself)
{
    const auto read = [](std::initializer_list<std::pair<int, int>> types) {
        std::string rows;
        for (const auto& [type, above] : types)
            rows += row("item", attributes("name isGroup suppressIdx battleicon pawn"),
                        {{"id", std::to_string(type)}, {"previous", std::to_string(above)}});
        const Package package{{"xmlData/TypeGroup.xml", "<Types>" + rows + "</Types>"}};
        C::mTypechian.clear();
        GameXmlLoader::initPTypechian(C::mTypechian);
    };
    EXPECT_NO_THROW(read({{18, 4}, {4, 0}, {0, -1}, {20, 99}}));
    EXPECT_THROW(read({{0, -1}, {4, 4}}), engine::BadResource);
    try {
        read({{18, 4}, {20, 18}, {4, 20}, {0, -1}});
        FAIL();
    } catch (const engine::BadResource& bad) {
        EXPECT_NE(std::string_view(bad.what()).find("TypeGroup"), std::string_view::npos) << bad.what();
        EXPECT_NE(std::string_view(bad.what()).find("belongs to a group that belongs to it"), std::string_view::npos) << bad.what();
    }
}

TEST_F(Records, UnitsAreRead)
{
    const auto base =
        attributes("id=1 name=n nameRemark describ=d Type prefabs costMoney buildOil costOil costSteel Round HP=90 Damage Defense "
                   "costMove MoveDistance AttackDistance moraleRange Icon Spine vision product=null material=1,2;5 iolCap bulletCap "
                   "loadingCap terrain=5,-10,x countryId=null dropexp unlock_price unlock_level atk_audio move_audio bomb_audio "
                   "movelimit minAtkDis unlockTaskLevel m_upgradeMoneyBase function=0|3 atk_effect atkto_effect atked_effect "
                   "unlockshopIdx canShowInTroop=1 rankID headframe cmodecanbuild=1 cmodebuildcost= maintenance=2.9,1.5,-0.5 "
                   "techReformLevel= pieceBattleVal=");
    const Package package{
        {"xmlData/en/pieces.xml",
         "<Pieces>" + row("Item", base, {}) + row("Item", base, {{"id", "2"}, {"honorByDie", "3"}, {"material", "0"}}) + "</Pieces>"}};
    const LogCapture log;
    GameXmlLoader::paserPiecesConfig(C::mPiecesConfig);
    const PiecesConfig &first = C::mPiecesConfig.at(1), &second = C::mPiecesConfig.at(2);
    EXPECT_EQ(log.count("idxs.Length!=nums.Length"), 1);
    EXPECT_EQ(first.m_materials, (std::vector{1, 2}));
    EXPECT_EQ(first.m_materialsNum, std::vector{5});
    EXPECT_TRUE(second.m_materials.empty() && second.mHonorByDie == 3 && first.mHonorByDie == 0);
    EXPECT_EQ(first.maintenanceList, (std::vector{2, 1, 0}));
    EXPECT_EQ(first.m_terrain, (std::array{5.f, -10.f}));
    EXPECT_EQ(first.m_country, -1);
    EXPECT_TRUE(first.hasFunction(Pfunction_productRes) && !first.hasFunction(Pfunction_move));
}

TEST_F(Records, SkillsDescribeTheirValue)
{
    struct {
        float base, coe;
        valueType type;
        int level;
        const char* text;
    } passive[] = {{0.1f, 0.02f, valueType_pecent, 3, "+16!"},
                   {-5, 0, valueType_num, 0, "+5!"},
                   {2.5f, 0, valueType_num, 0, "+3!"},
                   {-2.5f, 0, valueType_num, 0, "+3!"}};
    for (const auto& c : passive) {
        PassiveSkillData skill;
        skill.m_des = "+%A!", skill.m_baseVal = c.base, skill.m_valueCoe = c.coe, skill.m_valueType = c.type;
        EXPECT_EQ(skill.getDescrib(c.level), c.text);
    }
    struct {
        std::vector<float> base, coe;
        const char* text;
    } main[] = {{{0.2f}, {0.05f}, "30"}, {{3}, {1}, "5"}, {{1, 2, 3}, {0, 0.5f, 1}, "3"}, {{7, 8}, {}, "7"}};
    for (const auto& c : main) {
        MainSkillData skill;
        skill.m_des = "%A", skill.m_baseValues = c.base, skill.m_coeValues = c.coe;
        EXPECT_EQ(skill.getDescrib(2), c.text);
    }
}

TEST_F(Records, PercentOfASkillAreFractions)
{
    const auto skill =
        attributes("id=1 name describ=%A baseValue=10 coeValue=2 icon pieces= attibute valuetype=1 range maxLv effectId rate "
                   "affectCamp trigger=-1 triggerType triggerValue basePrice");
    const Package package{{"xmlData/en/passiveSkill.xml",
                           "<Skills>" + row("Item", skill, {}) + row("Item", skill, {{"id", "2"}, {"valuetype", "0"}}) + "</Skills>"}};
    GameXmlLoader::ParserPassiveSkillData(C::m_skillData);
    for (const auto& [id, part] : {std::pair{1, .01f}, {2, 1.f}}) {
        const auto& read = dynamic_cast<const PassiveSkillData&>(*C::m_skillData.at(id));
        EXPECT_FLOAT_EQ(read.m_baseVal, 10 * part);
        EXPECT_FLOAT_EQ(read.m_valueCoe, 2 * part) << "for each level";
    }
}

TEST_F(Records, GeneralsGainStars)
{
    types();
    const auto base =
        attributes("ID=1 name describ faceto valueA=2 valueB valueC valueD valueE=3 max_junxian Price price_upgrade icon battleIcon "
                   "valueA_coe=5,10 valueB_coe valueC_coe valueD_coe valueE_coe=99 valueF_coe=1 mainSkill=7 skill1=-1 skill2 skill3 "
                   "skill4 maxSkillNum flag buyable country trainPrice giftIdx playerShowCamp=0,1");
    const auto hired = row("Item", base, {{"ID", "10001"}, {"mainSkill", "7,9"}, {"weight", "1"}, {"Cost", "1,2,3"}, {"randomId", "2"}});
    const Package package{{"xmlData/en/general.xml", "<General>" + row("Item", base, {}) + hired + "</General>"}};
    GameXmlLoader::ParserGeneralData(C::mGeneralDatas, "general");
    const GeneralData &own = *C::mGeneralDatas.at(1), &random = *C::mGeneralDatas.at(10001);
    EXPECT_EQ(own.getStarNum(0, 4), 2);
    EXPECT_EQ(own.getStarNum(0, 5), 3);
    EXPECT_FLOAT_EQ(own.getCoeByPieceType(pieces_type_bubing, 10), 0.24f);
    EXPECT_EQ(own.getCoeByPieceType(pieces_type_infantry, 10), 0);
    EXPECT_FLOAT_EQ(own.getMoraleCoe(1), 0.24f);
    EXPECT_TRUE(own.skillidx[0] == 7 && own.skillidx[1] == -1 && own.mMianSkillIdx.empty());
    EXPECT_EQ(random.mMianSkillIdx, (std::vector{7, 9}));
    EXPECT_EQ(dynamic_cast<const RandomGeneralData&>(random).Cost, "1,2,3");
}

TEST_F(Records, LevelsAreCounted)
{
    const auto base =
        attributes("id country name gold=500 diamond=1,2,3 maxunit flipx=2 endCinema taskIds=0 icon describ prefab needStarNum bgmusic "
                   "lastId=-1 realLevel AddType=2 openCountry startInsetIdx endInsetIdx giftGeneral giftTroop troopNum");
    std::string rows;
    for (const char* country : {"0", "2", "1", "2"}) rows += row("Item", base, {{"country", country}});
    rows += row("Item", base, {{"country", "9"}, {"lastId", "0"}});
    const Package package{{"xmlData/en/level.xml", "<Levels>" + rows + "</Levels>"},
                          {"xmlData/zh_CN/level.xml", "<Levels>" + row("Item", base, {{"country", "9"}}) + "</Levels>"}};
    engine::OrderedMap<CountryType, std::vector<LevelData>> byCountry;
    engine::OrderedMap<CampType, std::vector<LevelData>> byCamp;
    GameXmlLoader::ParserLevelData(byCountry, byCamp);
    EXPECT_EQ(Global::m_levelCount, (std::array{1, 1, 2, 0}));
    EXPECT_EQ(Global::m_levelCountCamp, (std::array{1, 4}));
    EXPECT_EQ(Global::m_maxLevelCamp, (std::array{1, 3}));
    const LevelData& level = byCamp.at(CampType::type_Other)[1];
    EXPECT_EQ(level.m_country, CountryType::type_Prussia);
    EXPECT_TRUE(level.getMoney(game_DiffcultMode_easy) == 500 && level.getMoney(game_DiffcultMode_hard) == 0);
    EXPECT_TRUE(!level.mPlayerUnitFlipX && level.m_isOnlySeaHelper);
    Language::init(SystemLanguage::ChineseSimplified);
    EXPECT_THROW(GameXmlLoader::ParserLevelData(byCountry, byCamp), BadResource); // a main level of nobody
}

TEST_F(Records, RewardsAndOffers)
{
    const auto product =
        attributes("MiniStore id name des payType=1 price=100 pageIdx icon=a gitfIcon=g offIcon= pseudoPrice sku hotSale rewardTypes "
                   "rewardIds rewardNums countryId extraNum sort buyLimit shopshow showOtherDialog title=t ReplaceID");
    const auto tier = attributes("id name=a,b rewardType=0,2 rewardId=0,12;34 rewardNum=1,1 starLimit");
    const Package package{
        {"xmlData/zh_CN/shop.xml",
         "<Shop>" + row("Item", product, {}) + row("Item", product, {{"id", "1"}, {"payType", "3"}, {"price", "100,20"}}) + "</Shop>"},
        {"xmlData/zh_CN/starAward.xml",
         "<Reward>" + row("Item", tier, {}) + row("Item", tier, {{"id", "1"}, {"rewardType", "0,1"}, {"rewardId", "0,5"}}) + "</Reward>"},
        {"xmlData/en/starAward.xml", "<Reward>" + row("Item", tier, {{"id", "32"}}) + "</Reward>"}};
    engine::OrderedMap<int, StarAwardItemData> tiers;
    EXPECT_THROW(GameXmlLoader::ParserStarAwardData(tiers), BadResource); // the profile keeps 32 of them
    Language::init(SystemLanguage::Chinese);
    GameXmlLoader::ParserStarAwardData(tiers);
    EXPECT_EQ(tiers.at(0).m_rewardIds, (std::vector<std::string>{"0", "12", "34"}));
    EXPECT_EQ(tiers.at(1).m_rewardIds, (std::vector<std::string>{"0", "5"}));
    engine::OrderedMap<int, ShopData> products;
    GameXmlLoader::ParserShopData(products);
    EXPECT_TRUE(products.at(0).Price == 100 && products.at(0).Price2 == 0 && products.at(1).Price2 == 20);
    EXPECT_EQ(products.at(0).m_icon, "UI/common/shop_gift/a");
    EXPECT_EQ(products.at(0).m_giftIcon, "UI/zh_CN/shop_gift/g");
    EXPECT_EQ(products.at(0).m_offIcon, "");

    const SpecialOfferData offer{1, {}, 10, -1, 7, 5, 5, -1, 3};
    EXPECT_TRUE(offer.checkPay(10) && offer.checkPay(500) && !offer.checkPay(9.99f));
    EXPECT_TRUE(offer.checkPlayDays(7) && !offer.checkPlayDays(8));
    EXPECT_TRUE(offer.checkMission1(5) && !offer.checkMission1(4) && !offer.checkMission1(6));
    EXPECT_TRUE(offer.checkMission2(0) && offer.checkMission2(3) && !offer.checkMission2(4));
    DailyTaskConfig task;
    for (const auto& [condition, total] : {std::pair{9, true}, {2, false}, {16, true}}) {
        task.m_condition = condition;
        EXPECT_EQ(task.needCalcuTotal(), total) << condition;
    }
}

TEST_F(Records, CitiesBelongToTheirScenario)
{
    const auto base =
        attributes("id=48 name des buildSlot maxlegion type constructIcon sumary battleField=m1,d1|d2 battleFieldDEF=m2, building=9,1;0,2 "
                   "polulation populationCap stability scenarioID ifIconVisible citySize");
    const auto hall =
        attributes("id preId name icon ui_icon buildingDes buildingIntro tax=1,2,3;4,5,6 cost=1;2 reduction=0.1;;0.2 populationChange "
                   "stabilityChange rebellionChange populationIncrease painting");
    const Package package{{"xmlData/en/city.xml", "<city>" + row("Item", base, {}) + row("Item", base, {{"scenarioID", "3"}}) + "</city>"},
                          {"xmlData/en/Mapbuilding.xml", "<Mapbuilding>" + row("Info", hall, {}) + "</Mapbuilding>"}};
    engine::OrderedMap<int, std::shared_ptr<CityConfig>> cities;
    GameXmlLoader::ParserCityConfig(cities);
    ASSERT_EQ(cities.size(), 1u);
    const CityConfig& city = *cities.at(48);
    EXPECT_EQ(&city, Global::tempCityConfig.at(0).at(48).get());
    EXPECT_TRUE(Global::tempCityConfig.at(3).contains(48));
    EXPECT_EQ(city.mBattleFieldDatas, (std::vector<std::string>{"d1", "d2"}));
    EXPECT_EQ(city.mBattleFieldDefendDatas, std::vector<std::string>{""});
    EXPECT_TRUE(city.cityBuild[0].type == BuildType::type_cityDefend && city.cityBuild[1].level == 2);
    engine::OrderedMap<int, MapBuildingConfig> buildings;
    GameXmlLoader::ParserMapBuildingConfig(buildings);
    EXPECT_EQ(buildings.at(0).mTax, (std::array<std::vector<int>, 3>{{{1, 4}, {2, 5}, {3, 6}}}));
    EXPECT_EQ(buildings.at(0).mCost, (std::array<std::vector<int>, 3>{{{1, 2}, {}, {}}}));
    EXPECT_EQ(buildings.at(0).mRedcue, (std::vector{0.1f, 0.2f}));
}

TEST_F(Records, BehavioursAreTriedByScoreAndThenInFileOrder)
{
    const auto base = attributes("id behaviorType=13 Operator= OperatorType=2 target= targetType=-1 score=5");
    std::string rows;
    for (const auto& [id, score] : {std::pair{"1", "5"}, {"2", "9"}, {"3", "5"}, {"4", "7"}})
        rows += row("Item", base, {{"id", id}, {"score", score}});
    rows += row("Item", base, {{"id", "5"}, {"behaviorType", "2"}, {"Operator", "2:30,8:50"}, {"score", "1"}});
    const Package package{{"xmlData/AiAttack.xml", "<AiBehavior>" + rows + "</AiBehavior>"}};
    std::vector<aiBehaviorData> behaviors;
    const LogCapture log;
    GameXmlLoader::ParserAiBehaviorData(behaviors, "AiAttack");
    std::vector<int> ids;
    for (const auto& b : behaviors) ids.push_back(b.mId);
    EXPECT_EQ(ids, (std::vector{2, 4, 1, 3, 5}));
    EXPECT_TRUE(behaviors.back().mOperatorCondition[1].mExecuteType == AiBehaviorExecuteType::LegionHpLessThan &&
                behaviors.back().mOperatorCondition[1].mValue == 50);
    EXPECT_TRUE(log.count("AiAttack: behaviour") == 1 && log.has("behaviour 5"));
}

TEST_F(Records, OrdersOfTheComputerBecomeGraphs)
{
    types();
    const std::string counters = R"(<Counters><row type="18" hits="1 0.8"/><row type="20" hits="1.2  1"/></Counters>)";
    const std::string orders =
        R"(<do action="attack"><if state="hpl" value="30" not="1"/><if state="onCity" pick="findLowestHp"/></do><do action="avoid"/>)";
    const Package package{
        {"xmlData/ai/units.xml",
         R"(<Graphs><graph name="a"><do action="moveToTaregt"/></graph><graph name="b">)" + orders + "</graph></Graphs>"},
        {"xmlData/ai/products.xml",
         R"(<Graphs><graph name="c"><do action="action_none"><if state="isInCd"/></do><do action="product_maxHp"/></graph></Graphs>)"},
        {"xmlData/ai/counters.xml", counters}};
    const AIDatas& data = Node::make("ai").add<AIDatas>();
    EXPECT_EQ(data.m_piecesSupressData, (std::vector<float>{1, 0.8f, 1.2f, 1}));
    EXPECT_EQ(data.getAIData("a")->m_aiLink->m_curaction, ai_action_moveToTaregt);
    const AILogicData& healthy = *data.getAIData("b")->m_aiLink;
    EXPECT_TRUE(healthy.m_curState == ai_state_hpl && healthy.m_intvalue == 30 && healthy.m_curaction == ai_action_none);
    const AILogicData& inTown = *healthy.m_otherlogic;
    EXPECT_TRUE(inTown.m_curaction == ai_action_attack && inTown.mExtraAction == extraAction_findLowestHp && !inTown.m_nextLogic);
    EXPECT_EQ(inTown.m_otherlogic->m_curaction, ai_action_avoid);
    EXPECT_EQ(healthy.m_nextLogic, inTown.m_otherlogic);
    EXPECT_EQ(data.getProductAIData("c")->m_aiLink->m_otherlogic->mCurAction, pai_action::pai_product_maxHp);
    const LogCapture log;
    EXPECT_EQ(data.getAIData("c"), nullptr);
    EXPECT_TRUE(log.has("getAIData faild:c"));
}
