#include "battlemode/army.h"

#include "data/game_config_data.h"
#include "foundation/file_utils.h"

namespace {
const PiecesConfig& typeOf(const Army& army) { return GameConfigData::mPiecesConfig.at(army.mPiecesId); }
}

void Army::saveToStream(engine::ByteWriter& bw) const
{
    engine::ByteWriter out;
    out(mPiecesId), out(mLevel), out(mHp), out(mCurHp), out(mSpecialTroopId), out(mSkillId), out(mSortId);
    FileUtils::WriteDataToWriter(bw, out);
}

void Army::loadFromStream(engine::ByteReader& br)
{
    br(mPiecesId), br(mLevel), br(mHp), br(mCurHp), br(mSpecialTroopId), br(mSkillId);
    if (!br.atEnd()) br(mSortId);
}

int Army::getSkillId(int index) const { return index >= 0 && index < SkillCount() ? mSkillId[std::size_t(index)] : -1; }
float Army::getAttackVal() const { return typeOf(*this).mDamage; }
float Army::getDefendVal() const { return typeOf(*this).mDefense; }
float Army::getBattleVal() const { return mHp > 0 ? typeOf(*this).pieceBattleVal * mCurHp / mHp : 0; }
