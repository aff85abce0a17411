#pragma once
// An object on the battle board: a troop, a building, a place, terrain, a mine or a marker. Its changing state is one PiecesData,
// its type a row of pieces.xml. The board runs whatever takes time (BoardLogic::attack, BoardLogic::move), never the unit that may
// die in it; what only looks is shown through the board's view.
#include "board/battle_view.h"
#include "data/ai_datas.h"
#include "data/game_config_data.h"
#include "data/kinds.h"
#include "engine/scene/engine.h"
#include "foundation/constant_data.h"
#include "units/combat_formulas.h"
#include "units/pieces_data.h"
#include "units/skill_set.h"

namespace zem {
class SpecialTroop;
}
class Army;

using MoveEndDelegate = Event<PiecesLogic&>;

class PiecesLogic : public Component {
public:
    static void fields(Fields& f);
    void onCreate() override;
    void onStart() override;
    // Takes its place in the battle: the strength of its type, its rank, its part in the board's counters. Whoever makes a unit calls it
    // once all fields are set; the first frame does it for the others, which is too late for a turn that nobody watches.
    void begin();

    // ================================================================ its state
    static inline int m_maxpGuid = 1;         // the next guid to hand out, above every one that was ever met
    static inline int m_curRushedPieces = -1; // guid of who moved last: cavalry charges
    static std::vector<std::shared_ptr<BuildData>> mBuildList;
    static constexpr float m_piecePosZ = ConstantData::m_piecePosZ, m_PieceSpineOtfY = ConstantData::m_PieceSpineOtfY;

    PiecesData mPiecesData;
    Handle<BoardLogic> mBoardLogic;
    std::shared_ptr<BuildData> mBuildData;
    std::shared_ptr<Army> mArmy;
    pieces_state mState = pieces_state::pieces_state_none;
    Tile mBoardTileLogic, mDecisionMoveTarget;
    Tiles mSeenTiles; // what it reveals to the player, as the board has counted it
    int mDieNum = 0, mLimitMoveTurn = 0, m_movedDistance = 0, mSkillMoveDistance = 0, mReadyBuildPiecesId = -1, teachmove = 0;
    bool mFlipX = false;                // looks to the left
    bool m_isFromserialized = false;    // came out of a record: keeps what it says
    bool cheackFightBackFirst = true;   // who is attacked may strike first
    bool damgeContinesCritical = false; // its latest blow was a critical hit
    Units m_zhuangzai;                  // whom it carries, the last one loaded behind

    // Ranges, from its last selection or order.
    Tiles moveAblePath;    // where it may end its move
    Tiles canmoveTile;     // and what it may pass
    Tiles attackAbleTile;  // whom it may hit
    Tiles attackRangeTile; // how far it reaches
    Tiles m_aloneMovePath; // its way: the destination first, its own tile last
    Tiles canBuild;
    Tiles buildTile; // with mines to clear

    [[nodiscard]] int GUID() const { return mPiecesData.m_guid; }
    void setGUID(int guid);
    [[nodiscard]] pieces_state State() const { return mState; }
    [[nodiscard]] Tile CurBoardTileLogic() const { return mBoardTileLogic; }
    void setCurBoardTileLogic(Tile tile); // and its index into the record
    [[nodiscard]] int getTileId() const { return mPiecesData.mTileId; }
    [[nodiscard]] int PiecesIdx() const { return mPiecesData.mPiecesIdx; }
    [[nodiscard]] const PiecesConfig& ConfigData() const;
    [[nodiscard]] int CountryIdx() const { return mPiecesData.countryIdx; }
    [[nodiscard]] int CountryCamp() const { return mPiecesData.countryCamp; }
    [[nodiscard]] bool IsPlayerAi() const { return mPiecesData.m_isPlayerAi; }
    [[nodiscard]] bool IsAi() const; // played by the computer, for whomever
    [[nodiscard]] bool IsMoved() const { return mPiecesData.m_isMoved; }
    [[nodiscard]] bool IsAttack() const { return mPiecesData.m_isAttack; }
    [[nodiscard]] int AttackNum() const { return mPiecesData.m_attackNum; }
    [[nodiscard]] int TroopId() const { return mPiecesData.m_troopId; }
    [[nodiscard]] SpecialTroop* getTroopData() const; // none for an ordinary unit
    [[nodiscard]] int Rank() const { return mPiecesData.m_rank; }
    [[nodiscard]] int Exp() const { return mPiecesData.m_exp; }
    [[nodiscard]] int GeneralIdx() const { return mPiecesData.m_GeneralId; }
    [[nodiscard]] int GeneralLevel() const { return mPiecesData.m_GeneralLevl; }
    [[nodiscard]] const std::string& AIName() const { return mPiecesData.m_AIName; }
    [[nodiscard]] float getCurHp() const { return mPiecesData.m_curHp; }
    [[nodiscard]] float getMaxHp() const { return mPiecesData.m_allHp; }
    [[nodiscard]] int getKillNum() const { return mPiecesData.m_killNum; }
    void addKillNum() { ++mPiecesData.m_killNum; }
    void setBattleModeArmy(std::shared_ptr<Army> ay);

    // ---- records. What they say of its tile and its cargo, PieceManager carries out.
    [[nodiscard]] PiecesRecord record() const;
    void restore(const PiecesRecord& record);
    void loadData(const LevelPieceRecord& record);

    // ================================================================ what it is and can do
    [[nodiscard]] pieces_type getPieceType() const;
    [[nodiscard]] bool typeOf(pieces_type gtp) const; // its type or one above it
    [[nodiscard]] bool isBuildPiece() const { return typeOf(pieces_type_building); }
    [[nodiscard]] bool isMapData() const { return typeOf(pieces_type_Map); }
    [[nodiscard]] bool isDiLei() const { return typeOf(piece_lei); }
    [[nodiscard]] bool isPlane() const { return typeOf(pieces_type_air); }
    [[nodiscard]] bool isNavy() const { return typeOf(pieces_type_navy); }
    [[nodiscard]] bool isPao() const { return typeOf(pieces_type_Artillery); }
    [[nodiscard]] bool isBubing() const { return typeOf(pieces_type_infantry); }
    [[nodiscard]] bool hasFunction(Pfunction ftype) const;
    [[nodiscard]] bool marches() const { return hasFunction(Pfunction_move); } // by its kind, also while it is held or at work
    [[nodiscard]] bool canOccupied() const;                                    // a place that changes hands
    [[nodiscard]] bool isWayOut() const;                                       // a place only for those who march there
    [[nodiscard]] bool isFreeFor(const PiecesLogic& taker) const;              // this place
    [[nodiscard]] bool canBattleAble() const;
    [[nodiscard]] bool attackedAble() const;
    [[nodiscard]] bool canHit(const PiecesLogic& enemy) const; // by land, at sea, in the air
    [[nodiscard]] bool canProductAble() const;
    [[nodiscard]] bool occupyAble() const { return hasFunction(Pfunction_occupy); }
    [[nodiscard]] bool canBuji() const { return hasFunction(Pfunction_buji); }
    [[nodiscard]] bool ClearMineAble() const;
    [[nodiscard]] bool canAttackAfterMove() const;
    [[nodiscard]] bool canStillAct() const; // it may move, or there is somebody to attack
    [[nodiscard]] bool isInMiwu() const;    // the player does not see it
    [[nodiscard]] bool isShow() const { return !mPiecesData.m_ishide; }
    [[nodiscard]] bool falling() const { return mState == pieces_state::die; }
    [[nodiscard]] int getMoveDistance() const; // this turn, in points
    [[nodiscard]] int getBaseMoveDistance() const;
    [[nodiscard]] int getGeneralMoveDis() const;
    [[nodiscard]] int getAttackDistance() const;
    [[nodiscard]] int getShiyeVal() const;
    [[nodiscard]] Units getSurroundEnemy(int range) const;
    [[nodiscard]] Units getSurroundFriend(int range) const;
    [[nodiscard]] Units getSurroundFriend(pieces_type piecesType, int range) const;
    [[nodiscard]] bool supports(const PiecesLogic& striker, const PiecesLogic& target) const; // a friend next to both of them
    [[nodiscard]] int supporters(const PiecesLogic& target) const;                            // friends who help its attack
    [[nodiscard]] bool willMakeCrossStateIfMoveTo(Tile btl, Unit target) const;
    [[nodiscard]] bool willMakeSuppoetAtkIfMoveTo(Tile btl, Unit target) const;

    // ================================================================ orders
    void selected(Tile btl);
    void unSelected(Tile btl);
    void getAttackAbleList(Tile btl, bool showatkflag);
    void getAttackAbleListAtOtherTile(Tile standtile, bool showatkflag);
    void clearAttackAbleList();
    const Tiles& reachableTiles(); // in this turn, from where it stands
    [[nodiscard]] bool canMoveTo(Tile btl);
    [[nodiscard]] bool supportMoveTo(Tile btl);
    [[nodiscard]] bool attackAble(Tile btl, bool refind);
    void findAndShowAlonePath(Tile tar);
    void moveToTarget();                          // to mDecisionMoveTarget; the board runs it
    void excuteAttack(Tile target, bool isSkill); // the same
    [[nodiscard]] bool canAttackAgain();
    [[nodiscard]] bool fightBackAble(Unit enemy, Tile from, Tile at) const;
    void addMoveEndCallback(Callback<PiecesLogic&> act) { m_moveEndCallback.add(std::move(act)); }
    void removeMoveEndCallback(const Callback<PiecesLogic&>& act) { m_moveEndCallback.remove(act); }
    void clearAllMoveEndCallback() { m_moveEndCallback.clear(); }
    MoveEndDelegate m_moveEndCallback;
    void setMoveToTargetAIDestination(int targetTileId) { mPiecesData.m_MoveTargetTileId = targetTileId; } // where the computer leads it
    void SetAction(Callback<PiecesLogic&> action) { pieceLogicCallBack = std::move(action); } // on selection while troops are deployed
    Callback<PiecesLogic&> pieceLogicCallBack;

    // ---- building
    void showBuildAblePath(int piecesId);
    void clearBuildAbleList();
    [[nodiscard]] bool isCanBuild(Tile btl) const;
    void buildDuilding(Tile btl);

    // ================================================================ fighting
    [[nodiscard]] int getAttackBase() const;
    [[nodiscard]] int getAttack(Unit target) const; // none: for the information panel
    [[nodiscard]] int getDefenseBase(Unit attacker) const;
    [[nodiscard]] int getDefense(Unit attacker) const;
    [[nodiscard]] float getCriticalRate(Unit target) const;
    [[nodiscard]] float getDamage(Unit target); // draws its critical roll from the battle's random source
    [[nodiscard]] float getFightBackDamage(Tile from, Tile at);
    [[nodiscard]] float getSuppressData(pieces_type type) const;
    [[nodiscard]] bool isSuppress(pieces_type type) const { return getSuppressData(type) > 1; }
    [[nodiscard]] bool canBeKilledImmediately(Unit killer);
    [[nodiscard]] bool canBeKilledAtFigtbackImmediately(Unit enemy);
    float excuteDamage(float damage, Unit source, bool isSkill);
    void piecesDie(Unit attacker);
    void occupied(Unit capturer); // this building changes hands

    // ================================================================ health, rank, morale, supply
    void addHp(float v);
    void setHp(float value) { mPiecesData.setCurHp(value); }
    void addExp(int num, bool isInit);
    [[nodiscard]] static int getJunJieLevelByExpNormal(int exp);
    [[nodiscard]] static int getJunJieLevelByExp(int exp); // of the player's own troops
    [[nodiscard]] static int expByJunJieLevel(int level);
    [[nodiscard]] int getShiqi() const { return mPiecesData.m_shiqi; }
    void setShiqi(int val);
    // The one way in which morale changes in play. A crash may spread to the neighbours.
    void addShiqi(int sq, bool isFromAttack, bool needCal);
    void calcMorale(int countryId);
    // What it gains or loses by that: supplies lift morale no higher than 120, and generals help below 150.
    [[nodiscard]] static int turnEndMorale(int now, int parts, int supply, int general);
    void useButtle(); // for one blow
    [[nodiscard]] bool cheackAttackByBullet() const { return mPiecesData.m_curBullet > 0; }
    [[nodiscard]] int getCurOil() const { return mPiecesData.m_curOil; }
    [[nodiscard]] int getOilBujiNum() const { return mPiecesData.m_allOil - mPiecesData.m_curOil; }
    [[nodiscard]] int getBulletBujiNum() const { return mPiecesData.m_allBullet - mPiecesData.m_curBullet; }
    [[nodiscard]] bool needBuji() const;
    [[nodiscard]] bool cheackMoveByOil() const;
    void costOil();   // of one move
    void resumeOil(); // that was taken back
    void setCurOil(int v);
    int addOil(int num);    // as much as it has room for, which it tells
    int addBullet(int num); // the same
    void fullOil() { addOil(getOilBujiNum()); }
    void fullBullet() { addBullet(getBulletBujiNum()); }

    // ---- transport, troops from the air, mines
    void Zhuangzai(Unit p); // takes it aboard
    [[nodiscard]] int getCurZhuangzaiNum() const { return int(m_zhuangzai.size()); }
    [[nodiscard]] bool loadAble() const { return getCurZhuangzaiNum() < ConfigData().m_loadingCap; }
    Unit popZhuangzaiList(); // the last one; none: nobody is aboard
    void showCanKongTou();   // where they can come down: moveAblePath
    void disFlyAblePath();
    [[nodiscard]] bool canAirdrop(Tile btl) const;
    void showRemoveAblePath(Tile targetTile); // the enemy's mines around it: buildTile
    [[nodiscard]] int getProductedMaterial(materials mtype) const;

    // ---- the turns of its country
    void newTurnStart(int countryId);
    void onTurnEnd(int countryId);

    // ================================================================ generals
    void addGeneral(int gid);
    void SetGeneralLevel(int level); // the player's own leads no worse than he has learnt to

    // ================================================================ what is seen of it, through the battle's view
    void redraw(Look what) const;
    void setFlipX(bool flip); // it looks to the left
    void show();
    void hide(); // under the fog
    void showMoveFlag() const { redraw(Look::ready); }
    void updateFlag() const { redraw(Look::owner); }
    void updateHpPecent() const { redraw(Look::strength); }

    // Values for rules: GeneralCalculate asks it.
    [[nodiscard]] const SkillGroup& skills(bool area) const { return skills_.of(*this, area); }

private:
    // Its row, and the types that it is of.
    struct Kind {
        const PiecesConfig* config = nullptr;
        std::bitset<128> types;
    };
    [[nodiscard]] const Kind& kind() const;
    void findKind() const;

    // The board's counters of units: begin() raises the one that is its own, its death or a change of sides lowers it again.
    enum class Counted { nowhere, enemies, players, playersAi };
    void count();
    void uncount();
    void changeCounted(int by);
    friend class PieceManager;
    friend class BoardLogic; // when it falls
    Counted counted_ = Counted::nowhere;

    void addBuildRound();
    void clearBuildState();
    [[nodiscard]] Tiles targetsFrom(const BoardTileLogic& stand, Tiles& range) const;
    void findMoves(Tile from);

    bool begun_ = false;
    mutable Kind kind_;
    mutable SkillSet skills_;
};

// Whether it is still on the board.
[[nodiscard]] inline bool stands(const Unit& u) { return u.alive() && !u->falling(); }
