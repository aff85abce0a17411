// A fight for a city on the real screen.
#include "../city_records.h"
#include "at_the_board.h"
#include "foundation/text.h"

#include <gtest/gtest.h>

class AtTheCity : public AtTheBoard, protected CityRecords {
protected:
    BoardLogic& deploy()
    {
        Global::mCurGameMode = GameMode::Battle;
        BoardLogic& board = BattleStart::make(battle());
        enter("GameScene");
        driver.waitFor("ui_deployTroop");
        driver.wait(.6);
        return board;
    }
    void begin()
    {
        driver.tap("ui_deployTroop/Canvas/AutoBtn");
        driver.wait(.2);
        driver.tap("ui_deployTroop/Canvas/Confirm");
        driver.waitFor("battleModeTurnPanel");
        driver.wait(.6);
    }
    BoardLogic& fight() // until the player can give orders
    {
        BoardLogic& board = deploy();
        begin();
        driver.tap("battleModeTurnPanel/bg/Box_base/btn_close");
        driver.wait(1);
        return board;
    }
    void leave(const char* result, const char* fate, int city)
    {
        driver.waitFor("ui_battleModeSettlement/Canvas/Panel/newSettle/btn_battle");
        EXPECT_EQ(driver.text("resAnim/txt_result"), Msg::getMsgByKey(result));
        EXPECT_EQ(driver.text("empty/txt_city"), Msg::getMsgByKey(fate, GameConfigData::mCityConfig.at(city)->mName));
        driver.wait(.3);
        driver.tap("newSettle/btn_battle");
    }
    ~AtTheCity() override { Global::mCurGameMode = GameMode::Mission; }
};

TEST_F(AtTheCity, ArmiesArePlacedAndTheBannerTellsWhatIsToBeDone)
{
    for (const bool attacks : {true, false}) {
        attacks ? march(french, home, frontier) : march(austrians, frontier, home);
        BoardLogic& board = deploy();
        begin();
        EXPECT_EQ(driver.text("battleModeTurnPanel/bg/txt_goal"), Msg::getMsgByKey(attacks ? "key_fightAttack" : "key_fightDefend"));
        EXPECT_FALSE(shown("UI_Gold"));
        driver.tap("battleModeTurnPanel/bg/Box_base/btn_close");
        driver.wait(1);
        EXPECT_TRUE(board.screen().isTouchEnable());
        driver.tap("btn_stop");
        driver.wait(1);
        driver.tap("btn_exit");
        driver.wait(.6);
        const std::string cost = Msg::getMsgByKey(attacks ? "key_retreatHalf" : "key_retreatNobody"); // no other city takes them in
        const std::string question =
            attacks ? Msg::getMsgByKey("key_leaveFight") : Msg::getMsgByKey("key_leaveCity", GameConfigData::mCityConfig.at(home)->mName);
        EXPECT_EQ(driver.text("ui_MsgDialog/Canvas/Bg/Text"), question + " " + cost);
        EXPECT_EQ(findInScene<GameUI>()->lostByQuitting(), Msg::getMsgByKey("key_quitFight"));
        driver.tap("btnok");
        driver.waitFor("ui_battleModeSettlement/Canvas/Panel/newSettle/btn_battle");
        EXPECT_EQ(driver.text("empty/retreat/txt"), cost);
        EXPECT_FALSE(shown("pausePanel")) << "it would be seen behind";
        EXPECT_EQ(findInScene<GameUI>()->lostByQuitting(), "") << "the war has the result";
        leave("key_defeat", attacks ? "key_cityHeldOut" : "key_cityLost", attacks ? frontier : home);
        EXPECT_TRUE(driver.waitUntil([] { return activeScene() == "BattleMode"; }));
        EXPECT_FALSE(findInScene<BoardLogic>());
    }
}

TEST_F(AtTheCity, WhoHasMenLeftReadsThatHisRoundsAreOver)
{
    march(french, home, frontier);
    BoardLogic& board = fight();
    board.mGoals.m_GameTask.at(0).m_TurnNum = board.RoundCount();
    driver.tap("btn_next");
    driver.wait(.6);
    driver.tap("btnok");
    leave("key_defeat", "key_cityInTime", frontier);
}

TEST_F(AtTheCity, TheLastBlowLeadsBackToTheMap)
{
    march(austrians, frontier, home);
    BoardLogic& board = fight();
    Unit last;
    for (const Unit& enemy : Units(PieceManager::mInstance->getPiecesByCountry(austria)))
        if (!enemy->isBuildPiece()) {
            if (last) last->excuteDamage(1000, {}, false);
            last = enemy;
        }
    last->setHp(1);
    const Tile here = last->mBoardTileLogic, beside = board.getSurroundTiles(*here)[0];
    const Unit guard = board.BuildPieces(106, france, beside, false);
    guard->mPiecesData.m_isMoved = guard->mPiecesData.m_isAttack = false;
    tapTile(board, beside->index());
    tapTile(board, here->index());
    leave("key_victory", "key_citySaved", home);
    EXPECT_TRUE(driver.waitUntil([] { return activeScene() == "BattleMode"; }));
    EXPECT_FALSE(findInScene<BoardLogic>());
}
