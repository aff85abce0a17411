// Before the first turn the player places his troops.
#include "board/board_logic.h"
#include "profile/player_data.h"
#include "units/piece_manager.h"

// ---------------------------------------------------------------- where
void BoardLogic::addDeployTile(int id)
{
    if (std::ranges::find(mPlayerTilesInBattleMode, id) == mPlayerTilesInBattleMode.end()) mPlayerTilesInBattleMode.push_back(id);
}

void BoardLogic::dumpPlayerDeployTiles(const std::function<bool(int)>& fun) const
{
    for (const int id : std::vector(mPlayerTilesInBattleMode))
        if (fun(id)) return;
}

void BoardLogic::showDeployEft()
{
    Tiles marked;
    for (const int id : mPlayerTilesInBattleMode)
        if (const Tile tile = getTileDataByIdx(id)) marked.push_back(tile);
    screen().deployTiles(std::move(marked));
}

void BoardLogic::disDeployEft() { screen().deployTiles({}); }

namespace {
bool holdsUnit(const BoardTileLogic& tile) { return tile.mObjPiece && !tile.mObjPiece->isMapData() && !tile.mObjPiece->canOccupied(); }
}

// The tile under a finger, or, for a number and no point, the first free one. Whoever stands there may be taken back.
Tile BoardLogic::deployTile(Vec2 pos, const Callback<PiecesLogic&>& callback, int idx) const
{
    const bool any = idx != -1 && pos == Vec2{};
    const Tile touched = any ? Tile() : tileAt(pos);
    for (const int id : mPlayerTilesInBattleMode) {
        const Tile tile = getTileDataByIdx(id);
        if (!tile || (any ? holdsUnit(*tile) : tile != touched)) continue;
        if (holdsUnit(*tile)) callback(*tile->mObjPiece);
        return holdsUnit(*tile) ? Tile() : tile;
    }
    return {};
}

// ---------------------------------------------------------------- who
Unit BoardLogic::deployMissionModeTroop(int troopIdx, Vec2 pos, Callback<PiecesLogic&> callback, int idx)
{
    const auto troop = PlayerData::getTroopData(troopIdx);
    const Tile tile = troop ? deployTile(pos, callback, idx) : Tile();
    if (!tile) return {};
    return deployed_.emplace_back(BuildPieces(troop->m_piecesId, m_CurrentPlayerCountry, tile, false,
                                              [troopIdx](PiecesLogic& u) { u.mPiecesData.m_troopId = troopIdx; }));
}

Unit BoardLogic::deployBattleModeTroop(std::shared_ptr<Army> army, int generalId, int generalLevel, Vec2 pos,
                                       Callback<PiecesLogic&> callback, int idx)
{
    const Tile tile = deployTile(pos, callback, idx);
    if (!tile) return {};
    return deployed_.emplace_back(placeArmy(army, m_CurrentPlayerCountry, tile, {generalId, generalLevel}));
}

// The mission's own stay where they are.
void BoardLogic::redeploy(const Unit& unit, const Tile& target)
{
    const Tile from = unit->mBoardTileLogic;
    const Unit other = holdsUnit(*target) ? target->mObjPiece : Unit();
    if (other && std::ranges::find(deployed_, other) == deployed_.end()) return;
    from->removeTopPieces();
    if (other) {
        target->removeTopPieces();
        from->addTopPieces(*other);
    }
    target->addTopPieces(*unit);
    updateSight(*unit);
    if (other) updateSight(*other);
}

void BoardLogic::takeBack(const Unit& unit)
{
    const Tile tile = unit->mBoardTileLogic;
    std::erase(deployed_, unit);
    PieceManager& pieces = *PieceManager::mInstance;
    pieces.RefreshFog(tile);
    pieces.RemoveSpecalTroop(unit->TroopId());
    pieces.removePiece(unit);
    pieces.AddCanAddAreaId(tile->index());
}

void BoardLogic::RemoveTempSpecialTroop(int id) { troopTmpDic.erase(id); }

// Whom nobody has placed takes the first free tile.
void BoardLogic::deployRest()
{
    const auto isPlaced = [this](auto test) {
        return std::ranges::any_of(PieceManager::mInstance->getPiecesByCountry(m_CurrentPlayerCountry), test);
    };
    if (mBattle.city) {
        for (const Led& led : playersArmies())
            if (!isPlaced([&](const Unit& u) { return u->mArmy == led.army; }))
                deployBattleModeTroop(led.army, led.general.id, led.general.level, {}, {}, 0);
        return;
    }
    for (const int troop : mBattle.troops)
        if (troop != -1 && !isPlaced([&](const Unit& u) { return u->TroopId() == troop; })) deployMissionModeTroop(troop, {}, {}, 0);
}

std::vector<int> BoardLogic::typesToDeploy() const
{
    std::vector<int> types;
    if (mBattle.city)
        for (const Led& led : playersArmies()) types.push_back(led.army->mPiecesId);
    else
        for (const int id : mBattle.troops)
            if (const auto troop = PlayerData::getTroopData(id)) types.push_back(troop->m_piecesId);
    return types;
}
