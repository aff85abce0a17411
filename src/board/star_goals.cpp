#include "board/star_goals.h"

#include "units/piece_manager.h"

#include <numeric>

std::vector<const levelStarTast*> StarGoals::of(const Battle::Mission& mission)
{
    std::vector<const levelStarTast*> goals;
    const LevelData* level = mission.data();
    for (std::size_t i = 0, first = std::size_t(mission.difficulty) * 3; level && i < 3 && first + i < level->mTaskIds.size(); ++i)
        if (const auto* goal = GameConfigData::mLevelTasks.find(level->mTaskIds[first + i])) goals.push_back(goal);
    return goals;
}

namespace {
bool othersProduce(const BoardLogic& board)
{
    return std::ranges::any_of(board.mCountries, [&](int country) {
        return country != board.m_CurrentPlayerCountry &&
               std::ranges::any_of(PieceManager::mInstance->getPiecesByCountry(country), [](const Unit& u) { return u->canOccupied(); });
    });
}

int produced(const BoardLogic& board)
{
    return std::accumulate(board.m_BuildNumTask.begin(), board.m_BuildNumTask.end(), 0,
                           [](int sum, const auto& entry) { return sum + entry.second; });
}
}

bool StarGoals::isMet(const levelStarTast& goal, const BoardLogic& board, bool won)
{
    constexpr int always = 100; // of rounds: only the end of the mission tells
    const int value = goal.mValue.empty() ? 0 : goal.mValue[0];
    switch (goal.mType) {
    case level_task_round: return won || (board.RoundCount() <= value && value < always);
    case level_task_lost: return board.mAllLost <= value;
    case level_task_product: return produced(board) <= value;
    case level_task_killed: return board.mCurKillNum >= value;
    case level_task_OccupyAll: return !othersProduce(board);
    case level_task_killedAll: return board.m_curEnemyNum == 0;
    case level_completeAllBranchTask: return board.mGoals.checkCompleteAllBranchTask();
    case level_completeTargetBranchTask: return board.mGoals.checkCompleteTargetBranchTask(goal.mValue);
    case level_task_none:
    case level_task_max: break;
    }
    return false;
}
