// What an object of the board is and what its type lets it do.
#include "ai/product_ai.h"
#include "board/board_logic.h"
#include "profile/player_data.h"
#include "units/general_manager.h"
#include "units/pieces_logic.h"

REGISTER_COMPONENT(PiecesLogic)

std::vector<std::shared_ptr<BuildData>> PiecesLogic::mBuildList;

void PiecesLogic::fields(Fields& f) { f("teachmove", &PiecesLogic::teachmove); }

// ---------------------------------------------------------------- its type
const PiecesLogic::Kind& PiecesLogic::kind() const
{
    if (!kind_.config || kind_.config->mIdx != mPiecesData.mPiecesIdx) findKind();
    return kind_;
}

void PiecesLogic::findKind() const
{
    kind_ = {&GameConfigData::mPiecesConfig.at(mPiecesData.mPiecesIdx), {}};
    for (pieces_type type = kind_.config->mType; type >= 0 && std::size_t(type) < kind_.types.size();) {
        kind_.types.set(std::size_t(type));
        const PTypechian* node = GameConfigData::mTypechian.find(type);
        type = node ? node->previous : pieces_type_none;
    }
}

const PiecesConfig& PiecesLogic::ConfigData() const { return *kind().config; }
pieces_type PiecesLogic::getPieceType() const { return ConfigData().mType; }
bool PiecesLogic::typeOf(pieces_type gtp) const { return std::size_t(gtp) < kind().types.size() && kind().types[std::size_t(gtp)]; }
bool PiecesLogic::hasFunction(Pfunction ftype) const { return ConfigData().hasFunction(ftype); }

// ---------------------------------------------------------------- what it can do
bool PiecesLogic::canOccupied() const { return hasFunction(Pfunction_product) || hasFunction(Pfunction_productRes); }

bool PiecesLogic::isWayOut() const { return canOccupied() && AIName() == "march"; }
bool PiecesLogic::isFreeFor(const PiecesLogic& taker) const { return !isWayOut() || taker.AIName() == AIName(); }
bool PiecesLogic::ClearMineAble() const { return isBubing() && hasFunction(Pfunction_clearMine); }
bool PiecesLogic::canProductAble() const { return hasFunction(Pfunction_product) && node().get<ProductAI>(); }

bool PiecesLogic::canBattleAble() const
{
    if (mBuildData || !hasFunction(Pfunction_attack) || ConfigData().mAttackDistance <= 0) return false;
    return !isBuildPiece() || (CountryIdx() >= 0 && CountryCamp() >= 0 && getCurHp() > 0);
}

bool PiecesLogic::attackedAble() const
{
    return getCurHp() > 0 && !falling() && (!isBuildPiece() || (CountryIdx() >= 0 && CountryCamp() >= 0));
}

bool PiecesLogic::canHit(const PiecesLogic& enemy) const
{
    return hasFunction(enemy.isPlane() ? Pfunction_atkAir : enemy.isNavy() ? Pfunction_atkNavy : Pfunction_atkLand);
}

bool PiecesLogic::canAttackAfterMove() const
{
    const auto commander = [this](valueType type) {
        return GeneralManager::getCommandSkillValue(this, attribute_type_attackAffterMove, type, skillTrigger_none, BattleCamp::Friend);
    };
    return !isPao() || commander(valueType_num) > 0 || commander(valueType_pecent) > 0 ||
           GeneralCalculate::getSkillVal(*this, attribute_type_attackAffterMove, valueType_num, BattleCamp::MySelf) > 0;
}

bool PiecesLogic::isInMiwu() const { return !isShow() && mBoardTileLogic && mBoardTileLogic->isInFog(); }

// ---------------------------------------------------------------- whose it is
bool PiecesLogic::IsAi() const { return IsPlayerAi() || CountryIdx() != mBoardLogic->m_CurrentPlayerCountry; }

SpecialTroop* PiecesLogic::getTroopData() const { return TroopId() < 0 ? nullptr : PlayerData::getTroopData(TroopId()).get(); }

void PiecesLogic::setCurBoardTileLogic(Tile tile)
{
    mBoardTileLogic = tile;
    mPiecesData.mTileId = tile ? tile->index() : -1;
}
