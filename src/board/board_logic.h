#pragma once
// The board of a battle: its hexagons, whose turn it is, who sees what, what is to be done and whether it is won.
//
// It stands on the map's own object (LevelData::mPrefab), beside AILogic. Its creation hook builds everything out of a level file, a
// mission's record or a fight for a city; its first frame opens the battle. All chance comes from mRandom, all that a player sees
// goes through view() and screen().
#include "board/battle.h"
#include "board/battle_records.h"
#include "board/battle_view.h"
#include "board/board_tile_logic.h"
#include "engine/scene/engine.h"
#include "engine/scene/tap.h"
#include "units/pieces_logic.h"

enum gameState : int {
    gameState_none = -1,
    gameState_init,
    gameState_loadPieces,
    gameState_initFog,
    gameState_runing,
    gameState_pause,
    gameState_over,
    gameState_exited,
    gameState_handleEvent,
    gameState_deploy,
    gameState_max
};
enum class TileTouchType : int { none = -1, begin, end, max };

class BoardLogic : public Component {
public:
    using GameMianTask = BoardTask::GameMianTask;
    using BranchTask = BoardTask::BranchTask;
    struct GameTaskData {
        GameMianTask m_taskType = BoardTask::GameMianTask_none;
        int m_TurnNum = -1;
        Units m_objList; // some may be gone
        Tiles m_tileList;
    };
    struct BranchTaskData {
        int mIdx = 0;
        std::vector<int> mPreviousIds;
        BranchTask m_taskType = BoardTask::BranchTask_none;
        int m_TurnNum = -1, mTargetNum = 0;
        Units m_objList;
        Tiles m_tileList;
        bool iscomplete = false;
    };

    static void fields(Fields& f);
    void onCreate() override;
    void onStart() override;
    void onFrame() override;
    void onDestroy() override;

    // ================================================================ what it knows
    static inline bool bare = false; // boards without anything to see: for tools and tests that play many
    Random mRandom{std::uint64_t(Random::game().range(0, 1 << 30))};
    Battle mBattle;
    // Who looks on; none: nobody. The same battle either way.
    std::shared_ptr<BattleView> mView;
    [[nodiscard]] BattleView& view();   // for moments: silent while the computer's turn is skipped
    [[nodiscard]] BattleView& screen(); // for what stays

    // ---- as the level has it
    int mtileNum_W = 0, mtileNum_H = 0;
    std::string mClimate = "summer", mBuildings = "west"; // of its ground: what the weather is like, how its places are built
    float mtileW = .55f, mtileH = .48f, minX = 0, maxY = 0, m_BoardW = 0, m_BoardH = 0;
    int m_CurrentPlayerCountry = -1, m_startGameCinemaIdx = -1;
    std::vector<int> mCountries, mCountrySide, m_enemyTech;
    std::vector<GameTaskData> m_GameTask;
    std::vector<BranchTaskData> mBranchTask;
    int mAiChangeVal = 0, mAiChangeRange = 0;

    // ---- as it stands
    gameState mCurrentState = gameState_none, mPreState = gameState_none;
    TurnData m_trunData;
    int m_curEnemyNum = 0, curPlayerUnitNum = 0, m_curPlayerAiNum = 0;
    std::optional<bool> mWon; // once it is decided
    int mCurKillNum = 0, mKillNumInTurn = 0, mAllLost = 0;
    std::vector<int> mLostPiecesNum;                                     // ids of pieces.xml, since the player's last turn began
    OrderedMap<pieces_type, int> m_BuildNumTask;                         // what the player raised
    OrderedMap<pieces_type, OrderedMap<pieces_type, int>> m_KillNumTask; // whom his units defeated
    OrderedMap<int, SpecialTroopTempData> troopTmpDic;
    Units mPlayerUnUsedPieces;
    Tile mCurSelectedTile;
    std::vector<RuinData> mRuinsList;
    Tiles m_turnDieObjList; // where the player's units fell, until his next banner closes

    [[nodiscard]] gameState CurrentGameState() const { return mCurrentState; }
    void setGameState(gameState s) { mPreState = std::exchange(mCurrentState, s); }
    [[nodiscard]] bool continues() const { return continued_; } // it came out of a record, whose turn has not begun again yet
    // It is won or lost: nothing changes any more. The state is "over" until the end has been shown, then "exited".
    [[nodiscard]] bool isDecided() const { return mCurrentState == gameState_over || mCurrentState == gameState_exited; }
    [[nodiscard]] int CurRoundCountry() const { return m_trunData.m_curRoundCountry; }
    [[nodiscard]] int CurRoundCountryCamp() const { return m_trunData.m_curRoundCounterCamp; }
    [[nodiscard]] int RoundCount() const { return m_trunData.m_RoundCount; }
    [[nodiscard]] int getCampSideByCountryId(int counryId) const; // -1 for a stranger
    [[nodiscard]] int getPlayerCamp() const { return getCampSideByCountryId(m_CurrentPlayerCountry); }
    [[nodiscard]] bool isAiContral() const; // the computer plays
    [[nodiscard]] bool isTouchEnable() { return screen().isTouchEnable(); }
    void setTouchFuntion(bool enable) { screen().setTouchFuntion(enable); }

    // ================================================================ files
    void stand(const LevelFile& level);  // a new battle, or the battlefield of a city's. Both throw BadBytes for tiles that don't exist
    void stand(const MissionFile& file); // one that goes on
    [[nodiscard]] MissionFile record() const;
    void keepRecord();   // from now on it saves itself when the player's turns begin
    void deleteRecord(); // saves the profile, in which its troops are free, and lets the record go

    // ================================================================ tiles
    void createBoard();                                        // out of mtileNum_W, mtileNum_H, mtileW and mtileH
    [[nodiscard]] const Tiles& tiles() const { return board; } // row by row
    [[nodiscard]] Tile getTileDataByIdx(int index) const;
    [[nodiscard]] Tile tileAt(Vec2 point) const;                                             // of the world
    [[nodiscard]] static std::array<int, 6> getSurroundTileIdxs(const BoardTileLogic& tile); // clockwise from the upper right
    void getSurroundTileIdxs(Tiles& list, const BoardTileLogic& tile, int range) const;      // the tiles within so many steps
    [[nodiscard]] const Tiles& getSurroundTiles(const BoardTileLogic& tile) const;           // in the order in which searches go
    [[nodiscard]] static int getDistanceByTile(const BoardTileLogic& t1, const BoardTileLogic& t2);
    [[nodiscard]] Tile getTileDataByPieces(const PiecesLogic& piece) const;

    // ---- ranges and ways. Lists grow in the order in which a search comes by; the order decides ties.
    void getMoveAbleTile(Tiles& canMoveTile, Tiles& tilelist, const PiecesLogic& mover, const BoardTileLogic& from, int moveDistance) const;
    void getTileListByCostOne(Tiles& tilelist, const BoardTileLogic& from, int distance) const;
    void getAttackAbleTile(Tiles& tilelist, const BoardTileLogic& from, int distance) const; // the six neighbours at least
    void getSupplyAbleTile(Tiles& tilelist, const BoardTileLogic& from, int distance, int camp, bool checkMySelf) const;
    void getShiyeList(Tiles& tilelist, const BoardTileLogic& from, const PiecesLogic& pl) const;
    [[nodiscard]] Tiles findPath(PiecesLogic& mover, Tile target) const; // the target first; empty: there is none
    [[nodiscard]] Tile checkedDiLei(const Tiles& movepath, int passCountryCamp) const;
    [[nodiscard]] bool canTileBulid(const BoardTileLogic& tile, const PiecesConfig& config) const;

    // ---- neighbourhoods
    [[nodiscard]] bool cheackBaowei(const BoardTileLogic& tile) const;
    [[nodiscard]] int getEnemySurroundNum(const PiecesLogic& unit) const;
    [[nodiscard]] int getSurroundPiecesNumAtTileWithCamp(const BoardTileLogic& tile, int camp) const;
    [[nodiscard]] int getSurroundPiecesNumAtTileWithoutCamp(const BoardTileLogic& tile, int camp) const;

    // ================================================================ fog
    void updateSight(PiecesLogic& piece);   // after whatever may change what the player sees through it
    void updateMiWu(Tile now, Tile before); // after a move
    void UpdateDieMiWu(Tile at);            // the piece there no longer sees anything
    void UpdateOccupyMiWu(Tile at);

    // ================================================================ what takes time
    // One attack, a re-attack included, until its very last blow has landed; then onAttackEvent, once, however it ended. As the
    // move, it lies with the units' rules (src/units).
    Steps attack(Unit attacker, Tile target, bool isSkill);
    // The unit's move to its mDecisionMoveTarget, with all that the board makes of it.
    Steps move(Unit unit);
    // What both tell the board: an order begins, and no other is taken; the walk is over; the last blow has landed.
    void onPiecesStartFight(Unit attacker, Unit defender);
    void onPiecesStartMove(Unit unit);
    Steps onPiecesMoved(Unit unit); // until ambushers have struck. The unit may be dead then; its m_moveEndCallback comes after it
    void onAttackEvent(Unit attacker, Unit defender); // as it was ordered, whoever struck first; the attacker's m_attackNum is right
    [[nodiscard]] bool InZaoyuzhan() const { return !m_zaoYuZhanAttacker.empty(); } // ambushers strike
    Tiles m_zaoYuZhanAttacker;

    // ================================================================ turns
    void gameStart();
    void startAiControl();                     // the player ends his turn
    void setNextCountryTurn();                 // the computer has played a country's units
    bool checkWin(bool checkRoundFalg);        // whether it is decided
    [[nodiscard]] BattleResult result() const; // as it stands; when nothing is decided yet, the player gives it up
    void handBack();                           // to whoever started it, once: the player is done with it
    void PiecesDie(Unit dead, Unit attacker);  // the board's side of a death; afterwards its object goes when it has fallen
    void showMoveFlags();

    // ---- resources
    [[nodiscard]] int getMaterialNum(materials mtype) const { return m_trunData.m_playerData.m_materials.at(std::size_t(mtype)); }
    void addMaterial(materials mtype, int num) { m_trunData.m_playerData.m_materials.at(std::size_t(mtype)) += num; }
    void flushMaterial() { screen().flushMaterial(m_trunData.m_playerData.m_materials); }

    // ---- morale
    void calcuCrossMorale(Tile tile, bool refreshPre);
    void calcuAroundMoraleAndAssist(Tile tile);
    void calcuAroundSupplyMorale(Tile tile);
    void calcuStayMorale(Tile tile);
    void addCountryAllPieceMorale(int country, int value);

    // ================================================================ pieces
    // A new one, ready to act in its country's next turn. On an occupied tile the old one lies beneath it. What else it has from the
    // start (rank, general, army, troop), `fill` gives it.
    Unit BuildPieces(int piecesIdx, int countryIdx, Tile tile, bool isPlayerAi, const std::function<void(PiecesLogic&)>& fill = {});
    Unit BuildPieces(int piecesIdx, int countryIdx); // on the chosen tile
    Unit BuildPlayerPieces(int piecesIdx) { return BuildPieces(piecesIdx, m_CurrentPlayerCountry); }
    [[nodiscard]] std::vector<int> getCurrentTileProductList() const; // what the chosen piece can raise or build
    void showBuildTileByInfantry(int piecesIdx);
    void setPlayerNeedSave() { needSavePlayerData = true; }

    // ================================================================ the player's orders
    void excuteTouchedTile(Tile tile); // a tap
    void unSelectedCurrentTile();
    void reselectCurrentTile();
    void clearSelected();
    void setCurSelectedTileStandby();
    void cmdBack();
    [[nodiscard]] std::vector<std::string> getPiecesCmdList(Tile tile) const;
    [[nodiscard]] bool isSameCampWithPlayer(const PiecesLogic& piece) const;
    [[nodiscard]] int getPlayerUnControlNum() const;
    bool selectPlayerUnControlPiecebyIndex(int index);
    void removeFromUnUsedPieces(const PiecesLogic& piece);
    Event<TileTouchType, Tile, Vec2> mTileTouchEvent; // where on the screen
    Event<TouchPhase, Vec2> mBoardTouchEvent;

    // ---- deployment
    struct Led { // a troop that fights for a city, with its general, if it has one
        int legion = -1, slot = 0;
        bool players = false;
        std::shared_ptr<Army> army;
        Battle::General general;
    };
    [[nodiscard]] std::vector<Led> playersArmies() const; // who fight for the city
    std::vector<int> mPlayerTilesInBattleMode;            // where the player may place troops, in both modes
    void showDeployEft();
    void disDeployEft();
    Unit deployMissionModeTroop(int troopIdx, Vec2 pos, Callback<PiecesLogic&> callback, int idx);
    Unit deployBattleModeTroop(std::shared_ptr<Army> army, int generalId, int generalLevel, Vec2 pos, Callback<PiecesLogic&> callback,
                               int idx);
    void redeploy(const Unit& unit, const Tile& target); // another one whom the player has placed there changes places with it
    void takeBack(const Unit& unit);                     // it is gone from the board
    void addDeployTile(int id);
    void dumpPlayerDeployTiles(const std::function<bool(int)>& fun) const; // until it says so
    void RemoveTempSpecialTroop(int id);
    [[nodiscard]] std::vector<int> typesToDeploy() const; // ids of pieces.xml

    // ---- tasks
    [[nodiscard]] bool checkCompleteAllBranchTask() const;
    [[nodiscard]] bool checkCompleteTargetBranchTask(const std::vector<int>& numbers) const; // counted from 1
    [[nodiscard]] bool isMissed(const BranchTaskData& task) const;                           // its time is over
    [[nodiscard]] std::string textOf(const GameTaskData& task) const;                        // what the player is told
    [[nodiscard]] std::string textOf(const BranchTaskData& task) const;                      // with its round, or the battle's last one
    [[nodiscard]] Units targetsOf(const GameTaskData& task) const;
    void CameraMoveMainTaskPoint(int taskidx, Callback<> done);
    void checkBranchTask(int taskidx, Callback<> done);
    [[nodiscard]] std::array<int, 4> getMaxKillPieces() const; // types of the two best units, then their experience

private:
    // ---- orders and touches
    [[nodiscard]] bool takesOrders() const;
    void updateTouch();
    void feel(const Touch& touch, const Tile& tile);
    void select(Tile tile);
    void showGround(const BoardTileLogic& tile);
    Steps moveAndAttack(Unit unit, Tile target);
    [[nodiscard]] bool hasRoomToBuild(const BoardTileLogic& tile) const;
    friend class BoardTileLogic;

    // ---- after a move, an attack, a death
    void findAmbush(const PiecesLogic& mover);
    Steps ambush(Unit victim);
    void chooseAgain(Unit unit);
    void takePlace(const BoardTileLogic& tile);
    void takeNextOrder(Unit attacker);
    void rewardKiller(PiecesLogic& killer, const PiecesLogic& dead);
    static void leaveRuins(BoardTileLogic& tile);
    template<class Test> [[nodiscard]] static int countAround(const BoardTileLogic& tile, Test test);
    static void updateAround(const BoardTileLogic& tile);
    static void updateCrossMorale(const BoardTileLogic& tile);

    // ---- fog
    void startFog();
    void withdrawSight(PiecesLogic& piece);
    void openAround(const BoardTileLogic& tile);
    void closeOpened();

    // ---- turns
    Steps begin();
    Steps countryTurn(int country);
    void endTurn(int country);
    void beginTurn(int country);
    void commanderStrikes(int country);
    Steps playersTurn(std::array<int, 4> before);
    void turnPanelClosed(); // the tutorial and the events go on
    void startComputer(int country);
    void ageRuins();
    void store(const OrderedMap<int, SpecialTroopTempData>& troops) const;

    // ---- the beginning
    Steps open();
    [[nodiscard]] Vec2 firstLook() const;
    Steps eventsOver(); // what follows would find another board, before an event or after it
    void onGameEventStart();
    void onGameEventComplete();
    void place(const LevelPiece& piece);
    void mark(const PiecesConfig& type, int tile);
    void loadTasks(const std::vector<GameTaskRecord>& tasks, const std::vector<BranchTaskRecord>& sideTasks);
    void finish(const std::vector<EventRecord>& events, const std::vector<int>& happened = {});
    void saveToFile();
    bool bindTroops() const;
    [[nodiscard]] Tile deployTile(Vec2 pos, const Callback<PiecesLogic&>& callback, int idx) const;
    void deployRest();

    // ---- a fight for a city
    void setSidesOfFight();
    void giveToOwner(PiecesLogic& building) const;
    [[nodiscard]] Tile placeFor(const std::vector<int>& markers, std::size_t number, const PiecesConfig& type) const;
    Unit placeArmy(const std::shared_ptr<Army>& army, int country, Tile tile, Battle::General general);
    void placeFighters();

    // ---- tasks and the end
    enum class TaskState { open, met, failed };
    [[nodiscard]] Units unitsOf(int country) const;
    [[nodiscard]] bool hasEnemies(const std::function<bool(const PiecesLogic&)>& test) const;
    TaskState judge(const GameTaskData& task, bool turnEnds);
    [[nodiscard]] TaskState judgeMarch(const GameTaskData& task) const;
    TaskState judgeMission(bool turnEnds);
    [[nodiscard]] TaskState judgeFight() const;
    void updateBranchTask(bool isWin);
    [[nodiscard]] bool isDone(const BranchTaskData& task, bool isWin) const;
    Steps tour(Tiles stops, Callback<> done);
    void GameOver(bool win);
    Steps showEnd(bool win);

    [[nodiscard]] static std::size_t place(int index, int width)
    {
        return std::size_t(index / 1000 * width - index / 1000 / 2 + index % 1000);
    }

    Tiles board;
    std::vector<Tiles> around; // each of them
    BattleView silent_;
    std::vector<TeachRecord> teach_;
    Tiles openedForTurn_; // around what the enemy has raised
    Tap<Tile> tap_;
    Units deployed_;                                                // whom the player has placed
    std::vector<Led> fighters_;                                     // of the legions on both sides
    std::vector<int> enemyTiles_, playersGarrison_, enemyGarrison_; // markers of a battlefield
    int playersFort_ = -1, enemyFort_ = -1;
    bool ordered_ = false; // the player's last order is being carried out
    bool fogStarted_ = false;
    bool continued_ = false;
    bool keepsRecord_ = false, needSavePlayerData = false;
    OrderedMap<int, SpecialTroopTempData> troopsAtTurn_; // as the player's turn found them, and its record
};
