/*
 * Derives a troop's battle figures from the config row of its piece type, and finds the player's
 * own troop behind it.
 */
#include "units/army.h"

#include "data/game_config_data.h"
#include "profile/player_data.h"

namespace {
const PiecesConfig& typeOf(const Army& army) { return GameConfigData::mPiecesConfig.at(army.mPiecesId); }
}

std::shared_ptr<SpecialTroop> Army::regiment() const
{
    const auto troop = PlayerData::getTroopData(mSpecialTroopId);
    return troop && troop->m_piecesId == mPiecesId ? troop : nullptr;
}

int Army::getSkillId(int index) const { return index >= 0 && index < SkillCount() ? mSkillId[std::size_t(index)] : -1; }
float Army::getAttackVal() const { return typeOf(*this).mDamage; }
float Army::getDefendVal() const { return typeOf(*this).mDefense; }
// Scales with remaining health: 30 of 120 gives a quarter of the type's value, and a full health
// of 0 gives 0 instead of a division by it.
float Army::getBattleVal() const { return mHp > 0 ? typeOf(*this).pieceBattleVal * mCurHp / mHp : 0; }
