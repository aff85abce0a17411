// Who has never fought for Europe is led from the choice of the year to his first conquest, and only once.
#include "battlemode/screens/the_war.h"
#include "battlemode/war_file.h"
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
    void follow()
    {
        for (int i = 0; i < 40; ++i) {
            driver.wait(4);
            const auto* light = findInScene<GuidView>();
            if (!light || !light->mTarget) return;
            try {
                driver.tap(driver.pointOn(*light->mTarget));
            } catch (const DriverError&) { // it is still closing in
            }
        }
        FAIL() << "the lights don't end";
    }
};
}

TEST_F(AFirstWar, LeadsToTheFirstConquest)
{
    follow();
    driver.tap("Skip");
    driver.wait(3);
    UIManager::DestoryCurActived(); // the adviser
    for (int i = 0; i < 2; ++i) {
        driver.wait(8); // the last light comes after the fight
        follow();
    }
    EXPECT_EQ(theWar().mUnitProducedCount, 1);
    EXPECT_GE(theWar().mCityOccupyCount, 1);
    EXPECT_TRUE(PlayerData::mIsDezivAveroderiTeach);
    EXPECT_EQ(theWar().mBMTeachStep, BMCommonDefine::BMTeachStepMax);
}

TEST_F(AFirstWar, IsLongOverWhereALostProfileLeavesAWarThatHasGoneOn)
{
    theWar().onCountrySelected(0);
    theWar().mCurrentTurn = 3;
    theWar().mState = State_playerControl;
    WarFile::save(theWar());
    theWar().mState = State_selectScenario;
    enter("BattleMode");
    EXPECT_TRUE(PlayerData::mIsDezivAveroderiTeach);
    EXPECT_TRUE(theWar().hasSave());
    EXPECT_EQ(theWar().mCurrentTurn, 3);
}

// Before his first turn ends he may fight on a board, and the war that goes on from there is his.
TEST_F(AFirstWar, IsOverOnceTheTurnIsToEnd)
{
    enter("UIScene");
    EXPECT_FALSE(PlayerData::mIsDezivAveroderiTeach);
    enter("BattleMode");
    theWar().mBMTeachStep = BMCommonDefine::TeachEnd;
    enter("UIScene");
    EXPECT_TRUE(PlayerData::mIsDezivAveroderiTeach);
}
