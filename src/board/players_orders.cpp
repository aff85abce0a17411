#include "board/players_orders.h"

#include "ai/product_ai.h"
#include "board/game_cmd.h"
#include "board/teach_manager.h"
#include "foundation/finger_control.h"
#include "units/neighbours.h"

// ---------------------------------------------------------------- touches
void PlayersOrders::onFrame()
{
    const auto& touches = Input::touches;
    if (touches.size() != 1 || board_.isAiContral() || !Camera::main() || Input::isOverWidget(touches[0].finger)) return tap_.forget();
    const Touch& touch = touches[0];
    const Vec2 point = Camera::main()->toWorld(touch.position);
    const Touched tapped = tap_.feel(touch, [&] { return Touched{board_.tileMeant(point), board_.tileAt(point)}; });
    if (touch.phase != TouchPhase::stayed) mBoardTouchEvent(touch.phase, touch.position);
    if (tapped && !FingerContral::stops()) excuteTouchedTile(tapped.meant);
}

// ---------------------------------------------------------------- one order after the other
bool PlayersOrders::takesOrders() const
{
    return !board_.isAiContral() && (board_.mCurrentState == gameState_runing || board_.mCurrentState == gameState_deploy) && !underWay_ &&
           !board_.InZaoyuzhan();
}

void PlayersOrders::updateTouch() { board_.screen().setTouchFuntion(takesOrders()); }

// The player may give his next order, which is often for the same unit.
void PlayersOrders::chooseAgain(Unit unit)
{
    updateTouch();
    if (board_.mCurrentState != gameState_runing && board_.mCurrentState != gameState_handleEvent) return;
    if (stands(unit))
        select(unit->mBoardTileLogic);
    else
        clearSelected();
}

void PlayersOrders::takeNextOrder(Unit attacker)
{
    underWay_ = false;
    updateTouch();
    if (stands(attacker) && attacker->canStillAct()) return reselectCurrentTile();
    if (attacker) removeFromUnUsedPieces(*attacker);
    if (mCurSelectedTile) board_.screen().showCmd(getPiecesCmdList(mCurSelectedTile));
}

void PlayersOrders::orderFailed()
{
    underWay_ = false;
    TeachManager::onTurnEnd(); // the lesson would wait for it for ever
    updateTouch();
    clearSelected();
}

// ---------------------------------------------------------------- choosing
Steps PlayersOrders::moveAndAttack(Unit unit, Tile target)
{
    co_await board_.move(unit);
    if (!stands(unit) || board_.isDecided()) co_return;
    unit->getAttackAbleList(unit->mBoardTileLogic, false); // what happened on its arrival may have changed it
    if (unit->attackAble(target, false)) co_await board_.attack(unit, target, false);
}

void PlayersOrders::excuteTouchedTile(Tile tile)
{
    if (board_.mCurrentState != gameState_runing || !takesOrders() || !TeachManager::canSelectedTile(*tile)) return;
    board_.view().sound("Click_normal");
    bool chooses = true;
    board_.attempt([&] { chooses = !mCurSelectedTile || mCurSelectedTile->nextSelectPassable(tile); });
    if (chooses) select(tile);
}

void PlayersOrders::select(Tile tile)
{
    board_.attempt([&] { unSelectedCurrentTile(); });
    mCurSelectedTile = tile;
    tile->tileSelected();
    board_.screen().choose(tile);
    board_.screen().showCmd(getPiecesCmdList(tile));
    board_.screen().setBackBtnVisiable(true);
    showGround(*tile);
    TeachManager::onTileSelected(*tile);
}

void PlayersOrders::showGround(const BoardTileLogic& tile)
{
    const Unit ground = tile.mObjPiece2 ? tile.mObjPiece2 : tile.mObjPiece;
    const bool known = ground && (ground->isMapData() || ground->isBuildPiece());
    board_.screen().flushMapIcon(known ? ground->getPieceType() : -1);
    board_.screen().flushMapName(known ? ground->ConfigData().mName : "");
    const std::array<float, 2> helps = known ? ground->ConfigData().m_terrain : std::array<float, 2>{};
    board_.screen().flushMapData(helps[0], helps[1]);
}

void PlayersOrders::unSelectedCurrentTile()
{
    if (const Tile before = std::exchange(mCurSelectedTile, {})) before->tileUnSelected();
}

void PlayersOrders::reselectCurrentTile()
{
    if (const Tile again = mCurSelectedTile) {
        unSelectedCurrentTile();
        select(again);
    }
}

void PlayersOrders::clearSelected()
{
    if (!mCurSelectedTile) return;
    unSelectedCurrentTile();
    board_.screen().choose({});
    board_.screen().showCmd({});
    board_.screen().setBackBtnVisiable(false);
}

void PlayersOrders::setCurSelectedTileStandby()
{
    const Unit unit = mCurSelectedTile ? mCurSelectedTile->mObjPiece : Unit();
    if (!unit) return;
    unit->mPiecesData.m_isMoved = unit->mPiecesData.m_isAttack = true;
    reselectCurrentTile();
}

void PlayersOrders::cmdBack()
{
    if (!mCurSelectedTile) return;
    const int state = mCurSelectedTile->cmdBack();
    if (state == int(pieces_state::selected)) reselectCurrentTile();
    if (state == int(pieces_state::free)) clearSelected();
}

// ---------------------------------------------------------------- commands
bool PlayersOrders::hasRoomToBuild(const BoardTileLogic& tile) const
{
    return std::ranges::any_of(board_.getSurroundTiles(tile), [](const Tile& t) { return !t->mObjPiece || t->mObjPiece->isMapData(); });
}

std::vector<std::string> PlayersOrders::getPiecesCmdList(Tile tile) const
{
    const Unit unit = tile ? tile->mObjPiece : Unit();
    if (!unit || unit->isInMiwu() || unit->isMapData()) return {};
    const PiecesLogic& u = *unit;
    const bool mission = !board_.mBattle.city;
    std::vector<std::string> list;
    const auto offer = [&](const char* tag, bool possible) {
        if (possible) list.emplace_back(tag);
    };
    offer(GameCmd::CMD_TAG_INFO, mission || !u.canProductAble());
    if (!board_.isSameCampWithPlayer(u) || u.IsAi()) return list;
    offer(GameCmd::CMD_TAG_PRODUCT, mission && u.canProductAble());
    offer(GameCmd::CMD_TAG_STANDBY, !u.canOccupied() && u.canBattleAble() && !u.IsAttack());
    offer(GameCmd::CMD_TAG_GENERAL, mission && !u.isBuildPiece());
    offer(GameCmd::CMD_TAG_ZHUANGZAI, u.loadAble());
    offer(GameCmd::CMD_TAG_XIEXIA, u.getCurZhuangzaiNum() > 0);
    offer(GameCmd::CMD_TAG_BUJI, u.canBuji() && u.hasFunction(Pfunction_move));
    offer(GameCmd::CMD_TAG_BUILD, mission && u.hasFunction(Pfunction_build) && !u.IsAttack() && !u.IsMoved() && hasRoomToBuild(*tile));
    return list;
}

// ---------------------------------------------------------------- units that have not acted yet
namespace {
bool waits(const Unit& u) { return stands(u) && u->hasFunction(Pfunction_attack); }
}

int PlayersOrders::getPlayerUnControlNum() const { return int(std::ranges::count_if(mPlayerUnUsedPieces, waits)); }

bool PlayersOrders::selectPlayerUnControlPiecebyIndex(int index)
{
    for (const Unit& u : Units(mPlayerUnUsedPieces)) {
        if (!waits(u) || index-- != 0) continue;
        if (const Tile at = u->mBoardTileLogic) {
            if (mCurSelectedTile && takesOrders()) unSelectedCurrentTile(); // or his tile would be an order to who is chosen
            excuteTouchedTile(at);
            board_.run(board_.screen().look(at->node().position().xy()));
        }
        return true;
    }
    return false;
}

void PlayersOrders::addToUnUsedPieces(PiecesLogic& piece)
{
    mPlayerUnUsedPieces.emplace_back(piece);
    board_.screen().flushUnControlNum();
}

void PlayersOrders::removeFromUnUsedPieces(const PiecesLogic& piece)
{
    if (std::erase(mPlayerUnUsedPieces, Unit(piece))) board_.screen().flushUnControlNum();
}

// ---------------------------------------------------------------- what the chosen piece raises
std::vector<int> PlayersOrders::getCurrentTileProductList() const
{
    const Unit maker = mCurSelectedTile ? mCurSelectedTile->mObjPiece : Unit();
    if (!maker) return {};
    if (!maker->canProductAble()) return maker->ConfigData().m_productedIdx;
    return maker->node().the<ProductAI>().getProductListByCountryId(board_.m_CurrentPlayerCountry);
}

void PlayersOrders::showBuildTileByInfantry(int piecesIdx)
{
    if (!mCurSelectedTile || !mCurSelectedTile->mObjPiece) return;
    board_.screen().showCmd({});
    mCurSelectedTile->mObjPiece->showBuildAblePath(piecesIdx);
}
