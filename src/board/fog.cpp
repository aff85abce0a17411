/*
 * Counts for each tile how many of the player's pieces reveal it, and keeps this in step as pieces
 * move, fall or change sides. updateSight compares the tiles stored in a piece with those that it
 * sees now and changes only the counts that differ. Until start has run, updateSight and
 * openAround do nothing. What openAround reveals is counted on top and kept in a list of its own,
 * which closeOpened takes back.
 */
#include "board/fog.h"

#include "board/board_logic.h"
#include "units/piece_manager.h"

namespace {
constexpr float fadeStep = .06f; // tiles clear one after the other
}

// ---------------------------------------------------------------- one piece
void Fog::updateSight(PiecesLogic& piece)
{
    if (!started_) return;
    Tiles now;
    const Tile at = piece.mBoardTileLogic;
    // For a piece that has fallen, stands nowhere or belongs to another camp the list stays empty,
    // and the last loop takes back whatever it had revealed.
    if (at && !piece.falling() && !piece.isMapData() && piece.CountryCamp() == board_.getPlayerCamp()) board_.getShiyeList(now, *at, piece);
    const auto nearer = [&](const Tile& t) { return BoardLogic::getDistanceByTile(*at, *t); };
    // The nearest tiles come first, so the clearing spreads outwards. Without a tile the list is
    // empty, and nearer never touches the null.
    std::ranges::stable_sort(now, {}, nearer);

    const Tiles before = std::exchange(piece.mSeenTiles, now);
    float fade = 0;
    for (const Tile& t : now)
        if (std::ranges::find(before, t) == before.end() && t->setMiwuCountWithAction(t->MiWuCount() + 1, fade)) fade += fadeStep;
    for (const Tile& t : before)
        if (std::ranges::find(now, t) == now.end()) t->setMiWuCount(t->MiWuCount() - 1);
}

void Fog::updateMiWu(Tile now)
{
    const Unit top = now->mObjPiece;
    if (!top) return;
    if (top->CountryCamp() == board_.getPlayerCamp()) return updateSight(*top);
    // A piece of another camp reveals nothing; it is only shown or hidden by the fog on its own
    // tile.
    if (now->isInFog())
        top->hide();
    else
        top->show();
}

void Fog::withdrawSight(PiecesLogic& piece)
{
    for (const Tile& t : std::exchange(piece.mSeenTiles, {})) t->setMiWuCount(t->MiWuCount() - 1);
}

void Fog::UpdateDieMiWu(Tile at)
{
    if (at->mObjPiece) withdrawSight(*at->mObjPiece);
}

void Fog::UpdateOccupyMiWu(Tile at)
{
    // If the lower piece can be occupied, it is the one that was captured, and not the unit
    // standing on it.
    const bool below = at->mObjPiece2 && at->mObjPiece2->canOccupied();
    if (const Unit taken = below ? at->mObjPiece2 : at->mObjPiece) updateSight(*taken);
}

// ---------------------------------------------------------------- the whole board
void Fog::start()
{
    started_ = true;
    Units others = PieceManager::mInstance->getPieceDatasByMismatchCamp(board_.getPlayerCamp());
    if (board_.continues()) std::erase_if(others, [](const Unit& u) { return u->isDiLei(); }); // the record knows which mines were found
    for (const Unit& u : others)
        if (u->canBattleAble() && !u->isBuildPiece()) u->hide();
    for (const Unit& u : PieceManager::mInstance->getPieceDatasByCamp(board_.getPlayerCamp())) updateSight(*u);
    // Mines can be judged only after the player's pieces have cleared their tiles above.
    for (const Unit& u : others)
        if (u->isDiLei() && !u->mBoardTileLogic->isInFog()) u->show();
}

void Fog::openAround(const BoardTileLogic& tile)
{
    if (!started_) return;
    Tiles seen = board_.getSurroundTiles(tile);
    seen.emplace_back(tile);
    float fade = 0;
    for (const Tile& t : seen) {
        // One tile is counted once at most, to match the single step down in closeOpened.
        if (std::ranges::find(openedForTurn_, t) != openedForTurn_.end()) continue;
        t->setMiwuCountWithAction(t->MiWuCount() + 1, fade += fadeStep);
        openedForTurn_.push_back(t);
    }
}

void Fog::closeOpened()
{
    for (const Tile& t : std::exchange(openedForTurn_, {})) t->setMiWuCount(t->MiWuCount() - 1);
}
