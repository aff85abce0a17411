#include "board/board_logic.h"
#include "foundation/file_utils.h"
#include "profile/campaign.h"
#include "screens/lobby/video_button.h"
#include "screens/stars/star_award_button.h"
#include "start/table.h"
#include "ui/guid_view.h"
#include "ui/view_id.h"
#include "units/piece_manager.h"

class AtTheMap : public AtTheTable {
protected:
    ~AtTheMap() override { Global::m_troopIdxInGame.fill(-1); } // the next test sends nobody
    void openLobby(CampType chosen = CampType::type_France)
    {
        for (const char* name : {ConstantData::REFRESH_BIGMAP, ConstantData::REFRESH_MEDAL_TIP}) BroadcastCenter::registerBroadcast(name);
        Global::mCurGameMode = GameMode::Mission;
        Global::m_curSelectCamp = chosen;
        Global::m_diffMode = game_DiffcultMode_easy;
        enter();
        driver.wait(3);
    }
    [[nodiscard]] Vec2 place(std::string_view what) const { return driver.get(what).position().xy(); }
};

TEST_F(AtTheMap, ANewPlayerIsInHisFirstBattleWithThreeTaps)
{
    openLobby();
    EXPECT_FALSE(driver.find("level1"));
    EXPECT_FALSE(driver.find("battleModeTipPanel")) << "it waits above, where a tall window would show it";
    driver.tap("level0");
    driver.wait(1.5);
    EXPECT_EQ(driver.text("txt_detail"), GameConfigData::mLevelDatasCamp.at(CampType::type_France)[0].mDescrib);
    driver.tap("btn_start");
    driver.tap("btn_close"); // nothing answers any more
    driver.wait(1);
    ASSERT_EQ(activeScene(), "LoadingScene");
    driver.tap(Vec2{0, 0}); // too early
    driver.wait(1);
    EXPECT_EQ(activeScene(), "LoadingScene");
    ASSERT_TRUE(driver.waitUntil([&] { return driver.find("\"100%\""); }, 600)) << "a slow machine takes its time";
    driver.tap(Vec2{0, 0});
    ASSERT_TRUE(driver.waitUntil([] { return activeScene() == "GameScene"; }, 600));
    driver.wait(.5);
    EXPECT_TRUE(findInScene<BoardLogic>()->node().shown());
    PieceManager::Destory();
}

TEST_F(AtTheMap, WhoHasOnlyFoughtMissionsIsStillLedThroughHisFirstWar)
{
    PlayerData::mIsDezivAveroderiTeach = false;
    openLobby();
    EXPECT_FALSE(PlayerData::mIsDezivAveroderiTeach);
}

TEST_F(AtTheMap, ANewGameBeginsInFranceWhateverTheLastOneHadChosen)
{
    Settings::setInt("curSelectCamp", 1);
    Settings::setInt("curSelectCountry", 1);
    Global::m_curSelectCountry = CountryType::type_none;
    openLobby(CampType::type_none);
    UIManager::loadView(int(View_Id::ui_BigMap));
    driver.wait(1);
    EXPECT_EQ(Global::m_curSelectCamp, CampType::type_France);
    EXPECT_TRUE(driver.find("level0"));
}

TEST_F(AtTheMap, AnEarlierCopyBringsBackItsOwnCampaigns)
{
    PlayerData::m_curOpenedCountry[1] = true;
    Settings::setInt("curSelectCamp", 1);
    PlayerData::setOpenLevel(CampType::type_France, 5);
    openLobby(CampType::type_Other);
    EXPECT_TRUE(driver.find("btn_6/time"));
    const auto room = [this] { return driver.get("ui_underPart/btn_2").the<Image>().picture(); };
    const std::string open = room();
    PlayerData::setOpenLevel(CampType::type_France, 0);
    PlayerData::m_firstLoginTime = DateTime::now().plusDays(-9);
    PlayerData::m_curOpenedCountry[1] = false;
    Global::m_diffMode = game_DiffcultMode_hard;
    Campaign::recall();
    BroadcastCenter::BoradCast(ConstantData::REFRESH_BIGMAP);
    EXPECT_EQ(Global::m_curSelectCamp, CampType::type_France);
    EXPECT_EQ(Global::m_diffMode, game_DiffcultMode_easy);
    driver.wait(3);
    EXPECT_FALSE(driver.find("btn_6/time"));
    EXPECT_TRUE(driver.find("country0/level0"));
    EXPECT_EQ(room(), open + "_off") << "the generals' room is closed again";
}

TEST_F(AtTheMap, DamagedSettingsStillLeadToACampaign)
{
    PlayerData::m_curOpenedCountry[1] = true;
    openLobby();
    for (const int unknown : {7, -1}) {
        Settings::setInt("curSelectCamp", unknown);
        Settings::setInt("curSelectCountry", unknown);
        Campaign::recall();
        BroadcastCenter::BoradCast(ConstantData::REFRESH_BIGMAP);
        driver.wait(3);
        EXPECT_TRUE(driver.find("level0"));
        EXPECT_EQ(int(Global::m_curSelectCountry), int(Global::m_curSelectCamp));
    }
}

TEST_F(AtTheMap, TheSheetThatWasLookedAtLastIsThereAtTheNextStart)
{
    PlayerData::setOpenLevel(CampType::type_France, 9);
    openLobby();
    const auto insets = [this] { return std::ranges::count_if(driver.get("country0/insets").children(), &Node::shownSelf); };
    EXPECT_EQ(insets(), 2);
    driver.tap("SelectLevel/right");
    driver.wait(1);
    EXPECT_EQ(insets(), 0) << "no battle of this sheet lies there";
    EXPECT_TRUE(PlayerData::mIsTeachLevelPage) << "he knows it, though no arrow has led him there";
    World::quit();
    Settings::open(Global::mWritePath + "settings.xml");
    EXPECT_EQ(Settings::getInt("France"), 1);
}

TEST_F(AtTheMap, MapAndButtonsComeBackToTheirPlaces)
{
    PlayerData::setOpenLevel(CampType::type_France, 3);
    PlayerData::mIsTeachGeneralView = true; // otherwise he is led there first
    openLobby();
    const Vec2 mark = place("level3"), list = place("img_Mode2"), button = place("toBattle");
    EXPECT_GT(driver.get("country0/current_mission1").index(), driver.get("country0/insets").index()) << "the smaller map hides no light";
    for (const double hurry : {0., .3, 1.5}) {
        SCOPED_TRACE(hurry);
        driver.tap("level3/headBox"); // who joins there belongs to the mark
        driver.wait(hurry + .6);      // its panel is on its way
        driver.tap("btn_close");
        driver.wait(4);
        EXPECT_LT((place("level3") - mark).length(), .1f);
        EXPECT_LT((place("img_Mode2") - list).length(), .1f);
        EXPECT_LT((place("toBattle") - button).length(), .1f);
    }
}

TEST_F(AtTheMap, ABattleThatCantBeMadeLeadsBack)
{
    openLobby();
    const auto& lodi = GameConfigData::mLevelDatasCamp.at(CampType::type_France)[0];
    const std::string record = Global::missionFile(lodi, game_DiffcultMode_easy);
    writeFile(record, Bytes{1, 2, 3});
    PlayerData::addSavedMission({CountryType::type_France, 0, game_DiffcultMode_easy});
    driver.tap("level0");
    driver.wait(1.5);
    EXPECT_FALSE(driver.find("btn_start"));
    driver.tap("btn_continue");
    driver.wait(2);
    EXPECT_EQ(driver.text("txt_des"), Msg::getMsgByKey("key_battleBroken"));
    driver.tap(Vec2{0, 0});
    driver.wait(3);
    driver.tap("level0");
    driver.wait(1.5);
    EXPECT_TRUE(driver.find("btn_start")); // anew
}

TEST_F(AtTheMap, ANewPlayerIsLedToWhatComesNext)
{
    const auto points = [&] {
        const auto* guide = findInScene<GuidView>();
        return guide && guide->mTarget.alive() ? guide->mTarget->name() : "";
    };
    openLobby();
    EXPECT_EQ(points(), "level0");
    driver.resize(540, 960);
    driver.wait(.1);
    driver.resize(960, 540);
    driver.wait(.1);
    EXPECT_EQ(points(), "level0") << "the window was upright for a moment";
    driver.tap("level0");
    driver.wait(3);
    EXPECT_EQ(points(), "btn_start");

    PlayerData::setOpenLevel(CampType::type_France, 1);
    PlayerData::addTroopSlot(CountryType::type_France);
    PlayerData::addSpecialTroop(CountryType::type_France, "", 104, 1);
    PlayerData::mIsTeachTroopView = true;
    openLobby();
    EXPECT_EQ(points(), "level1");
    driver.tap("level1");
    driver.wait(3);
    EXPECT_EQ(points(), "ui_selectTroop(Clone)");
    driver.tap(driver.get("ui_selectTroop(Clone)").position().xy());
    driver.wait(.2);
    EXPECT_EQ(points(), "btn_start");

    PlayerData::mTroopDatas[0]->setHpPercent(0);
    openLobby();
    driver.tap("level1");
    driver.wait(3);
    EXPECT_EQ(points(), "btn_start") << "his only troop recovers";

    openLobby();
    ASSERT_EQ(points(), "level1");
    PlayerData::setOpenLevel(CampType::type_France, 5);
    driver.tap("btn_5");
    driver.wait(2);
    EXPECT_EQ(points(), "") << "it has served its time";
}

TEST_F(AtTheMap, CampaignsAndDifficultiesOpenBehindTheSecondMission)
{
    openLobby();
    const auto told = [&](const std::string& text) {
        driver.wait(1);
        const bool same = driver.text("Bg/Text") == text;
        driver.tap("btnok");
        driver.wait(1);
        return same;
    };
    for (const char* closed : {"country0", "img_Mode1", "btn_YunSaveFile"}) {
        driver.tap(closed);
        EXPECT_TRUE(told(Msg::getMsgByKey("key_unlockFuncTip", 2))) << closed;
    }
    PlayerData::setOpenLevel(CampType::type_France, 2);
    PlayerData::mIsTeachGeneralView = true;
    openLobby();
    driver.tap("img_Mode1");
    driver.wait(.5);
    driver.tap("level0");
    EXPECT_EQ(driver.text("toastText"), Msg::getMsgByKey("key_levellock"));
    for (int i = 0; i < 2; ++i) { // a double tap only opens the list
        driver.tap("country0");
        driver.wait(.2);
    }
    driver.wait(2);
    driver.tap("country1");
    EXPECT_TRUE(told(Msg::getMsgByKey("key_unlockCountryTip", "France", 4)));
    driver.tap("btn_tips"); // it explains the difficulties, too
    driver.wait(2);
    driver.tap("ui_tipsView/btn_close");
    driver.wait(.5);
    driver.tap("img_Mode2");
    driver.tap("country0");
    driver.wait(2);
    PlayerData::m_curOpenedCountry[1] = true;
    driver.tap("country1");
    driver.wait(4);
    EXPECT_EQ(Global::m_curSelectCamp, CampType::type_Other);
    EXPECT_EQ(Global::m_diffMode, game_DiffcultMode_easy);
    EXPECT_EQ(Settings::getInt("curSelectCamp"), 1);
    EXPECT_TRUE(driver.find("country1/level0"));
}

TEST_F(AtTheMap, VideosPayMedalsThenCoins)
{
    PlayerData::isOpenChristmas = false;
    openLobby();
    auto& video = *findInScene<VideoButton>();
    const int medals = PlayerData::Medal, money = PlayerData::Money;
    for (int watched = 0; watched < 11; ++watched) video.adsCallBack(true);
    video.adsCallBack(false);
    EXPECT_EQ(PlayerData::Medal, medals + 10 * 5);
    EXPECT_EQ(PlayerData::Money, money + 500);
    EXPECT_EQ(PlayerData::mAdsCount, 11);
    EXPECT_TRUE(isKept());
}

TEST_F(AtTheMap, AStarRewardWaitsWhereItsTierIsReached)
{
    Global::m_curSelectCamp = CampType::type_France;
    using State = StarAwardButton::State;
    auto& stars = *PlayerData::getStarNum(CampType::type_France);
    EXPECT_EQ(StarAwardButton::state(), State::waiting);
    stars[0] = stars[1] = {7, 7, 7}; // 18
    EXPECT_EQ(StarAwardButton::state(), State::collectable);
    PlayerData::m_starAwardNormalVal_France = 1;
    EXPECT_EQ(StarAwardButton::state(), State::waiting);
    PlayerData::m_starAwardNormalVal_France = PlayerData::m_startAwardPayVal_France = -1;
    EXPECT_EQ(StarAwardButton::state(), State::allCollected);
}
