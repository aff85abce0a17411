// A unit's move: its way, what it leaves and where it arrives.
#include "board/board_logic.h"
#include "units/general_manager.h"
#include "units/neighbours.h"

void PiecesLogic::findAndShowAlonePath(Tile tar)
{
    mDecisionMoveTarget = tar;
    mState = pieces_state::decisionMove;
    m_aloneMovePath = tar ? mBoardLogic->findPath(*this, tar) : Tiles();
    if (!mBoardLogic->isAiContral()) mBoardLogic->screen().ranges(*this);
}

void PiecesLogic::moveToTarget() { mBoardLogic->run(mBoardLogic->move(*this)); }

namespace {
std::vector<Vec2> wayTo(const Tiles& path, const Tile& end)
{
    std::vector<Vec2> way;
    for (auto step = path.rbegin() + 1; step != path.rend(); ++step) {
        way.push_back(*step == end ? placeOn(*end) : (*step)->node().position().xy());
        if (*step == end) break;
    }
    return way;
}
}

Steps BoardLogic::move(Unit unit)
{
    if (!unit.alive() || unit->falling()) co_return;
    if (unit->findWay()) {
        onPiecesStartMove(unit);
        const std::vector<Vec2> way = unit->setOut();
        const Tile to = unit->mBoardTileLogic;
        if (unit->isPlane())
            co_await view().fly(unit, way.back());
        else
            co_await view().walk(unit, way);
        if (!unit.alive()) co_return;
        unit->arrive(placeOn(*to));
        co_await onPiecesMoved(unit);
    } else
        unit->endMove();
    if (stands(unit)) unit->m_moveEndCallback(*unit);
}

// The way that the player has seen, or a new one. False where none leads there.
bool PiecesLogic::findWay()
{
    const Tile to = mDecisionMoveTarget;
    if (!to || to == mBoardTileLogic) return false;
    const bool shown = !mBoardLogic->isAiContral() && !m_aloneMovePath.empty() && m_aloneMovePath.front() == to;
    if (!shown) findAndShowAlonePath(to);
    return m_aloneMovePath.size() > 1;
}

// It stands at its destination from the first step on.
std::vector<Vec2> PiecesLogic::setOut()
{
    mState = pieces_state::move;
    const float heals = GeneralCalculate::getSkillVal(*this, attribute_type_hp, valueType_num, BattleCamp::MySelf, skillTrigger_startMove);
    if (heals > 0) addHp(heals);
    mPiecesData.m_isMoved = true;
    m_movedDistance = int(m_aloneMovePath.size()) - 1;
    Tile to = mDecisionMoveTarget;
    if (isPlane())
        m_movedDistance = BoardLogic::getDistanceByTile(*mBoardTileLogic, *to);
    else if (const Tile mine = mBoardLogic->checkedDiLei({m_aloneMovePath.begin(), m_aloneMovePath.end() - 1}, CountryCamp())) {
        to = mine;
        mPiecesData.m_isAttack = true;
    }
    if (!isNavy()) setFlipX(mBoardTileLogic->node().position().x > to->node().position().x);

    if (to->mObjPiece) to->mObjPiece2 = to->mObjPiece;
    to->mObjPiece = *this;
    mPiecesData.mPreTileId = getTileId();
    mBoardTileLogic->removeTopPieces();
    setCurBoardTileLogic(to);
    return isPlane() ? std::vector{placeOn(*to)} : wayTo(m_aloneMovePath, to);
}

void PiecesLogic::arrive(Vec2 place)
{
    const Vec3 now = node().position();
    node().setPosition({place.x, place.y, now.z});
    m_curRushedPieces = GUID();
    endMove();
    redraw(Look::marks);
}

void PiecesLogic::endMove()
{
    mState = pieces_state::free;
    mSkillMoveDistance = 0;
    mPiecesData.m_isMoved = true;
    if (!canAttackAfterMove()) mPiecesData.m_isAttack = true;
    mDecisionMoveTarget = {};
    for (Tiles* list : {&moveAblePath, &canmoveTile, &m_aloneMovePath}) list->clear();
    if (!mBoardLogic->isAiContral()) mBoardLogic->screen().ranges(*this);
}
