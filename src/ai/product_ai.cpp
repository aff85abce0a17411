/*
 * Lets a building decide in its country's turn whether to raise a unit, and which one.
 * excuteProduct counts the turn, decide settles on an action, either by the rhythm of defence or
 * by a walk through a tree of conditions, makeRoom frees the tile, choose turns the action into an
 * id and ProductPieces hands that to the board. The count and the defence flag last from turn to
 * turn. The order matters: conditions read the count after it has gone up, and a unit is pushed
 * aside only once an action is settled.
 */
#include "ai/product_ai.h"

#include "ai/ai_logic.h"
#include "units/piece_manager.h"

REGISTER_COMPONENT(ProductAI)

// ---------------------------------------------------------------- what it can raise
const ProductConfig* ProductAI::getProductConfigByCountryId(int country) const
{
    // Two keys are at work: the argument picks the table of a country, but the row in it comes
    // from the set listed for the country that holds the building now. Null if either is absent.
    const auto& sets = mRecord.mCountryProudctId;
    const auto set = std::ranges::find(sets, building().CountryIdx(), &ProductSet::mCountryId);
    const auto* rows = GameConfigData::mProductConfig.find(country);
    return rows && set != sets.end() ? rows->find(set->mProductId) : nullptr;
}

std::vector<int> ProductAI::getProductListByCountryId(int country) const
{
    const ProductConfig* config = getProductConfigByCountryId(country);
    // The list hangs on the kind of building. No config or no entry for that kind both end as an
    // empty list.
    const std::vector<int>* list = config ? config->productList.find(building().getPieceType()) : nullptr;
    return list ? *list : std::vector<int>();
}

// ---------------------------------------------------------------- its turn
void ProductAI::excuteProduct()
{
    PiecesLogic& town = building();
    if (town.CountryIdx() < 0 || mRecord.mCountryProudctId.empty()) return;
    // Counted before anything is decided, so the first turn is already 1 for decide and for
    // pai_isInCd.
    ++m_roundCount;
    const ProductConfig* config = getProductConfigByCountryId(town.CountryIdx());
    const std::vector<int> list = getProductListByCountryId(town.CountryIdx());
    // A list with something in it proves that config isn't null, which the lines below rely on.
    if (list.empty()) return;
    const pai_action action = decide(*config);
    // makeRoom comes last because it really moves a unit; with no action nobody has to leave the
    // tile.
    if (action == pai_action::pai_action_none || !makeRoom()) return;
    const int type = choose(action, list);
    const int* rank = config->productLevel.find(town.getPieceType());
    if (type >= 0) ProductPieces(type, rank ? *rank : 0);
}

// In need it raises whatever it can, every other turn.
pai_action ProductAI::decide(const ProductConfig& config)
{
    constexpr int rhythm = 2;
    if (AILogic::changesPosture(building(), mRecord.mIsInDefenseAi)) {
        mRecord.mIsInDefenseAi = !mRecord.mIsInDefenseAi;
        // Starting at 1 makes the town wait this turn. In the next one the count is 2, it raises
        // and falls back to 0, then 1 waits and 2 raises again.
        if (mRecord.mIsInDefenseAi) m_roundCount = 1;
    }
    // Outside defence the tree decides alone. Without AIDatas it gets null, which ends in a
    // warning and no action.
    if (!mRecord.mIsInDefenseAi)
        return getAiAction(AIDatas::s_instance ? AIDatas::s_instance->getProductAIData(config.mAiPrefab) : nullptr);
    if (m_roundCount < rhythm) return pai_action::pai_action_none;
    m_roundCount = 0;
    return pai_action::pai_product_random;
}

pai_action ProductAI::getAiAction(const ProductAIData* tree) const
{
    if (!tree) {
        engine::logWarning("getAiAction failed pad is null");
        return pai_action::pai_action_none;
    }
    // Goes on until the branch that the condition selects is empty; the action of that last node
    // counts, whatever its own condition says. The tree needs a first node and must not lead back
    // into itself.
    const PAILogicData* node = tree->m_aiLink.get();
    while (const PAILogicData* next = (handleAiCondition(*node) ? node->m_nextLogic : node->m_otherlogic).get()) node = next;
    return node->mCurAction;
}

int ProductAI::choose(pai_action action, const std::vector<int>& list) const
{
    // Of equal values the first id in the list wins. The list must not be empty, which
    // excuteProduct has made sure of.
    const auto strongest = [&](float PiecesConfig::*strength) {
        return *std::ranges::max_element(list, {}, [&](int id) { return GameConfigData::mPiecesConfig.at(id).*strength; });
    };
    switch (action) {
    case pai_action::pai_product_random:
        // For 3 ids the draw stays within 0 to 299, and the division by 100 turns it into 0, 1 or
        // 2.
        return list[std::size_t(building().mBoardLogic->mRandom.range(0, int(list.size()) * 100 - 1) / 100)];
    case pai_action::pai_product_maxHp: return strongest(&PiecesConfig::mHp);
    case pai_action::pai_product_maxAtk: return strongest(&PiecesConfig::mDamage);
    case pai_action::pai_product_maxDef: return strongest(&PiecesConfig::mDefense);
    default: return -1;
    }
}

void ProductAI::ProductPieces(int type, int rank)
{
    PiecesLogic& town = building();
    // The count starts again only when the wait is over. With mRoundDelta 3 a unit raised at count
    // 3 sets it to 0, while one raised at count 1 lets it run on.
    if (m_roundCount >= mRecord.mRoundDelta) m_roundCount = 0;
    const bool players = town.CountryIdx() == town.mBoardLogic->m_CurrentPlayerCountry;
    town.mBoardLogic->BuildPieces(type, town.CountryIdx(), town.mBoardTileLogic, players && town.IsPlayerAi(),
                                  [rank](PiecesLogic& unit) { unit.mPiecesData.m_rank = rank; });
}

// ---------------------------------------------------------------- the tile that the new unit needs
namespace {
// The town lies in the second slot only while somebody stands on top of it. If it is in the first
// slot itself, there is no guest.
Unit guest(const PiecesLogic& town)
{
    const Tile here = town.mBoardTileLogic;
    return here->mObjPiece2 == Unit(town) ? here->mObjPiece : Unit();
}

bool isRested(const PiecesLogic& unit) { return !unit.IsMoved() && !unit.IsAttack(); }
}

// Whoever stands there steps aside, if he is a friend and can. It costs him nothing.
bool ProductAI::makeRoom() const
{
    const PiecesLogic& town = building();
    const Unit unit = guest(town);
    if (!unit) return true;
    // A guest of another camp blocks the town, and so does a friend who has moved or struck
    // already.
    if (unit->CountryCamp() != town.CountryCamp() || !isRested(*unit)) return false;
    BoardLogic& board = *town.mBoardLogic;
    const Tile here = town.mBoardTileLogic;
    Tiles passed, reachable;
    board.getMoveAbleTile(passed, reachable, *unit, *here, unit->getMoveDistance());
    // The first neighbouring tile within his reach will do; if there is none, nothing has been
    // changed and the town raises nothing.
    for (const Tile& next : board.getSurroundTiles(*here)) {
        if (std::ranges::find(reachable, next) == reachable.end()) continue;
        // He leaves this tile before he enters the next one, so that he never stands on both.
        here->removeTopPieces();
        next->addTopPieces(*unit);
        board.mFog.updateMiWu(next);
        return true;
    }
    return false;
}

// ---------------------------------------------------------------- conditions
namespace {
// In percent of all places that raise troops.
int shareOfTowns(int camp)
{
    const Units towns = PieceManager::mInstance->getPieceDatasWithFonction(Pfunction_product);
    const auto own = std::ranges::count_if(towns, [camp](const Unit& u) { return u->CountryCamp() == camp; });
    // Rounded down: 1 town of 3 gives 33. Without any towns it is 0, which also avoids a division
    // by zero.
    return towns.empty() ? 0 : int(own) * 100 / int(towns.size());
}

bool seesEnemies(const PiecesLogic& town)
{
    Tiles seen;
    town.mBoardLogic->getShiyeList(seen, *town.mBoardTileLogic, town);
    // Only enemies that can fight and can move count; a foreign building or a fixed gun doesn't
    // alarm the town.
    return std::ranges::any_of(seen, [&](const Tile& t) {
        const Unit& u = t->mObjPiece;
        return u && u->CountryCamp() != town.CountryCamp() && u->canBattleAble() && u->getBaseMoveDistance() > 0;
    });
}

// Somebody of its own could make room.
bool hasWayOut(const PiecesLogic& town, const Unit& unit)
{
    // An empty neighbouring tile is enough here; whether he can reach it is settled by makeRoom.
    return unit && unit->CountryCamp() == town.CountryCamp() && isRested(*unit) &&
           std::ranges::any_of(town.mBoardLogic->getSurroundTiles(*town.mBoardTileLogic),
                               [&](const Tile& t) { return !t->mObjPiece || (!t->mObjPiece2 && unit->canMoveTo(t)); });
}
}

bool ProductAI::handleAiCondition(const PAILogicData& node) const
{
    // True leads to m_nextLogic, false to m_otherlogic. The comparisons are strict: with value 3
    // and exactly 3 enemies both the upper and the lower test fail.
    const PiecesLogic& town = building();
    const BoardLogic& board = *town.mBoardLogic;
    const Unit unit = guest(town);
    const int value = node.mIntvalue;
    const auto enemies = [&] { return board.getSurroundPiecesNumAtTileWithoutCamp(*town.mBoardTileLogic, town.CountryCamp()); };
    switch (node.mCondition) {
    case pai_IsEnemyCounyMax: return false;
    case pai_SurrodEnemyNumUp: return enemies() > value;
    case pai_SurrodEnemyNumLow: return enemies() < value;
    case pai_hasMyMoveAbleUnite: return hasWayOut(town, unit);
    case pai_hasEnemyInVision: return seesEnemies(town);
    case pai_isTargetBuild:
        return std::ranges::any_of(board.mGoals.m_GameTask,
                                   [&](const auto& task) { return std::ranges::find(task.m_objList, Unit(town)) != task.m_objList.end(); });
    // The health meant is that of the guest, not of the town. With nobody there both hp tests are
    // false.
    case pai_hpUp: return unit && unit->getCurHp() > float(value);
    case pai_hpLow: return unit && unit->getCurHp() < float(value);
    case pai_buildNumPecentUp: return shareOfTowns(town.CountryCamp()) > value;
    case pai_buildNumPecentLow: return shareOfTowns(town.CountryCamp()) < value;
    case pai_isInCd: return m_roundCount < mRecord.mRoundDelta;
    case pai_hasEnemyUnite: return unit && unit->CountryCamp() != town.CountryCamp();
    case pai_hasUniteStand: return town.mBoardTileLogic->mObjPiece != Unit(town);
    // A condition not listed above counts as met, so the walk follows m_nextLogic.
    default: return true;
    }
}
