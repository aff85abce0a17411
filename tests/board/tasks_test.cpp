// What is to be done: main tasks, side tasks, and what a decided battle no longer does.
#include "small_battle.h"

#include <gtest/gtest.h>

using namespace BoardTask;

namespace {
constexpr int france = 0, prussia = 1, line = 104, prussianLine = 204, town = 1003, village = 1004, mine = 1014;

// France with two units, Prussia with one and a village; nobody reaches anybody.
struct Board : SmallBattle {
    Board() :
        SmallBattle(12, 3,
                    {{line, france, 0}, {line, france, 2000}, {town, france, 1}, {village, prussia, 11}, {prussianLine, prussia, 2011}})
    {
    }
    void setTask(GameMianTask kind, int rounds, Units targets = {}, Tiles tiles = {})
    {
        board.mGoals.m_GameTask = {{kind, rounds, std::move(targets), std::move(tiles)}};
    }
    void kill(int index) { at(index)->excuteDamage(1000, {}, false), frame(); }
    void take(int index, int country)
    {
        const Unit place = at(index);
        PieceManager::mInstance->onPiecesCountryChanged(*place, place->CountryIdx(), country);
    }
    [[nodiscard]] std::string state() const { return !board.mWon ? "open" : *board.mWon ? "won" : "lost"; }
};
}

TEST(Tasks, EachKindIsToldToThePlayer)
{
    Board b;
    const auto isTold = [](const std::string& text) { return !text.empty() && text.find("key_") == text.npos; };
    for (int kind = 0; kind < GameMianTask_max; ++kind)
        for (const int rounds : {-1, 7}) {
            b.setTask(GameMianTask(kind), rounds, {b.at(0), b.at(2000)});
            const std::string text = b.board.mGoals.textOf(b.board.mGoals.m_GameTask[0]);
            EXPECT_TRUE(isTold(text)) << kind << ": " << text;
        }
    for (int kind = 0; kind < BranchTask_max; ++kind) {
        Goals::BranchTaskData task;
        task.m_taskType = BranchTask(kind), task.m_TurnNum = 7;
        EXPECT_TRUE(isTold(b.board.mGoals.textOf(task))) << kind << ": " << b.board.mGoals.textOf(task);
    }
}

TEST(Tasks, OnTheSideAreToldInTheirOwnWords)
{
    loadCatalogue();
    const auto& missions = GameConfigData::mLevelDatasCamp.at(CampType::type_France);
    const auto mission = std::ranges::find_if(missions, [](const LevelData& m) { return m.mSideTasks.size() > 1; });
    ASSERT_NE(mission, missions.end());
    SmallBattle b(3, 1, {{line, france, 0}}, {}, {.mission = {CampType::type_France, int(mission - missions.begin())}});
    for (std::size_t i = 0; i < 2; ++i) {
        Goals::BranchTaskData task;
        task.mIdx = int(i) + 1, task.m_taskType = BranchTask_StandOn;
        EXPECT_EQ(b.board.mGoals.textOf(task), mission->mSideTasks[i]);
    }
}

TEST(Tasks, CountWhatIsLeftOfSeveralTargets)
{
    Board b;
    const auto text = [&] { return b.board.mGoals.textOf(b.board.mGoals.m_GameTask[0]); };
    const auto counted = [](int left) { return Msg::getMsgByKey("key_task_left", "", left, 2); };
    b.setTask(GameMianTask_clearTarget, -1, {b.at(2000), b.at(2011)});
    b.start();
    EXPECT_TRUE(text().ends_with(counted(2))) << text();
    b.kill(2000);
    EXPECT_TRUE(text().ends_with(counted(1))) << text();
    b.setTask(GameMianTask_clearTarget, -1, {b.at(2011)});
    EXPECT_FALSE(text().ends_with(counted(1))) << text();
}

TEST(Tasks, DecideTheBattle)
{
    const auto none = [](Board&) {};
    struct {
        const char* what;
        std::function<void(Board&)> set;
        std::function<void(Board&)> happens;
        const char* now;        // after what has happened
        const char* afterRound; // when the player has ended the second round, the last one
    } rows[] = {
        {"defeat all", [](Board& b) { b.setTask(GameMianTask_clearEnemy, 2); }, none, "open", "lost"},
        {"defeat all: a village is left", [](Board& b) { b.setTask(GameMianTask_clearEnemy, -1); }, [](Board& b) { b.kill(2011); }, "open",
         "open"},
        {"defeat all", [](Board& b) { b.setTask(GameMianTask_clearEnemy, 2); }, [](Board& b) { b.take(11, france), b.kill(2011); }, "won",
         "won"},
        {"take all", [](Board& b) { b.setTask(GameMianTask_occupyAllCity, 2); },
         [](Board& b) { b.take(11, france), b.board.checkWin(false); }, "won", "won"},
        {"take these", [](Board& b) { b.setTask(GameMianTask_occupyTargets, 2, {b.at(11)}); }, [](Board& b) { b.kill(2011); }, "open",
         "lost"},
        {"protect one of two",
         [](Board& b) {
             b.setTask(GameMianTask_protectedTargets, 2, {b.at(0), b.at(2000)});
         },
         [](Board& b) { b.kill(0); }, "open", "won"},
        {"protect one of one", [](Board& b) { b.setTask(GameMianTask_protectedTargets, 2, {b.at(0)}); }, [](Board& b) { b.kill(0); },
         "lost", "lost"},
        {"protect both",
         [](Board& b) {
             b.setTask(GameMianTask_protectedTargetsAll, 9, {b.at(0), b.at(2000)});
         },
         [](Board& b) { b.kill(0); }, "lost", "lost"},
        {"defeat this", [](Board& b) { b.setTask(GameMianTask_clearTarget, -1, {b.at(2011)}); }, [](Board& b) { b.kill(2011); }, "won",
         "won"},
        {"go there", [](Board& b) { b.setTask(GameMianTask_movetToDestination, 5, {b.at(0)}, {b.tile(1000)}); },
         [](Board& b) { b.order(0, 1000); }, "won", "won"},
        {"go there", [](Board& b) { b.setTask(GameMianTask_movetToDestination, 5, {b.at(0)}, {b.tile(1000)}); },
         [](Board& b) { b.kill(0); }, "lost", "lost"},
        {"a second task can only be lost",
         [](Board& b) {
             b.setTask(GameMianTask_clearEnemy, -1);
             b.board.mGoals.m_GameTask.push_back({GameMianTask_clearTarget, 2, {b.at(2011)}, {}});
         },
         [](Board& b) { b.kill(2011); }, "open", "lost"},
        {"the first task is met, a later one still open",
         [](Board& b) {
             b.setTask(GameMianTask_clearTarget, -1, {b.at(2011)});
             b.board.mGoals.m_GameTask.push_back({GameMianTask_protectedTargetsAll, 9, {b.at(0)}, {}});
         },
         [](Board& b) { b.kill(2011); }, "won", "won"},
        {"only a town is left", [](Board& b) { b.setTask(GameMianTask_clearEnemy, -1); }, [](Board& b) { b.kill(0), b.kill(2000); }, "open",
         "open"},
    };
    for (const auto& row : rows) {
        Board b;
        row.set(b);
        b.start();
        row.happens(b);
        EXPECT_EQ(b.state(), row.now) << row.what;
        b.endTurn();
        b.endTurn();
        EXPECT_EQ(b.state(), row.afterRound) << row.what;
    }
}

TEST(Tasks, OnlyWhoMarchesTakesAWayOut)
{
    for (const char* graph : {"", "march"}) {
        SmallBattle b(7, 3, {{line, france, 1001}, {village, prussia, 1002}, {prussianLine, prussia, 6}});
        b.at(1002)->mPiecesData.m_AIName = "march";
        b.at(1001)->mPiecesData.m_AIName = graph;
        b.start();
        b.order(1001, 1002);
        ASSERT_TRUE(b.tile(1002)->mObjPiece2);
        EXPECT_EQ(b.tile(1002)->mObjPiece2->CountryIdx(), *graph ? france : prussia) << graph;
    }
}

TEST(Tasks, WhoLosesLearnsWhy)
{
    struct {
        std::function<void(Board&)> set, happens;
        std::string why;
    } rows[] = {
        {[](Board& b) { b.setTask(GameMianTask_clearTarget, 1, {b.at(2011)}); }, [](Board& b) { b.endTurn(); }, "key_lostTime"},
        {[](Board& b) { b.setTask(GameMianTask_clearEnemy, 1); }, [](Board& b) { b.endTurn(); }, "key_lostHunt"},
        {[](Board& b) { b.setTask(GameMianTask_protectedTargets, 5, {b.at(1)}); }, [](Board& b) { b.take(1, prussia), b.kill(0); },
         "key_lostPlace"},
        {[](Board& b) { b.setTask(GameMianTask_movetToDestination, 5, {b.at(0)}, {b.tile(1000)}); }, [](Board& b) { b.kill(0); },
         "key_lostMarch"},
        {[](Board& b) {
             b.setTask(GameMianTask_clearTarget, 5, {b.at(2011)});
             b.board.mGoals.m_GameTask.push_back({GameMianTask_protectedTargetsAll, 5, {b.at(1)}, {}});
         },
         [](Board& b) { b.take(1, prussia), b.kill(0); }, "key_lostBehind"},
        {[](Board& b) {
             b.at(1)->mPiecesData.m_AIName = "march";
             b.setTask(GameMianTask_protectedTargetsAll, 5, {b.at(1)});
         },
         [](Board& b) { b.take(1, prussia), b.kill(0); }, "key_lostEscape"},
        {[](Board& b) { b.setTask(GameMianTask_clearTarget, 5, {b.at(2011)}); },
         [](Board& b) { b.take(1, prussia), b.kill(0), b.kill(2000); }, "key_lostTroops"},
    };
    for (const auto& row : rows) {
        Board b;
        row.set(b);
        b.start();
        row.happens(b);
        EXPECT_EQ(b.state(), "lost") << row.why;
        EXPECT_EQ(b.board.mGoals.whyLost(), row.why);
    }
}

TEST(Tasks, HiddenMinesKeepNobodyFromVictory)
{
    SmallBattle b(6, 1, {{line, france, 0}, {mine, prussia, 3}, {prussianLine, prussia, 5}});
    b.start();
    b.at(5)->excuteDamage(1000, {}, false);
    EXPECT_EQ(b.board.mWon, true);
}

TEST(Tasks, WhatIsDecidedStaysSo)
{
    struct Ends : BattleView {
        int shown = 0;
        void showGameEndEft(bool) override { ++shown; }
    };
    const auto ends = std::make_shared<Ends>();
    Board b;
    b.board.mView = ends;
    b.setTask(GameMianTask_clearTarget, -1, {b.at(2011)});
    b.start();
    b.kill(2011);
    b.kill(0), b.kill(2000);
    b.endTurn();
    EXPECT_EQ(b.board.CurrentGameState(), gameState_exited);
    EXPECT_EQ(ends->shown, 1);
    EXPECT_EQ(b.board.RoundCount(), 1);
    b.tap(1);
    EXPECT_FALSE(b.board.mOrders.mCurSelectedTile) << "it takes no orders";
}

// ---------------------------------------------------------------- side tasks
TEST(Tasks, OnTheSide)
{
    struct {
        BranchTask kind;
        int rounds, number;
        const char* seen; // whether it is fulfilled at the start, after a loss and a kill, and in the rounds 2 to 4
    } rows[] = {
        {BranchTask_StandOn, 0, 0, "+++++"},
        {BranchTask_Occupy, 0, 0, "-----"},
        {BranchTask_KillTargetInTurn, 2, 0, "-++++"},
        {BranchTask_KillNumInTurn, 2, 1, "-++++"},
        {BranchTask_KillNumInTurn, 0, 1, "-----"},
        {BranchTask_SaveOneInTurn, 2, 0, "---++"},
        {BranchTask_SaveAllInTurn, 2, 0, "-----"},
        {BranchTask_SaveAllBuildInTurn, 2, 0, "---++"},
        {BranchTask_SaveOneBuildInTurn, 2, 0, "---++"},
        {BranchTask_lostLimitInTurn, 9, 1, "+----"},
    };
    for (const auto& row : rows) {
        Board b;
        b.setTask(GameMianTask_none, -1);
        const Units targets = row.kind == BranchTask_KillTargetInTurn     ? Units{b.at(2011)}
                              : row.kind == BranchTask_Occupy             ? Units{b.at(11)}
                              : row.kind >= BranchTask_SaveAllBuildInTurn ? Units{b.at(1)}
                                                                          : Units{b.at(0), b.at(2000)};
        b.board.mGoals.mBranchTask = {{1, {}, row.kind, row.rounds, row.number, targets, {b.tile(2000)}, false}};
        std::string seen;
        const auto look = [&] { seen += b.board.mGoals.checkCompleteAllBranchTask() ? '+' : '-'; };
        b.start(), look();
        b.kill(0), b.kill(2011), look();
        for (int round = 2; round < 5; ++round) b.endTurn(), look();
        EXPECT_EQ(seen, row.seen) << row.kind;
    }
}

// It can be fulfilled for one round more; then nothing brings it back, not even a victory.
TEST(Tasks, WhatHadToBeHeldStaysMissed)
{
    constexpr int rounds = 2;
    for (const int back : {3, 4}) {
        Board b;
        b.setTask(GameMianTask_clearTarget, -1, {b.at(2011)});
        b.board.mGoals.mBranchTask = {{1, {}, BranchTask_SaveAllBuildInTurn, rounds, 0, {b.at(1)}, {}, false}};
        const Goals::BranchTaskData& task = b.board.mGoals.mBranchTask[0];
        b.start();
        b.take(1, prussia);
        while (b.board.RoundCount() < back) b.endTurn();
        EXPECT_EQ(b.board.mGoals.isMissed(task), back > rounds + 1);
        b.take(1, france);
        b.kill(2011);
        EXPECT_EQ(b.state(), "won");
        EXPECT_EQ(task.iscomplete, back == rounds + 1) << back;
    }
}

TEST(Tasks, LossesCountAsLongAsTheyAreLimited)
{
    Board b;
    b.setTask(GameMianTask_none, -1);
    b.board.mGoals.mBranchTask = {{1, {}, BranchTask_lostLimitInTurn, 1, 1, {}, {}, false}};
    b.start(), b.endTurn();
    b.kill(0), b.endTurn();
    EXPECT_TRUE(b.board.mGoals.checkCompleteAllBranchTask());
}
