#include "ai/ai_logic.h"

#include "ai/mind.h"
#include "ai/product_ai.h"
#include "board/game_event_manager.h"
#include "units/piece_manager.h"

REGISTER_COMPONENT(AILogic)

namespace zem {

namespace {
constexpr double betweenUnits = .5, beforeMove = .2, beforeAttack = 1.5; // seconds, for the player to follow
}

void AILogic::onCreate()
{
    s_instance = *this;
    mBoardLogic = node().get<BoardLogic>();
}

void AILogic::onDestroy()
{
    if (s_instance == Handle(*this)) s_instance = nullptr;
}

Unit AILogic::getCurrentActivePieces() { return s_instance ? s_instance->m_curPl : Unit(); }

bool AILogic::changesPosture(const PiecesLogic& piece, bool defends)
{
    const BoardLogic& board = *piece.mBoardLogic;
    if (piece.CountryCamp() == board.getPlayerCamp()) return false;
    const int balance = board.m_curEnemyNum - board.curPlayerUnitNum - board.m_curPlayerAiNum;
    const std::int64_t change = board.mAiChangeVal, range = board.mAiChangeRange; // a file may say anything
    return defends ? balance > change + range : balance < change - range;
}

bool AILogic::playerIsBeaten(const BoardLogic& board)
{
    constexpr int few = 5, toOne = 3;
    const int left = board.curPlayerUnitNum + board.m_curPlayerAiNum;
    if (left > few || toOne * left > board.m_curEnemyNum) return false;
    const int soon = left + GameEventManager::unitsToCome(board.getPlayerCamp());
    return soon <= few && toOne * soon <= board.m_curEnemyNum;
}

// ---------------------------------------------------------------- a country's turn
void AILogic::startControl(int countryId, float delay)
{
    stop(phase_);
    phase_ = run(turn(countryId, delay));
}

Steps AILogic::turn(int country, float delay)
{
    co_await attempt(play(country, delay));
    if (playsNow(country)) currentAIListComplete();
}

Steps AILogic::play(int country, float delay)
{
    co_await nextFrame(); // whoever hands the turn on ends what he does first
    co_await mBoardLogic->view().pause(delay);
    recodeSkipAiState();
    played_.clear();
    judgement_.emplace(*mBoardLogic, mBoardLogic->getCampSideByCountryId(country));
    for (;;) {
        while (frame_.isFull() || (mBoardLogic->mCurrentState != gameState_runing && !mBoardLogic->isDecided())) co_await nextFrame();
        const Unit piece = playsNow(country) ? nextPiece(country) : Unit();
        if (!piece) co_return;
        if (piece->canBattleAble()) {
            const double began = gameTime();
            co_await runOn(*this, excuteAi(piece));
            toNextAi();
            if (gameTime() > began) co_await mBoardLogic->view().pause(betweenUnits);
        } else
            attempt([&] { piece->node().the<ProductAI>().excuteProduct(); });
    }
}

bool AILogic::playsNow(int country) const
{
    return mBoardLogic->isAiContral() && !mBoardLogic->isDecided() && mBoardLogic->CurRoundCountry() == country;
}

// First whoever raises troops, in the order of the registry, which may change at any time. Then the unit with the most valuable order: so
// blows fall where others have opened the way. Whoever has fallen or changed sides is not in it any more.
Unit AILogic::nextPiece(int country)
{
    const bool players = country == mBoardLogic->m_CurrentPlayerCountry;
    Unit best;
    float worth = 0;
    for (const Unit& u : PieceManager::mInstance->getPiecesByCountry(country)) {
        if (!stands(u) || !u->mBoardTileLogic || (players && !u->IsPlayerAi()) || played_.contains(u->GUID())) continue;
        if (u->canBattleAble() && !u->IsMoved() && !u->IsAttack() && !u->isDiLei()) {
            float now = std::numeric_limits<float>::lowest(); // who can't be judged comes last
            attempt([&] { now = judgement_->best(*u, Judgement::aimOf(*u)).worth; });
            if (!best || now > worth) worth = now, best = u;
            continue;
        }
        played_.insert(u->GUID());
        if (!u->canBattleAble() && u->canProductAble()) return u;
        if (u->canBattleAble()) u->mPiecesData.m_isMoved = u->mPiecesData.m_isAttack = true;
    }
    if (best) played_.insert(best->GUID());
    return best;
}

void AILogic::currentAIListComplete()
{
    m_skipAIEft = m_skipAIEftRecode;
    mBoardLogic->setNextCountryTurn();
}

// ---------------------------------------------------------------- one unit's step
Steps AILogic::excuteAi(Unit unit)
{
    m_curPl = unit;
    skipped_ = m_skipAIEft;
    deed_ = {unit, unit->GUID(), ai_action_none, unit->mBoardTileLogic, unit->mBoardTileLogic, 0};
    Mind mind(unit);
    mind.excuteAi();
    deed_.action = mind.m_curAiAction;
    const Tile to = mind.aiDestination();
    if (!to) co_return;
    const bool marches = to != deed_.from;
    if (marches) co_await aiMove(unit, to);
    if (!stands(unit) || mBoardLogic->isDecided()) co_return; // a place that it has taken may end the battle
    if (const Tile target = mind.aiTarget()) co_await aiAttack(unit, target, marches);
}

Steps AILogic::aiMove(Unit unit, Tile to)
{
    const Tile from = unit->mBoardTileLogic;
    showUnless(from->isInFog() && to->isInFog());
    co_await mBoardLogic->view().look((to->isInFog() ? from : to)->node().position().xy());
    co_await mBoardLogic->view().pause(beforeMove);
    if (!stands(unit)) co_return;
    unit->mDecisionMoveTarget = to;
    co_await runOn(*mBoardLogic, mBoardLogic->move(unit));
    if (unit.alive()) deed_.to = unit->mBoardTileLogic;
}

// As often as it may, and somebody is in reach.
Steps AILogic::aiAttack(Unit unit, Tile target, bool marched)
{
    const Tile from = unit->mBoardTileLogic;
    showUnless(from->isInFog() && target->isInFog());
    if (marched && !from->isInFog())
        co_await mBoardLogic->view().pause(beforeAttack);
    else
        co_await mBoardLogic->view().look((from->isInFog() ? target : from)->node().position().xy());
    constexpr int most = 20; // more than any general grants
    while (stands(unit) && target && !mBoardLogic->isDecided() && deed_.blows < most) {
        ++deed_.blows;
        co_await runOn(*mBoardLogic, mBoardLogic->attack(unit, target, false));
        const Unit next = stands(unit) && !unit->IsAttack() ? Mind(unit).getSurroundMinHpAttackPiece() : Unit();
        target = next ? next->mBoardTileLogic : Tile();
    }
}

// What the player can't see passes without a wait.
void AILogic::showUnless(bool hidden) { m_skipAIEft = skipped_ || hidden; }

void AILogic::toNextAi()
{
    m_skipAIEft = m_skipAIEftRecode;
    if (stands(m_curPl)) {
        m_curPl->mPiecesData.m_isMoved = m_curPl->mPiecesData.m_isAttack = true;
        m_curPl->unSelected({});
    }
    m_curPl = nullptr;
    mDeeds(deed_);
}

}
