#include "at_the_board.h"
#include "board/screens/cinema_view.h"
#include "data/game_xml_loader.h"
#include "foundation/record_stream.h"
#include "languages.h"
#include "ui/bubble.h"

TEST(BattleOrders, StandSideBySideAroundTheMiddle)
{
    EXPECT_EQ(GameUI::rowPlaces(5, 105), (std::vector<float>{-210, -105, 0, 105, 210}));
    EXPECT_EQ(GameUI::rowPlaces(2, 105), (std::vector<float>{-52.5f, 52.5f}));
}

TEST_F(AtTheBoard, ATurnIsPlayedByTouch)
{
    BoardLogic& board = fight(1);
    EXPECT_EQ(driver.text("UI_TopPart/UI_Round/txt_round"), fmt::format("01/{:02}", board.mGoals.m_GameTask.at(0).m_TurnNum));
    EXPECT_EQ(driver.text("turnpanel/bg/Box_base/Text"), "01");
    closeBanner();
    EXPECT_FALSE(shown("turnpanel"));
    EXPECT_FALSE(shown("UI_UnderPart"));

    const int ready = board.mOrders.getPlayerUnControlNum();
    EXPECT_EQ(driver.text("img_SurplusUnit/txt_num"), toText(ready));
    driver.tap("img_SurplusUnit");
    const Tile first = board.mOrders.mCurSelectedTile;
    ASSERT_TRUE(first);
    driver.tap("\"Hold\"");
    driver.wait(.2);
    EXPECT_TRUE(first->mObjPiece->IsAttack());
    EXPECT_FALSE(shown("\"Hold\"")) << "it has";
    driver.tap("btn_back");
    driver.wait(.1);
    EXPECT_FALSE(board.mOrders.mCurSelectedTile);
    EXPECT_FALSE(shown("btn_back"));

    board.setGameState(gameState_handleEvent);
    driver.tap("btn_next");
    board.setGameState(gameState_runing);
    driver.wait(.6);
    EXPECT_FALSE(shown("ui_MsgDialog")) << "while an event runs, the player waits";
    driver.tap("btn_next");
    driver.wait(.6);
    EXPECT_EQ(driver.text("ui_MsgDialog/Canvas/Bg/Text"), Msg::getMsgByKey("key_exitTurnTips", board.mOrders.getPlayerUnControlNum()));
    driver.tap("btncancle");
    driver.wait(.6);
    EXPECT_FALSE(board.isAiContral());
    driver.tap("btn_next");
    driver.wait(.6);
    driver.tap("btnok");
    driver.wait(.3);
    EXPECT_TRUE(board.isAiContral());
    EXPECT_FALSE(board.screen().isTouchEnable() || shown("btn_next"));
    driver.tap("btnskip");
    EXPECT_FALSE(shown("btnskip"));
}

TEST_F(AtTheBoard, WhatItsControlsCantShowCostsTheBattleNothing)
{
    BoardLogic& board = fight(1);
    closeBanner();
    destroyNow(driver.get("UI_Point/txt_Number"));
    for (const Unit& enemy : PieceManager::mInstance->getPieceDatasByMismatchCamp(board.getPlayerCamp()))
        if (enemy->marches()) enemy->excuteDamage(1e6f, {}, false);
    EXPECT_GT(board.mCurKillNum, 5);
    EXPECT_THROW(driver.wait(.1), std::runtime_error) << "it is told all the same";
}

TEST_F(AtTheBoard, ATurnDoesNotEndInTheMiddleOfAnOrder)
{
    BoardLogic& board = fight(1);
    closeBanner();
    driver.tap("img_SurplusUnit");
    const Unit unit = board.mOrders.mCurSelectedTile->mObjPiece;
    ASSERT_FALSE(unit->moveAblePath.empty());
    unit->findAndShowAlonePath(unit->moveAblePath.back());
    unit->moveToTarget();
    driver.tap("btn_next");
    driver.wait(.4);
    EXPECT_FALSE(shown("ui_MsgDialog") || board.isAiContral());
    ASSERT_TRUE(driver.waitUntil([&] { return board.screen().isTouchEnable(); }));
    driver.tap("btn_next");
    driver.wait(.6);
    EXPECT_TRUE(shown("ui_MsgDialog"));
    board.mGoals.m_GameTask.clear(); // all is done
    driver.tap("btnok");
    driver.wait(.2);
    EXPECT_TRUE(board.isDecided());
    EXPECT_FALSE(shown("btnskip")) << "no other turn follows";
}

TEST_F(AtTheBoard, ATapWhileTheBoardSlidesMeansWhatTheFingerSaw)
{
    BoardLogic& board = fight(4);
    closeBanner();
    const Unit far = board.mOrders.mPlayerUnUsedPieces.at(0), near = board.mOrders.mPlayerUnUsedPieces.back();
    const auto place = [](const Unit& u) { return u->node().position().xy(); };
    MianCamera::mInstance->CameraMove(Vec3(place(near)), 0);
    board.run(board.screen().look(place(far)));
    driver.wait(.15);
    driver.press(Screen::toCanvas(Camera::main()->toPixels(place(near))));
    driver.wait(.08);
    driver.release();
    driver.wait(.1);
    EXPECT_EQ(board.mOrders.mCurSelectedTile, near->mBoardTileLogic);
    driver.wait(.5);
    driver.drag(Vec2{60, 0}, Vec2{-60, 0}, .1);
    driver.wait(.1);
    driver.tap(Screen::toCanvas(Camera::main()->toPixels(place(far))));
    driver.wait(.1);
    EXPECT_EQ(board.mOrders.mCurSelectedTile, near->mBoardTileLogic) << "it only stopped the board, which still slid after his pull";
}

TEST_F(AtTheBoard, AnArrowShowsANewPlayerHowHisTurnEnds)
{
    BoardLogic& board = fight(0);
    closeBanner();
    PlayerData::getOpenMode(CampType::type_France)[0] = 0;
    while (board.mOrders.getPlayerUnControlNum() > 0) {
        EXPECT_FALSE(shown("teachPanel(Clone)/arrow"));
        driver.tap("img_SurplusUnit");
        driver.tap("\"Hold\"");
    }
    driver.wait(1);
    EXPECT_EQ(driver.get("teachPanel(Clone)/arrow").scale().x, 1);
    for (const int width : {960, 1200}) {
        driver.resize(width, 540);
        driver.wait(.5);
        EXPECT_TRUE(screenArea(driver.get("btn_next")).holds(driver.get("teachPanel(Clone)/arrow").position().xy())) << width;
    }
    EXPECT_LT(driver.get("teachPanel(Clone)").index(), findInScene<BuildView>()->node().index()) << "windows lie above it";
    driver.tap("btn_next");
    driver.wait(.1);
    EXPECT_FALSE(shown("teachPanel(Clone)/arrow"));
}

TEST_F(AtTheBoard, ThePlateTellsWhatGroundAUnitStandsOnAndWhatItDoes)
{
    struct Case {
        int tile;
        std::string name, defence;
        float alpha;
    };
    BoardLogic& board = fight(4);
    closeBanner();
    board.BuildPieces(1006, -1, board.getTileDataByIdx(5005), false);
    for (const Case& c : {Case{5005, GameConfigData::mPiecesConfig.at(1006).mName, "+10%", 1},
                          {1008, GameConfigData::mPiecesConfig.at(1024).mName, "+30%", 1},
                          {4005, GameConfigData::mPiecesConfig.at(1023).mName, "+0%", .5f},
                          {5006, Msg::getMsgByKey("key_openGround"), "+0%", .5f}}) {
        SCOPED_TRACE(c.tile);
        tapTile(board, c.tile);
        EXPECT_EQ(driver.text("UI_LiftTop/txt_map"), c.name);
        EXPECT_EQ(driver.text("UI_def/txt_number"), c.defence);
        EXPECT_EQ(driver.get("UI_LiftTop/UI_def").the<Group>().color().a, c.alpha);
    }
}

TEST_F(AtTheBoard, HonourIsSeenAsSoonAsItIsWon)
{
    BoardLogic& board = fight(1);
    closeBanner();
    const Units enemies = Goals::fightersOf(4);
    ASSERT_FALSE(enemies.empty());
    std::ranges::find_if(enemies, [](const Unit& u) { return !u->isBuildPiece(); })->get()->excuteDamage(1000, {}, false);
    driver.wait(1);
    EXPECT_NE(board.getMaterialNum(materials_honor), 0);
    EXPECT_EQ(driver.text("UI_Point/txt_Number"), toText(board.getMaterialNum(materials_honor)));
}

TEST_F(AtTheBoard, BlackBarsEndAsTheLastOneWantsThemAndKeepNobodyWaiting)
{
    BoardLogic& board = fight(1);
    int back = 0;
    const auto ask = [&](bool open) {
        board.run([](Handle<BoardLogic> board, bool open, int* back) -> Steps {
            const Steps moving = open ? board->screen().openBlackEdge() : board->screen().closeBlackEdge();
            while (!moving.done()) co_await nextFrame();
            ++*back;
        }(board, open, &back));
    };
    ask(true), ask(true);
    driver.wait(.7);
    EXPECT_EQ(back, 2);
    ask(false);
    driver.wait(.2);
    ask(true);
    driver.wait(1);
    EXPECT_EQ(back, 4);
    EXPECT_TRUE(shown("topBanner") && findInScene<GameUI>()->blackEdgeOpen());
    EXPECT_EQ(driver.get("topBanner").size().y, 80);
    ask(false);
    driver.wait(1);
    EXPECT_FALSE(shown("bottomBanner") || findInScene<GameUI>()->blackEdgeOpen());
}

TEST_F(AtTheBoard, TheGoalsLeadToTheirPlacesAndBack)
{
    BoardLogic& board = fight(1, [](BoardLogic& b) { b.mGoals.m_GameTask[0].m_TurnNum = -1; });
    EXPECT_EQ(driver.text("UI_TopPart/UI_Round/txt_round"), "01") << "without a limit";
    closeBanner();
    driver.tap("btn_mission");
    driver.wait(.7);
    const Vec3 here = MianCamera::mInstance->node().position();
    const Tile there = board.mGoals.mBranchTask.back().m_objList.at(0)->mBoardTileLogic; // the one in front is meant
    driver.tap("branchTask_cell/btn_check");
    driver.wait(1);
    EXPECT_FALSE(shown("UI_leftPart"));
    EXPECT_LT((MianCamera::mInstance->node().position().xy() - MianCamera::mInstance->revisesPos(there->node().position()).xy()).length(),
              .1f);
    driver.wait(5);
    EXPECT_EQ(MianCamera::mInstance->node().position(), here);
    EXPECT_TRUE(shown("UI_leftPart"));
    driver.tap("btn_taskarrow");
    driver.wait(.7);
    EXPECT_FALSE(shown("UI_leftPart"));
}

TEST_F(AtTheBoard, WhoLeavesDuringATourOfTheGoalsLeavesNothingBehind)
{
    BoardLogic& board = fight(1);
    closeBanner();
    driver.tap("btn_mission");
    driver.wait(.7);
    const MianCamera& camera = *MianCamera::mInstance;
    const Vec3 here = camera.node().position();
    driver.tap("branchTask_cell/btn_check");
    driver.wait(1);
    const Vec3 there = camera.node().position();
    ASSERT_TRUE(driver.waitUntil([&] { return camera.node().position() != there; }));
    destroyNow(board.node()); // the board goes first, its screen at the end of the frame
    EXPECT_TRUE(driver.waitUntil([&] { return camera.node().position() == here; }));
}

TEST_F(AtTheBoard, WhoLeavesFindsTheTableAndTheMusicAgain)
{
    PlayerData::m_musicVolume = .8f;
    fight(1);
    closeBanner();
    AudioManager::m_musicVolume = .1f; // as at the end of a battle
    driver.back();
    driver.wait(1);
    EXPECT_EQ(driver.text("txt_lost"), Msg::getMsgByKey("key_quitFirstRound"));
    driver.tap("btn_continue");
    driver.wait(1);
    driver.tap("btn_stop");
    driver.wait(.6);
    driver.tap("btn_exit");
    driver.wait(.6);
    EXPECT_EQ(driver.text("ui_MsgDialog/Canvas/Bg/Text"), Msg::getMsgByKey("key_leaveFirstRound"));
    driver.tap("btnok");
    driver.wait(.2);
    EXPECT_EQ(activeScene(), "UIScene");
    EXPECT_FALSE(findInScene<BoardLogic>());
    EXPECT_EQ(AudioManager::m_musicVolume, .8f);
}

TEST_F(AtTheBoard, ARoundWithNothingToTellBeginsByItself)
{
    BoardLogic& board = fight(1);
    driver.wait(5);
    EXPECT_TRUE(shown("turnpanel")) << "the first one tells what is to be done";
    closeBanner();
    for (const bool losses : {false, true}) {
        if (losses) board.mLostPiecesNum.push_back(104);
        const int round = board.RoundCount() + 1;
        board.startAiControl();
        do board.setNextCountryTurn();
        while (board.isAiContral());
        ASSERT_EQ(board.RoundCount(), round);
        driver.wait(5);
        EXPECT_TRUE(shown("turnpanel")) << "the stars' goals are read";
        driver.wait(2);
        EXPECT_EQ(shown("turnpanel"), losses);
    }
}

// ---------------------------------------------------------------- the computer's turn
namespace {
void endTurn(Driver& driver)
{
    driver.tap("btn_next");
    driver.wait(.6);
    driver.tap("btnok");
}

template<class Test> void waitUntil(Driver& driver, Test holds)
{
    constexpr int most = 1200; // a minute
    for (int i = 0; !holds(); ++i) {
        if (i == most) throw DriverError("it never comes");
        driver.wait(.05);
    }
}

constexpr int enemyAttacks = 8; // a mission where he does so at once
bool somebodyActs() { return bool(AILogic::getCurrentActivePieces()); }

std::string unitsAndChance(BoardLogic& board)
{
    ByteWriter out;
    for (const MissionPiece& p : PieceManager::mInstance->saveToBuffer()) RecordWriter{out}(p.piece, p.layer);
    out.write(board.mRandom.range(0, 1'000'000));
    const Bytes bytes = out.take();
    return {bytes.begin(), bytes.end()};
}
}

TEST_F(AtTheBoard, TheComputersTurnEndsAlikeWatchedSkippedHalfwayOrSilent)
{
    enum { watched, skipped, silent };
    std::string ends[3];
    for (const int how : {watched, skipped, silent}) {
        PiecesLogic::m_maxpGuid = 1;
        BoardLogic& board = fight(enemyAttacks);
        closeBanner();
        int blows = 0;
        AILogic::s_instance->mDeeds.add([&blows](const AILogic::Deed& deed) { blows += deed.blows; });
        if (how == silent) board.mView = nullptr;
        endTurn(driver);
        if (how == skipped) {
            waitUntil(driver, [&] { return blows > 0 && somebodyActs(); });
            driver.tap("btnskip");
        }
        waitUntil(driver, [&] { return board.RoundCount() == 2; });
        EXPECT_GT(blows, 1);
        ends[how] = unitsAndChance(board);
        destroyNow(board.node());
        enter("UIScene");
    }
    EXPECT_TRUE(ends[watched] == ends[silent]);
    EXPECT_TRUE(ends[skipped] == ends[silent]);
}

TEST_F(AtTheBoard, TheComputerWaitsForThePausePanelAndEndsWithItsBoard)
{
    fight(enemyAttacks);
    closeBanner();
    int deeds = 0;
    AILogic::s_instance->mDeeds.add([&deeds](const AILogic::Deed&) { ++deeds; });
    endTurn(driver);
    waitUntil(driver, somebodyActs);
    for (const bool asked : {true, false}) { // whether he wants to leave
        if (asked)
            driver.back();
        else
            driver.tap("btn_stop");
        EXPECT_EQ(shown("btnskip"), asked);
        driver.wait(4); // who acts comes to the end of his step at most
        const int before = deeds;
        driver.wait(4);
        EXPECT_EQ(deeds, before);
        driver.tap("btn_continue");
        driver.wait(.1);
        EXPECT_TRUE(shown("btnskip"));
        waitUntil(driver, [&] { return deeds > before && somebodyActs(); });
        driver.wait(.6);
    }

    driver.tap("btn_stop");
    driver.wait(.6);
    driver.tap("btn_exit");
    driver.wait(.6);
    driver.tap("btnok");
    driver.wait(3);
    EXPECT_EQ(activeScene(), "UIScene");
    EXPECT_FALSE(AILogic::s_instance);
    EXPECT_FALSE(AILogic::getCurrentActivePieces());
}

TEST_F(AtTheBoard, WhatIsSetWhileItPausesIsKeptHoweverOneLeaves)
{
    fight(1);
    closeBanner();
    PlayerData::saveToFile();
    const auto kept = [] { return engine::readFile(Global::mWritePath + "gamedata.assets"); };
    const auto before = kept();
    driver.tap("btn_stop");
    driver.wait(.6);
    driver.tap("btn_grid");
    EXPECT_NE(kept(), before);
    driver.drag("slider_music/knob", {-300, 0});
    EXPECT_EQ(Settings::getFloat("musicVolume", 9), 0);
    AudioManager::setMusicVolume(1);
}

// ---------------------------------------------------------------- stories
TEST_F(AtTheBoard, AStoryGoesOnWithEachTapAndEndsOnce)
{
    enter();
    int ended = 0;
    CinemaView* story = CinemaView::showDialog(10);
    story->mEndCallBack.add([&](int id) { ended += id; });
    driver.wait(.05);
    const Cinema& cinema = GameConfigData::mCiname.at(10);
    for (const CinameFrame& frame : cinema.mFrames) {
        driver.tap(Vec2{}); // only finishes the line
        const std::string panel = frame.mPos ? "Image_down" : "Image_up";
        EXPECT_EQ(driver.text(panel + "/Text_content"), frame.mContent);
        EXPECT_EQ(driver.text(panel + "/Text_name"), frame.mName);
        EXPECT_FALSE(shown(frame.mPos ? "Image_up" : "Image_down"));
        EXPECT_EQ(ended, 0);
        driver.wait(.4); // two taps, not a double one
        driver.tap(Vec2{});
    }
    driver.tap(Vec2{});
    driver.wait(.1);
    EXPECT_EQ(ended, 10);
    EXPECT_FALSE(shown("CinemaView"));
}

TEST_F(AtTheBoard, AStoryWaitsForTheAnswerToAQuestion)
{
    BoardLogic& board = fight(1);
    closeBanner();
    driver.back();
    board.run(board.screen().cinema(10, {}));
    driver.wait(1);
    EXPECT_FALSE(shown("CinemaView"));
    driver.tap("btn_continue");
    driver.wait(1);
    EXPECT_TRUE(shown("CinemaView"));
}

TEST_F(AtTheBoard, NobodyStandsBeforeWhatHeSpeaksOf)
{
    const BoardLogic& board = fight(3);
    closeBanner();
    const auto isAt = [](const Tile& t, Vec2 place) {
        return (Screen::toCanvas(Camera::main()->toPixels(t->node().position().xy())) - place).length() < 40;
    };
    for (const auto& [place, panel] : {std::pair{Vec2{0, 120}, "Image_down"}, {Vec2{0, -150}, "Image_up"}}) {
        const auto about = std::ranges::find_if(board.tiles(), [&](const Tile& t) { return isAt(t, place); });
        ASSERT_NE(about, board.tiles().end());
        CinemaView* story = CinemaView::showDialog(10);
        story->mAbout = {*about};
        for (std::size_t line = 0; line < GameConfigData::mCiname.at(10).mFrames.size(); ++line) {
            driver.wait(.4);
            EXPECT_TRUE(shown(panel)) << line;
            driver.tap(Vec2{});
        }
        driver.wait(.4);
        EXPECT_FALSE(shown("CinemaView"));
    }
}

TEST_F(AtTheBoard, EveryLineOfTheStoriesFitsItsPanel)
{
    for (const SystemLanguage language : languages()) {
        speak(language);
        OrderedMap<int, Cinema> stories;
        GameXmlLoader::ParserCinemaData(stories);
        Node& view = makeFrom("Prefabs/uiPrefab/CinemaView");
        auto& words = view.the<Text>("Canvas/Panel/Image_up/Text_content");
        for (const auto& [id, story] : stories)
            for (const CinameFrame& frame : story.mFrames) {
                words.setText(frame.mContent);
                EXPECT_GE(words.style().size, 15) << id << " " << frame.mContent;
            }
        destroyNow(view);
    }
}

// ---------------------------------------------------------------- the end
TEST_F(AtTheBoard, AVictoryLeadsThroughItsStoryToTheFirstTroopAndTheTable)
{
    PlayerData::initData();
    BoardLogic& board = fight(0);
    closeBanner();
    PlayerData::getOpenMode(CampType::type_France)[0] = 0; // it was never won
    board.setGameState(gameState_exited);
    driver.tap("btn_stop");
    board.screen().showGameEndEft(true);
    driver.wait(1);
    driver.tap("btn_continue"); // the end waits for whoever pauses
    driver.wait(.5);
    EXPECT_FLOAT_EQ(AudioManager::m_musicVolume, .1f) << "it makes room for the story";
    for (std::size_t i = 0; i < GameConfigData::mCiname.at(9).mFrames.size(); ++i) {
        EXPECT_EQ(count("ui_settlement"), 0) << "the story comes first";
        EXPECT_EQ(PlayerData::getOpenLevel(CampType::type_France), 1) << "and who leaves during it has won";
        driver.wait(i == 0 ? 16 : .4); // he may read slowly
        driver.tap(Vec2{});
    }
    driver.wait(1);
    EXPECT_FLOAT_EQ(AudioManager::m_musicVolume, .1f) << "and for the fanfare";
    EXPECT_FALSE(driver.get("ui_back").the<Button>().interactable());
    driver.tap(Vec2{}); // does not wait for the rest
    driver.wait(1.5);
    const int troops = PlayerData::getAllTroopCount();
    driver.tap("ui_btn1");
    EXPECT_EQ(PlayerData::getAllTroopCount(), troops + 1);
    EXPECT_FALSE(shown("ui_btn1"));
    driver.wait(.5);
    driver.tap("ui_back");
    driver.wait(.2);
    EXPECT_EQ(activeScene(), "UIScene");
    EXPECT_EQ(AudioManager::m_musicVolume, PlayerData::m_musicVolume);
}
