// A unit's move: its way, what it leaves and where it arrives.
#include "board/board_logic.h"
#include "units/general_manager.h"
#include "units/neighbours.h"

void PiecesLogic::findAndShowAlonePath(Tile tar)
{
    mDecisionMoveTarget = tar;
    mState = pieces_state::decisionMove;
    // The path runs backwards, from the target at the front to the unit's own tile at the end. No
    // target empties it.
    m_aloneMovePath = tar ? mBoardLogic->findPath(*this, tar) : Tiles();
    if (!mBoardLogic->isAiContral()) mBoardLogic->screen().ranges(*this);
}

void PiecesLogic::moveToTarget() { mBoardLogic->run(mBoardLogic->move(*this)); }

namespace {
// Turns the backward path into places in walking order, leaving out the tile the unit stands on.
// For a path D, C, B, A and the end C, the result is B, C. The path must not be empty, which
// findWay ensures by asking for more than one tile.
std::vector<Vec2> wayTo(const Tiles& path, const Tile& end)
{
    std::vector<Vec2> way;
    for (auto step = path.rbegin() + 1; step != path.rend(); ++step) {
        way.push_back(*step == end ? placeOn(*end) : (*step)->node().position().xy());
        if (*step == end) break;
    }
    return way;
}

// The way that the player has seen, or a new one. False where none leads there.
bool findWay(PiecesLogic& unit)
{
    const Tile to = unit.mDecisionMoveTarget;
    // A reference, so the size test at the end sees the path that findAndShowAlonePath may have
    // just replaced.
    const Tiles& way = unit.m_aloneMovePath;
    if (!to || to == unit.mBoardTileLogic) return false;
    // A path is reused only if the player controls the turn and it still leads to the chosen
    // target.
    const bool shown = !unit.mBoardLogic->isAiContral() && !way.empty() && way.front() == to;
    if (!shown) unit.findAndShowAlonePath(to);
    return way.size() > 1;
}

// It stands at its destination from the first step on.
std::vector<Vec2> setOut(PiecesLogic& unit)
{
    unit.mState = pieces_state::move;
    const float heals = GeneralCalculate::getSkillVal(unit, attribute_type_hp, valueType_num, BattleCamp::MySelf, skillTrigger_startMove);
    if (heals > 0) unit.addHp(heals);
    unit.mPiecesData.m_isMoved = true;
    const Tile from = unit.mBoardTileLogic;
    const Tiles& way = unit.m_aloneMovePath;
    // The path includes the starting tile, so four tiles make a distance of three.
    unit.m_movedDistance = int(way.size()) - 1;
    Tile to = unit.mDecisionMoveTarget;
    if (unit.isPlane())
        unit.m_movedDistance = BoardLogic::getDistanceByTile(*from, *to);
    else if (const Tile mine = unit.mBoardLogic->checkedDiLei({way.begin(), way.end() - 1}, unit.CountryCamp())) {
        // A mine on the way becomes the real destination and uses up the unit's attack. Planes
        // take the branch above and never look for mines.
        to = mine;
        unit.mPiecesData.m_isAttack = true;
    }
    if (!unit.isNavy()) unit.setFlipX(from->node().position().x > to->node().position().x);

    // The piece already there, such as a building, moves to the lower slot before the unit takes
    // the top one. placeOn then finds its standing place through that lower slot.
    if (to->mObjPiece) to->mObjPiece2 = to->mObjPiece;
    to->mObjPiece = unit;
    // The old tile is noted before setCurBoardTileLogic gives the unit its new one.
    unit.mPiecesData.mPreTileId = unit.getTileId();
    from->removeTopPieces();
    unit.setCurBoardTileLogic(to);
    return unit.isPlane() ? std::vector{placeOn(*to)} : wayTo(way, to);
}

// Also closes a move that found no way, so such a unit counts as moved too.
void endMove(PiecesLogic& unit)
{
    unit.mState = pieces_state::free;
    unit.mSkillMoveDistance = 0;
    unit.mPiecesData.m_isMoved = true;
    if (!unit.canAttackAfterMove()) unit.mPiecesData.m_isAttack = true;
    unit.mDecisionMoveTarget = {};
    // The lists are emptied before the ranges are drawn again, so the old ones are not drawn.
    for (Tiles* list : {&unit.moveAblePath, &unit.canmoveTile, &unit.m_aloneMovePath}) list->clear();
    if (!unit.mBoardLogic->isAiContral()) unit.mBoardLogic->screen().ranges(unit);
}

void arrive(PiecesLogic& unit, Vec2 place)
{
    const Vec3 now = unit.node().position();
    unit.node().setPosition({place.x, place.y, now.z});
    PiecesLogic::m_curRushedPieces = unit.GUID();
    endMove(unit);
    unit.redraw(Look::marks);
}
}

Steps BoardLogic::move(Unit unit)
{
    if (!unit.alive() || unit->falling()) co_return;
    try {
        co_await march(unit);
    } catch (...) {
        keepError(this);
        m_zaoYuZhanAttacker.clear();
        mOrders.orderFailed();
        // setOut may already have given the unit its new tile while its figure was still on the
        // way. This puts the figure where the rules say the unit stands and frees its state.
        if (stands(unit)) arrive(*unit, placeOn(*unit->mBoardTileLogic));
    }
    // Runs after a failed move as well, as long as the unit still stands.
    if (stands(unit)) unit->m_moveEndCallback(*unit);
}

Steps BoardLogic::march(Unit unit)
{
    if (findWay(*unit)) {
        // Called while the unit is still registered on its old tile; setOut changes that next.
        onPiecesStartMove(unit);
        const std::vector<Vec2> way = setOut(*unit);
        // Read after setOut, because a mine may have replaced the chosen target.
        const Tile to = unit->mBoardTileLogic;
        if (unit->isPlane())
            co_await view().fly(unit, way.back());
        else
            co_await view().walk(unit, way);
        // The unit may have gone while its movement was shown, and nothing below may touch it
        // then.
        if (!unit.alive()) co_return;
        arrive(*unit, placeOn(*to));
        co_await onPiecesMoved(unit);
    } else
        endMove(*unit);
}
