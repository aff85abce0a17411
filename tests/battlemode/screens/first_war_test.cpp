// Who has never fought for Europe is led from the choice of the year to his first conquest, and only once.
#include "battlemode/screens/the_war.h"
#include "start/table.h"
#include "start/war_for_europe.h"
#include "ui/guid_view.h"

namespace {
class AFirstWar : public AtTheTable {
protected:
    AFirstWar()
    {
        prepareWarForEurope();
        PlayerData::addGeneral(31);
        PlayerData::mIsDezivAveroderiTeach = false;
        Global::mCurGameMode = GameMode::Battle;
        theWar().leave();
        theWar().mBMTeachStep = -1;
        enter("BattleMode");
    }
    ~AFirstWar() override
    {
        theWar().clearAllData();
        theWar().leave();
        theWar().mBMTeachStep = -1;
        Global::mCurGameMode = GameMode::Mission;
    }
    // Touches what is lit, for as long as something is.
    void follow(int taps = 1)
    {
        for (int i = 0; i < 40; ++i) {
            driver.wait(4);
            const auto* light = findInScene<GuidView>();
            if (!light || !light->mTarget) return;
            try {
                const Vec2 at = driver.pointOn(*light->mTarget);
                for (int tap = 0; tap < taps; ++tap) driver.tap(at), driver.wait(.1);
                const bool marches = theWar().mStep == GameController::carriesOut; // and who is hasty looks for his next legion
                if (marches && taps > 1) driver.tap("btn_search");
            } catch (const DriverError&) { // it is still closing in
            }
        }
        FAIL() << "the lights don't end";
    }
    void enterEurope(int taps = 1)
    {
        follow(taps);
        driver.tap("Skip");
        driver.wait(3);
        UIManager::DestoryCurActived(); // the adviser
    }
};
}

TEST_F(AFirstWar, LeadsToTheFirstConquest)
{
    enterEurope();
    for (int i = 0; i < 2; ++i) {
        driver.wait(8); // the last light comes after the fight
        follow();
    }
    EXPECT_EQ(theWar().mUnitProducedCount, 1);
    EXPECT_GE(theWar().mCityOccupyCount, 1);
    EXPECT_TRUE(PlayerData::mIsDezivAveroderiTeach);
    EXPECT_EQ(theWar().mBMTeachStep, BMCommonDefine::BMTeachStepMax);
}

TEST_F(AFirstWar, HidesNoCountryBehindAPanelWhenTheMapIsPulled)
{
    for (int light = 0; light < 2; ++light) { // the year, the way to the countries
        driver.wait(4);
        driver.tap(driver.pointOn(*findInScene<GuidView>()->mTarget));
    }
    driver.wait(1.6);
    for (int pull = 0; pull < 2; ++pull) driver.drag(Vec2{100, 100}, Vec2{-250, 100});
    driver.wait(3);
    EXPECT_NO_THROW((void)driver.pointOn("ImStartBg/BtnStart"));
}

// He taps everything twice, and has nothing left for the legion that he shall raise.
TEST_F(AFirstWar, LeadsWhoIsHastyAndPoor)
{
    enterEurope(2);
    const auto country = theWar().getPlayerCountryData();
    country->mGold = country->mWood = country->mIron = 0;
    for (int i = 0; i < 2; ++i) {
        driver.wait(8);
        follow(2);
    }
    EXPECT_EQ(theWar().mUnitProducedCount, 0);
    EXPECT_GE(theWar().mCityOccupyCount, 1);
    EXPECT_TRUE(PlayerData::mIsDezivAveroderiTeach);
}

// However he came to it. The others are quiet all the same, and nobody takes the war from him any more.
TEST_F(AFirstWar, IsOverWithItsFirstTurn)
{
    enterEurope();
    driver.wait(1);
    theWar().playerEndTurn();
    EXPECT_TRUE(PlayerData::mIsDezivAveroderiTeach);
    EXPECT_EQ(findInScene<GuidView>(), nullptr);
    for (const auto& city : theWar().getAllCitys())
        for (const auto& legion : city->mLegions) EXPECT_TRUE(theWar().isPlayers(*city) || legion->isLegionMoved(0));
    theWar().leave();
    enter("BattleMode");
    EXPECT_TRUE(theWar().hasSave());

    theWar().mState = State_playerControl;
    theWar().mCurrentTurn = 1;
    theWar().saveToFile();
    theWar().leave();
    PlayerData::mIsDezivAveroderiTeach = false; // his profile was lost
    enter("BattleMode");
    EXPECT_TRUE(theWar().hasSave());
    EXPECT_TRUE(PlayerData::mIsDezivAveroderiTeach);
}

// Who leaves before finds his war as it was, and is led on.
TEST_F(AFirstWar, GoesOnWhereItWasLeft)
{
    enterEurope();
    driver.wait(1);
    theWar().getPlayerCountryData()->mGold = 1234;
    theWar().saveToFile();
    theWar().leave();
    enter("BattleMode");
    driver.wait(4);
    EXPECT_EQ(findInScene<GuidView>(), nullptr); // he may also start over
    driver.tap("btn_continue");
    driver.wait(8);
    EXPECT_EQ(theWar().getPlayerCountryData()->mGold, 1234);
    EXPECT_NE(findInScene<GuidView>(), nullptr);
    enter("UIScene");
    EXPECT_FALSE(PlayerData::mIsDezivAveroderiTeach);
}
