// The side tasks, and the camera's tours to where tasks are to be done.
#include "board/board_logic.h"
#include "board/progress.h"
#include "foundation/text.h"
#include "units/piece_manager.h"

using namespace BoardTask;

namespace {
bool lacksGoal(const Goals::BranchTaskData& task)
{
    switch (task.m_taskType) {
    case BranchTask_StandOn: return task.m_tileList.empty();
    case BranchTask_KillNumInTurn:
    case BranchTask_lostLimitInTurn: return false;
    case BranchTask_Occupy:
    case BranchTask_KillTargetInTurn:
    case BranchTask_SaveOneInTurn:
    case BranchTask_SaveAllInTurn:
    case BranchTask_SaveAllBuildInTurn:
    case BranchTask_SaveOneBuildInTurn: return task.m_objList.empty();
    case BranchTask_none:
    case BranchTask_max: break;
    }
    return true;
}
}

// ---------------------------------------------------------------- side tasks
int targetsLeft(const BoardLogic& board, const Goals::BranchTaskData& task)
{
    const auto ours = [&](const Unit& u) { return u->CountryCamp() == board.getPlayerCamp(); };
    const auto open = [&](const Unit& u) { return stands(u) && (task.m_taskType == BranchTask_KillTargetInTurn || !ours(u)); };
    const bool counts = task.m_taskType == BranchTask_KillTargetInTurn || task.m_taskType == BranchTask_Occupy;
    return counts ? int(std::ranges::count_if(task.m_objList, open)) : 0;
}

std::string Goals::textOf(const BranchTaskData& task) const
{
    struct Goal {
        const char *all, *when; // without words of the mission's own; with them
    };
    constexpr Goal goals[] = {{"key_branch_StandOn", "key_task_by"},
                              {"key_branch_Occupy", "key_task_by"},
                              {"key_branch_KillTargetInTurn", "key_task_by"},
                              {"key_branch_KillNumInTurn", "key_task_by"},
                              {"key_branch_SaveOneInTurn", "key_task_through"},
                              {"key_branch_SaveAllInTurn", "key_task_through"},
                              {"key_branch_SaveAllBuildInTurn", "key_task_through"},
                              {"key_branch_SaveOneBuildInTurn", "key_task_through"},
                              {"key_branch_lostLimitInTurn", "key_task_through"}};
    static_assert(std::size(goals) == BranchTask_max);
    if (task.m_taskType < 0 || task.m_taskType >= BranchTask_max) return "";
    const int limit = task.m_TurnNum < 0 && !m_GameTask.empty() ? m_GameTask[0].m_TurnNum : task.m_TurnNum;
    const LevelData* mission = board_.mBattle.mission.data();
    if (mission && task.mIdx >= 1 && std::size_t(task.mIdx) <= mission->mSideTasks.size()) {
        const std::string& what = mission->mSideTasks[std::size_t(task.mIdx - 1)];
        if (task.m_taskType == BranchTask_StandOn) return what;
        return withCount(Msg::getMsgByKey(goals[task.m_taskType].when, what, limit), targetsLeft(board_, task), task.m_objList.size());
    }
    return withCount(Msg::getMsgByKey(goals[task.m_taskType].all, limit, task.mTargetNum), targetsLeft(board_, task),
                     task.m_objList.size());
}

void Goals::updateBranchTask(bool isWin)
{
    for (BranchTaskData& task : mBranchTask) {
        if (task.m_taskType == BranchTask_lostLimitInTurn) {
            if (board_.RoundCount() <= task.m_TurnNum) task.iscomplete = board_.mAllLost < task.mTargetNum;
            continue;
        }
        if (task.iscomplete) continue;
        if (lacksGoal(task)) {
            logOnce(LogLevel::warning, fmt::format("side task {} has neither targets nor tiles", task.mIdx));
            continue;
        }
        task.iscomplete = isDone(task, isWin);
        if (task.iscomplete) board_.screen().announce(textOf(task) + " " + Msg::getMsgByKey("key_hasComplete"));
    }
    board_.screen().updateTaskPanel();
}

namespace {
// In the round after the last one it shows what was kept.
bool isKept(BranchTask kind) { return kind == BranchTask_SaveAllInTurn || kind == BranchTask_SaveAllBuildInTurn; }
}

bool Goals::isDone(const BranchTaskData& task, bool isWin) const
{
    const int round = board_.RoundCount(), limit = task.m_TurnNum;
    const bool inTime = round <= limit, endless = limit <= 0, atTheEnd = (isWin && (endless || inTime)) || round == limit + 1;
    const auto ours = [this](const Unit& u) { return u && u->CountryCamp() == board_.getPlayerCamp(); };
    const auto none = [&](auto test) { return std::ranges::none_of(task.m_objList, test); };
    const auto all = [&](auto test) { return std::ranges::all_of(task.m_objList, test); };
    switch (task.m_taskType) {
    case BranchTask_StandOn: return (endless || inTime) && task.m_tileList[0] && ours(task.m_tileList[0]->mObjPiece);
    case BranchTask_Occupy: return (endless || inTime) && targetsLeft(board_, task) == 0;
    case BranchTask_KillTargetInTurn: return inTime && targetsLeft(board_, task) == 0;
    case BranchTask_KillNumInTurn: return inTime && board_.mCurKillNum >= task.mTargetNum;
    case BranchTask_SaveOneInTurn: return (isWin || round > limit) && !none(stands);
    case BranchTask_SaveAllInTurn: return atTheEnd && all(stands);
    case BranchTask_SaveAllBuildInTurn: return atTheEnd && all([&](const Unit& u) { return !stands(u) || ours(u); });
    case BranchTask_SaveOneBuildInTurn: return round > limit && !none([&](const Unit& u) { return stands(u) && ours(u); });
    case BranchTask_lostLimitInTurn: // counts while it can still be failed: updateBranchTask
    case BranchTask_none:
    case BranchTask_max: break;
    }
    return false;
}

bool Goals::isMissed(const BranchTaskData& task) const
{
    return !task.iscomplete && task.m_TurnNum > 0 && board_.RoundCount() > task.m_TurnNum + int(isKept(task.m_taskType));
}

bool Goals::checkCompleteAllBranchTask() const { return std::ranges::all_of(mBranchTask, &BranchTaskData::iscomplete); }

bool Goals::checkCompleteTargetBranchTask(const std::vector<int>& numbers) const
{
    for (std::size_t i = 0; i < mBranchTask.size(); ++i)
        if (!mBranchTask[i].iscomplete && std::ranges::find(numbers, int(i) + 1) != numbers.end()) return false;
    return true;
}

// ---------------------------------------------------------------- tours
namespace {
Tiles tilesOf(const Units& units)
{
    Tiles tiles;
    for (const Unit& u : units) tiles.push_back(stands(u) ? u->mBoardTileLogic : Tile());
    return tiles;
}
}

// "All" are those that the enemy holds at the moment.
// Where all enemies have to fall, nobody should have to look for the last ones, nor for the places that they leave behind.
Units Goals::targetsOf(const GameTaskData& task) const
{
    constexpr int few = 5;
    const bool city = board_.mBattle.city.has_value(), all = city || task.m_taskType == GameMianTask_clearEnemy;
    const bool lastOnes = all && board_.m_curEnemyNum <= few && board_.mCurKillNum > 0;
    if (task.m_taskType != GameMianTask_occupyAllCity && !lastOnes) return task.m_objList;
    Units left;
    for (const int country : board_.mCountries)
        if (board_.getCampSideByCountryId(country) != board_.getPlayerCamp())
            std::ranges::copy(city ? FightForCity::whoHolds(country) : fightersOf(country), std::back_inserter(left));
    if (!lastOnes) std::erase_if(left, [city](const Unit& u) { return city ? !u->isBuildPiece() : !u->canOccupied(); });
    return left;
}

void Goals::CameraMoveMainTaskPoint(int taskidx, Callback<> done)
{
    const GameTaskData& task = m_GameTask.at(std::size_t(taskidx));
    Tiles stops = tilesOf(targetsOf(task));
    if (task.m_taskType == GameMianTask_movetToDestination) {
        Tiles pairs; // each mover, then where it has to go
        for (std::size_t i = 0; i < stops.size(); ++i) {
            pairs.push_back(stops[i]);
            if (stops[i]) pairs.push_back(i < task.m_tileList.size() ? task.m_tileList[i] : Tile());
        }
        stops = std::move(pairs);
    } else if (stops.empty())
        stops = task.m_tileList;
    board_.run(tour(std::move(stops), std::move(done)));
}

void Goals::checkBranchTask(int taskidx, Callback<> done)
{
    const BranchTaskData& task = mBranchTask.at(std::size_t(taskidx));
    Tiles stops = task.m_objList.empty() ? task.m_tileList : tilesOf(task.m_objList);
    std::erase(stops, Tile());
    board_.run(tour(std::move(stops), std::move(done)));
}

Steps Goals::tour(Tiles stops, Callback<> done)
{
    constexpr double stay = 1.5;
    for (const Tile& stop : stops) {
        if (stop) {
            board_.screen().mark(stop, 0, "Prefabs/targetMark_r");
            co_await board_.screen().look(stop->node().position().xy());
        }
        co_await board_.screen().pause(stay); // also for a target that is gone
    }
    board_.screen().mark({}, 0, {});
    done();
}
