#pragma once
// What is to be done in a battle: the main tasks, which decide it, and the side tasks, which earn stars. A part of the board.
#include "board/battle_handles.h"
#include "board/battle_records.h"
#include "engine/scene/engine.h"

class Goals {
public:
    struct GameTaskData {
        BoardTask::GameMianTask m_taskType = BoardTask::GameMianTask_none;
        int m_TurnNum = -1;
        Units m_objList; // some may be gone
        Tiles m_tileList;
    };
    struct BranchTaskData {
        int mIdx = 0;
        std::vector<int> mPreviousIds;
        BoardTask::BranchTask m_taskType = BoardTask::BranchTask_none;
        int m_TurnNum = -1, mTargetNum = 0;
        Units m_objList;
        Tiles m_tileList;
        bool iscomplete = false;
    };

    explicit Goals(BoardLogic& board) : board_(board) {}
    void load(const std::vector<GameTaskRecord>& tasks, const std::vector<BranchTaskRecord>& sideTasks);
    void save(MissionFile& file) const;

    // ---- the main tasks
    enum class State { open, met, failed };
    [[nodiscard]] State judge(bool turnEnds);           // of a mission; a fight for a city has its own end
    [[nodiscard]] const char* whyLost() const;          // the key of what the player is told
    [[nodiscard]] static Units fightersOf(int country); // who has to be beaten, or keeps a side in the battle

    // ---- the side tasks
    void updateBranchTask(bool isWin);
    [[nodiscard]] bool checkCompleteAllBranchTask() const;
    [[nodiscard]] bool checkCompleteTargetBranchTask(const std::vector<int>& numbers) const; // counted from 1
    [[nodiscard]] bool isMissed(const BranchTaskData& task) const;                           // its time is over
    [[nodiscard]] std::string textOf(const GameTaskData& task) const;                        // what the player is told
    [[nodiscard]] std::string textOf(const BranchTaskData& task) const;                      // with its round, or the battle's last one

    // ---- where they are to be done
    [[nodiscard]] Units targetsOf(const GameTaskData& task) const;
    void CameraMoveMainTaskPoint(int taskidx, Callback<> done);
    void checkBranchTask(int taskidx, Callback<> done);

    std::vector<GameTaskData> m_GameTask;
    std::vector<BranchTaskData> mBranchTask;

private:
    [[nodiscard]] bool hasEnemies(const std::function<bool(const PiecesLogic&)>& test) const;
    [[nodiscard]] State judge(const GameTaskData& task, bool turnEnds) const;
    [[nodiscard]] static State judgeMarch(const GameTaskData& task);
    [[nodiscard]] bool isDone(const BranchTaskData& task, bool isWin) const;
    Steps tour(Tiles stops, Callback<> done);

    BoardLogic& board_;
};
