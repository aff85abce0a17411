// What is to be done, whether it is done, and the end of the battle.
#include "board/game_event_manager.h"
#include "profile/troop.h"
#include "units/piece_manager.h"

using namespace BoardTask;

namespace {
// What has to be beaten, or keeps a side in the battle: neither ground nor hidden mines.
bool counts(const Unit& u) { return stands(u) && !u->isMapData() && !u->isDiLei(); }
}

Units BoardLogic::unitsOf(int country) const
{
    Units units = PieceManager::mInstance->getPiecesByCountry(country);
    std::erase_if(units, [](const Unit& u) { return !counts(u); });
    return units;
}

bool BoardLogic::hasEnemies(const std::function<bool(const PiecesLogic&)>& test) const
{
    return std::ranges::any_of(mCountries, [&](int country) {
        return country != m_CurrentPlayerCountry && getCampSideByCountryId(country) != getPlayerCamp() &&
               std::ranges::any_of(unitsOf(country), [&](const Unit& u) { return test(*u); });
    });
}

// ---------------------------------------------------------------- main tasks
BoardLogic::TaskState BoardLogic::judge(const GameTaskData& task, bool turnEnds)
{
    const bool late = turnEnds && task.m_TurnNum >= 0 && RoundCount() >= task.m_TurnNum;
    const auto state = [](bool met) { return met ? TaskState::met : TaskState::open; };
    const auto ours = [this](const Unit& u) { return u->CountryCamp() == getPlayerCamp(); };
    const auto safe = [&](const Unit& u) { return stands(u) && (!u->canOccupied() || ours(u)); };
    const Units& targets = task.m_objList;
    switch (task.m_taskType) {
    case GameMianTask_occupyAllCity:
        return late ? TaskState::failed : state(!hasEnemies([](const PiecesLogic& p) { return p.canOccupied(); }));
    case GameMianTask_clearEnemy: return late ? TaskState::failed : state(!hasEnemies([](const PiecesLogic&) { return true; }));
    case GameMianTask_occupyTargets:
        if (late) return TaskState::failed;
        return state(std::ranges::all_of(targets, [&](const Unit& u) { return !stands(u) || !u->canOccupied() || ours(u); }));
    case GameMianTask_clearTarget:
        if (late) return TaskState::failed;
        return state(std::ranges::all_of(targets, [&](const Unit& u) { return !stands(u) || (u->canOccupied() && ours(u)); }));
    case GameMianTask_protectedTargets:
        if (late || !hasEnemies([](const PiecesLogic&) { return true; })) return TaskState::met;
        return std::ranges::any_of(targets, safe) ? TaskState::open : TaskState::failed;
    case GameMianTask_protectedTargetsAll:
        if (late || !hasEnemies([](const PiecesLogic&) { return true; })) return TaskState::met;
        if (!std::ranges::all_of(targets, safe)) return TaskState::failed;
        return state(task.m_TurnNum < 0 || RoundCount() >= task.m_TurnNum);
    case GameMianTask_movetToDestination: return late ? TaskState::failed : judgeMarch(task);
    default: return TaskState::open;
    }
}

BoardLogic::TaskState BoardLogic::judgeMarch(const GameTaskData& task) const
{
    TaskState state = TaskState::met;
    for (std::size_t i = 0; i < task.m_objList.size(); ++i) {
        const Unit& mover = task.m_objList[i];
        if (!stands(mover)) return TaskState::failed;
        const Tile to = i < task.m_tileList.size() ? task.m_tileList[i] : Tile();
        if (to) mover->setMoveToTargetAIDestination(to->index());
        if (mover->mBoardTileLogic != to) state = TaskState::open;
    }
    return state;
}

// The first task decides the victory. Later ones can only be lost, unless somebody has to arrive somewhere.
BoardLogic::TaskState BoardLogic::judgeMission(bool turnEnds)
{
    bool win = true;
    for (const GameTaskData& task : m_GameTask) {
        const TaskState state = judge(task, turnEnds);
        if (state == TaskState::failed) return state;
        if (state == TaskState::open) win = false;
        if (state == TaskState::met && task.m_taskType == GameMianTask_movetToDestination) win = true;
        if (win) break;
    }
    const bool alone = unitsOf(m_CurrentPlayerCountry).empty();
    return alone ? TaskState::failed : win ? TaskState::met : TaskState::open;
}

// ---------------------------------------------------------------- a fight for a city
BoardLogic::TaskState BoardLogic::judgeFight() const
{
    const bool attacks = mBattle.city->playerAttacks;
    const int limit = m_GameTask.empty() ? -1 : m_GameTask[0].m_TurnNum;
    if (limit >= 0 && RoundCount() >= limit) return attacks ? TaskState::failed : TaskState::met;

    Units others;
    for (const int country : mCountries)
        if (country != m_CurrentPlayerCountry) others = unitsOf(country);
    const Units own = unitsOf(m_CurrentPlayerCountry);
    const auto beaten = [](const Units& side) { return side.empty() || (side.size() == 1 && side[0]->isBuildPiece()); };
    const auto isTown = [](const Unit& u) { return u->typeOf(pieces_type_town); };
    if (attacks) return beaten(own) ? TaskState::failed : beaten(others) ? TaskState::met : TaskState::open;
    if (beaten(others)) return TaskState::met;
    return own.size() > 1 && std::ranges::any_of(own, isTown) ? TaskState::open : TaskState::failed;
}

// ---------------------------------------------------------------- the end
bool BoardLogic::checkWin(bool checkRoundFalg)
{
    if (isDecided()) return true;
    const TaskState state = mBattle.city ? judgeFight() : judgeMission(checkRoundFalg);
    updateBranchTask(state == TaskState::met);
    if (state == TaskState::open) return false;
    GameOver(state == TaskState::met);
    return true;
}

void BoardLogic::GameOver(bool win)
{
    setGameState(gameState_over);
    mWon = win;
    store(troopTmpDic);
    updateTouch();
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
    BattleResult result{!mWon ? End::retreated : *mWon ? End::won : End::lost, mCurKillNum, mAllLost};
    for (const Led& led : fighters_) result.troops.push_back({led.legion, led.slot, led.army->mCurHp});
    return result;
}

void BoardLogic::handBack()
{
    if (const auto ended = std::exchange(mBattle.ended, nullptr)) ended(result());
}

// ---------------------------------------------------------------- a death
void BoardLogic::PiecesDie(Unit dead, Unit attacker)
{
    const Tile at = dead->mBoardTileLogic;
    const bool ours = dead->CountryCamp() == getPlayerCamp();
    const bool playerKills = !ours && (!attacker || (attacker->CountryIdx() == m_CurrentPlayerCountry && !attacker->IsPlayerAi()));
    withdrawSight(*dead);
    if (ours && !dead->IsPlayerAi()) {
        mLostPiecesNum.push_back(dead->PiecesIdx());
        ++mAllLost;
    }
    if (playerKills) {
        addMaterial(materials_honor, dead->ConfigData().mHonorByDie);
        ++mCurKillNum;
        ++mKillNumInTurn;
        if (attacker) ++m_KillNumTask[attacker->getPieceType()][dead->getPieceType()];
    }
    if (dead->CountryIdx() == m_CurrentPlayerCountry && at) m_turnDieObjList.push_back(at);
    view().sound(ours ? "morale_down" : "morale_up");
    PieceManager::mInstance->removePiece(dead);
    removeFromUnUsedPieces(*dead);
    dead->uncount();
    if (attacker) rewardKiller(*attacker, *dead);
    if (at) calcuCrossMorale(at, false);
    if (dead->mPiecesData.mArmy) dead->mPiecesData.mArmy->mCurHp = -1;
    GameEventManager::triggerEvent(ours ? gameEventTrigger_type_MyDie : gameEventTrigger_type_EnemyDie, 0, dead);
    checkWin(false);
}

void BoardLogic::rewardKiller(PiecesLogic& killer, const PiecesLogic& dead)
{
    if (killer.falling()) return;
    if (!mBattle.city) {
        const int higher = std::max(dead.Rank() - killer.Rank(), 0);
        killer.addExp(int(std::ceil((1 + .05f * float(higher)) * float(dead.ConfigData().m_dropExp))), false);
    }
    killer.addKillNum();
    if (SpecialTroop* troop = killer.getTroopData(); troop && dead.CountryIdx() >= 0)
        troop->addTroopKilledNum(CountryType(dead.CountryIdx()));
    addCountryAllPieceMorale(killer.CountryIdx(), ConstantData::KILL_MORALE_UP);
    if (killer.isPao() && dead.mBoardTileLogic) leaveRuins(*dead.mBoardTileLogic);
    killer.mPiecesData.m_isAttack = !killer.canAttackAgain();
}

// Neither in water and on rocks, nor where a town stands.
void BoardLogic::leaveRuins(BoardTileLogic& tile)
{
    constexpr pieces_type bare[] = {pieces_heliu, pieces_haiyang, pieces_type_shandi, piece_qiaoliang, piece_ice};
    const Unit& ground = tile.mObjPiece;
    if (ground && (ground->canOccupied() || std::ranges::find(bare, ground->getPieceType()) != std::end(bare))) return;
    tile.createRuins();
}
