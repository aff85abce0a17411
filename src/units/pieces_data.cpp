#include "units/pieces_data.h"

#include "data/game_config_data.h"
#include "units/army.h"

#include <fmt/format.h>

using engine::BadBytes;

namespace {
constexpr int newerLayout = 10'000'000; // added to the guid of a record that has the fields behind it

// The fields that both directions share, in the file's order from the general on.
template<class S, class Data> void sharedFields(S& s, Data& d)
{
    s(d.m_isPlayerAi), s(d.m_GeneralId), s(d.m_GeneralLevl), s(d.m_troopId), s(d.countryIdx), s(d.countryCamp);
    s(d.m_isMoved), s(d.m_isAttack), s(d.m_allHp), s(d.m_curHp);
    s(d.m_curOil), s(d.m_allOil), s(d.m_curBullet), s(d.m_allBullet), s(d.m_rank), s(d.m_exp);
    s(d.m_shiqi), s(d.m_baoweiShiqi), s(d.m_assistMorale), s(d.m_supplyMorale), s(d.m_stayMorale), s(d.m_generalMorale);
    for (auto& pincered : d.m_crossState) s(pincered);
    s(d.m_lowMoraleTurn), s(d.m_AIName), s(d.m_killNum), s(d.m_ishide), s(d.m_zhuangzaiGuid);
    s(d.m_isRanShao), s(d.m_isRanShaoNum), s(d.m_ranshaoVal), s(d.m_isdroping);
    s(d.mTileId), s(d.mPreTileId), s(d.m_MoveTargetTileId);
}

template<class T> void writeOptional(engine::ByteWriter& out, const std::optional<T>& part)
{
    out.write(part.has_value());
    if (!part) return;
    if constexpr (requires { part->write(out); })
        part->write(out);
    else
        T(*part).fields(out);
}

template<class T> void readOptional(engine::ByteReader& in, std::optional<T>& part)
{
    part.reset();
    if (!in.read<bool>()) return;
    part.emplace();
    if constexpr (requires { part->read(in); })
        part->read(in);
    else
        part->fields(in);
}
}

// ---------------------------------------------------------------- production
void ProductRecord::write(engine::ByteWriter& out) const
{
    out.write(mRoundDelta);
    out.write(int(mCountryProudctId.size()));
    for (const ProductSet& s : mCountryProudctId) out.write(s.mCountryId), out.write(s.mProductId);
    out.write(mIsInDefenseAi);
}

void ProductRecord::read(engine::ByteReader& in)
{
    in(mRoundDelta);
    mCountryProudctId.resize(std::size_t(in.count(8)));
    for (ProductSet& s : mCountryProudctId) in(s.mCountryId), in(s.mProductId);
    in(mIsInDefenseAi);
}

// ---------------------------------------------------------------- an object in a mission's record
void PiecesRecord::write(engine::ByteWriter& out) const
{
    out.write(data.m_guid + newerLayout);
    out.write(newerLayout);
    out.write(mDieNum);
    out.write(mLimitMoveTurn);
    sharedFields(out, data);
    writeOptional(out, build);
    writeOptional(out, product);
}

void PiecesRecord::read(engine::ByteReader& in)
{
    in(data.m_guid);
    if (data.m_guid >= newerLayout) {
        data.m_guid -= newerLayout;
        [[maybe_unused]] const int version = in.read<int>(); // always the same
        in(mDieNum), in(mLimitMoveTurn);
    }
    sharedFields(in, data);
    readOptional(in, build);
    readOptional(in, product);
}

// ---------------------------------------------------------------- an object in a level file
void LevelPieceRecord::write(engine::ByteWriter& out) const
{
    out.write(guid), out.write(isPlayerAi), out.write(aiName), out.write(generalId), out.write(generalLevel);
    out.write(country), out.write(camp), out.write(rank), out.write(troopSlot);
    writeOptional(out, product);
}

void LevelPieceRecord::read(engine::ByteReader& in)
{
    in(guid), in(isPlayerAi), in(aiName), in(generalId), in(generalLevel);
    in(country), in(camp), in(rank), in(troopSlot);
    readOptional(in, product);
}

// ---------------------------------------------------------------- health, which an army of the strategic map shares
void PiecesData::setAllHp(float hp)
{
    m_allHp = hp;
    if (mArmy) mArmy->mHp = hp;
}

void PiecesData::setCurHp(float hp)
{
    m_curHp = hp;
    if (mArmy) mArmy->mCurHp = hp;
}
