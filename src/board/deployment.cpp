/*
 * Keeps the tiles on which the player may place troops, and the units that he has put there. Both
 * deploy methods ask deployTile for a free marked tile, build the unit on it and enter it in
 * deployed_. redeploy trades places only with units of that record, and takeBack strikes a unit
 * from it. deployRest sends whoever is not yet on the board through the same two methods.
 */
#include "board/deployment.h"

#include "board/board_logic.h"
#include "profile/player_data.h"
#include "units/piece_manager.h"

// ---------------------------------------------------------------- where
void Deployment::addDeployTile(int id)
{
    if (std::ranges::find(mPlayerTilesInBattleMode, id) == mPlayerTilesInBattleMode.end()) mPlayerTilesInBattleMode.push_back(id);
}

void Deployment::dumpPlayerDeployTiles(const std::function<bool(int)>& fun) const
{
    // A copy is walked, so fun may change the list without breaking the loop.
    for (const int id : std::vector(mPlayerTilesInBattleMode))
        if (fun(id)) return;
}

void Deployment::showDeployEft()
{
    Tiles marked;
    for (const int id : mPlayerTilesInBattleMode)
        if (const Tile tile = board_.getTileDataByIdx(id)) marked.push_back(tile);
    board_.screen().deployTiles(std::move(marked));
}

void Deployment::disDeployEft() { board_.screen().deployTiles({}); }

namespace {
bool holdsUnit(const BoardTileLogic& tile) { return tile.mObjPiece && !tile.mObjPiece->isMapData() && !tile.mObjPiece->canOccupied(); }
}

Tile Deployment::deployTile(Vec2 pos, const Callback<PiecesLogic&>& callback, int idx) const
{
    // An index other than -1 together with a zero point means any free tile; otherwise only the
    // marked tile under the point will do.
    const bool any = idx != -1 && pos == Vec2{};
    const Tile touched = any ? Tile() : board_.tileAt(pos);
    for (const int id : mPlayerTilesInBattleMode) {
        const Tile tile = board_.getTileDataByIdx(id);
        if (!tile || (any ? holdsUnit(*tile) : tile != touched)) continue;
        if (holdsUnit(*tile)) callback(*tile->mObjPiece);
        // Asked again after the callback: if that has taken the unit back, the tile is free now
        // and is returned. If the unit still stands there, the caller gets an empty tile and
        // places nobody.
        return holdsUnit(*tile) ? Tile() : tile;
    }
    return {};
}

// ---------------------------------------------------------------- who
Unit Deployment::deployMissionModeTroop(int troopIdx, Vec2 pos, const Callback<PiecesLogic&>& callback, int idx)
{
    const auto troop = PlayerData::getTroopData(troopIdx);
    const Tile tile = troop ? deployTile(pos, callback, idx) : Tile();
    if (!tile) return {};
    return deployed_.emplace_back(board_.BuildPieces(troop->m_piecesId, board_.m_CurrentPlayerCountry, tile, false,
                                                     [troopIdx](PiecesLogic& u) { u.mPiecesData.m_troopId = troopIdx; }));
}

Unit Deployment::deployBattleModeTroop(const std::shared_ptr<Army>& army, int generalId, int generalLevel, Vec2 pos,
                                       const Callback<PiecesLogic&>& callback, int idx)
{
    const Tile tile = deployTile(pos, callback, idx);
    if (!tile) return {};
    return deployed_.emplace_back(board_.mFight.placeArmy(army, board_.m_CurrentPlayerCountry, tile, {generalId, generalLevel}));
}

// The mission's own stay where they are.
void Deployment::redeploy(const Unit& unit, const Tile& target)
{
    const Tile from = unit->mBoardTileLogic;
    const Unit other = holdsUnit(*target) ? target->mObjPiece : Unit();
    // Decided before any piece is lifted, so a refusal leaves both tiles as they were.
    if (other && std::ranges::find(deployed_, other) == deployed_.end()) return;
    // The unit leaves its tile first, so that the other one can move in; sight is worked out last,
    // because it is measured from the new tiles.
    from->removeTopPieces();
    if (other) {
        target->removeTopPieces();
        from->addTopPieces(*other);
    }
    target->addTopPieces(*unit);
    board_.mFog.updateSight(*unit);
    if (other) board_.mFog.updateSight(*other);
}

void Deployment::takeBack(const Unit& unit)
{
    // Fetched before the removal, since the tile is still needed once the piece is gone.
    const Tile tile = unit->mBoardTileLogic;
    std::erase(deployed_, unit);
    PieceManager& pieces = *PieceManager::mInstance;
    pieces.RefreshFog(tile);
    pieces.RemoveSpecalTroop(unit->TroopId());
    pieces.removePiece(unit);
    pieces.AddCanAddAreaId(tile->index());
}

void Deployment::deployRest()
{
    // Asks the pieces on the board and not deployed_, so a troop that stands there already is not
    // placed twice, however it came. The calls below pass a zero point with index 0, which
    // deployTile reads as the first free tile.
    const auto isPlaced = [this](auto test) {
        return std::ranges::any_of(PieceManager::mInstance->getPiecesByCountry(board_.m_CurrentPlayerCountry), test);
    };
    if (board_.mBattle.city) {
        for (const FightForCity::Led& led : board_.mFight.playersArmies())
            if (!isPlaced([&](const Unit& u) { return u->mArmy == led.army; }))
                board_.attempt([&] { deployBattleModeTroop(led.army, led.general.id, led.general.level, {}, {}, 0); });
        return;
    }
    for (const int troop : board_.mBattle.troops)
        if (troop != -1 && !isPlaced([&](const Unit& u) { return u->TroopId() == troop; }))
            board_.attempt([&] { deployMissionModeTroop(troop, {}, {}, 0); });
}

std::vector<int> Deployment::typesToDeploy() const
{
    std::vector<int> types;
    if (board_.mBattle.city)
        for (const FightForCity::Led& led : board_.mFight.playersArmies()) types.push_back(led.army->mPiecesId);
    else
        for (const int id : board_.mBattle.troops)
            if (const auto troop = PlayerData::getTroopData(id)) types.push_back(troop->m_piecesId);
    return types;
}
