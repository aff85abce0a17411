// The end of a unit, and of the battle.
#include "board/game_event_manager.h"
#include "foundation/ford.h"
#include "profile/troop.h"
#include "units/piece_manager.h"

// ---------------------------------------------------------------- the end
bool BoardLogic::checkWin(bool checkRoundFalg)
{
    if (isDecided()) return true;
    Goals::State state = Goals::State::open;
    attempt([&] {
        state = mBattle.city ? mFight.judge() : mGoals.judge(checkRoundFalg);
        mGoals.updateBranchTask(state == Goals::State::met);
    });
    if (state == Goals::State::open) return false;
    GameOver(state == Goals::State::met);
    return true;
}

void BoardLogic::GameOver(bool win)
{
    setGameState(gameState_over);
    mWon = win;
    mOrders.updateTouch();
    run(showEnd(win));
}

Steps BoardLogic::showEnd(bool win)
{
    constexpr double lastFall = 1.2;
    co_await eventsOver();
    co_await view().pause(lastFall);
    setGameState(gameState_exited);
    screen().showGameEndEft(win);
}

BattleResult BoardLogic::result() const
{
    using End = BattleResult::End;
    return {!mWon   ? End::retreated
            : *mWon ? End::won
                    : End::lost,
            mCurKillNum, mAllLost, mFight.troops(), mBattle.city ? mFight.loot() : std::array<int, 3>{}};
}

void BoardLogic::handBack()
{
    if (mBattle.city) attempt([this] { mRecord.storeDeeds(); });
    if (const auto ended = std::exchange(mBattle.ended, nullptr)) attempt([&] { ended(result()); });
}

// ---------------------------------------------------------------- a death
namespace {
// Neither in water and on rocks, nor where a town stands.
void leaveRuins(BoardTileLogic& tile)
{
    constexpr pieces_type bare[] = {pieces_heliu, pieces_haiyang, pieces_type_shandi, piece_qiaoliang, piece_ford, piece_ice};
    const Unit& ground = tile.mObjPiece;
    if (ground && (ground->canOccupied() || std::ranges::find(bare, ground->getPieceType()) != std::end(bare))) return;
    tile.createRuins();
}

void rewardKiller(BoardLogic& board, PiecesLogic& killer, const PiecesLogic& dead)
{
    if (killer.falling()) return;
    if (!board.mBattle.city) {
        const int higher = std::max(dead.Rank() - killer.Rank(), 0);
        killer.addExp(int(std::ceil((1 + .05f * float(higher)) * float(dead.ConfigData().m_dropExp))), false);
    }
    killer.addKillNum();
    if (killer.TroopId() >= 0 && dead.CountryIdx() >= 0) board.mRecord.countKill(killer.TroopId(), CountryType(dead.CountryIdx()));
    board.addCountryAllPieceMorale(killer.CountryIdx(), ConstantData::KILL_MORALE_UP);
    if (killer.isPao() && dead.mBoardTileLogic) leaveRuins(*dead.mBoardTileLogic);
    killer.mPiecesData.m_isAttack = !killer.canAttackAgain();
}
}

void BoardLogic::PiecesDie(Unit dead, Unit attacker)
{
    const Tile at = dead->mBoardTileLogic;
    const bool ours = dead->CountryCamp() == getPlayerCamp();
    const bool playerKills = !ours && (!attacker || (attacker->CountryIdx() == m_CurrentPlayerCountry && !attacker->IsPlayerAi()));
    mFog.withdrawSight(*dead);
    const bool lent = dead->CountryIdx() == m_CurrentPlayerCountry && dead->IsPlayerAi(); // the player's, but led by the computer
    if (ours && !lent) {
        mLostPiecesNum.push_back(dead->PiecesIdx());
        ++mAllLost;
    }
    if (playerKills) {
        addMaterial(materials_honor, dead->ConfigData().mHonorByDie);
        flushMaterial(); // the commander's skill may be paid now
        ++mCurKillNum;
        ++mKillNumInTurn;
        if (attacker) ++m_KillNumTask[attacker->getPieceType()][dead->getPieceType()];
    }
    if (dead->CountryIdx() == m_CurrentPlayerCountry && at) m_turnDieObjList.push_back(at);
    view().sound(ours ? "morale_down" : "morale_up");
    PieceManager::mInstance->removePiece(dead);
    mOrders.removeFromUnUsedPieces(*dead);
    dead->uncount();
    if (attacker) rewardKiller(*this, *attacker, *dead);
    if (at) calcuCrossMorale(at, false);
    if (dead->mPiecesData.mArmy) dead->mPiecesData.mArmy->mCurHp = -1;
    GameEventManager::triggerEvent(ours ? gameEventTrigger_type_MyDie : gameEventTrigger_type_EnemyDie, 0, dead);
    run(judge());
}
