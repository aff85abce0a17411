#include "board/goals.h"

#include "board/board_logic.h"
#include "board/progress.h"
#include "foundation/text.h"
#include "units/piece_manager.h"

using namespace BoardTask;

// ---------------------------------------------------------------- records
namespace {
template<class Target, class Record> void resolve(const BoardLogic& board, const Record& from, Target& to)
{
    for (const int guid : from.targets) to.m_objList.push_back(guid < 0 ? Unit() : PieceManager::mInstance->getPieceLogicByGuid(guid));
    for (const int index : from.tiles) to.m_tileList.push_back(board.getTileDataByIdx(index));
}

template<class Record, class Source> void describe(const Source& from, Record& to)
{
    for (const Unit& u : from.m_objList) to.targets.push_back(stands(u) ? u->GUID() : -1);
    for (const Tile& t : from.m_tileList) to.tiles.push_back(t ? t->index() : -1);
}
}

void Goals::load(const std::vector<GameTaskRecord>& tasks, const std::vector<BranchTaskRecord>& sideTasks)
{
    m_GameTask.clear();
    for (const GameTaskRecord& t : tasks) resolve(board_, t, m_GameTask.emplace_back(GameTaskData{t.m_taskType, t.m_TurnNum, {}, {}}));
    mBranchTask.clear();
    for (const BranchTaskRecord& t : sideTasks)
        resolve(board_, t,
                mBranchTask.emplace_back(
                    BranchTaskData{t.mIdx, t.mPreviousIds, t.m_taskType, t.m_TurnNum, t.mTargetNum, {}, {}, t.iscomplete}));
}

void Goals::save(MissionFile& file) const
{
    for (const GameTaskData& t : m_GameTask) describe(t, file.m_GameTask.emplace_back(GameTaskRecord{t.m_taskType, t.m_TurnNum, {}, {}}));
    for (const BranchTaskData& t : mBranchTask)
        describe(t, file.mBranchTask.emplace_back(
                        BranchTaskRecord{t.mIdx, t.mPreviousIds, t.m_taskType, t.m_TurnNum, t.mTargetNum, {}, {}, t.iscomplete}));
}

// ---------------------------------------------------------------- who counts
namespace {
// Neither ground nor hidden mines.
bool counts(const Unit& u) { return stands(u) && !u->isMapData() && !u->isDiLei(); }
}

Units Goals::fightersOf(int country)
{
    Units units = PieceManager::mInstance->getPiecesByCountry(country);
    std::erase_if(units, [](const Unit& u) { return !counts(u); });
    return units;
}

bool Goals::hasEnemies(const std::function<bool(const PiecesLogic&)>& test) const
{
    return std::ranges::any_of(board_.mCountries, [&](int country) {
        return country != board_.m_CurrentPlayerCountry && board_.getCampSideByCountryId(country) != board_.getPlayerCamp() &&
               std::ranges::any_of(fightersOf(country), [&](const Unit& u) { return test(*u); });
    });
}

// ---------------------------------------------------------------- main tasks
int targetsLeft(const BoardLogic& board, const Goals::GameTaskData& task)
{
    const auto count = [&](const auto& test) { return int(std::ranges::count_if(task.m_objList, test)); };
    const auto ours = [&](const Unit& u) { return u->canOccupied() && u->CountryCamp() == board.getPlayerCamp(); };
    switch (task.m_taskType) {
    case GameMianTask_occupyTargets: return count([&](const Unit& u) { return stands(u) && u->canOccupied() && !ours(u); });
    case GameMianTask_clearTarget: return count([&](const Unit& u) { return stands(u) && !ours(u); });
    case GameMianTask_occupyAllCity:
    case GameMianTask_clearEnemy:
    case GameMianTask_protectedTargets:
    case GameMianTask_protectedTargetsAll:
    case GameMianTask_movetToDestination:
    case GameMianTask_none:
    case GameMianTask_max: break;
    }
    return 0;
}

std::string withCount(std::string text, int left, std::size_t all)
{
    return all > 1 && left > 0 ? Msg::getMsgByKey("key_task_left", text, left, int(all)) : text;
}

std::string Goals::textOf(const GameTaskData& task) const
{
    struct Goal {
        const char *what, *when;
    };
    constexpr Goal goals[] = {{"key_task_occupyall", "key_task_by"},   {"key_task_clearall", "key_task_by"},
                              {"key_task_occupycity", "key_task_by"},  {"key_task_protectedunite", "key_task_through"},
                              {"key_task_cleartarget", "key_task_by"}, {"key_task_protectedunite", "key_task_until"},
                              {"key_task_cover", "key_task_by"}};
    static_assert(std::size(goals) == GameMianTask_max);
    if (task.m_taskType < 0 || task.m_taskType >= GameMianTask_max) return "";
    const bool oneWillDo = task.m_taskType == GameMianTask_protectedTargets && task.m_objList.size() > 1;
    const Goal& goal = goals[task.m_taskType];
    const std::string what = Msg::getMsgByKey(oneWillDo ? "key_task_protectedone" : goal.what);
    const LevelData* mission = board_.mBattle.mission.data();
    const bool beforeIt = task.m_taskType == GameMianTask_protectedTargetsAll; // it is over as that round begins
    const std::string text = task.m_TurnNum < 0 ? what
                             : mission
                                 ? Msg::getMsgByKey(beforeIt ? "key_task_begins" : "key_task_rounds", mission->mDescrib, task.m_TurnNum)
                                 : Msg::getMsgByKey(goal.when, what, task.m_TurnNum);
    return withCount(text, targetsLeft(board_, task), task.m_objList.size());
}

Goals::State Goals::judge(const GameTaskData& task, bool turnEnds) const
{
    const bool late = turnEnds && task.m_TurnNum >= 0 && board_.RoundCount() >= task.m_TurnNum;
    const auto state = [](bool met) { return met ? State::met : State::open; };
    const auto ours = [this](const Unit& u) { return u->CountryCamp() == board_.getPlayerCamp(); };
    const auto safe = [&](const Unit& u) { return stands(u) && (!u->canOccupied() || ours(u)); };
    const Units& targets = task.m_objList;
    switch (task.m_taskType) {
    case GameMianTask_occupyAllCity: return late ? State::failed : state(!hasEnemies([](const PiecesLogic& p) { return p.canOccupied(); }));
    case GameMianTask_clearEnemy: return late ? State::failed : state(!hasEnemies([](const PiecesLogic&) { return true; }));
    case GameMianTask_occupyTargets:
    case GameMianTask_clearTarget: return late ? State::failed : state(targetsLeft(board_, task) == 0);
    case GameMianTask_protectedTargets:
        if (late || !hasEnemies([](const PiecesLogic&) { return true; })) return State::met;
        return std::ranges::any_of(targets, safe) ? State::open : State::failed;
    case GameMianTask_protectedTargetsAll:
        if (late || !hasEnemies([](const PiecesLogic&) { return true; })) return State::met;
        if (!std::ranges::all_of(targets, safe)) return State::failed;
        return state(task.m_TurnNum < 0 || board_.RoundCount() >= task.m_TurnNum);
    case GameMianTask_movetToDestination: return late ? State::failed : judgeMarch(task);
    case GameMianTask_none:
    case GameMianTask_max: break;
    }
    return State::open;
}

Goals::State Goals::judgeMarch(const GameTaskData& task)
{
    State state = State::met;
    for (std::size_t i = 0; i < task.m_objList.size(); ++i) {
        const Unit& mover = task.m_objList[i];
        if (!stands(mover)) return State::failed;
        const Tile to = i < task.m_tileList.size() ? task.m_tileList[i] : Tile();
        if (to) mover->setMoveToTargetAIDestination(to->index());
        if (mover->mBoardTileLogic != to) state = State::open;
    }
    return state;
}

// The first task decides the victory. Later ones can only be lost, unless somebody has to arrive somewhere.
Goals::State Goals::judge(bool turnEnds)
{
    bool win = true;
    for (const GameTaskData& task : m_GameTask) {
        const State state = judge(task, turnEnds);
        if (state == State::failed) return state;
        if (state == State::open) win = false;
        if (state == State::met && task.m_taskType == GameMianTask_movetToDestination) win = true;
        if (win) break;
    }
    const bool alone = fightersOf(board_.m_CurrentPlayerCountry).empty();
    return alone ? State::failed : win ? State::met : State::open;
}

const char* Goals::whyLost() const
{
    if (fightersOf(board_.m_CurrentPlayerCountry).empty()) {
        const LevelData* level = board_.mBattle.mission.data();
        return level && level->m_isOnlySeaHelper ? "key_lostShips" : "key_lostTroops";
    }
    const auto failed = std::ranges::find_if(m_GameTask, [this](const GameTaskData& t) { return judge(t, false) == State::failed; });
    const bool all = !m_GameTask.empty() && m_GameTask[0].m_taskType == GameMianTask_clearEnemy; // nothing is marked then, and nobody can wait
    if (failed == m_GameTask.end()) return all ? "key_lostHunt" : "key_lostTime";
    if (std::ranges::any_of(failed->m_objList, [](const Unit& u) { return stands(u) && u->isWayOut(); })) return "key_lostEscape";
    if (failed != m_GameTask.begin()) return "key_lostBehind"; // a place that the player only had to keep an eye on
    return failed->m_taskType == GameMianTask_movetToDestination ? "key_lostMarch" : "key_lostPlace";
}
