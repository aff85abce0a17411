#pragma once
// The two files of a battle, as plain records: a level, which the package holds for each difficulty, and the record of an
// unfinished mission. They are read as a whole, with every count and number checked, before a board is touched; the tool that
// makes the levels writes them by the same functions.
#include "data/board_records.h"
#include "engine/scene/ordered_map.h"
#include "units/pieces_data.h"

namespace BoardTask {
enum GameMianTask : int {
    GameMianTask_none = -1,
    GameMianTask_occupyAllCity,
    GameMianTask_clearEnemy,
    GameMianTask_occupyTargets,
    GameMianTask_protectedTargets,
    GameMianTask_clearTarget,
    GameMianTask_protectedTargetsAll,
    GameMianTask_movetToDestination,
    GameMianTask_max
};
enum BranchTask : int {
    BranchTask_none = -1,
    BranchTask_StandOn,
    BranchTask_Occupy,
    BranchTask_KillTargetInTurn,
    BranchTask_KillNumInTurn,
    BranchTask_SaveOneInTurn,
    BranchTask_SaveAllInTurn,
    BranchTask_SaveAllBuildInTurn,
    BranchTask_SaveOneBuildInTurn,
    BranchTask_lostLimitInTurn,
    BranchTask_max
};
}

// Targets by guid and tiles by index; -1 for one that is gone.
struct GameTaskRecord {
    BoardTask::GameMianTask m_taskType = BoardTask::GameMianTask_none;
    int m_TurnNum = -1; // its round limit
    std::vector<int> targets, tiles;
    template<class S> void fields(S& s) { s(m_taskType, m_TurnNum, targets, tiles); }
};
struct BranchTaskRecord {
    int mIdx = 0;
    std::vector<int> mPreviousIds;
    BoardTask::BranchTask m_taskType = BoardTask::BranchTask_none;
    int m_TurnNum = -1, mTargetNum = 0;
    std::vector<int> targets, tiles;
    bool iscomplete = false;
    template<class S> void fields(S& s) { s(mIdx, mPreviousIds, m_taskType, m_TurnNum, mTargetNum, targets, tiles, iscomplete); }
};

// ---------------------------------------------------------------- scripted events
struct EventNumParam {
    std::uint8_t paramCamp = 0;    // 0 counts the player's units, anything else the enemy's
    std::uint8_t numCondition = 0; // 0: more than num; 1: fewer
    int num = 0;
    template<class S> void fields(S& s) { s(paramCamp, numCondition, num); }
};
struct GameEventRecord {
    int m_eventType = -1;
    int m_piecesIdx = -1, m_CountryIdx = -1, mTargetTileId = -1, mStartShowTileId = -1, m_piecesLv = 0;
    int m_GeneralIdx = -1, m_GeneralLevel = -1, m_taretObjectGuid = -1;
    int m_ShiQiInfluence = -1, m_ShiqiChange = 0;
    std::string animation; // a template below "Prefabs/"; empty: none
    int m_cinemaIdx = -1, mTileTipsPrefab = 0, mTileTipsRange = -1;
    float m_waitTime = 0;
    std::string m_content, m_aiName;
    int m_intValue = -1;
    template<class S> void fields(S& s);
};
struct EventRecord {
    int m_TriggerType = -1;
    int mIdx = 0, m_groupIdx = -1, mTurnNum = 0, mPreviouId = -1, mTileId = 0;
    bool m_isTrigger = false;
    std::uint8_t mParamsPattern = 0;
    std::vector<int> targets;
    std::vector<EventNumParam> mNumParam;
    std::vector<GameEventRecord> m_eventData;
    template<class S> void fields(S& s);
};

// ---------------------------------------------------------------- the tutorial
struct TeachRecord {
    int mStep = -1; // teach_step
    int mIntVa = 0;
    std::string mStrVal, mTips;
    float mNextDelta = -1;
    std::string mTileTipsPrefab;
    int mTileTipsRange = -1;
    template<class S> void fields(S& s);
};

// ---------------------------------------------------------------- the files
struct LevelPiece {
    int type = 0; // id of pieces.xml
    LevelPieceRecord piece;
    int tile = 0;
    int layer = 1; // 1 on top, 2 beneath; a mine needs neither
    template<class S> void fields(S& s);
};

struct LevelFile {
    int m_CurrentPlayerCountry = -1;
    int m_initGold = 0, m_initOil = 0, m_initSteel = 0;
    int m_startGameCinemaIdx = -1;
    std::vector<int> mCountries, mCountrySide, m_enemyTech;
    std::vector<LevelPiece> pieces;
    std::vector<GameTaskRecord> m_GameTask;
    std::vector<BranchTaskRecord> mBranchTask;
    std::vector<EventRecord> events;
    int mAiChangeVal = 0, mAiChangeRange = 0;
    std::vector<TeachRecord> teach;

    template<class S> void fields(S& s);
    [[nodiscard]] engine::Bytes write() const;
    [[nodiscard]] static LevelFile read(std::span<const std::uint8_t> bytes); // throws BadBytes
};

struct MissionPiece {
    PiecesRecord piece;
    Slot layer = Slot::none;
    template<class S> void fields(S& s);
};

struct CommanderRecord {
    int m_commanderGeneralId = -1, mCommanderSkillUsedNum = 0, mCommanderSkillRoundCount = 0;
    std::uint8_t mSkillSatet = 255; // the low byte of its state
    template<class S> void fields(S& s) { s(m_commanderGeneralId, mCommanderSkillUsedNum, mCommanderSkillRoundCount, mSkillSatet); }
};

// The commander's skill as the battle began with it; the roster may say something else by now.
struct OrderRecord {
    int skill = -1, level = 0;
    template<class S> void fields(S& s) { s(skill, level); }
};

struct MissionFile {
    int m_CurrentPlayerCountry = -1;
    int m_curEnemyNum = 0, curPlayerUnitNum = 0, mCurKillNum = 0, mAllLost = 0;
    std::vector<int> mCountries, mCountrySide, m_enemyTech;
    int m_leaderIdx = -1;
    std::array<int, 20> m_troopIdxInGame{}; // owned troops by slot, -1 for an empty one
    std::vector<int> m_curUsedGeneralIngame;
    TurnData turn;
    std::vector<MissionPiece> pieces;
    std::vector<EventRecord> events;
    std::vector<GameTaskRecord> m_GameTask;
    std::vector<BranchTaskRecord> mBranchTask;
    engine::OrderedMap<int, int> m_BuildNumTask;
    engine::OrderedMap<int, engine::OrderedMap<int, int>> m_KillNumTask;
    CommanderRecord commander;
    int mAiChangeVal = 0, mAiChangeRange = 0;
    engine::OrderedMap<int, int> m_roundCount; // of places by guid: turns since they have raised something
    std::vector<int> mTriggeredEvent;          // numbers of the events that have happened; others wait for them
    std::vector<SpecialTroopTempData> troops;  // how the player's own stood; older records leave that to his profile
    OrderRecord order;                         // and this, too

    template<class S> void fields(S& s);
    [[nodiscard]] engine::Bytes write() const;
    [[nodiscard]] static MissionFile read(std::span<const std::uint8_t> bytes); // throws BadBytes
};
