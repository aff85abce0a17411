// The player runs his country from the map: legions, cities, envoys.
#include "battlemode/muster.h"
#include "battlemode/screens/cities/ui_bm_city_info.h"
#include "battlemode/screens/diplomacy/ui_diplomacy.h"
#include "battlemode/screens/hud/ui_battle_mode_game_ui.h"
#include "battlemode/screens/hud/ui_battle_mode_turn_info.h"
#include "battlemode/screens/legions/ui_battle_solder_info.h"
#include "battlemode/screens/legions/ui_bm_legion_select.h"
#include "battlemode/screens/map/big_map_controller.h"
#include "battlemode/screens/the_war.h"
#include "battlemode/screens/war_scene.h"
#include "foundation/finger_control.h"
#include "foundation/main_camera.h"
#include "start/table.h"
#include "start/war_for_europe.h"

namespace {
class RunningACountry : public AtTheTable {
protected:
    static constexpr int france = 0, paris = 48, strasbourg = 47;
    RunningACountry()
    {
        prepareWarForEurope();
        for (const auto& name :
             {BMCommonDefine::BROADCAST_SELECTCITY, BMCommonDefine::BROADCAST_FLUSHMONEY, BMCommonDefine::BROADCASE_OPENCITYRES})
            BroadcastCenter::registerBroadcast(name); // once for a program: another test may have cleared them
        theWar().selectedScenario(0);
        theWar().clearAllData();
        theWar().toSelectCountry();
        theWar().onCountrySelected(france);
        theWar().gameStart();
        enter("BattleMode");
        driver.wait(1);
        UIManager::DestoryCurActived(); // the adviser
        driver.wait(3);
        theWar().getCityDataByCityId(paris)->clearFriends();
    }
    ~RunningACountry() override
    {
        theWar().leave();
        theWar().mAiManage = std::make_unique<WarOpponents>();
        theWar().clearAllData();
    }
    void openLegions(int city)
    {
        theWar().foucsCity(city, true);
        driver.wait(.7);
        driver.tap("btn_troop");
        driver.waitFor("scroll_legions");
        driver.wait(.5);
    }
};
}

TEST_F(RunningACountry, RaisesALegionByTaps)
{
    openLegions(paris);
    driver.tap("btn_create");
    EXPECT_TRUE(driver.find("\"A legion needs a general and a unit\""));
    const int officer = theWar().mRandomGeneralLogic.getCanRecuitRandomGeneral().back();
    driver.tap("general1");
    driver.wait(.5);
    driver.tap("\"Wellington\"");
    EXPECT_FALSE(driver.find("\"Reverse Slope\"")); // orders of the day are for battles that one general commands
    EXPECT_FALSE(driver.find("UI_battleGeneralSelect/Canvas/Panel/bg/btn_tips")) << "it explains the list";
    driver.tap("ui_title/btn_close");
    driver.tap("\"" + GameConfigData::mGeneralDatas.at(officer)->m_name + "\"");
    driver.tap("img_RandombuyGeneral");
    driver.wait(.5);
    driver.tap("troop3");
    driver.wait(.5);
    driver.tap("btn_recuit");
    driver.wait(.5);
    driver.tap("btn_nationwide");
    EXPECT_TRUE(driver.find("\"Finish the new legion first\""));
    const int gold = theWar().getPlayerCountryData()->mGold, price = theWar().mDraft->price()[0];
    EXPECT_EQ(driver.text("UI_Gold/txt_Number"), toText(gold - price));
    driver.tap("btn_create");
    driver.wait(.5);
    EXPECT_EQ(theWar().getPlayerCountryData()->mGold, gold - price);
    const auto legion = theWar().getLegionByCityId(paris).at(0);
    EXPECT_EQ(legion->mFirstGeneral, officer);
    driver.tap("btn_nationwide");
    EXPECT_EQ(driver.get("scroll_legions/Viewport/Content").childCount(), int(theWar().getLegionsByCountryId(france).size()));
}

TEST_F(RunningACountry, DropsWhatIsNotRaised)
{
    openLegions(paris);
    driver.tap("troop0");
    driver.wait(.5);
    driver.tap("btn_recuit");
    driver.wait(.5);
    driver.tap("btn_return");
    driver.waitFor("btn_exitTurn");
    driver.wait(.5);
    EXPECT_FALSE(theWar().mDraft);
    EXPECT_EQ(theWar().getLegionByCityId(paris).size(), 0);
    EXPECT_EQ(driver.text("UI_Gold/txt_Number"), toText(theWar().getPlayerCountryData()->mGold));
}

TEST_F(RunningACountry, ShowsOnlyItsOwnLegions)
{
    constexpr int ulm = 32; // Austria's: the computers may have attacked it last
    UI_BMLegionSelect::showDialog(uiParam().setValue("selectCity", ulm));
    driver.wait(.5);
    for (const Node* cell : driver.get("scroll_legions/Viewport/Content").children())
        EXPECT_EQ(cell->the<LegionCell>().legion()->mCountryId, france);
    driver.tap("btn_curcity");
    EXPECT_TRUE(driver.find("\"Choose a city on the map first\""));
}

TEST_F(RunningACountry, ShowsWhatARecoveryLeavesForTheOthers)
{
    const auto legions = theWar().getLegionsByCountryId(france);
    int gold = 0;
    for (const auto& legion : legions) {
        for (const auto& army : legion->mArmies) army->mCurHp = army->mHp / 2;
        gold = std::max(gold, int(Purse::recovery(*legion).money) + 1);
    }
    theWar().getPlayerCountryData()->mGold = gold;
    auto& view = *UI_BMLegionSelect::showDialog();
    driver.wait(.5);
    const auto cells = driver.get("scroll_legions/Viewport/Content").allBelow<LegionCell>();
    const auto price = [&cells] { return cells[0]->node().the<Text>("btn_restore/img_gold/txt_val").color(); };
    const Color payable = price();
    view.RecoverLegion(*cells[1]);
    EXPECT_NE(price(), payable);
}

TEST_F(RunningACountry, SeesWhatARegimentCostsAndHasLearned)
{
    const int learned = ConstantData::troopSkillDic.at(pieces_type_Artillery)[1];
    const auto guns = PlayerData::addSpecialTroop(CountryType::type_France, "Les Braves", 115, 5);
    guns->addExtraSkillId(0, learned);
    const auto legion = theWar().getLegionByCityId(strasbourg).at(0);
    legion->mArmies = {std::make_shared<Army>(guns->m_piecesId, 0, guns->m_idx)};
    ui_BattleSolderInfo::showDialog(uiParam().setValue("Legion", legion).setValue("sortId", 0));
    driver.wait(.5);
    const std::vector<int>& upkeep = GameConfigData::mPiecesConfig.at(guns->m_piecesId).maintenanceList;
    ASSERT_NE(upkeep.at(1), upkeep.at(2));
    EXPECT_EQ(driver.text("gold/txt_des"), toText(upkeep[0]));
    EXPECT_EQ(driver.text("woods/txt_des"), toText(upkeep[1]));
    EXPECT_EQ(driver.text("iron/txt_des"), toText(upkeep[2]));
    EXPECT_TRUE(std::ranges::any_of(driver.get("panel_troopskill").allBelow<Image>(), [&](const Image* image) {
        return image->node().shown() && image->picture() == GameConfigData::m_skillData.at(learned)->m_icon;
    })) << "what it has learned";
}

TEST_F(RunningACountry, StandsBeforeItsCityAgain)
{
    theWar().foucsCity(strasbourg, true);
    driver.wait(.7);
    driver.tap("btn_buildinfo");
    driver.wait(.5);
    driver.tap("bottom/img_legion");
    driver.waitFor("scroll_legions");
    driver.wait(.5);
    driver.tap("btn_return");
    driver.waitFor("bottom/img_legion");
    driver.wait(.5);
    EXPECT_EQ(driver.get("UI_BMCityInfo").the<UI_BMCityInfo>().mCityId, strasbourg);
}

// The map behind the envoys is there to choose a country: nothing but their panels and buttons may catch a touch.
TEST_F(RunningACountry, LeavesTheMapToTheEnvoys)
{
    driver.tap("btn_diplomacy");
    driver.waitFor("dipOptBtns");
    driver.wait(.6);
    auto& envoys = driver.get("ui_Diplomacy").the<ui_Diplomacy>();
    for (const float x : {-200.f, 0.f, 200.f})
        for (const float y : {150.f, 0.f, -100.f}) {
            const Widget* there = Touches::widgetAt(Screen::toPixels({x, y}));
            EXPECT_FALSE(there) << (there ? there->node().path() : "");
        }
    driver.tap("peaceBtn");
    driver.waitFor("pop/btnParent/btnOk");
    const int before = envoys.mRightSelectCid;
    EXPECT_NE(driver.text("pop/msgTxt").find(GameConfigData::mCountryConfig.at(before).mName), std::string::npos);
    const int other = Cabinet(theWar()).partners().back();
    const auto city = theWar().getCountryData(other)->getCityByIndex(0);
    BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_SELECTCITY,
                               DataBundle::getDefaultBundle()->setValue("cityId", city->mId)->setValue("countryId", other));
    EXPECT_NE(envoys.mRightSelectCid, before);
    driver.wait(.5);
    EXPECT_FALSE(driver.find("pop/btnParent/btnOk")); // the question was for the other one
}

namespace {
Steps othersAct(int deeds)
{
    while (deeds-- > 0) {
        Steps pause = theWar().screen().breathe();
        co_await pause;
    }
}
}

TEST_F(RunningACountry, CanEndWhileTheOthersAct)
{
    const Handle<ui_battleModeGameUI> map = findInScene<ui_battleModeGameUI>();
    const Steps turn = othersAct(1000);
    theWar().screen().warEnded(false);
    driver.wait(2);
    EXPECT_FALSE(map);
    EXPECT_TRUE(turn.done());
}

TEST_F(RunningACountry, SeesTheOthersDeedsFromAfarAndPullsNothing)
{
    auto& fingers = MianCamera::mInstance->node().the<FingerContral>();
    const auto pulled = [this] {
        driver.wait(1);
        const Vec2 before = Camera::main()->view().centre();
        driver.drag(Vec2{0, 0}, Vec2{-200, 0}, .2);
        driver.wait(1);
        return (Camera::main()->view().centre() - before).length() > .1f;
    };
    EXPECT_TRUE(pulled());
    theWar().mAiManage->takeControl();
    theWar().screen().stateChanged();
    fingers.changeToSize(fingers.MinOrthographicSize); // as where the player is attacked
    EXPECT_FALSE(pulled());
    const Steps deeds = othersAct(2);
    driver.wait(1);
    EXPECT_EQ(Camera::main()->size(), fingers.MaxOrthographicSize);
    theWar().mAiManage->aiForceEnd();
    theWar().screen().stateChanged();
    fingers.changeToSize(fingers.MinOrthographicSize);
    EXPECT_TRUE(pulled());
}

// Who changes his mind while the buttons still slide gets neither a turn that ends below the envoys nor a screen without a way back.
TEST_F(RunningACountry, SendsEnvoysAndCallsThemBack)
{
    const Area before = Camera::main()->view();
    driver.tap("btn_diplomacy");
    driver.tap("btn_exitTurn");
    EXPECT_FALSE(driver.find("btn_back"));
    driver.waitFor("dipOptBtns");
    driver.wait(.6);
    EXPECT_EQ(theWar().mState, State_playerControl);
    driver.tap("btn_back");
    driver.wait(1.2);
    EXPECT_EQ(count("ui_Diplomacy"), 0);
    EXPECT_FALSE(driver.find("btn_back"));
    EXPECT_NEAR(Camera::main()->view().h, before.h, .01f);
    EXPECT_NEAR((Camera::main()->view().centre() - before.centre()).length(), 0, .01f);
    driver.tap("btn_troop");
    driver.waitFor("scroll_legions");
}

TEST_F(RunningACountry, ShowsYieldsUntilItIsSeenFromAfar)
{
    auto& fingers = MianCamera::mInstance->node().the<FingerContral>();
    const Node& yields = findInScene<BigMapController>()->getCityLogic(paris)->node().at("city/CityResource");
    fingers.changeToMaxSize();
    driver.tap("btn_res");
    driver.wait(1);
    EXPECT_TRUE(yields.shown()) << "the camera comes nearer";
    fingers.changeToMaxSize();
    fingers.changeToSize(fingers.MinOrthographicSize);
    driver.wait(.1);
    EXPECT_FALSE(yields.shown());
    driver.tap("btn_res");
    driver.wait(.1);
    EXPECT_TRUE(yields.shown());
    driver.tap("btn_res");
}

TEST_F(RunningACountry, BeginsItsTurnsWithACityInView)
{
    constexpr int moscow = 24;
    const auto place = [](int city) { return findInScene<BigMapController>()->getCityPosByCityId(city); };
    MianCamera::mInstance->CameraMove(Vec3(place(moscow)), 0);
    driver.wait(.1);
    WarScene::keepPlace(WarScene::forOthersTurn);
    WarScene::lookBack(WarScene::forOthersTurn);
    driver.wait(1);
    EXPECT_TRUE(std::ranges::any_of(theWar().getPlayerCountryData()->mCities,
                                    [&](const auto& city) { return Camera::main()->view().holds(place(city->mId)); }));
}

TEST_F(RunningACountry, CountsACityOnceItIsSeenToFall)
{
    constexpr int ulm = 32, milan = 38, innsbruck = 37;
    const auto city = theWar().getCityDataByCityId(ulm);
    city->getFriendLegionByIndex(0)->mArmies.resize(1); // and no walls: it falls, whatever the dice say
    theWar().buildings.buildData.clear();
    theWar().mIsChoseAutoBattle = true;
    const auto cities = [&] { return std::stoi(driver.text("city_count_item/txt_Number")); };
    const int before = cities();
    theWar().onLegionOrdered(theWar().getCityDataByCityId(strasbourg)->getFriendLegionByIndex(0), ulm);
    driver.waitFor("ui_battleModeEventInfo");
    driver.wait(1);
    driver.tap("btn_handle");
    ASSERT_TRUE(driver.waitUntil([&] { return theWar().isPlayers(*city); }));
    driver.wait(.2);
    EXPECT_EQ(cities(), before) << "the legions still march";
    ASSERT_TRUE(driver.waitUntil([&] { return theWar().canCommand(); }));
    driver.wait(.1);
    EXPECT_EQ(cities(), before + 1);

    const auto nobodys = theWar().getCityDataByCityId(innsbruck);
    theWar().addCountry(std::make_shared<CountryData>(nobodys->mCountryId = BMCommonDefine::mRebelCountry));
    theWar().onLegionOrdered(theWar().getCityDataByCityId(milan)->getFriendLegionByIndex(0), innsbruck);
    driver.wait(.2);
    ASSERT_TRUE(theWar().isPlayers(*nobodys));
    EXPECT_EQ(cities(), before + 1) << "nobody holds it, but he isn't there yet";
    ASSERT_TRUE(driver.waitUntil([&] { return theWar().canCommand(); }));
    driver.wait(.1);
    EXPECT_EQ(cities(), before + 2);
}

TEST_F(RunningACountry, ReadsReportsOneAfterAnother)
{
    auto& feed = *driver.get("ui_battleModeGameUI").the<ui_battleModeGameUI>().mReport;
    feed.showReportPanel(4);
    for (int i = 1; i <= 6; ++i) feed.addReport("report " + std::to_string(i));
    for (int i = 1; i <= 6; ++i) {
        driver.wait(.8);
        const auto& rows = feed.mReportContent->children(); // the first one is their place
        EXPECT_EQ(rows.size() - 1, std::min(i, 4));
        EXPECT_EQ(rows.back()->the<Text>("txt_des").text(), "report " + std::to_string(i));
    }
    feed.hideReportPanel();
    feed.showReportPanel(0);
    EXPECT_EQ(feed.mReportContent->childCount(), 1);
}

TEST_F(RunningACountry, EndsItsTurnAtOnce)
{
    const float before = Camera::main()->size();
    WarScene::keepPlace(WarScene::forOthersTurn);
    GameController::changeCameraToMaxSize();
    theWar().mCurrentTurn = 1;
    theWar().screen().turnBegins();
    driver.wait(.1);
    driver.tap("btn_exitTurn");
    EXPECT_FALSE(findInScene<ui_battleModeTurnInfo>());
    WarScene::lookBack(WarScene::forOthersTurn);
    driver.wait(1);
    EXPECT_NEAR(Camera::main()->size(), before, .01f);
}

// The banner still says that it is his turn when he opens his legions.
TEST_F(RunningACountry, ReadsLaterWhatItHadNoTimeFor)
{
    theWar().mNewsToTell = {"Austria declares war on France."};
    theWar().screen().turnBegins();
    theWar().screen().countryLost(theWar().mCurOccupyCountry = 4);
    driver.waitFor("\"Austria declares war on France.\"");
    openLegions(paris);
    EXPECT_FALSE(driver.find("ui_battleModeAiLostCountry"));
    driver.tap("btn_return");
    driver.waitFor("ui_battleModeAiLostCountry");
}
