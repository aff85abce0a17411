// What stands around a unit, and what that does to its morale.
#include "board/board_logic.h"
#include "units/neighbours.h"
#include "units/piece_manager.h"

// ---------------------------------------------------------------- counts
namespace {
template<class Test> int countNeighbours(const BoardTileLogic& tile, Test test)
{
    int count = 0;
    forNeighbours(tile, [&](const PiecesLogic& piece, int) { count += test(piece); });
    return count;
}
}

bool BoardLogic::cheackBaowei(const BoardTileLogic& tile) const
{
    const PiecesLogic* unit = tile.mObjPiece.get();
    if (!unit || unit->getPieceType() == pieces_plane) return false;
    return countNeighbours(tile, [&](const PiecesLogic& p) { return p.CountryCamp() != unit->CountryCamp() && p.marches(); }) > 2;
}

int BoardLogic::getEnemySurroundNum(const PiecesLogic& unit) const
{
    if (!unit.mBoardTileLogic) return 0;
    return countNeighbours(*unit.mBoardTileLogic,
                           [&](const PiecesLogic& p) { return p.CountryCamp() != unit.CountryCamp() && p.canBattleAble(); });
}

int BoardLogic::getSurroundPiecesNumAtTileWithCamp(const BoardTileLogic& tile, int camp) const
{
    return countNeighbours(tile, [&](const PiecesLogic& p) { return p.CountryCamp() == camp && (p.attackedAble() || p.canBattleAble()); });
}

int BoardLogic::getSurroundPiecesNumAtTileWithoutCamp(const BoardTileLogic& tile, int camp) const
{
    return countNeighbours(tile, [&](const PiecesLogic& p) { return p.CountryCamp() != camp && (p.attackedAble() || p.canBattleAble()); });
}

// ---------------------------------------------------------------- pincers: enemies on both ends of an axis
void BoardLogic::updateCrossMorale(const BoardTileLogic& tile)
{
    constexpr int pincered = -20;
    const Unit unit = tile.mObjPiece;
    if (!unit || !unit->canBattleAble()) return;
    std::array<bool, 6> enemies{};
    forNeighbours(tile, [&](const PiecesLogic& p, int direction) {
        enemies[std::size_t(direction)] = p.CountryCamp() != unit->CountryCamp() && p.marches();
    });
    for (std::size_t axis = 0; axis < 3; ++axis) {
        const bool now = enemies[axis] && enemies[axis + 3];
        if (!std::exchange(unit->mPiecesData.m_crossState[axis], now) && now && unit->marches()) unit->addShiqi(pincered, false, true);
    }
}

void BoardLogic::calcuCrossMorale(Tile tile, bool refreshPre)
{
    const auto around = [this](const BoardTileLogic& t) {
        for (const int index : getSurroundTileIdxs(t))
            if (const Tile next = getTileDataByIdx(index)) updateCrossMorale(*next);
    };
    const Unit top = tile->mObjPiece;
    if (const Tile before = refreshPre && top ? getTileDataByIdx(top->mPiecesData.mPreTileId) : Tile()) around(*before);
    around(*tile);
    updateCrossMorale(*tile);
}

// ---------------------------------------------------------------- at the end of a unit's turn
namespace {
void updateAround(const BoardTileLogic& tile)
{
    constexpr int surrounded[] = {0, 0, 0, 0, -5, -8, -10};
    constexpr int assisted[] = {0, ConstantData::MORALE_ASSIST_LOW, ConstantData::MORALE_ASSIST_HIGH};
    const Unit unit = tile.mObjPiece;
    if (!unit || !unit->canBattleAble() || unit->getPieceType() == pieces_plane) return;
    const int camp = unit->CountryCamp();
    const int enemies = countNeighbours(tile, [&](const PiecesLogic& p) { return p.CountryCamp() != camp && p.marches(); });
    unit->mPiecesData.m_baoweiShiqi = surrounded[enemies];
    if (!unit->isBubing()) return;
    const int friends = countNeighbours(tile, [&](const PiecesLogic& p) { return p.CountryCamp() == camp && p.isBubing() && p.marches(); });
    unit->mPiecesData.m_assistMorale = assisted[std::min(friends, 2)];
}
}

void BoardLogic::calcuAroundMoraleAndAssist(Tile tile)
{
    if (!tile->mObjPiece) return;
    for (const Tile& next : getSurroundTiles(*tile)) updateAround(*next);
    updateAround(*tile);
}

void BoardLogic::calcuAroundSupplyMorale(Tile tile)
{
    const Unit unit = tile->mObjPiece;
    if (!unit) return;
    Tiles sources;
    getSupplyAbleTile(sources, *tile, ConstantData::SUPPLY_MORALE_DIS, unit->CountryCamp(), true);
    const bool reached =
        std::ranges::any_of(sources, [&](const Tile& source) { return source->getMoraleDistance() >= getDistanceByTile(*source, *tile); });
    unit->mPiecesData.m_supplyMorale = reached ? ConstantData::SUPPLY_MORALE_UP : 0;
}

void BoardLogic::calcuStayMorale(Tile tile)
{
    const Unit unit = tile->mObjPiece, place = tile->mObjPiece2;
    if (!unit) return;
    const bool atHome = unit->canBattleAble() && place && place->canOccupied() && place->CountryIdx() == m_CurrentPlayerCountry;
    unit->mPiecesData.m_stayMorale = atHome ? ConstantData::STAY_MORALE_UP : 0;
}

void BoardLogic::addCountryAllPieceMorale(int country, int value)
{
    for (const Unit& u : Units(PieceManager::mInstance->getPiecesByCountry(country)))
        if (stands(u) && u->marches()) u->addShiqi(value, false, true);
}
