// How a board begins: its grid and registries, then what a level, a mission's record or a fight for a city puts on it.
#include "ai/ai_logic.h"
#include "ai/product_ai.h"
#include "board/game_event_manager.h"
#include "board/teach_manager.h"
#include "foundation/gameobject_pool.h"
#include "foundation/global.h"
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
    if (!mWon) store(troopsAtTurn_); // what came later is fought once more
    PiecesLogic::mBuildList.clear();
    GameobjectPool::getIntance().clearCall();
    Global::m_curUsedGeneralIngame.clear();
    GameEventManager::OnDestroy();
    GeneralManager::OnDestroy();
    TeachManager::exitGame();
}

// ---------------------------------------------------------------- the opening
void BoardLogic::onStart() { run(open()); }

Steps BoardLogic::open()
{
    m_BoardW = mtileW * float(mtileNum_W + 1);
    m_BoardH = mtileH * float(mtileNum_H + 1);
    setGameState(gameState_initFog);
    startFog();
    co_await screen().opening();
    run(screen().look(firstLook()));
    if (!continued_ && (mBattle.city || mBattle.troops != Battle::noTroops())) {
        setGameState(gameState_deploy);
        updateTouch();
        co_await screen().deploy();
        deployRest();
    }
    gameStart();
}

// At the player's first place; when the battle goes on, at the one of his units that is most amid the others.
Vec2 BoardLogic::firstLook() const
{
    if (!continued_) {
        const Tile focus = mPlayerTilesInBattleMode.empty() ? Tile() : getTileDataByIdx(mPlayerTilesInBattleMode[0]);
        return focus ? focus->node().position().xy() : Vec2();
    }
    std::vector<Vec2> places;
    for (const Unit& u : PieceManager::mInstance->getPiecesByCountry(m_CurrentPlayerCountry))
        if (!u->isBuildPiece()) places.push_back(u->node().position().xy());
    if (places.empty()) return {};
    const Vec2 middle = std::accumulate(places.begin(), places.end(), Vec2()) / float(places.size());
    return *std::ranges::min_element(places, {}, [&](Vec2 p) { return (p - middle).length(); });
}

// While an event runs, the player waits.
void BoardLogic::onGameEventStart()
{
    if (!isDecided()) setGameState(gameState_handleEvent);
    updateTouch();
}

void BoardLogic::onGameEventComplete()
{
    if (mCurrentState == gameState_handleEvent) setGameState(mPreState);
    updateTouch();
}

Steps BoardLogic::eventsOver()
{
    while (GameEventManager::isEventActive()) co_await nextFrame();
}

// ---------------------------------------------------------------- out of a level file
namespace {
bool isMarker(const PiecesConfig& type, const char* name) { return type.mPrefabPath.find(name) != std::string::npos; }

template<class Target, class Record> void resolve(const BoardLogic& board, const Record& from, Target& to)
{
    for (const int guid : from.targets) to.m_objList.push_back(guid < 0 ? Unit() : PieceManager::mInstance->getPieceLogicByGuid(guid));
    for (const int index : from.tiles) to.m_tileList.push_back(board.getTileDataByIdx(index));
}

template<class Record, class Source> void describe(const Source& from, Record& to)
{
    for (const Unit& u : from.m_objList) to.targets.push_back(stands(u) ? u->GUID() : -1);
    for (const Tile& t : from.m_tileList) to.tiles.push_back(t ? t->index() : -1);
}
}

void BoardLogic::loadTasks(const std::vector<GameTaskRecord>& tasks, const std::vector<BranchTaskRecord>& sideTasks)
{
    m_GameTask.clear();
    for (const GameTaskRecord& t : tasks) resolve(*this, t, m_GameTask.emplace_back(GameTaskData{t.m_taskType, t.m_TurnNum, {}, {}}));
    mBranchTask.clear();
    for (const BranchTaskRecord& t : sideTasks)
        resolve(*this, t,
                mBranchTask.emplace_back(
                    BranchTaskData{t.mIdx, t.mPreviousIds, t.m_taskType, t.m_TurnNum, t.mTargetNum, {}, {}, t.iscomplete}));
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
    if (fight) setSidesOfFight();
    m_trunData = {};
    m_trunData.m_curRoundCountry = m_trunData.m_firstRoundCountry = m_trunData.m_playerData.m_myCountry = m_CurrentPlayerCountry;
    m_trunData.m_curRoundCounterCamp = m_trunData.m_playerData.m_myCountryCamp = getPlayerCamp();
    m_trunData.m_playerData.m_materials =
        fight ? mBattle.city->stocks : std::array{level.m_initGold, level.m_initOil, level.m_initSteel, 0};

    for (const LevelPiece& piece : level.pieces) place(piece);
    loadTasks(level.m_GameTask, level.mBranchTask);
    if (fight) placeFighters();
    finish(level.events);
    if (mBattle.leader < 0 || fight) return;
    GeneralManager::setCommanderGeneral(mBattle.leader);
    needSavePlayerData = true;
}

void BoardLogic::place(const LevelPiece& piece)
{
    const PiecesConfig& type = GameConfigData::mPiecesConfig.at(piece.type);
    const Tile tile = getTileDataByIdx(piece.tile);
    if (!tile) throw BadBytes(fmt::format("{} stands on tile {}, which does not exist", type.mPrefabPath, piece.tile));
    if (type.mType == pieces_troop) return mark(type, piece.tile);
    const bool fight = mBattle.city.has_value();
    const bool building = GameConfigData::isPieceTypeOf(pieces_type_building, type);
    if (fight && !building && !GameConfigData::isPieceTypeOf(pieces_type_Map, type)) return; // the legions bring their own troops

    PiecesLogic& unit = PieceManager::createPieces(type, node()).the<PiecesLogic>();
    unit.loadData(piece.piece);
    if (fight && building) giveToOwner(unit);
    PieceManager::place(unit, tile, unit.isDiLei() ? Slot::mine : piece.layer == 2 ? Slot::under : Slot::top);
    PieceManager::addPieces(unit, unit.CountryIdx());
}

// Markers are places, not pieces.
void BoardLogic::mark(const PiecesConfig& type, int tile)
{
    const bool fight = mBattle.city.has_value();
    if (isMarker(type, fight ? "p_mark_troop_0" : "p_mark_troop_")) addDeployTile(tile);
    if (isMarker(type, "p_mark_troop_1")) enemyTiles_.push_back(tile);
    if (isMarker(type, "p_mark_fort_0")) playersFort_ = tile;
    if (isMarker(type, "p_mark_fort_1")) enemyFort_ = tile;
    if (isMarker(type, "p_mark_defenseForce_0")) playersGarrison_.push_back(tile);
    if (isMarker(type, "p_mark_defenseForce_1")) enemyGarrison_.push_back(tile);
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
    file.m_curUsedGeneralIngame = Global::m_curUsedGeneralIngame;
    file.turn = m_trunData;
    file.pieces = PieceManager::mInstance->saveToBuffer();
    file.events = GameEventManager::records();
    for (const GameTaskData& t : m_GameTask) describe(t, file.m_GameTask.emplace_back(GameTaskRecord{t.m_taskType, t.m_TurnNum, {}, {}}));
    for (const BranchTaskData& t : mBranchTask)
        describe(t, file.mBranchTask.emplace_back(
                        BranchTaskRecord{t.mIdx, t.mPreviousIds, t.m_taskType, t.m_TurnNum, t.mTargetNum, {}, {}, t.iscomplete}));
    for (const auto& [type, count] : m_BuildNumTask) file.m_BuildNumTask[type] = count;
    for (const auto& [killer, victims] : m_KillNumTask)
        for (const auto& [victim, count] : victims) file.m_KillNumTask[killer][victim] = count;
    file.commander = GeneralManager::onSaveToFile();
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
    Global::m_curUsedGeneralIngame = file.m_curUsedGeneralIngame;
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
    loadTasks(file.m_GameTask, file.mBranchTask);
    for (const auto& [type, count] : file.m_BuildNumTask) m_BuildNumTask[pieces_type(type)] = count;
    for (const auto& [killer, victims] : file.m_KillNumTask)
        for (const auto& [victim, count] : victims) m_KillNumTask[pieces_type(killer)][pieces_type(victim)] = count;
    GeneralManager::onLoadToFile(file.commander);
    finish(file.events, file.mTriggeredEvent);
}
