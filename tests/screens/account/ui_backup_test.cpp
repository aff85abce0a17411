#include "foundation/audio_manager.h"
#include "profile/online.h"
#include "screens/account/ui_backup.h"
#include "start/table.h"
#include "ui/msg_dialog.h"
#include "ui/views.h"

#include <csignal>

class BackupPanel : public Views {
protected:
    BackupPanel()
    {
        for (const char* name : {ConstantData::SHOW_TOAST, ConstantData::LOGIN_SUCCESS, ConstantData::REFRESH_BIGMAP})
            BroadcastCenter::registerBroadcast(name);
        PlayerData::loadFromFile();
    }
    void see(const std::string& what)
    {
        framesUntil([&] { return driver.find(what) != nullptr; }, [&] { driver.wait(.02); });
        driver.wait(.5);
    }
    void picture(const std::string& name)
    {
        if (const char* folder = std::getenv("PICTURES")) driver.savePicture(fmt::format("{}/{}.png", folder, name));
    }
};

TEST_F(BackupPanel, SignsInStoresAndRestores)
{
    ui_backup::showDialog();
    driver.wait(1);
    picture("signed_out");
    EXPECT_FALSE(driver.find("btn_upload"));
    driver.tap("btn_gpLogin");
    see("btn_upload"); // the server was asked, there is no copy yet
    picture("no_backup");
    EXPECT_FALSE(driver.find("btn_gpLogin") || driver.find("btn_download"));
    EXPECT_NE(driver.text("txt_tip").find(Global::m_nickName), std::string::npos);

    PlayerData::Money = 5000;
    PlayerData::saveToFile();
    driver.tap("btn_upload");
    driver.wait(.5);
    driver.tap("btnok");
    see("btn_download");
    picture("stored");
    EXPECT_EQ(driver.text("txt_backupTime").substr(0, 20), "Saved 5/20/2026 9:30");

    PlayerData::Money = 1;
    driver.tap("btn_download");
    driver.wait(.5);
    picture("asks");
    EXPECT_EQ(driver.text("btnok"), "Restore");
    driver.tap("btnok");
    framesUntil([] { return PlayerData::Money == 5000; }, [&] { driver.wait(.02); });
    driver.wait(.3);
    picture("restored");

    driver.drag("slider_music/knob", {-300, 0});
    EXPECT_FALSE(AudioManager::m_musicEnable);
    driver.tap("btn_exit");
    EXPECT_EQ(Settings::getFloat("musicVolume", 9), 0);
    AudioManager::setMusicVolume(1);
}

TEST_F(BackupPanel, TellsOnTheScreenBelowThatNobodyAnswers)
{
    Settings::setText("accountid", "abc");
    Settings::setText("server", "http://127.0.0.1:1");
    MsgDialog::tell("below");
    driver.wait(.5);
    const Handle<ui_backup> panel = ui_backup::showDialog();
    framesUntil([&] { return !panel.alive(); }, [&] { driver.wait(.02); });
    EXPECT_TRUE(driver.find("\"Your copy can't be reached\""));

    // An answer that comes when the panel is closed finds nobody.
    Settings::remove("server");
    auto& service = BackUpUtils::service();
    service.hasBackupData = true; // until the answer is there
    ui_backup::showDialog();
    driver.tap("btn_exit");
    driver.wait(.5);
    framesUntil([&] { return !service.hasBackupData; }, [&] { driver.wait(.02); });
    picture("failed");
}

TEST_F(AtTheTable, ACopyThatComesLateReplacesNothingUnasked)
{
    for (const char* name : {ConstantData::SHOW_TOAST, ConstantData::LOGIN_SUCCESS, ConstantData::REFRESH_BIGMAP})
        BroadcastCenter::registerBroadcast(name);
    const auto see = [&](const std::string& what) {
        framesUntil([&] { return driver.find(what) != nullptr; }, [&] { driver.wait(.02); });
        driver.wait(.5);
    };
    enter();
    PlayerData::Money = 5000;
    PlayerData::isOpenBattleMode = true;
    PlayerData::lastLoginTime = PlayerData::m_lastGetDailySignTime = DateTime::now().plusDays(-3);
    PlayerData::m_isCanGetDailyCoin = false;
    PlayerData::saveToFile();
    ui_backup::showDialog();
    driver.wait(1);
    driver.tap("btn_gpLogin");
    for (const char* step : {"btn_upload", "btnok", "btn_download", "btnok"}) {
        see(step);
        if (step == std::string("btn_download")) ::kill(serverProcess(), SIGSTOP), PlayerData::Money = 1; // it takes its time
        driver.tap(step);
    }
    driver.tap("btn_exit");
    enter("LoadingScene");
    ::kill(serverProcess(), SIGCONT);
    for (int i = 0; i < 100; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(2)), driver.wait(.02);
    EXPECT_FALSE(driver.find("btnok"));
    PlayerData::isOpenBattleMode = false;
    Global::m_curSelectCamp = CampType::type_none;
    Global::m_diffMode = game_DiffcultMode_hard;
    Global::m_serverTime = DateTime::now().date();
    enter();
    see("btnok");
    EXPECT_EQ(driver.text("btnok"), "Restore");
    EXPECT_EQ(PlayerData::Money, 1);
    const auto& conquest = driver.get("MainView(Clone)/Canvas/Panel/menu/btn_battleMode").the<Image>();
    EXPECT_EQ(conquest.picture(), "UI/theme/button_off");
    driver.tap("btnok");
    EXPECT_EQ(PlayerData::Money, 5000);
    EXPECT_EQ(conquest.picture(), "UI/theme/button_main");
    EXPECT_EQ(Global::m_diffMode, game_DiffcultMode_easy); // the earlier player may not have come as far as the one who chose
    EXPECT_TRUE(PlayerData::m_isCanGetDailyCoin);          // today began for him
    EXPECT_TRUE(driver.find("\"Your progress is restored\""));
}
