// What an object of the board is and what its type lets it do.
#include "board/board_logic.h"
#include "profile/player_data.h"
#include "units/pieces_logic.h"

REGISTER_COMPONENT(PiecesLogic)

void PiecesLogic::fields(Fields&) {}

const PiecesConfig& PiecesLogic::ConfigData() const
{
    if (config_ && config_->mIdx == mPiecesData.mPiecesIdx) return *config_;
    return *(config_ = &GameConfigData::mPiecesConfig.at(mPiecesData.mPiecesIdx));
}

pieces_type PiecesLogic::getPieceType() const { return ConfigData().mType; }
bool PiecesLogic::typeOf(pieces_type gtp) const { return GameConfigData::isPieceTypeOf(gtp, ConfigData()); }
bool PiecesLogic::hasFunction(Pfunction ftype) const { return ConfigData().hasFunction(ftype); }
bool PiecesLogic::canOccupied() const { return hasFunction(Pfunction_product) || hasFunction(Pfunction_productRes); }
bool PiecesLogic::ClearMineAble() const { return isBubing() && hasFunction(Pfunction_clearMine); }

bool PiecesLogic::canBattleAble() const
{
    if (mBuildData || !hasFunction(Pfunction_attack) || ConfigData().mAttackDistance <= 0) return false;
    return !isBuildPiece() || (CountryIdx() >= 0 && CountryCamp() >= 0 && getCurHp() > 0);
}

bool PiecesLogic::attackedAble() const
{
    return getCurHp() > 0 && !falling() && (!isBuildPiece() || (CountryIdx() >= 0 && CountryCamp() >= 0));
}

bool PiecesLogic::IsAi() const { return IsPlayerAi() || CountryIdx() != mBoardLogic->m_CurrentPlayerCountry; }

SpecialTroop* PiecesLogic::getTroopData() const { return TroopId() < 0 ? nullptr : PlayerData::getTroopData(TroopId()).get(); }

void PiecesLogic::setCurBoardTileLogic(Tile tile)
{
    mBoardTileLogic = tile;
    mPiecesData.mTileId = tile ? tile->index() : -1;
}
