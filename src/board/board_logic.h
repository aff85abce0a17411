#pragma once
// The board of a battle: its hexagons, its pieces, and whose turn it is. What has rules of its own is a part that it owns: the fog, the
// goals, the deployment, a fight for a city, the player's orders, and the mission's record. Callers ask these directly.
//
// It stands on the map's own object (LevelData::mPrefab), beside AILogic. Its creation hook makes the tiles, stand() puts a level file or a
// mission's record on them, and its first frame opens the battle. All chance comes from mRandom, all that a player sees goes through view()
// and screen().
#include "board/battle.h"
#include "board/battle_records.h"
#include "board/battle_view.h"
#include "board/board_tile_logic.h"
#include "board/climate.h"
#include "board/deployment.h"
#include "board/fight_for_city.h"
#include "board/fog.h"
#include "board/goals.h"
#include "board/players_orders.h"
#include "board/record_keeper.h"
#include "units/pieces_logic.h"

struct MissionResult;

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

class BoardLogic : public Component {
public:
    static void fields(Fields& f);
    void onCreate() override;
    void onStart() override;
    void onFrame() override { mOrders.onFrame(); }
    void onDestroy() override;

    // ================================================================ what it knows
    static inline bool bare = false; // boards without anything to see: for tools and tests that play many
    Random mRandom{std::uint64_t(Random::game().range(0, 1 << 30))};
    Battle mBattle;
    // Who looks on; none: nobody. The same battle either way.
    std::shared_ptr<BattleView> mView;
    [[nodiscard]] BattleView& view();   // for moments: silent while the computer's turn is skipped
    [[nodiscard]] BattleView& screen(); // for what stays

    // ---- its parts
    Fog mFog{*this};
    Goals mGoals{*this};
    Deployment mDeployment{*this};
    FightForCity mFight{*this};
    PlayersOrders mOrders{*this};
    RecordKeeper mRecord{*this};

    // ---- as the level has it
    int mtileNum_W = 0, mtileNum_H = 0;
    std::string mClimate = "summer", mBuildings = "west"; // of its ground: what the weather is like, how its places are built
    std::string mDress;                                   // how soldiers dress there, when not as they usually do
    [[nodiscard]] const Climate& climate() const;
    [[nodiscard]] bool liesInSnow() const { return climate().snow; }
    float mtileW = .55f, mtileH = .48f, minX = 0, maxY = 0, m_BoardW = 0, m_BoardH = 0;
    int m_CurrentPlayerCountry = -1, m_startGameCinemaIdx = -1;
    std::vector<int> mCountries, mCountrySide, m_enemyTech;
    int mAiChangeVal = 0, mAiChangeRange = 0;

    // ---- as it stands
    gameState mCurrentState = gameState_none, mPreState = gameState_none;
    TurnData m_trunData;
    int m_curEnemyNum = 0, curPlayerUnitNum = 0, m_curPlayerAiNum = 0;
    std::optional<bool> mWon;                      // once it is decided
    std::shared_ptr<const MissionResult> mSettled; // what a mission has brought, once it has
    int mCurKillNum = 0, mKillNumInTurn = 0, mAllLost = 0;
    std::vector<int> mLostPiecesNum;                                     // ids of pieces.xml, since the player's last turn began
    OrderedMap<pieces_type, int> m_BuildNumTask;                         // what the player raised
    OrderedMap<pieces_type, OrderedMap<pieces_type, int>> m_KillNumTask; // whom his units defeated
    OrderedMap<int, SpecialTroopTempData> troopTmpDic;                   // what the player's own troops have become
    void RemoveTempSpecialTroop(int id) { troopTmpDic.erase(id); }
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

    // ================================================================ files
    void stand(const LevelFile& level);  // a new battle, or the battlefield of a city's. Both throw BadBytes for tiles that don't exist
    void stand(const MissionFile& file); // one that goes on
    [[nodiscard]] MissionFile record() const;

    // ================================================================ tiles
    void createBoard();                                        // out of mtileNum_W, mtileNum_H, mtileW and mtileH
    [[nodiscard]] const Tiles& tiles() const { return board; } // row by row
    [[nodiscard]] std::size_t placeOf(int index) const         // among them
    {
        return std::size_t(index / 1000 * mtileNum_W - index / 1000 / 2 + index % 1000);
    }
    [[nodiscard]] Tile getTileDataByIdx(int index) const;
    [[nodiscard]] Tile tileAt(Vec2 point) const;                                             // of the world
    [[nodiscard]] Tile tileMeant(Vec2 point);                                                // by a finger there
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

    // ---- transport and supply: from the carrier's or the wagon's tile
    [[nodiscard]] Tiles getZhuangzaiTiles(const BoardTileLogic& carrier) const;           // with units that it may take aboard
    [[nodiscard]] Tiles getXiezaiTiles(const BoardTileLogic& carrier, bool isshow) const; // where it may set them down; or all around
    [[nodiscard]] Tiles getBuJiTiles(const BoardTileLogic& supplier) const;               // with units that lack something
    void getKongTouArea(Tiles& tilelist, int distance, const BoardTileLogic& from) const; // where troops can come down
    void visiableZhuangzaiTiles(bool visiable);                                           // marks for the chosen unit, in place of its own
    void visiableXiezaiTiles(bool visiable);
    void visiableBujiTiles(bool visiable);

    // ---- neighbourhoods
    [[nodiscard]] bool cheackBaowei(const BoardTileLogic& tile) const;
    [[nodiscard]] int getEnemySurroundNum(const PiecesLogic& unit) const;
    [[nodiscard]] int getSurroundPiecesNumAtTileWithCamp(const BoardTileLogic& tile, int camp) const;
    [[nodiscard]] int getSurroundPiecesNumAtTileWithoutCamp(const BoardTileLogic& tile, int camp) const;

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
    [[nodiscard]] bool isSameCampWithPlayer(const PiecesLogic& piece) const;
    [[nodiscard]] std::array<int, 4> getMaxKillPieces() const; // types of the two best units, which differ, then their experience

private:
    Steps blows(Unit attacker, Unit defender, bool answers);
    Steps march(Unit unit);
    Steps ambush(Unit victim);
    static void updateCrossMorale(const BoardTileLogic& tile);

    // ---- turns
    Steps begin();
    Steps countryTurn(int country);
    Steps changeTurn(int before);
    void endTurn(int country);
    void beginTurn(int country);
    Steps showTurn(std::array<int, 4> before); // the player's

    // ---- the beginning
    Steps open();
    Steps eventsOver(); // what follows would find another board, before an event or after it
    Steps judge();      // once they are over: the last enemy's death may call others
    void onGameEventStart();
    void onGameEventComplete();
    void finish(const std::vector<EventRecord>& events, const std::vector<int>& happened = {});

    // ---- the end
    void GameOver(bool win);
    Steps showEnd(bool win);

    Tiles board;
    std::vector<Tiles> around; // each of them
    BattleView silent_;
    std::vector<TeachRecord> teach_;
    bool continued_ = false;
};
