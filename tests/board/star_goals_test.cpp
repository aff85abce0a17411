#include "board/star_goals.h"
#include "small_battle.h"

#include <gtest/gtest.h>

TEST(StarGoals, AreMetAsTheBattleStands)
{
    constexpr int france = 0, austria = 4, line = 104, austrianLine = 504, village = 1004;
    SmallBattle battle(7, 5, {{line, france, 2000}, {austrianLine, austria, 2005}, {village, austria, 1003}});
    battle.start();
    BoardLogic& board = battle.board;
    board.m_trunData.m_RoundCount = 10;
    board.mAllLost = 1;
    board.mCurKillNum = 6;
    board.m_BuildNumTask[pieces_type_bubing] = 2;
    board.mGoals.mBranchTask.resize(2);
    board.mGoals.mBranchTask[0].iscomplete = true;
    const struct {
        level_task type;
        std::vector<int> value;
        bool met;
    } rows[] = {
        {level_task_round, {10}, true},
        {level_task_round, {9}, false},
        {level_task_round, {100}, false}, // "win", however long it takes
        {level_task_lost, {1}, true},
        {level_task_lost, {0}, false},
        {level_task_product, {2}, true},
        {level_task_product, {1}, false},
        {level_task_killed, {6}, true},
        {level_task_killed, {7}, false},
        {level_task_OccupyAll, {}, false},
        {level_task_killedAll, {}, false},
        {level_completeAllBranchTask, {}, false},
        {level_completeTargetBranchTask, {1}, true},
        {level_completeTargetBranchTask, {1, 2}, false},
        {level_task_max, {}, false},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(fmt::format("{} {}", int(row.type), row.value.empty() ? -1 : row.value[0]));
        const levelStarTast goal{0, "", row.type, row.value};
        EXPECT_EQ(StarGoals::isMet(goal, board), row.met);
        EXPECT_EQ(StarGoals::isMet(goal, board, true), row.met || row.type == level_task_round) << "the battle is won";
    }
}
