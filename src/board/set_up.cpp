// How a board begins: its grid and registries, then what a level, a mission's record or a fight for a city puts on it.
#include "ai/ai_logic.h"
#include "ai/product_ai.h"
#include "board/game_event_manager.h"
#include "board/teach_manager.h"
#include "foundation/gameobject_pool.h"
#include "profile/player_data.h"
#include "units/general_manager.h"
#include "units/piece_manager.h"
#include "units/science_manager.h"

#include <numeric>

void BoardLogic::onCreate()
{
    PieceManager::init(*this);
    GeneralManager::init(*this);
    ScienceManager::init(*this);
    setGameState(gameState_init);
    if (mtileNum_W > 0) createBoard();
}

void BoardLogic::onDestroy()
{
    PiecesLogic::mBuildList.clear();
    GameobjectPool::getIntance().clearCall();
    GameEventManager::OnDestroy();
    GeneralManager::OnDestroy();
    TeachManager::exitGame();
}

// ---------------------------------------------------------------- the opening
void BoardLogic::onStart() { run(open()); }

namespace {
// At the player's first place; when the battle goes on, at a place of his that raises troops, or at the one of his units that is most amid
// the others.
Vec2 firstLook(const BoardLogic& board)
{
    if (!board.continues()) {
        const std::vector<int>& deployTiles = board.mDeployment.mPlayerTilesInBattleMode;
        const Tile focus = deployTiles.empty() ? Tile() : board.getTileDataByIdx(deployTiles[0]);
        return focus ? focus->node().position().xy() : Vec2();
    }
    const Units& units = PieceManager::mInstance->getPiecesByCountry(board.m_CurrentPlayerCountry);
    const auto town = std::ranges::find_if(units, [](const Unit& u) { return u->typeOf(pieces_type_productBuilding); });
    if (town != units.end()) return (*town)->node().position().xy();
    std::vector<Vec2> places;
    for (const Unit& u : units)
        if (!u->isBuildPiece()) places.push_back(u->node().position().xy());
    if (places.empty()) return {};
    const Vec2 middle = std::accumulate(places.begin(), places.end(), Vec2()) / float(places.size());
    return *std::ranges::min_element(places, {}, [&](Vec2 p) { return (p - middle).length(); });
}
}

Steps BoardLogic::open()
{
    m_BoardW = mtileW * float(mtileNum_W + 1);
    m_BoardH = mtileH * float(mtileNum_H + 1);
    setGameState(gameState_initFog);
    attempt([&] { mFog.start(); });
    co_await attempt(screen().opening());
    run(screen().look(firstLook(*this)));
    if (!continued_ && (mBattle.city || mBattle.troops != Battle::noTroops())) {
        setGameState(gameState_deploy);
        mOrders.updateTouch();
        screen().music(""); // nobody places his troops in silence
        co_await attempt(screen().deploy());
        mDeployment.deployRest();
    }
    gameStart();
}

// While an event runs, the player waits.
void BoardLogic::onGameEventStart()
{
    if (!isDecided()) setGameState(gameState_handleEvent);
    mOrders.updateTouch();
}

void BoardLogic::onGameEventComplete()
{
    if (mCurrentState == gameState_handleEvent) setGameState(mPreState);
    mOrders.updateTouch();
    if (mOrders.takesOrders()) mOrders.reselectCurrentTile(); // others may stand around it now
}

Steps BoardLogic::eventsOver()
{
    while (GameEventManager::isEventActive()) co_await nextFrame();
}

Steps BoardLogic::judge()
{
    co_await eventsOver();
    checkWin(false);
}

// ---------------------------------------------------------------- out of a level file
namespace {
// Markers are places, not pieces.
void mark(BoardLogic& board, const PiecesConfig& type, int tile)
{
    const char* troops = board.mBattle.city ? "p_mark_troop_0" : "p_mark_troop_";
    if (type.mPrefabPath.find(troops) != std::string::npos) board.mDeployment.addDeployTile(tile);
    board.mFight.mark(type, tile);
}

void putOnBoard(BoardLogic& board, const LevelPiece& piece)
{
    const PiecesConfig& type = GameConfigData::mPiecesConfig.at(piece.type);
    const Tile tile = board.getTileDataByIdx(piece.tile);
    if (!tile) throw BadBytes(fmt::format("{} stands on tile {}, which does not exist", type.mPrefabPath, piece.tile));
    if (type.mType == pieces_troop) return mark(board, type, piece.tile);
    const bool fight = board.mBattle.city.has_value();
    const bool building = GameConfigData::isPieceTypeOf(pieces_type_building, type);
    if (fight && !building && !GameConfigData::isPieceTypeOf(pieces_type_Map, type)) return; // the legions bring their own troops

    PiecesLogic& unit = PieceManager::createPieces(type, board.node()).the<PiecesLogic>();
    unit.loadData(piece.piece);
    if (fight && building) board.mFight.giveToOwner(unit);
    PieceManager::place(unit, tile, unit.isDiLei() ? Slot::mine : piece.layer == 2 ? Slot::under : Slot::top);
    PieceManager::addPieces(unit, unit.CountryIdx());
}
}

void BoardLogic::stand(const LevelFile& level)
{
    setGameState(gameState_loadPieces);
    m_CurrentPlayerCountry = level.m_CurrentPlayerCountry;
    m_startGameCinemaIdx = level.m_startGameCinemaIdx;
    mCountries = level.mCountries;
    mCountrySide = level.mCountrySide;
    m_enemyTech = level.m_enemyTech;
    mAiChangeVal = level.mAiChangeVal;
    mAiChangeRange = level.mAiChangeRange;
    teach_ = level.teach;
    const bool fight = mBattle.city.has_value();
    if (fight) mFight.setSides();
    m_trunData = {};
    m_trunData.m_curRoundCountry = m_trunData.m_firstRoundCountry = m_trunData.m_playerData.m_myCountry = m_CurrentPlayerCountry;
    m_trunData.m_curRoundCounterCamp = m_trunData.m_playerData.m_myCountryCamp = getPlayerCamp();
    m_trunData.m_playerData.m_materials =
        fight ? mBattle.city->stocks : std::array{level.m_initGold, level.m_initOil, level.m_initSteel, 0};

    for (const LevelPiece& piece : level.pieces) putOnBoard(*this, piece);
    mGoals.load(level.m_GameTask, level.mBranchTask);
    if (fight) mFight.placeFighters();
    finish(level.events);
    if (mBattle.leader < 0 || fight) return;
    GeneralManager::setCommanderGeneral(mBattle.leader);
    mRecord.setPlayerNeedSave();
}

void BoardLogic::finish(const std::vector<EventRecord>& events, const std::vector<int>& happened)
{
    if (std::ranges::find(mCountries, m_CurrentPlayerCountry) == mCountries.end())
        throw BadBytes("the player's country is not among those that fight"); // his turn would never come
    PieceManager::mInstance->begin();
    GameEventManager::init(*this, events, happened);
    GameEventManager::addStartHandleListener({*this, &BoardLogic::onGameEventStart});
    GameEventManager::addHandleCompleteListener({*this, &BoardLogic::onGameEventComplete});
}

// ---------------------------------------------------------------- a mission's record
namespace {
engine::OrderedMap<int, int> turnsWithoutProduct()
{
    engine::OrderedMap<int, int> turns;
    for (const auto& [country, units] : PieceManager::mInstance->mPieces)
        for (const Unit& u : units)
            if (const ProductAI* place = u->node().get<ProductAI>(); place && place->m_roundCount) turns[u->GUID()] = place->m_roundCount;
    return turns;
}

void setTurnsWithoutProduct(const engine::OrderedMap<int, int>& turns)
{
    for (const auto& [guid, count] : turns)
        if (const Unit place = PieceManager::mInstance->getPieceLogicByGuid(guid); place && place->node().get<ProductAI>())
            place->node().the<ProductAI>().m_roundCount = count;
}
}

MissionFile BoardLogic::record() const
{
    MissionFile file;
    file.m_CurrentPlayerCountry = m_CurrentPlayerCountry;
    file.m_curEnemyNum = m_curEnemyNum;
    file.curPlayerUnitNum = curPlayerUnitNum;
    file.mCurKillNum = mCurKillNum;
    file.mAllLost = mAllLost;
    file.mCountries = mCountries;
    file.mCountrySide = mCountrySide;
    file.m_enemyTech = m_enemyTech;
    file.m_leaderIdx = mBattle.leader;
    file.m_troopIdxInGame = mBattle.troops;
    file.m_curUsedGeneralIngame = mBattle.usedGenerals;
    file.turn = m_trunData;
    file.pieces = PieceManager::mInstance->saveToBuffer();
    file.events = GameEventManager::records();
    mGoals.save(file);
    for (const auto& [type, count] : m_BuildNumTask) file.m_BuildNumTask[type] = count;
    for (const auto& [killer, victims] : m_KillNumTask)
        for (const auto& [victim, count] : victims) file.m_KillNumTask[killer][victim] = count;
    file.commander = GeneralManager::onSaveToFile();
    file.order = GeneralManager::order();
    file.mAiChangeVal = mAiChangeVal;
    file.mAiChangeRange = mAiChangeRange;
    file.m_roundCount = turnsWithoutProduct();
    file.mTriggeredEvent = GameEventManager::happened();
    for (const auto& [id, troop] : troopTmpDic) file.troops.push_back(troop);
    return file;
}

void BoardLogic::stand(const MissionFile& file)
{
    setGameState(gameState_loadPieces);
    m_CurrentPlayerCountry = file.m_CurrentPlayerCountry;
    mCurKillNum = file.mCurKillNum;
    mAllLost = file.mAllLost;
    mCountries = file.mCountries;
    mCountrySide = file.mCountrySide;
    m_enemyTech = file.m_enemyTech;
    mBattle.leader = file.m_leaderIdx;
    mBattle.troops = file.m_troopIdxInGame;
    mBattle.usedGenerals = file.m_curUsedGeneralIngame;
    m_trunData = file.turn;
    for (const SpecialTroopTempData& troop : file.troops) {
        if (!GameConfigData::mLevelInfoData.contains(troop.m_level) || !std::isfinite(troop.m_hpPercent))
            throw BadBytes(fmt::format("troop {} has level {} and health {}", troop.m_id, troop.m_level, troop.m_hpPercent));
        troopTmpDic[troop.m_id] = troop;
    }
    mAiChangeVal = file.mAiChangeVal;
    mAiChangeRange = file.mAiChangeRange;
    continued_ = true;

    PieceManager::mInstance->loadFromBuffer(file.pieces);
    setTurnsWithoutProduct(file.m_roundCount);
    mGoals.load(file.m_GameTask, file.mBranchTask);
    for (const auto& [type, count] : file.m_BuildNumTask) m_BuildNumTask[pieces_type(type)] = count;
    for (const auto& [killer, victims] : file.m_KillNumTask)
        for (const auto& [victim, count] : victims) m_KillNumTask[pieces_type(killer)][pieces_type(victim)] = count;
    GeneralManager::onLoadToFile(file.commander, file.order);
    finish(file.events, file.mTriggeredEvent);
}
