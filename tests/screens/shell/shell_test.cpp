#include "battlemode/bm_global.h"
#include "screens/lobby/homecoming.h"
#include "start/table.h"
#include "ui/msg_dialog.h"

TEST_F(AtTheTable, ATapAnywhereLeadsToTheCampaignsAndBack)
{
    enter();
    EXPECT_EQ(AudioManager::m_defaultPlayer->clip(), "audios/open");
    driver.wait(15);
    EXPECT_EQ(AudioManager::m_defaultPlayer->clip(), "audios/cover");
    driver.tap(Vec2{-300, 60});
    driver.wait(.1);
    EXPECT_EQ(count("MainView"), 0);
    EXPECT_EQ(Global::mCurGameMode, GameMode::Mission);
    driver.wait(.4); // the bar comes down
    driver.tap("btn_return");
    driver.wait(.1);
    EXPECT_EQ(count("MainView"), 1);
}

TEST_F(AtTheTable, TheStrategicMapOpensToThoseWhoCameFarEnough)
{
    struct Case {
        const char* what;
        int missions;
        bool opened, there, enters;
    };
    for (const Case& c : {Case{"too early", 9, false, true, false},
                          {"nobody has a map", 10, false, false, false},
                          {"far enough", 10, false, true, true},
                          {"opened before", 0, true, true, true}}) {
        SCOPED_TRACE(c.what);
        bool ready = false;
        PlayerData::setOpenLevel(CampType::type_France, c.missions);
        PlayerData::isOpenBattleMode = c.opened;
        PlayerData::mIsClickZizorededMode = false;
        Global::m_curSelectCamp = CampType::type_none;
        Global::m_initBattleMode = c.there ? std::function<void()>([&] { ready = true; }) : nullptr;
        enter();
        driver.wait(2);
        driver.tap("btn_battleMode");
        driver.wait(1);
        EXPECT_EQ(ready, c.enters);
        EXPECT_EQ(activeScene(), c.enters ? "BattleMode" : "UIScene");
        EXPECT_EQ(count("ui_conquerorbg"), c.enters ? 0 : 1);
        EXPECT_EQ(PlayerData::mIsClickZizorededMode, c.enters);
    }
}

TEST_F(AtTheTable, AfterAWarTheChosenCampaignLiesThereAgain)
{
    PlayerData::m_curOpenedCountry[1] = true;
    Settings::setInt("curSelectCamp", int(CampType::type_Other));
    Global::m_diffMode = game_DiffcultMode_normal;
    Global::m_initBattleMode = [] {};
    ASSERT_TRUE(Global::goBattleMode());
    enter("UIScene", Homecoming{.from = Homecoming::theWar});
    driver.wait(2);
    driver.tap(Vec2{-300, 60});
    driver.wait(.1);
    EXPECT_EQ(Global::m_curSelectCamp, CampType::type_Other);
    EXPECT_EQ(Global::m_diffMode, game_DiffcultMode_normal);
    Global::m_diffMode = game_DiffcultMode_easy;
}

TEST_F(AtTheTable, ThePosterPaysChinesePlayersOnce)
{
    speak(SystemLanguage::ChineseSimplified);
    enter();
    for (const int medals : {10, 10}) {
        UIManager::LoadDialg(int(View_Id::ui_conquerorbg));
        driver.wait(1);
        EXPECT_EQ(driver.find("btn_qq/img_medal") != nullptr, PlayerData::Medal == 0);
        EXPECT_FALSE(driver.find("btn_go"));
        driver.tap("btn_qq");
        driver.wait(1);
        EXPECT_EQ(PlayerData::Medal, medals);
        if (driver.find("btnok")) driver.tap("btnok");
        driver.wait(1);
        EXPECT_FALSE(driver.find("btn_qq/img_medal"));
        driver.tap("btn_exit");
        driver.wait(1);
    }
}

TEST_F(AtTheTable, JoiningUsCountsForADailyTaskAlsoAfterTheNextStart)
{
    constexpr int page = 21;
    Settings::setText("followPage", ""); // nothing to open here
    PlayerData::m_dailyTaskData = {std::make_shared<DailyTaskData>(page)};
    enter();
    UIManager::LoadDialg(int(View_Id::ui_conquerorbg));
    driver.wait(1);
    driver.tap("btn_go");
    PlayerData::loadFromFile();
    EXPECT_TRUE(PlayerData::m_hasOpenFB);
    EXPECT_EQ(PlayerData::m_dailyTaskData.at(0)->m_curVal, 1);
}

TEST_F(AtTheTable, QuittingShowsTomorrowsReward)
{
    enter();
    struct Case {
        int round, day, shownRound, shownDay;
    };
    for (const Case& c : {Case{0, 0, 0, 1}, {1, 13, 1, 14}, {1, 14, 1, 0}, {0, 14, 1, 0}}) {
        SCOPED_TRACE(fmt::format("day {} of round {}", c.day, c.round));
        PlayerData::m_dailySignNum = c.round;
        PlayerData::m_curDailySignDay = c.day;
        driver.back();
        driver.wait(1);
        EXPECT_EQ(driver.text("bg/txt_name"), GameConfigData::mDailyReward.at(c.shownRound).m_itemList.at(std::size_t(c.shownDay)).m_name);
        driver.tap("btn_continue");
        driver.wait(1);
    }
}

TEST_F(AtTheTable, AnAccountIsForgottenOnlyWhenThatIsMeant)
{
    enter();
    const auto open = [&] {
        Global::m_unionId = "7";
        engine::Settings::setText("accountid", "7");
        UIManager::LoadDialg(int(View_Id::ui_ConfirmDeleteAccount));
        driver.wait(1);
    };
    open();
    driver.tap("btn_confirm");
    EXPECT_EQ(Global::m_unionId, "7");
    driver.tap("btn_cancel");
    driver.wait(1);
    EXPECT_EQ(engine::Settings::getText("accountid"), "7");
    EXPECT_EQ(count("ui_backup"), 1);
    UIManager::DestoryCurActived();
    driver.wait(1);

    open();
    driver.tap(driver.get("\"I understand\"").position().xy());
    driver.tap("btn_confirm");
    driver.wait(.5);
    EXPECT_EQ(Global::m_unionId + engine::Settings::getText("accountid", "?"), "");
    EXPECT_EQ(count("ui_backup"), 1);
    EXPECT_EQ(count("ui_ConfirmDeleteAccount"), 0);
    EXPECT_EQ(driver.text("toastText"), Msg::getMsgByKey("key_ConfirmDeleteTip"));
}
