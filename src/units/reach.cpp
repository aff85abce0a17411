// How far a unit moves, shoots and sees, and who stands around it.
#include "board/board_logic.h"
#include "units/general_manager.h"
#include "units/neighbours.h"

// ---------------------------------------------------------------- distances
int PiecesLogic::getMoveDistance() const
{
    if (mLimitMoveTurn > 0 || mBuildData || !hasFunction(Pfunction_move)) return 0;
    if (mSkillMoveDistance > 0) return mSkillMoveDistance;
    const auto commander = [this](skillTrigger trigger, BattleCamp camp) {
        return int(GeneralManager::getCommandSkillValue(this, attribute_type_move, valueType_num, trigger, camp));
    };
    int distance = getBaseMoveDistance() + getGeneralMoveDis();
    if (mBoardLogic && mPiecesData.m_CreateTurn == mBoardLogic->RoundCount())
        distance += commander(skillTrigger_onProduct, BattleCamp::Friend);
    return distance + commander(skillTrigger_none, BattleCamp::Friend) + commander(skillTrigger_none, BattleCamp::Enemy);
}

int PiecesLogic::getBaseMoveDistance() const { return ConfigData().mMoveDistance + std::max(teachmove, 0); }

int PiecesLogic::getGeneralMoveDis() const
{
    if (GeneralIdx() < 0) return 0;
    const auto area = [this](valueType type) {
        return GeneralManager::getSkillRangeValue(*this, attribute_type_move, type, skillTrigger_none);
    };
    const auto* general = GameConfigData::mGeneralDatas.find(GeneralIdx());
    const float share = (general ? (*general)->getMoveCoe(GeneralLevel()) : 0) + ownSkill(*this, attribute_type_move, valueType_pecent) +
                        area(valueType_pecent);
    return int(ownSkill(*this, attribute_type_move, valueType_num)) + int(area(valueType_num)) +
           int(share * float(getBaseMoveDistance()) + 0.5f);
}

int PiecesLogic::getAttackDistance() const
{
    const PiecesConfig& type = ConfigData();
    if (!canBattleAble() || type.mDamage <= 0) return 0;
    return type.mAttackDistance + int(ownSkill(*this, attribute_type_atkRange, valueType_pecent) * float(type.mAttackDistance)) +
           int(ownSkill(*this, attribute_type_atkRange, valueType_num));
}

int PiecesLogic::getShiyeVal() const { return ConfigData().mShiye + int(ownSkill(*this, attribute_type_shiye, valueType_num)); }

// ---------------------------------------------------------------- neighbours
namespace {
template<class Test> Units around(const PiecesLogic& unit, int range, Test test)
{
    Units found;
    if (!unit.mBoardTileLogic) return found;
    const auto see = [&](PiecesLogic& piece, int) {
        if (&piece != &unit && test(piece)) found.emplace_back(piece);
    };
    if (range <= 1) {
        forNeighbours(*unit.mBoardTileLogic, see);
        return found;
    }
    Tiles tiles;
    unit.mBoardLogic->getSurroundTileIdxs(tiles, *unit.mBoardTileLogic, range);
    for (const Tile& tile : tiles)
        if (PiecesLogic* piece = tile->mObjPiece.get()) see(*piece, 0);
    return found;
}
}

Units PiecesLogic::getSurroundEnemy(int range) const
{
    return around(*this, range, [this](const PiecesLogic& p) { return p.CountryCamp() != CountryCamp() && p.attackedAble(); });
}

Units PiecesLogic::getSurroundFriend(int range) const
{
    return around(*this, range, [this](const PiecesLogic& p) { return p.CountryCamp() == CountryCamp() && p.canBattleAble(); });
}

Units PiecesLogic::getSurroundFriend(pieces_type piecesType, int range) const
{
    Units found = getSurroundFriend(range);
    std::erase_if(found, [&](const Unit& u) { return !u->typeOf(piecesType); });
    return found;
}

bool PiecesLogic::supports(const PiecesLogic& striker, const PiecesLogic& target) const
{
    return this != &striker && this != &target && CountryCamp() == striker.CountryCamp() && marches() && canBattleAble() &&
           adjacent(*mBoardTileLogic, *striker.mBoardTileLogic) && adjacent(*mBoardTileLogic, *target.mBoardTileLogic);
}

int PiecesLogic::supporters(const PiecesLogic& target) const
{
    if (!mBoardTileLogic || !target.mBoardTileLogic || !adjacent(*mBoardTileLogic, *target.mBoardTileLogic)) return 0;
    int count = 0;
    forNeighbours(*mBoardTileLogic, [&](const PiecesLogic& p, int) { count += p.supports(*this, target); });
    return count;
}

// ---------------------------------------------------------------- forecasts for the computer
bool PiecesLogic::willMakeCrossStateIfMoveTo(Tile btl, Unit target) const
{
    if (std::ranges::any_of(target->mPiecesData.m_crossState, std::identity())) return true;
    const std::array<int, 6> around = BoardLogic::getSurroundTileIdxs(*target->mBoardTileLogic);
    const auto here = std::size_t(std::ranges::find(around, btl->index()) - around.begin());
    if (here == around.size()) return false;
    const Tile opposite = mBoardLogic->getTileDataByIdx(around[(here + 3) % 6]);
    const PiecesLogic* piece = opposite ? opposite->mObjPiece.get() : nullptr;
    return piece && piece->CountryCamp() != target->CountryCamp() && piece->marches();
}

bool PiecesLogic::willMakeSuppoetAtkIfMoveTo(Tile btl, Unit target) const
{
    const Units enemies = target->getSurroundEnemy(0);
    return enemies.size() > 2 || std::ranges::any_of(enemies, [&](const Unit& e) {
               const Tile at = e->mBoardTileLogic;
               return at != btl && at != mBoardTileLogic && adjacent(*at, *btl);
           });
}
