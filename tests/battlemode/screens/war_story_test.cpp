// From the choice of a war to its end, as a player taps his way through it.
#include "battlemode/screens/the_war.h"
#include "battlemode/war_reward.h"
#include "data/game_config_data.h"
#include "start/table.h"
#include "start/war_for_europe.h"

namespace {
class AWarForEurope : public AtTheTable {
protected:
    AWarForEurope()
    {
        prepareWarForEurope();
        Global::mCurGameMode = GameMode::Battle;
        theWar().selectedScenario(0);
        theWar().clearAllData();
        theWar().leave();
        PlayerData::m_hasReceivedFirstReward.clear();
        enter("BattleMode");
        driver.wait(1);
    }
    ~AWarForEurope() override
    {
        theWar().clearAllData();
        theWar().leave();
        Global::mCurGameMode = GameMode::Mission;
    }

    void lead(const std::string& country)
    {
        driver.tap("btn_start");
        driver.wait(5);
        driver.tap('"' + country + '"');
        driver.wait(3);
        driver.tap("BtnStart");
        driver.wait(.5);
        driver.tap("Skip");
        driver.wait(2);
        while (count("ui_BattleModeStartGuid") > 0) {
            driver.tap(Vec2{});
            driver.wait(1);
        }
    }
    void winAll()
    {
        for (const auto& city : theWar().getAllCitys()) {
            theWar().getCountryData(city->mCountryId)->removeCity(city);
            city->clearFriends();
            if (!theWar().isPlayers(*city)) city->mLegions.clear();
            city->mCountryId = theWar().mPlayerCountryId;
            theWar().getPlayerCountryData()->addCity(city);
        }
        EXPECT_TRUE(theWar().showGameEnd());
        driver.wait(1);
    }
};
}

TEST_F(AWarForEurope, IsLeftGoneOnWithAndBegunAnew)
{
    EXPECT_FALSE(driver.find("btn_continue"));
    lead("Austria");
    EXPECT_EQ(theWar().mPlayerCountryId, 4);
    EXPECT_EQ(theWar().mState, State_playerControl);
    driver.wait(3);
    theWar().getPlayerCountryData()->mGold = 777;
    for (const bool goesOn : {true, false}) {
        driver.tap("btn_return");
        driver.wait(.5);
        driver.tap("btn_exit");
        driver.wait(2);
        EXPECT_EQ(count("ui_battleModeCountry"), 1);
        driver.tap(goesOn ? "btn_continue" : "btn_restart");
        driver.wait(2);
        EXPECT_EQ(theWar().getCountryData(4)->mGold, 777);
    }
    driver.tap("btn_confirm");
    driver.wait(1);
    EXPECT_FALSE(driver.find("btn_continue"));
    EXPECT_NE(theWar().getCountryData(4)->mGold, 777);
}

TEST_F(AWarForEurope, PaysItsVictorOnceHoweverOftenHeLeaves)
{
    lead("France");
    winAll();
    EXPECT_EQ(count("ui_battleModePlot"), 1);
    const int money = PlayerData::Money, medals = PlayerData::Medal;
    theWar().leave(); // the game is closed before the end was told
    enter("BattleMode");
    driver.wait(1);
    driver.tap("btn_continue");
    driver.wait(3);
    EXPECT_EQ(count("ui_battleModePlot"), 1);
    driver.tap("Skip");
    driver.wait(.5);
    const auto& first = theWar().scenario()->getCountryConfigByCountryId(0)->m_firstReward;
    EXPECT_EQ(PlayerData::Medal - medals, first.at(1));
    EXPECT_EQ(PlayerData::Money - money, first.at(2));
    theWar().leave(); // and once more, before the way back
    enter("BattleMode");
    driver.wait(1);
    EXPECT_FALSE(driver.find("btn_continue"));
    EXPECT_TRUE(driver.find("btn_start"));
}

TEST_F(AWarForEurope, PaysByItsEnd)
{
    const ScenarioCountryConfig& france = *theWar().scenario()->getCountryConfigByCountryId(0);
    const auto reward = [&](bool won, int turn) { return WarReward::of(0, france, won, turn); };
    EXPECT_EQ(reward(true, 3), (WarReward{200, 8000}));
    EXPECT_EQ(reward(false, 14), (WarReward{0, 0}));
    EXPECT_EQ(reward(false, 15), (WarReward{0, 1500}));
    WarReward::pay(0, france, false, reward(false, 15));
    EXPECT_FALSE(WarReward::firstWinPaid(0, france));
    WarReward::pay(0, france, true, reward(true, 3));
    EXPECT_EQ(reward(true, 3), (WarReward{0, 5000}));
}
