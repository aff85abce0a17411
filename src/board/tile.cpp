// What lies on a tile, and what hides it.
#include "board/board_logic.h"

// ---------------------------------------------------------------- what lies here
namespace {
constexpr float underDepth = -.9f, topDepth = -1;

void setDepth(const Unit& piece, float depth)
{
    const Vec3 at = piece->node().localPosition();
    piece->node().setLocalPosition({at.x, at.y, depth});
}
}

void BoardTileLogic::addTopPieces(PiecesLogic& piece)
{
    if (mObjPiece && (mObjPiece->getPieceType() != pieces_troop || !mObjPiece2)) mObjPiece2 = mObjPiece;
    const Node* place = nullptr; // buildings say where a unit stands on them
    if (mObjPiece2) {
        setDepth(mObjPiece2, underDepth);
        place = mObjPiece2->node().find("pos_flag");
    }
    piece.node().setParent(node().parent(), Node::Keep::local);
    piece.node().setPosition({(place ? *place : node()).position().xy(), topDepth});
    mObjPiece = piece;
    piece.setCurBoardTileLogic(*this);
}

void BoardTileLogic::removeTopPieces()
{
    mObjPiece = std::exchange(mObjPiece2, nullptr);
    if (mObjPiece) setDepth(mObjPiece, PiecesLogic::m_piecePosZ + (mObjPiece->isMapData() || mObjPiece->canOccupied() ? .1f : 0));
}

bool BoardTileLogic::hasDiLei() const { return mObjPiece3 && mObjPiece3->isDiLei(); }
bool BoardTileLogic::hasDeiLei(int countryCamp) const { return hasDiLei() && mObjPiece3->CountryCamp() == countryCamp; }
bool BoardTileLogic::hasEnemyDeiLei(int passCamp) const { return hasDiLei() && mObjPiece3->CountryCamp() != passCamp; }
Unit BoardTileLogic::getDiLeiPieceLogic() const { return mObjPiece3; }

int BoardTileLogic::getMoraleDistance() const
{
    int most = -1;
    for (const Unit& piece : {mObjPiece, mObjPiece2})
        if (piece) most = std::max(most, piece->ConfigData().mMoraleRange);
    return most;
}

int BoardTileLogic::getMoraleDistanceWithCamp(int camp) const
{
    int most = -1;
    for (const Unit& piece : {mObjPiece, mObjPiece2})
        if (piece && piece->CountryCamp() == camp) most = std::max(most, piece->ConfigData().mMoraleRange);
    return most;
}

// ---------------------------------------------------------------- ruins
void BoardTileLogic::createRuins()
{
    auto& all = mBoardLogic->mRuinsList;
    std::erase_if(all, [&](const RuinData& ruin) { return ruin.m_tileId == index(); });
    all.emplace_back(index());
    mBoardLogic->screen().ruins(*this, true);
}

void BoardTileLogic::removeRuins()
{
    if (std::erase_if(mBoardLogic->mRuinsList, [&](const RuinData& ruin) { return ruin.m_tileId == index(); }))
        mBoardLogic->screen().ruins(*this, false);
}

// ---------------------------------------------------------------- fog
void BoardTileLogic::setMiWuCount(int count)
{
    mTile.m_miwuCount = std::max(count, 0);
    reflushMiWu();
}

bool BoardTileLogic::setMiwuCountWithAction(int count, float fade)
{
    const bool hidden = isInFog();
    mTile.m_miwuCount = std::max(count, 0);
    cover(isInFog(), isInFog() ? 0 : fade);
    return hidden && !isInFog();
}

void BoardTileLogic::openMiWu() { cover(true, 0); }
void BoardTileLogic::closeMiWu() { cover(false, 0); }
void BoardTileLogic::reflushMiWu() { cover(isInFog(), 0); }

void BoardTileLogic::cover(bool cover, float fade)
{
    if (covered == cover) return;
    covered = cover;
    mBoardLogic->screen().fog(*this, cover, fade);
    showPieces(!cover);
}

void BoardTileLogic::showPieces(bool shown)
{
    if (!mObjPiece || !mObjPiece->canBattleAble() || mObjPiece->isBuildPiece()) return;
    if (mObjPiece->CountryCamp() == mBoardLogic->getPlayerCamp()) return;
    if (shown)
        mObjPiece->show();
    else
        mObjPiece->hide();
}

// ---------------------------------------------------------------- chosen by the player
void BoardTileLogic::tileSelected()
{
    if (!mObjPiece || mObjPiece->IsPlayerAi()) return;
    if (mObjPiece->isMapData() || mObjPiece->CountryCamp() == mBoardLogic->getPlayerCamp()) mObjPiece->selected(*this);
}

void BoardTileLogic::tileUnSelected()
{
    if (mObjPiece) mObjPiece->unSelected(*this);
}

namespace {
void showWay(PiecesLogic& unit, const Tile& to)
{
    unit.findAndShowAlonePath(to);
    unit.getAttackAbleListAtOtherTile(to, true);
}
}

bool BoardTileLogic::nextSelectPassable(Tile target)
{
    if (!mObjPiece || mObjPiece->IsAi()) return true; // allies are shown, but take no orders
    PiecesLogic& unit = *mObjPiece;
    switch (unit.State()) {
    case pieces_state::selected:
        if (unit.supportMoveTo(target)) return showWay(unit, target), false;
        if (!unit.attackAble(target, true)) return true;
        return unit.excuteAttack(target, false), false;
    case pieces_state::decisionMove:
        if (unit.mDecisionMoveTarget == target) return unit.moveToTarget(), false;
        if (unit.supportMoveTo(target)) return showWay(unit, target), false;
        if (!unit.attackAble(target, false)) return true;
        return mBoardLogic->run(mBoardLogic->mOrders.moveAndAttack(unit, target)), false;
    case pieces_state::attacking: return false;
    case pieces_state::readyBuild:
        if (unit.isCanBuild(target)) {
            unit.buildDuilding(target);
            mBoardLogic->mOrders.reselectCurrentTile();
        }
        return false;
    default: return true;
    }
}

int BoardTileLogic::cmdBack()
{
    if (!mObjPiece) return int(pieces_state::free);
    if (mObjPiece->State() == pieces_state::decisionMove) return int(pieces_state::selected); // only its way is forgotten
    if (mObjPiece->State() == pieces_state::readyBuild) {
        mObjPiece->clearBuildAbleList();
        mObjPiece->selected(*this);
    } else if (mObjPiece->State() == pieces_state::selected)
        tileUnSelected();
    return int(mObjPiece->State());
}
