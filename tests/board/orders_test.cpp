// Taps on the board.
#include "ai/product_ai.h"
#include "board/game_cmd.h"
#include "board/game_event_manager.h"
#include "small_battle.h"

#include <gtest/gtest.h>

namespace {
constexpr int france = 0, prussia = 1, bavaria = 100;
constexpr int line = 104, sappers = 112, prussianLine = 204, town = 1003, village = 1004, redoubt = 1011, mine = 1014, sea = 1027;

std::string commands(const SmallBattle& b, int tile)
{
    std::string all;
    for (const std::string& tag : b.board.mOrders.getPiecesCmdList(b.tile(tile))) all += tag + " ";
    return all;
}
}

TEST(Orders, ASecondTapIsAnOrderForTheChosenUnit)
{
    SmallBattle b(9, 3, {{line, france, 0}, {line, france, 2000}, {prussianLine, prussia, 4}, {village, prussia, 2002}});
    b.start();
    const Unit first = b.at(0), enemy = b.at(4);
    b.tap(0), b.tap(2);
    EXPECT_EQ(first->State(), pieces_state::decisionMove);
    EXPECT_EQ(first->getTileId(), 0) << "it only shows its way";
    b.tap(1);
    EXPECT_EQ(first->mDecisionMoveTarget, b.tile(1)) << "another way";
    b.tap(8);
    EXPECT_EQ(b.board.mOrders.mCurSelectedTile, b.tile(8)) << "too far: another choice";

    b.tap(0), b.tap(2), b.tap(2);
    EXPECT_EQ(first->getTileId(), 2);
    EXPECT_EQ(b.board.mOrders.mCurSelectedTile, b.tile(2)) << "it is still chosen";
    EXPECT_EQ(b.board.mOrders.getPlayerUnControlNum(), 1) << "nobody is in its reach";

    b.board.BuildPieces(prussianLine, prussia, b.tile(3), false);
    b.board.mOrders.reselectCurrentTile();
    b.tap(3);
    EXPECT_LT(b.at(3)->getCurHp(), b.at(3)->getMaxHp());
    EXPECT_TRUE(first->IsAttack());
    EXPECT_EQ(enemy->getCurHp(), enemy->getMaxHp());

    b.order(2000, 2002);
    EXPECT_EQ(b.tile(2002)->mObjPiece2->CountryIdx(), france) << "it takes the place";
    b.tap(4);
    EXPECT_EQ(enemy->State(), pieces_state::free) << "the enemy takes no orders";
}

TEST(Orders, AnEnemyWithinReachOfTheWaysEndIsAttackedThere)
{
    for (const bool mined : {false, true}) {
        SmallBattle b(9, 3, {{line, france, 0}, {prussianLine, prussia, 3}, {line, france, 1003}});
        b.start();
        if (mined) b.place({mine, prussia, 1}).mPiecesData.m_ishide = true;
        b.tap(0), b.tap(2), b.tap(3);
        EXPECT_EQ(bool(b.at(2)), !mined) << "a mine ends its way";
        EXPECT_EQ(b.at(3)->getCurHp() < b.at(3)->getMaxHp(), !mined);
    }
}

// It arrives, and something happens: somebody joins the enemy, or changes sides.
TEST(Orders, WhoHasArrivedStrikesWhomeverHeFindsThere)
{
    for (const bool joins : {true, false}) {
        LevelFile level = SmallBattle::levelOf({{line, france, 0}, {prussianLine, prussia, 8}});
        EventRecord& event = level.events.emplace_back();
        event.m_TriggerType = gameEventTrigger_type_StandHere, event.mTileId = 1;
        GameEventRecord& action = event.m_eventData.emplace_back();
        action.m_eventType = joins ? GameEvent::GameEventType_AddTroop : GameEvent::GameEventType_ChangeEnemyTroop;
        action.m_piecesIdx = prussianLine, action.mTargetTileId = 2, action.m_CountryIdx = joins ? prussia : france;
        action.m_taretObjectGuid = 7;
        LevelPieceRecord turncoat;
        turncoat.guid = 7, turncoat.country = prussia, turncoat.camp = 1;
        if (!joins) level.pieces.push_back({prussianLine, turncoat, 2});
        SmallBattle b([&] { return &BattleStart::make(level, 9, 3); });
        b.place({line, france, 0}), b.place({prussianLine, prussia, 1001});
        b.start();
        b.tap(0), b.tap(1);
        if (joins) b.tap(1);
        b.tap(2);
        ASSERT_TRUE(b.at(2));
        EXPECT_EQ(b.at(2)->getCurHp() < b.at(2)->getMaxHp(), joins);
    }
}

TEST(Orders, ArrivingMayDecideTheBattleAndThenNobodyStrikes)
{
    LevelFile level = SmallBattle::levelOf({{line, france, 0}, {prussianLine, prussia, 2}});
    level.m_GameTask[0].m_taskType = BoardTask::GameMianTask_occupyAllCity;
    SmallBattle b([&] { return &BattleStart::make(level, 9, 3); });
    b.place({line, france, 0}), b.place({prussianLine, prussia, 2}), b.place({village, prussia, 1});
    b.start();
    b.tap(0), b.tap(1), b.tap(2);
    EXPECT_TRUE(b.board.mWon.value_or(false));
    EXPECT_EQ(b.at(2)->getCurHp(), b.at(2)->getMaxHp());
}

TEST(Orders, BackStandbyAndTheNextUnit)
{
    SmallBattle b(9, 3, {{line, france, 0}, {line, france, 2000}, {town, france, 4}, {prussianLine, prussia, 8}});
    b.start();
    EXPECT_TRUE(b.board.mOrders.selectPlayerUnControlPiecebyIndex(1));
    EXPECT_EQ(b.board.mOrders.mCurSelectedTile, b.tile(2000));
    EXPECT_FALSE(b.board.mOrders.selectPlayerUnControlPiecebyIndex(2)) << "towns don't fight";
    b.board.mOrders.setCurSelectedTileStandby();
    EXPECT_EQ(b.board.mOrders.getPlayerUnControlNum(), 1);
    b.board.mOrders.cmdBack();
    EXPECT_FALSE(b.board.mOrders.mCurSelectedTile);

    b.tap(0), b.tap(1);
    b.board.mOrders.cmdBack();
    EXPECT_EQ(b.board.mOrders.mCurSelectedTile, b.tile(0)) << "only its way is forgotten";
    EXPECT_FALSE(b.at(0)->mDecisionMoveTarget);
    b.board.mOrders.cmdBack();
    EXPECT_FALSE(b.board.mOrders.mCurSelectedTile);
}

TEST(Orders, FortsAndFreshTroopsWaitForOrdersWhenTheyCanAct)
{
    SmallBattle b(9, 3, {{redoubt, france, 0}, {redoubt, france, 2008}, {prussianLine, prussia, 1}});
    b.start();
    EXPECT_EQ(b.board.mOrders.getPlayerUnControlNum(), 1) << "one has nobody in reach";
    b.board.BuildPieces(line, france, b.tile(4), false);
    EXPECT_EQ(b.board.mOrders.getPlayerUnControlNum(), 1);
    b.board.BuildPieces(line, france, b.tile(5), false, [](PiecesLogic& u) { u.mPiecesData.m_isMoved = false; }); // as a commander may want
    EXPECT_EQ(b.board.mOrders.getPlayerUnControlNum(), 2);
}

TEST(Orders, CommandsSuitThePiece)
{
    SmallBattle b(9, 5,
                  {{line, france, 0},
                   {sappers, france, 2},
                   {town, france, 4},
                   {redoubt, france, 2000},
                   {line, bavaria, 2002},
                   {sea, -1, 4000},
                   {prussianLine, prussia, 2003},
                   {prussianLine, prussia, 4008}},
                  {bavaria});
    b.start();
    b.at(4)->node().add<ProductAI>();
    const std::pair<int, const char*> rows[] = {{0, "INFO STANDBY GENERAL "},
                                                {2, "INFO STANDBY GENERAL BUILD "},
                                                {4, "INFO PRODUCT "},
                                                {2000, "INFO STANDBY "},
                                                {2002, "INFO "},
                                                {2003, "INFO "},
                                                {4000, ""},
                                                {4008, ""},
                                                {6, ""}};
    for (const auto& [tile, list] : rows) EXPECT_EQ(commands(b, tile), list) << tile;
    b.order(2, 1002);
    EXPECT_EQ(commands(b, 1002), "INFO STANDBY GENERAL ") << "who has moved raises no works";
    b.board.mBattle.city.emplace();
    EXPECT_EQ(commands(b, 4), "");
    EXPECT_EQ(commands(b, 0), "INFO STANDBY ");
}

TEST(Orders, WorksRiseBesideWhoBuildsThem)
{
    SmallBattle b(5, 3, {{sappers, france, 1001}, {prussianLine, prussia, 4}});
    b.start();
    b.tap(1001);
    b.board.mOrders.showBuildTileByInfantry(redoubt);
    b.tap(3);
    EXPECT_FALSE(b.at(3)) << "too far";
    b.tap(1002);
    ASSERT_TRUE(b.at(1002));
    EXPECT_EQ(b.board.m_BuildNumTask.at(pieces_type_diaobao), 1);
    const int price = GameConfigData::mPiecesConfig.at(redoubt).mCoastMoney;
    EXPECT_EQ(b.board.getMaterialNum(materials_qian), -price);
    b.tap(1000); // the places are gone
    EXPECT_FALSE(b.at(1000));
    EXPECT_EQ(b.board.getMaterialNum(materials_qian), -price);
}

TEST(Orders, TheNextUnitIsChosenEvenWhileAPlaceForWorksIsSought)
{
    SmallBattle b(5, 3, {{sappers, france, 1001}, {line, france, 1003}, {prussianLine, prussia, 4}});
    b.start();
    b.tap(1001);
    b.board.mOrders.showBuildTileByInfantry(redoubt);
    EXPECT_TRUE(b.board.mOrders.selectPlayerUnControlPiecebyIndex(1));
    EXPECT_EQ(b.board.mOrders.mCurSelectedTile, b.tile(1003));
}

// ---------------------------------------------------------------- fingers
TEST(Orders, ATapStaysWhereItBegan)
{
    SmallBattle b(9, 5, {{line, france, 2002}, {prussianLine, prussia, 8}});
    b.start();
    Node::make("eye").add<Camera>();
    const auto touch = [&](int finger, TouchPhase phase, Vec2 at) {
        Input::touches = {Touch{finger, phase, at, {}}};
        SmallBattle::frame();
        Input::touches.clear();
    };
    const Vec2 on = Camera::main()->toPixels(b.tile(2002)->node().position().xy()), nowhere{1, 1};
    const float unit = Screen::pixelsPerUnit();
    struct {
        Vec2 from, through, to;
        bool chosen;
    } rows[] = {{on, on, on, true},
                {on, on + Vec2{14 * unit, 0}, on + Vec2{0, 5}, true},
                {on, on + Vec2{15.5f * unit, 0}, on, false},
                {on, on, on + Vec2{80 * unit, 0}, false},
                {nowhere, nowhere, on, false}};
    for (const auto& row : rows) {
        b.board.mOrders.clearSelected();
        touch(0, TouchPhase::began, row.from);
        touch(0, TouchPhase::moved, row.through);
        touch(0, TouchPhase::ended, row.to);
        EXPECT_EQ(bool(b.board.mOrders.mCurSelectedTile), row.chosen);
    }
}

TEST(Orders, AnAllyLeavesThePlayerWhatIsHis)
{
    struct {
        const char* what;
        int turn, from, place, ownerAfter;
    } rows[] = {
        {"the ally marches into the player's village", prussia, 2000, 2001, france},
        {"the player into the ally's", france, 0, 1, france},
    };
    for (const auto& row : rows) {
        SmallBattle b(9, 3, {{line, france, 0}, {prussianLine, prussia, 2000}, {village, france, 2001}, {village, prussia, 1}, {504, 4, 8}},
                      {prussia});
        b.start();
        b.board.m_trunData.m_curRoundCountry = row.turn;
        const Unit unit = b.at(row.from);
        b.board.m_trunData.mIsAiControl = true;
        unit->newTurnStart(row.turn);
        ASSERT_TRUE(unit->canMoveTo(b.tile(row.place))) << row.what;
        unit->mDecisionMoveTarget = b.tile(row.place);
        unit->moveToTarget();
        ASSERT_EQ(b.at(row.place), unit) << row.what;
        EXPECT_EQ(b.tile(row.place)->mObjPiece2->CountryIdx(), row.ownerAfter) << row.what;
    }
}

namespace {
// Everything that is shown takes a frame, and one thing can't be.
struct Torn : BattleView {
    explicit Torn(std::string what) : torn(std::move(what)) {}
    Steps seen(const char* what)
    {
        if (torn == what) throw std::runtime_error("torn");
        co_await nextFrame();
        if (torn == what + std::string(" late")) throw std::runtime_error("torn");
    }
    Steps walk(Unit, std::vector<Vec2>) override { return seen("walk"); }
    Steps strike(Unit, Unit, bool) override { return seen("strike"); }
    Steps strikeBack(Unit, Unit) override { return seen("answer"); }
    Steps showTurnPanel(Turn) override { return seen("banner"); }
    void damage(Unit, int, Unit, bool) override
    {
        if (torn == "wound") throw std::runtime_error("torn");
    }
    void sound(const std::string& clip) override
    {
        if (torn == clip) throw std::runtime_error("torn");
    }
    std::string torn;
};
}

TEST(Orders, AnErrorCostsTheOrderAndNotTheBattle)
{
    for (const char* torn : {"walk", "walk late", "strike", "strike late", "answer", "banner late", "wound", "morale_up"}) {
        SCOPED_TRACE(torn);
        SmallBattle b(9, 4, {{line, france, 0}, {line, france, 2000}, {504, 4, 1}, {504, 4, 2006}, {504, 4, 3001}});
        b.start();
        const Unit weak = b.at(1);
        weak->setHp(1);
        b.board.mView = std::make_shared<Torn>(torn);
        AILogic::s_instance->mDeeds.add([](const AILogic::Deed& deed) { EXPECT_LT(deed.blows, 3) << "it tries for ever"; });
        int errors = 0;
        const auto wait = [&](int round) {
            for (int frame = 0; frame < 400 && !(b.board.mOrders.takesOrders() && b.board.RoundCount() == round); ++frame) try {
                    SmallBattle::frame();
                } catch (const std::runtime_error&) {
                    ++errors;
                }
            EXPECT_TRUE(b.board.mOrders.takesOrders());
            EXPECT_EQ(b.board.RoundCount(), round);
        };
        b.order(0, 1);
        wait(1);
        b.order(2000, 2001);
        wait(1);
        for (int round = 2; round < 4; ++round) {
            b.board.startAiControl();
            wait(round);
        }
        EXPECT_GT(errors, 0);
        EXPECT_FALSE(stands(weak) && weak->getCurHp() <= 0) << "it can't be struck any more";
        EXPECT_FALSE(b.at(1) && b.at(1)->falling()) << "its place is free";
        for (const Unit& u : PieceManager::mInstance->getPiecesByCountry(france)) EXPECT_FALSE(u->IsMoved());
    }
}
