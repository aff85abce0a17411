#include "board/battle_records.h"

#include "data/game_config_data.h"
#include "foundation/record_stream.h"

namespace {
void mustExist(int pieceType)
{
    if (!GameConfigData::mPiecesConfig.contains(pieceType)) throw engine::BadBytes(fmt::format("there is no piece of type {}", pieceType));
}

// Marks without a time to see them would be gone at once.
template<class S> void timeOfMarks(S& s, float& time, bool marks)
{
    float seen = marks && time <= 0 ? 2.f : time;
    s(seen);
    if constexpr (S::reading) time = seen;
}

template<class File> engine::Bytes bytesOf(const File& file)
{
    engine::ByteWriter out;
    RecordWriter{out}(file);
    return out.take();
}
template<class File> File fileOf(std::span<const std::uint8_t> bytes)
{
    engine::ByteReader in(bytes);
    File file;
    RecordReader{in}(file);
    return file;
}
}

// ---------------------------------------------------------------- events and the tutorial
template<class S> void GameEventRecord::fields(S& all)
{
    all.block([this](S& s) {
        s.small(m_eventType);
        s(m_piecesIdx, m_CountryIdx, mTargetTileId, mStartShowTileId, m_piecesLv, m_GeneralIdx, m_GeneralLevel, m_taretObjectGuid);
        s.small(m_ShiQiInfluence);
        s(m_ShiqiChange);
        s.unlessEmpty(animation);
        s(m_cinemaIdx, mTileTipsPrefab, mTileTipsRange);
        timeOfMarks(s, m_waitTime, mTileTipsPrefab != 0);
        s(m_content, m_aiName, m_intValue);
    });
}

template<class S> void EventRecord::fields(S& s)
{
    s.small(m_TriggerType);
    s(mIdx, m_groupIdx, mTurnNum, mPreviouId, mTileId, m_isTrigger, mParamsPattern, targets, mNumParam, m_eventData);
}

template<class S> void TeachRecord::fields(S& all)
{
    all.block([this](S& s) {
        s.smallSigned(mStep);
        s(mIntVa, mStrVal, mTips);
        timeOfMarks(s, mNextDelta, !mTileTipsPrefab.empty());
        s(mTileTipsPrefab, mTileTipsRange);
    });
}

// ---------------------------------------------------------------- a level
template<class S> void LevelPiece::fields(S& s)
{
    s(type);
    if constexpr (S::reading) mustExist(type);
    s(piece, tile, layer);
}

template<class S> void LevelFile::fields(S& s)
{
    s(m_CurrentPlayerCountry, m_initGold, m_initOil, m_initSteel, m_startGameCinemaIdx, mCountries, mCountrySide, m_enemyTech);
    s(pieces, m_GameTask, mBranchTask);
    s.unlessEmpty(events);
    s.newer(mAiChangeVal, mAiChangeRange);
    if (s.more()) s.unlessEmpty(teach);
}

engine::Bytes LevelFile::write() const { return bytesOf(*this); }
LevelFile LevelFile::read(std::span<const std::uint8_t> bytes) { return fileOf<LevelFile>(bytes); }

// ---------------------------------------------------------------- a mission's record
template<class S> void MissionPiece::fields(S& s)
{
    int& type = piece.data.mPiecesIdx;
    s(type);
    if constexpr (S::reading) mustExist(type);
    s(piece, layer);
}

template<class S> void MissionFile::fields(S& s)
{
    constexpr std::size_t first = 3; // as many troops as there were once
    s(m_CurrentPlayerCountry, m_curEnemyNum, curPlayerUnitNum, mCurKillNum, mAllLost, mCountries, mCountrySide, m_enemyTech, m_leaderIdx);
    if constexpr (S::reading) m_troopIdxInGame.fill(-1);
    for (std::size_t i = 0; i < first; ++i) s(m_troopIdxInGame[i]);
    s(m_curUsedGeneralIngame);
    s.block([this](S& inside) { inside(turn); });
    s(pieces);
    s.unlessEmpty(events);
    s(m_GameTask, mBranchTask, m_BuildNumTask, m_KillNumTask, commander);
    s.newer(mAiChangeVal, mAiChangeRange);
    for (std::size_t i = first; i < m_troopIdxInGame.size(); ++i) s.newer(m_troopIdxInGame[i]);
    s.newer(m_roundCount);
    if (s.newer(mTriggeredEvent)) {
        if (s.newer(troops)) s.newer(order);
        return;
    }
    for (const EventRecord& event : events) // in older records only what is over tells
        if (event.m_isTrigger) mTriggeredEvent.push_back(event.mIdx);
}

engine::Bytes MissionFile::write() const { return bytesOf(*this); }
MissionFile MissionFile::read(std::span<const std::uint8_t> bytes) { return fileOf<MissionFile>(bytes); }
