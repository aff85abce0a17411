// Whose turn it is. The player's begins with his banner; the computer plays all others, one country after the other.
#include "ai/ai_logic.h"
#include "board/game_event_manager.h"
#include "board/teach_manager.h"
#include "units/general_manager.h"
#include "units/piece_manager.h"

namespace {
constexpr float beforeComputer = 1; // seconds
}

// ---------------------------------------------------------------- the first turn
void BoardLogic::gameStart() { run(begin()); }

Steps BoardLogic::begin()
{
    setGameState(gameState_runing);
    TeachManager::init(*this, teach_);
    const LevelData* level = mBattle.mission.data();
    screen().music(level ? level->mMusic : ""); // a fight for a city: the map's goes on
    if (m_startGameCinemaIdx >= 0 && !continued_) {
        run(screen().openBlackEdge());
        co_await attempt(screen().cinema(m_startGameCinemaIdx, {}));
    }
    if (!continued_) // who stands between two enemies feels it from the start
        for (const Tile& tile : tiles()) attempt([&] { updateCrossMorale(*tile); });
    co_await countryTurn(m_CurrentPlayerCountry);
    showMoveFlags();
}

void BoardLogic::showMoveFlags()
{
    for (const Unit& u : PieceManager::mInstance->getPiecesByCountry(m_CurrentPlayerCountry)) u->showMoveFlag();
}

// ---------------------------------------------------------------- one country after the other
namespace {
void startComputer(BoardLogic& board, int country)
{
    board.screen().countryActs(country);
    if (!AILogic::s_instance) return;
    if (country == board.m_CurrentPlayerCountry) AILogic::s_instance->m_skipAIEft = false;
    AILogic::s_instance->startControl(country, beforeComputer);
}
}

void BoardLogic::startAiControl()
{
    if (isAiContral() || isDecided() || checkWin(true)) return;
    attempt([&] {
        TeachManager::onTurnEnd();
        mOrders.clearSelected();
    });
    m_trunData.mIsAiControl = true;
    attempt([&] {
        mOrders.updateTouch();
        showMoveFlags();
        screen().showCmd({});
        screen().setBackBtnVisiable(false);
        screen().setTurnBtnVisiable(false);
    });
    startComputer(*this, m_CurrentPlayerCountry);
}

void BoardLogic::setNextCountryTurn()
{
    if (isDecided() || mCountries.empty()) return;
    const auto current = std::ranges::find(mCountries, CurRoundCountry());
    const int next = current == mCountries.end() || current + 1 == mCountries.end() ? mCountries.front() : *(current + 1);
    run(countryTurn(next));
    if (next != m_CurrentPlayerCountry && !isDecided()) startComputer(*this, next);
}

namespace {
// The commander's skill hits the weakest enemies in sight when the player has ended his turn, also when an ally is the next to act.
void commanderStrikes(const BoardLogic& board)
{
    Units enemies = PieceManager::mInstance->getPieceDatasByMismatchCamp(board.getPlayerCamp());
    std::erase_if(enemies, [](const Unit& u) { return u->isInMiwu() || !u->attackedAble(); });
    if (enemies.empty()) return;
    std::ranges::stable_sort(enemies, {}, [](const Unit& u) { return u->getCurHp(); });
    const float count = GeneralManager::getCommandSkillValue(enemies.front().get(), attribute_type_Damage30, valueType_num,
                                                             skillTrigger_endTurn, BattleCamp::Enemy);
    enemies.resize(std::min(enemies.size(), std::size_t(std::max(count, 0.f))));
    for (const Unit& u : enemies)
        if (!board.isDecided()) u->excuteDamage(GeneralManager::commanderDamage(), {}, false);
}
}

Steps BoardLogic::countryTurn(int country)
{
    const int before = std::exchange(m_trunData.m_curRoundCountry, country);
    m_trunData.m_curRoundCounterCamp = getCampSideByCountryId(country);
    m_trunData.mIsAiControl = false;
    co_await attempt(changeTurn(before));
    if (country != m_CurrentPlayerCountry || isDecided()) co_return;
    screen().setTurnBtnVisiable(true);
    m_turnDieObjList.clear();
    mOrders.updateTouch();
    if (RoundCount() == 1) TeachManager::start();
    GameEventManager::triggerEvent(gameEventTrigger_type_roundNum, RoundCount());
    GameEventManager::triggerEvent(gameEventTrigger_type_previouActive);
}

// Its parts stand alone: an error in one of them must not keep the others' troops from moving.
Steps BoardLogic::changeTurn(int before)
{
    const int country = CurRoundCountry();
    const auto stock = m_trunData.m_playerData.m_materials;
    if (before != country && before >= 0) attempt([&] { endTurn(before); });
    attempt([&] { beginTurn(country); });
    if (before == m_CurrentPlayerCountry && country != before) attempt([&] { commanderStrikes(*this); });
    const bool again = std::exchange(continued_, false); // the start of a turn that had begun before the battle was left
    attempt([&] { GeneralManager::onTurnStart(country, again); });
    if (country != m_CurrentPlayerCountry) {
        if (mOrders.mCurSelectedTile) mOrders.mCurSelectedTile->tileUnSelected();
        co_return;
    }
    if (AILogic::s_instance) AILogic::s_instance->m_skipAIEft = false;
    if (!again) {
        ++m_trunData.m_RoundCount;
        attempt([&] { mRecord.saveToFile(); });
    }
    if (!checkWin(false)) co_await showTurn(stock);
}

void BoardLogic::endTurn(int country)
{
    for (const Unit& u : Units(PieceManager::mInstance->getPiecesByCountry(country)))
        if (stands(u)) attempt([&] { u->onTurnEnd(country); });
    mFog.closeOpened();
}

void BoardLogic::beginTurn(int country)
{
    const Units units = PieceManager::mInstance->getPiecesByCountry(country);
    for (const Unit& u : units) {
        if (!u.alive() || u->falling()) continue;
        if (u->marches() && u->getMaxHp() > 0 && u->getCurHp() <= 0) { // an error has kept it on its feet
            PieceManager::mInstance->removePiece(u);
            continue;
        }
        u->mPiecesData.m_attackNum = 0;
        u->mPiecesData.m_isMoved = u->mPiecesData.m_isAttack = false;
        attempt([&] { u->newTurnStart(country); });
        attempt([&] { mFog.updateSight(*u); });
    }
    mRecord.countLevels();
    if (country != m_CurrentPlayerCountry) return;
    mRecord.storeTroops();
    mOrders.mPlayerUnUsedPieces.clear();
    for (const Unit& u : units)
        if (u.alive() && u->mBoardTileLogic && !u->IsPlayerAi() && u->canStillAct()) mOrders.mPlayerUnUsedPieces.push_back(u);
}

// ---------------------------------------------------------------- the player's turn
namespace {
void ageRuins(BoardLogic& board)
{
    for (const RuinData& ruin : std::vector(board.mRuinsList))
        if (ruin.m_round <= 0) board.getTileDataByIdx(ruin.m_tileId)->removeRuins();
    for (RuinData& ruin : board.mRuinsList) --ruin.m_round;
}
}

Steps BoardLogic::showTurn(std::array<int, 4> before)
{
    BattleView::Turn banner{.allLost = mAllLost, .killAllNum = mCurKillNum, .lost = std::exchange(mLostPiecesNum, {})};
    if (!mBattle.city)
        for (std::size_t i = 0; i < before.size(); ++i) banner.gained[i] = m_trunData.m_playerData.m_materials[i] - before[i];
    mKillNumInTurn = 0;
    ageRuins(*this);
    co_await view().settle();
    screen().setTurnBtnVisiable(true);
    co_await screen().showTurnPanel(std::move(banner));
}
