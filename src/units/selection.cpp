// The chosen unit: what it may do, and the works that it raises. Its lists and states are the rules'; marks follow them.
#include "board/battle_purse.h"
#include "units/general_manager.h"
#include "units/piece_manager.h"

void PiecesLogic::selected(Tile btl)
{
    const int distance = getMoveDistance();
    if (distance <= 0) mPiecesData.m_isMoved = true;
    if (!IsMoved()) findMoves(btl);
    getAttackAbleList(btl, false);
    const bool rested = std::exchange(mState, pieces_state::selected) == pieces_state::free;
    BattleView& screen = mBoardLogic->screen();
    screen.ranges(*this);
    showMoveFlag();
    if (!canStillAct()) mBoardLogic->mOrders.removeFromUnUsedPieces(*this);
    if (rested && !IsMoved()) mBoardLogic->view().greet(*this);
    if (mBoardLogic->CurrentGameState() == gameState_deploy && pieceLogicCallBack) pieceLogicCallBack(*this);
}

void PiecesLogic::unSelected(Tile)
{
    mDecisionMoveTarget = {};
    for (Tiles* list : {&moveAblePath, &canmoveTile, &m_aloneMovePath, &canBuild, &attackAbleTile, &attackRangeTile}) list->clear();
    if (!falling()) mState = pieces_state::free;
    mBoardLogic->screen().ranges(*this);
    showMoveFlag();
}

bool PiecesLogic::canStillAct() const
{
    if (!IsMoved() && getMoveDistance() > 0) return true;
    Tiles range;
    return !IsAttack() && mBoardTileLogic && !targetsFrom(*mBoardTileLogic, range).empty();
}

// ---------------------------------------------------------------- where it can go
void PiecesLogic::findMoves(Tile from)
{
    moveAblePath.clear();
    canmoveTile.clear();
    mBoardLogic->getMoveAbleTile(canmoveTile, moveAblePath, *this, *from, getMoveDistance());
}

const Tiles& PiecesLogic::reachableTiles()
{
    if (moveAblePath.empty()) findMoves(mBoardTileLogic);
    return moveAblePath;
}

bool PiecesLogic::canMoveTo(Tile btl)
{
    if (getMoveDistance() <= 0 || IsMoved()) return false;
    reachableTiles();
    return supportMoveTo(btl);
}

bool PiecesLogic::supportMoveTo(Tile btl)
{
    return getMoveDistance() > 0 && !IsMoved() && std::ranges::find(moveAblePath, btl) != moveAblePath.end();
}

// ---------------------------------------------------------------- building
void PiecesLogic::showBuildAblePath(int piecesId)
{
    clearAttackAbleList();
    moveAblePath.clear();
    canBuild.clear();
    mReadyBuildPiecesId = piecesId;
    mState = pieces_state::readyBuild;
    const auto& barred = GameConfigData::mPiecesConfig.at(piecesId).m_moveLimit;
    for (const Tile& tile : mBoardLogic->getSurroundTiles(*mBoardTileLogic)) {
        const PiecesLogic* top = tile->mObjPiece.get();
        const bool fits = !top || (top->isMapData() && std::ranges::find(barred, top->getPieceType()) == barred.end());
        if (fits && !tile->mObjPiece2 && !tile->mObjPiece3) canBuild.push_back(tile);
    }
    mBoardLogic->screen().ranges(*this);
}

void PiecesLogic::clearBuildAbleList()
{
    canBuild.clear();
    mBoardLogic->screen().ranges(*this);
}

bool PiecesLogic::isCanBuild(Tile btl) const { return std::ranges::find(canBuild, btl) != canBuild.end(); }

void PiecesLogic::buildDuilding(Tile btl)
{
    const Unit site = mBoardLogic->BuildPieces(mReadyBuildPiecesId, CountryIdx(), btl, false);
    if (!site) return;
    const PiecesConfig& type = site->ConfigData();
    const int later = int(GeneralCalculate::getSkillVal(*this, attribute_buildTurnCount, valueType_num, BattleCamp::MySelf));
    mBuildData = site->mBuildData = mBuildList.emplace_back(
        std::make_shared<BuildData>(BuildData{GUID(), GUID(), getTileId(), site->GUID(), btl->index(), 0, type.mBuildRound + later}));
    site->setHp(0);
    site->updateHpPecent();
    redraw(Look::marks);
    site->redraw(Look::marks);
    clearBuildAbleList();

    BattlePurse::pay(*mBoardLogic, BattlePurse::price(type, this));
    mBoardLogic->mOrders.removeFromUnUsedPieces(*this);
    mBoardLogic->view().sound("product_building");
}
