#include "board/board_logic.h"
#include "foundation/file_utils.h"
#include "start/table.h"
#include "units/piece_manager.h"

class AtTheMap : public AtTheTable {
protected:
    void openLobby()
    {
        for (const char* name : {ConstantData::REFRESH_BIGMAP, ConstantData::REFRESH_MEDAL_TIP}) BroadcastCenter::registerBroadcast(name);
        Global::mCurGameMode = GameMode::Mission;
        Global::m_curSelectCamp = CampType::type_France;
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
    driver.wait(4);
    driver.tap(Vec2{0, 0});
    ASSERT_TRUE(driver.waitUntil([] { return activeScene() == "GameScene"; }));
    driver.wait(.5);
    EXPECT_TRUE(findInScene<BoardLogic>()->node().shown());
    PieceManager::Destory();
}

TEST_F(AtTheMap, MapAndButtonsComeBackToTheirPlaces)
{
    PlayerData::setOpenLevel(CampType::type_France, 2);
    openLobby();
    const Vec2 mark = place("level1"), list = place("img_Mode2"), button = place("toBattle");
    for (const double hurry : {0., .3, 1.5}) {
        SCOPED_TRACE(hurry);
        driver.tap("level1");
        driver.wait(hurry + .6); // its panel is on its way
        driver.tap("btn_close");
        driver.wait(4);
        EXPECT_LT((place("level1") - mark).length(), .1f);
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
