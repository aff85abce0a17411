// How an object of the board begins, and what its records keep.
#include "ai/product_ai.h"
#include "board/board_logic.h"
#include "board/game_event_manager.h"
#include "profile/game_loader.h"
#include "profile/troop.h"
#include "units/army.h"
#include "units/general_manager.h"
#include "units/neighbours.h"
#include "units/science_manager.h"

void PiecesLogic::onCreate()
{
    // Loads only while the table is empty, so objects made later skip the work.
    if (GameConfigData::mPiecesConfig.empty()) GameLoader::initData();
}

void PiecesLogic::onStart()
{
    // begin comes first because redraw goes through mBoardLogic, which begin looks up when nobody
    // has set it.
    begin();
    redraw(Look::all);
}

// Keeps m_maxpGuid above each number given out here: with the counter at 10, guid 41 raises it to
// 42, while guid 5 leaves it alone. A number over the limit throws before anything changes, which
// also keeps guid + 1 within an int.
void PiecesLogic::setGUID(int guid)
{
    constexpr int last = 1'000'000'000; // later units need numbers, too
    if (guid > last) throw engine::BadBytes(fmt::format("a unit has the number {}", guid));
    mPiecesData.m_guid = guid;
    m_maxpGuid = std::max(m_maxpGuid, guid + 1);
}

// ---------------------------------------------------------------- its first moment
namespace {
// Fills health, rank and experience from one of two sources. An attached army's values are taken
// as they are, and the return skips the science and troop bonuses; otherwise health comes from the
// type and is then raised by both.
void takeStrength(PiecesLogic& unit)
{
    const PiecesConfig& type = unit.ConfigData();
    PiecesData& d = unit.mPiecesData;
    d.m_shiqi = ConstantData::MORALE_INIT;
    // A cap of zero means the type does not use that supply, and its fields keep what they had.
    if (type.m_oilCap) d.m_curOil = d.m_allOil = type.m_oilCap;
    if (type.m_bulletCap) d.m_curBullet = d.m_allBullet = type.m_bulletCap;
    if (const Army* army = unit.mArmy.get()) { // as the strategic map has it
        d.m_allHp = army->mHp;
        d.m_curHp = army->mCurHp;
        const SpecialTroop* troop = unit.getTroopData();
        d.m_rank = troop ? troop->getLevel() : army->mLevel;
        d.m_exp = troop ? troop->getExp() : PiecesLogic::expByJunJieLevel(d.m_rank);
        return;
    }
    // The total is set before the current health, which is copied from it, so a new unit starts
    // full.
    if (type.mHp != 0) {
        d.setAllHp(type.mHp + ScienceManager::checkBaseScience(unit, attribute_type_hp, type.mHp));
        d.setCurHp(d.m_allHp);
    }
    if (const SpecialTroop* troop = unit.getTroopData()) {
        // With 200 health, a buffer value of 15 asks for 200 + 200 * 15 / 100 = 230. The
        // percentage below is a fraction of that raised total: 0.5 gives 115.
        d.setAllHp(d.m_allHp + d.m_allHp * troop->getHpBufferValue() / 100);
        d.setCurHp(d.m_allHp * troop->getHpPercent());
        d.m_exp = troop->getExp();
    } else
        d.m_exp = PiecesLogic::expByJunJieLevel(d.m_rank);
}

// The battle keeps a named troop's progress by itself, until the profile takes it over.
void takeTroop(const PiecesLogic& unit)
{
    const SpecialTroop* troop = unit.getTroopData();
    const int id = unit.TroopId();
    // An entry that is already there wins, since it may hold experience gained in this battle that
    // the profile does not know yet.
    if (!troop || unit.mBoardLogic->troopTmpDic.contains(id)) return;
    unit.mBoardLogic->troopTmpDic[id] = {id, troop->getLevel(), troop->getExp(), troop->getHpPercent()};
}
}

void PiecesLogic::begin()
{
    // Both onStart and PieceManager::begin call this, in either order. The flag is set before the
    // work, so a second call returns at once and the unit is not counted twice.
    if (std::exchange(begun_, true)) return;
    // Zero or less means no number yet. If the counter stands at 7, the unit gets 7 and the
    // counter moves to 8.
    if (GUID() <= 0) setGUID(m_maxpGuid);
    // The board must be known before the tile, which is looked up through it.
    if (!mBoardLogic) mBoardLogic = node().getAbove<BoardLogic>();
    if (!mBoardTileLogic && getTileId() >= 0) mBoardTileLogic = mBoardLogic->getTileDataByIdx(getTileId());
    if (!mBoardTileLogic)
        logError("无法取得BoardTileLogic信息->当前单位:{}", node().name());
    else if (mBoardTileLogic->mObjPiece == Unit(*this)) {
        // Only the top piece is moved to the tile's standing place. Its z is kept, because
        // PieceManager::place uses it as the layer's depth.
        const Vec2 place = placeOn(*mBoardTileLogic);
        node().setPosition({place.x, place.y, node().position().z});
    }
    // A restored unit already has its strength in the record; taking it again would undo its
    // losses.
    if (!m_isFromserialized) takeStrength(*this);
    if (GeneralIdx() >= 0) SetGeneralLevel(GeneralLevel()); // the player may have promoted him since it was written
    if (TroopId() >= 0) takeTroop(*this);
    count();
    // Adding nothing works out the rank from the experience, without the healing and the show of a
    // promotion. A named troop's experience is read from troopTmpDic, so takeTroop has to run
    // earlier.
    if (!mBoardLogic->mBattle.city && (TroopId() >= 0 || Exp() > 0)) addExp(0, true);
    GeneralManager::onPiecesStart(*this);
    const bool seen = CountryCamp() == mBoardLogic->getPlayerCamp() || !mBoardTileLogic || !mBoardTileLogic->isInFog();
    // Applies to units that join a running battle inside the fog; the player's own side is always
    // seen.
    if (mBoardLogic->CurrentGameState() == gameState_runing && !seen && marches()) hide();
    // A change of zero still pulls morale into its limits, including a lower limit from skills,
    // and neither spreads nor shows a gain or loss.
    addShiqi(0, true, false);
    mState = pieces_state::free;
}

// takeStrength reads mArmy while records copy mPiecesData, so both must point to the same army. To
// count for the unit's strength, it has to be set before begin.
void PiecesLogic::setBattleModeArmy(std::shared_ptr<Army> ay) { mArmy = mPiecesData.mArmy = std::move(ay); }

// ---------------------------------------------------------------- what is seen of it
void PiecesLogic::redraw(Look what) const { mBoardLogic->screen().draw(*this, what); }

void PiecesLogic::setFlipX(bool flip)
{
    mFlipX = flip;
    redraw(Look::facing);
}

void PiecesLogic::show()
{
    mPiecesData.m_ishide = false;
    redraw(Look::hidden);
}

void PiecesLogic::hide()
{
    // A building is never hidden: for it this clears the flag.
    mPiecesData.m_ishide = !isBuildPiece();
    redraw(Look::hidden);
}

// ---------------------------------------------------------------- the board's counters
namespace {
void changeCounter(BoardLogic& board, int& counter, int by, bool tells)
{
    counter += by;
    // Units counted while the battle is still being set up raise no event.
    if (tells && board.CurrentGameState() == gameState_runing) GameEventManager::triggerEvent(gameEventTrigger_type_PiecesNum);
}
}

void PiecesLogic::count()
{
    if (!marches() || !hasFunction(Pfunction_attack)) return;
    const bool players = CountryCamp() == mBoardLogic->getPlayerCamp();
    // The choice is remembered in counted_, so that uncount later lowers the same counter even if
    // the camp has changed by then.
    counted_ = !players ? Counted::enemies : IsPlayerAi() ? Counted::playersAi : Counted::players;
    changeCounted(1);
}

void PiecesLogic::uncount()
{
    // For a unit that was never counted this does nothing, and setting nowhere afterwards makes a
    // second call harmless to the counters.
    changeCounted(-1);
    counted_ = Counted::nowhere;
}

void PiecesLogic::changeCounted(int by)
{
    BoardLogic& board = *mBoardLogic;
    switch (counted_) {
    case Counted::nowhere: return;
    case Counted::enemies: return changeCounter(board, board.m_curEnemyNum, by, true);
    case Counted::players: return changeCounter(board, board.curPlayerUnitNum, by, true);
    case Counted::playersAi: return changeCounter(board, board.m_curPlayerAiNum, by, false);
    }
}

// ---------------------------------------------------------------- records
PiecesRecord PiecesLogic::record() const
{
    PiecesRecord r;
    r.data = mPiecesData;
    r.mDieNum = mDieNum;
    r.mLimitMoveTurn = mLimitMoveTurn;
    // The record gets its own copy of the build data; restore joins equal copies into one shared
    // object again.
    if (mBuildData) r.build = *mBuildData;
    if (const ProductAI* product = node().get<ProductAI>()) r.product = product->mRecord;
    return r;
}

namespace {
void produce(Node& node, const std::optional<ProductRecord>& record)
{
    // Without a record the node gets no ProductAI at all.
    if (!record) return;
    ProductAI& product = node.get<ProductAI>() ? node.the<ProductAI>() : node.add<ProductAI>();
    product.mRecord = *record;
}
}

void PiecesLogic::restore(const PiecesRecord& record)
{
    mPiecesData = record.data;
    // The number is already in the data; passing it through setGUID checks it and lifts the
    // counter past it.
    setGUID(GUID());
    mDieNum = record.mDieNum;
    mLimitMoveTurn = record.mLimitMoveTurn;
    if (record.build) { // builder and building share one
        const auto same = std::ranges::find_if(mBuildList, [&](const auto& b) { return b->isEquip(*record.build); });
        mBuildData = same != mBuildList.end() ? *same : mBuildList.emplace_back(std::make_shared<BuildData>(*record.build));
    }
    produce(node(), record.product);
    // Must be set before begin, which otherwise would overwrite the restored strength.
    m_isFromserialized = true;
}

// Unlike restore, this leaves m_isFromserialized alone, so begin still works out the strength. The
// rank set here then decides the starting experience, unless an army or a named troop supplies its
// own.
void PiecesLogic::loadData(const LevelPieceRecord& record)
{
    PiecesData& d = mPiecesData;
    setGUID(record.guid);
    d.m_isPlayerAi = record.isPlayerAi;
    d.m_AIName = record.aiName;
    d.m_GeneralId = record.generalId;
    d.m_GeneralLevl = record.generalLevel;
    d.countryIdx = record.country;
    d.countryCamp = record.camp;
    d.m_rank = record.rank;
    produce(node(), record.product);
}
