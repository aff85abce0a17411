// What the board makes of a move and of an attack: who lies in ambush, which place is taken, and who takes the next order.
#include "board/game_event_manager.h"
#include "board/teach_manager.h"
#include "foundation/text.h"
#include "units/neighbours.h"
#include "units/piece_manager.h"

// ---------------------------------------------------------------- orders
void BoardLogic::onPiecesStartFight(Unit, Unit) { onPiecesStartMove({}); }

void BoardLogic::onPiecesStartMove(Unit)
{
    if (isAiContral()) return;
    mOrders.setUnderWay(true);
    mOrders.updateTouch();
}

// ---------------------------------------------------------------- the end of a move
namespace {
void takePlace(BoardLogic& board, const BoardTileLogic& tile)
{
    const Unit taker = tile.mObjPiece, place = tile.mObjPiece2;
    if (!taker || !place || !place->canOccupied() || !taker->occupyAble() || place->CountryIdx() == board.CurRoundCountry()) return;
    if (!place->isFreeFor(*taker)) return;
    const bool anAllysOwn = place->CountryIdx() == board.m_CurrentPlayerCountry && place->CountryCamp() == taker->CountryCamp();
    if (anAllysOwn) return; // the computer leaves the player what is his
    place->occupied(taker);
    const bool ours = taker->CountryCamp() == board.getPlayerCamp();
    board.view().sound(ours ? "morale_up" : "morale_down");
    GameEventManager::triggerEvent(ours ? gameEventTrigger_type_Occop : gameEventTrigger_type_Occoped, 0, taker, tile);
}

// Ambushers; the last one found strikes first.
void findAmbush(BoardLogic& board, const PiecesLogic& mover)
{
    const BoardTileLogic& here = *mover.mBoardTileLogic;
    if (!mover.isPlane() && !mover.isNavy())
        forNeighbours(here, [&](const PiecesLogic& enemy, int) {
            const Tile from = enemy.mBoardTileLogic;
            if (enemy.CountryCamp() != board.CurRoundCountryCamp() && enemy.isInMiwu() && enemy.canBattleAble() &&
                enemy.cheackAttackByBullet())
                board.m_zaoYuZhanAttacker.push_back(from);
        });
    if (here.hasEnemyDeiLei(mover.CountryCamp())) board.m_zaoYuZhanAttacker.emplace_back(here);
    if (board.InZaoyuzhan()) board.view().sound("unit_ambushed");
}
}

Steps BoardLogic::onPiecesMoved(Unit unit)
{
    const Tile here = unit->mBoardTileLogic;
    const bool playerMoves = !isAiContral();
    if (playerMoves) findAmbush(*this, *unit);
    mFog.updateMiWu(here);
    takePlace(*this, *here);
    if (InZaoyuzhan()) {
        unit->clearAllMoveEndCallback(); // the attack that should have followed
        unit->mPiecesData.m_isMoved = unit->mPiecesData.m_isAttack = true;
        unit->clearAttackAbleList();
        screen().ranges(unit);
        unit->showMoveFlag();
        screen().choose(here);
        screen().announce(Msg::getMsgByKey("key_ambush"));
    }
    calcuCrossMorale(here, true);
    mOrders.setUnderWay(playerMoves && InZaoyuzhan());
    if (playerMoves && !InZaoyuzhan()) mOrders.chooseAgain(unit);
    if (!unit->canStillAct()) mOrders.removeFromUnUsedPieces(*unit);
    GameEventManager::triggerEvent(gameEventTrigger_type_StandHere, 0, unit, here);
    here->removeRuins();
    TeachManager::onPiecesMoved(*unit);
    co_await judge();
    if (!InZaoyuzhan()) co_return;

    co_await ambush(unit);
    mOrders.setUnderWay(false);
    mOrders.chooseAgain(unit);
}

// ---------------------------------------------------------------- ambushes
Steps BoardLogic::ambush(Unit victim)
{
    constexpr double betweenBlows = .5;
    const Tile here = stands(victim) ? victim->mBoardTileLogic : Tile();
    if (here && InZaoyuzhan()) co_await view().look(here->node().position().xy());
    while (InZaoyuzhan() && stands(victim) && !isDecided()) {
        const Tile from = m_zaoYuZhanAttacker.back();
        const Unit mine = from == here ? here->getDiLeiPieceLogic() : Unit();
        if (mine) {
            mine->show();
            view().sound("mine_bomb");
            co_await view().mineWarning(mine);
        }
        const Unit striker = mine ? mine : from->mObjPiece;
        if (striker != victim && stands(striker) && stands(victim)) co_await attack(striker, here, false);
        if (mine.alive()) PieceManager::mInstance->removePiece(mine);
        if (InZaoyuzhan()) m_zaoYuZhanAttacker.pop_back();
        if (InZaoyuzhan()) co_await view().pause(betweenBlows);
    }
    m_zaoYuZhanAttacker.clear();
}

// ---------------------------------------------------------------- the end of an attack
void BoardLogic::onAttackEvent(Unit attacker, Unit defender)
{
    if (InZaoyuzhan()) return;
    if (!isAiContral())
        mOrders.takeNextOrder(attacker);
    else if (defender && defender->CountryCamp() == getPlayerCamp())
        view().sound("morale_down");
    TeachManager::onAttackEvent(attacker, defender);
}
