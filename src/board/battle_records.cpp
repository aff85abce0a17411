#include "board/battle_records.h"

#include "data/game_config_data.h"
#include "foundation/file_utils.h"

#include <fmt/format.h>

using engine::BadBytes;
using engine::ByteReader;
using engine::ByteWriter;

namespace {
// ---------------------------------------------------------------- lists of records
template<class T> void writeAll(ByteWriter& out, const std::vector<T>& list)
{
    out.write(int(list.size()));
    for (const T& entry : list)
        if constexpr (requires { entry.write(out); })
            entry.write(out);
        else
            T(entry).fields(out);
}

template<class T> void readAll(ByteReader& in, std::vector<T>& list)
{
    list.clear();
    for (int n = in.count(); n > 0; --n)
        if constexpr (requires(T t) { t.read(in); })
            list.emplace_back().read(in);
        else
            list.emplace_back().fields(in);
}

// A list that is left out when it is empty.
template<class T> void writeOptional(ByteWriter& out, const std::vector<T>& list)
{
    out.write(!list.empty());
    if (!list.empty()) writeAll(out, list);
}
template<class T> void readOptional(ByteReader& in, std::vector<T>& list)
{
    list.clear();
    if (in.read<bool>()) readAll(in, list);
}

// -1 is kept as 255.
int small(ByteReader& in) { return in.read<std::uint8_t>(); }
void small(ByteWriter& out, int value) { out.write(std::uint8_t(value)); }

int pieceType(ByteReader& in)
{
    const int type = in.read<int>();
    if (!GameConfigData::mPiecesConfig.contains(type)) throw BadBytes(fmt::format("there is no piece of type {}", type));
    return type;
}
}

// ---------------------------------------------------------------- events
void GameEventRecord::write(ByteWriter& all) const
{
    ByteWriter out;
    small(out, m_eventType);
    out(m_piecesIdx), out(m_CountryIdx), out(mTargetTileId), out(mStartShowTileId), out(m_piecesLv);
    out(m_GeneralIdx), out(m_GeneralLevel), out(m_taretObjectGuid);
    small(out, m_ShiQiInfluence);
    out(m_ShiqiChange);
    out(!animation.empty());
    if (!animation.empty()) out(animation);
    out(m_cinemaIdx), out(mTileTipsPrefab), out(mTileTipsRange);
    // Marks without a time to see them would be gone at once.
    out(mTileTipsPrefab != 0 && m_waitTime <= 0 ? 2.f : m_waitTime);
    out(m_content), out(m_aiName), out(m_intValue);
    all.block(out);
}

void GameEventRecord::read(ByteReader& all)
{
    ByteReader in = all.block();
    m_eventType = small(in);
    in(m_piecesIdx), in(m_CountryIdx), in(mTargetTileId), in(mStartShowTileId), in(m_piecesLv);
    in(m_GeneralIdx), in(m_GeneralLevel), in(m_taretObjectGuid);
    m_ShiQiInfluence = small(in);
    in(m_ShiqiChange);
    animation = in.read<bool>() ? in.read<std::string>() : "";
    in(m_cinemaIdx), in(mTileTipsPrefab), in(mTileTipsRange), in(m_waitTime);
    in(m_content), in(m_aiName), in(m_intValue);
}

void EventRecord::write(ByteWriter& out) const
{
    small(out, m_TriggerType);
    out(mIdx), out(m_groupIdx), out(mTurnNum), out(mPreviouId), out(mTileId), out(m_isTrigger), out(mParamsPattern);
    out(targets);
    writeAll(out, mNumParam);
    writeAll(out, m_eventData);
}

void EventRecord::read(ByteReader& in)
{
    m_TriggerType = small(in);
    in(mIdx), in(m_groupIdx), in(mTurnNum), in(mPreviouId), in(mTileId), in(m_isTrigger), in(mParamsPattern);
    in(targets);
    readAll(in, mNumParam);
    readAll(in, m_eventData);
}

void TeachRecord::write(ByteWriter& all) const
{
    ByteWriter out;
    small(out, mStep);
    out(mIntVa), out(mStrVal), out(mTips);
    out(!mTileTipsPrefab.empty() && mNextDelta <= 0 ? 2.f : mNextDelta); // as an event's marks
    out(mTileTipsPrefab), out(mTileTipsRange);
    all.block(out);
}

void TeachRecord::read(ByteReader& all)
{
    ByteReader in = all.block();
    mStep = std::int8_t(small(in));
    in(mIntVa), in(mStrVal), in(mTips), in(mNextDelta), in(mTileTipsPrefab), in(mTileTipsRange);
}

// ---------------------------------------------------------------- a level
engine::Bytes LevelFile::write() const
{
    ByteWriter out;
    out(m_CurrentPlayerCountry), out(m_initGold), out(m_initOil), out(m_initSteel), out(m_startGameCinemaIdx);
    out(mCountries), out(mCountrySide), out(m_enemyTech);
    out.write(int(pieces.size()));
    for (const LevelPiece& p : pieces) {
        out(p.type);
        p.piece.write(out);
        out(p.tile), out(p.layer);
    }
    writeAll(out, m_GameTask);
    writeAll(out, mBranchTask);
    writeOptional(out, events);
    out(mAiChangeVal), out(mAiChangeRange);
    writeOptional(out, teach);
    return out.take();
}

LevelFile LevelFile::read(std::span<const std::uint8_t> bytes)
{
    ByteReader in(bytes);
    LevelFile l;
    in(l.m_CurrentPlayerCountry), in(l.m_initGold), in(l.m_initOil), in(l.m_initSteel), in(l.m_startGameCinemaIdx);
    in(l.mCountries), in(l.mCountrySide), in(l.m_enemyTech);
    for (int n = in.count(); n > 0; --n) {
        LevelPiece& p = l.pieces.emplace_back();
        p.type = pieceType(in);
        p.piece.read(in);
        in(p.tile), in(p.layer);
    }
    readAll(in, l.m_GameTask);
    readAll(in, l.mBranchTask);
    readOptional(in, l.events);
    if (!in.atEnd()) in(l.mAiChangeVal), in(l.mAiChangeRange);
    if (!in.atEnd()) readOptional(in, l.teach);
    return l;
}

// ---------------------------------------------------------------- a mission's record
engine::Bytes MissionFile::write() const
{
    ByteWriter out;
    out(m_CurrentPlayerCountry), out(m_curEnemyNum), out(curPlayerUnitNum), out(mCurKillNum), out(mAllLost);
    out(mCountries), out(mCountrySide), out(m_enemyTech), out(m_leaderIdx);
    for (std::size_t i = 0; i < 3; ++i) out(m_troopIdxInGame[i]);
    out(m_curUsedGeneralIngame);
    out.block(FileUtils::SerializeBinary(turn));
    out.write(int(pieces.size()));
    for (const MissionPiece& p : pieces) {
        out(p.piece.data.mPiecesIdx);
        p.piece.write(out);
        out.write(p.layer);
    }
    writeOptional(out, events);
    writeAll(out, m_GameTask);
    writeAll(out, mBranchTask);
    const auto counts = [&out](const engine::OrderedMap<int, int>& map) {
        out.write(int(map.size()));
        for (const auto& [type, count] : map) out(type), out(count);
    };
    counts(m_BuildNumTask);
    out.write(int(m_KillNumTask.size()));
    for (const auto& [killer, victims] : m_KillNumTask) out(killer), counts(victims);
    CommanderRecord(commander).fields(out);
    out(mAiChangeVal), out(mAiChangeRange);
    for (std::size_t i = 3; i < m_troopIdxInGame.size(); ++i) out(m_troopIdxInGame[i]);
    counts(m_roundCount);
    out(mTriggeredEvent);
    return out.take();
}

MissionFile MissionFile::read(std::span<const std::uint8_t> bytes)
{
    ByteReader in(bytes);
    MissionFile m;
    m.m_troopIdxInGame.fill(-1);
    in(m.m_CurrentPlayerCountry), in(m.m_curEnemyNum), in(m.curPlayerUnitNum), in(m.mCurKillNum), in(m.mAllLost);
    in(m.mCountries), in(m.mCountrySide), in(m.m_enemyTech), in(m.m_leaderIdx);
    for (std::size_t i = 0; i < 3; ++i) in(m.m_troopIdxInGame[i]);
    in(m.m_curUsedGeneralIngame);
    m.turn = FileUtils::DeSerializeBinary<TurnData>(in.block());
    for (int n = in.count(); n > 0; --n) {
        MissionPiece& p = m.pieces.emplace_back();
        const int type = pieceType(in);
        p.piece.read(in);
        p.piece.data.mPiecesIdx = type;
        in(p.layer);
    }
    readOptional(in, m.events);
    readAll(in, m.m_GameTask);
    readAll(in, m.mBranchTask);
    const auto counts = [&in](engine::OrderedMap<int, int>& map) {
        for (int n = in.count(8); n > 0; --n) {
            const int type = in.read<int>();
            map[type] = in.read<int>();
        }
    };
    counts(m.m_BuildNumTask);
    for (int n = in.count(8); n > 0; --n) counts(m.m_KillNumTask[in.read<int>()]);
    m.commander.fields(in);
    if (!in.atEnd()) in(m.mAiChangeVal), in(m.mAiChangeRange);
    for (std::size_t i = 3; i < m.m_troopIdxInGame.size() && !in.atEnd(); ++i) in(m.m_troopIdxInGame[i]);
    if (!in.atEnd()) counts(m.m_roundCount);
    if (!in.atEnd())
        in(m.mTriggeredEvent);
    else // in older records only what is over tells
        for (const EventRecord& event : m.events)
            if (event.m_isTrigger) m.mTriggeredEvent.push_back(event.mIdx);
    return m;
}
