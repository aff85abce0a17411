// The player's fingers on the board: what he chooses, and what he orders it to do.
#include "ai/product_ai.h"
#include "board/game_cmd.h"
#include "board/teach_manager.h"
#include "units/neighbours.h"

// ---------------------------------------------------------------- touches
Tile BoardLogic::tileAt(Vec2 point) const
{
    if (board.empty()) return {};
    const auto distance = [point](const Tile& t) { return (t->node().position().xy() - point).length(); };
    const Tile nearest = *std::ranges::min_element(board, {}, distance);
    return distance(nearest) <= mtileW / std::sqrt(3.f) ? nearest : Tile(); // a hexagon's corner is its farthest point
}

void BoardLogic::onFrame()
{
    const auto& touches = Input::touches;
    if (touches.size() > 1) tap_.forget();
    if (touches.size() != 1 || isAiContral() || !Camera::main() || Input::isOverWidget(touches[0].finger)) return;
    feel(touches[0], tileAt(Camera::main()->toWorld(touches[0].position)));
}

void BoardLogic::feel(const Touch& touch, const Tile& tile)
{
    const Tile tapped = tap_.feel(touch, [&] { return tile; });
    if (touch.phase == TouchPhase::stayed) return;
    mBoardTouchEvent(touch.phase, touch.position);
    if (tile && touch.phase != TouchPhase::moved)
        mTileTouchEvent(touch.phase == TouchPhase::began ? TileTouchType::begin : TileTouchType::end, tile, touch.position);
    if (tapped) excuteTouchedTile(tapped);
}

// ---------------------------------------------------------------- choosing
Steps BoardLogic::moveAndAttack(Unit unit, Tile target)
{
    co_await move(unit);
    if (stands(unit) && !unit->IsAttack()) co_await attack(unit, target, false); // it may have run into an ambush
}

void BoardLogic::excuteTouchedTile(Tile tile)
{
    if (mCurrentState != gameState_runing || !takesOrders() || !TeachManager::canSelectedTile(*tile)) return;
    view().sound("Click_normal");
    if (mCurSelectedTile && !mCurSelectedTile->nextSelectPassable(tile)) return;
    select(tile);
}

void BoardLogic::select(Tile tile)
{
    if (mCurSelectedTile) mCurSelectedTile->tileUnSelected();
    mCurSelectedTile = tile;
    tile->tileSelected();
    screen().choose(tile);
    screen().showCmd(getPiecesCmdList(tile));
    screen().setBackBtnVisiable(true);
    showGround(*tile);
    TeachManager::onTileSelected(*tile);
}

void BoardLogic::showGround(const BoardTileLogic& tile)
{
    const Unit ground = tile.mObjPiece2 ? tile.mObjPiece2 : tile.mObjPiece;
    const bool known = ground && (ground->isMapData() || ground->canOccupied());
    screen().flushMapIcon(known ? ground->getPieceType() : -1);
    screen().flushMapName(known ? ground->ConfigData().mName : "");
    const std::array<float, 2> helps = known ? ground->ConfigData().m_terrain : std::array<float, 2>{};
    screen().flushMapData(helps[0], helps[1]);
}

void BoardLogic::unSelectedCurrentTile()
{
    if (const Tile before = std::exchange(mCurSelectedTile, {})) before->tileUnSelected();
}

void BoardLogic::reselectCurrentTile()
{
    if (const Tile again = mCurSelectedTile) {
        unSelectedCurrentTile();
        select(again);
    }
}

void BoardLogic::clearSelected()
{
    if (!mCurSelectedTile) return;
    unSelectedCurrentTile();
    screen().choose({});
    screen().showCmd({});
    screen().setBackBtnVisiable(false);
}

void BoardLogic::setCurSelectedTileStandby()
{
    const Unit unit = mCurSelectedTile ? mCurSelectedTile->mObjPiece : Unit();
    if (!unit) return;
    unit->mPiecesData.m_isMoved = unit->mPiecesData.m_isAttack = true;
    reselectCurrentTile();
}

void BoardLogic::cmdBack()
{
    if (!mCurSelectedTile) return;
    const int state = mCurSelectedTile->cmdBack();
    if (state == int(pieces_state::selected)) reselectCurrentTile();
    if (state == int(pieces_state::free)) clearSelected();
}

// ---------------------------------------------------------------- the chosen tile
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
        return mBoardLogic->run(mBoardLogic->moveAndAttack(unit, target)), false;
    case pieces_state::attacking: return false;
    case pieces_state::readyBuild:
        if (unit.isCanBuild(target)) {
            unit.buildDuilding(target);
            mBoardLogic->reselectCurrentTile();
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

// ---------------------------------------------------------------- commands
bool BoardLogic::isSameCampWithPlayer(const PiecesLogic& piece) const
{
    return piece.CountryIdx() == m_CurrentPlayerCountry || piece.CountryCamp() == m_trunData.m_playerData.m_myCountryCamp;
}

bool BoardLogic::hasRoomToBuild(const BoardTileLogic& tile) const
{
    return std::ranges::any_of(getSurroundTiles(tile), [](const Tile& t) { return !t->mObjPiece || t->mObjPiece->isMapData(); });
}

std::vector<std::string> BoardLogic::getPiecesCmdList(Tile tile) const
{
    const Unit unit = tile ? tile->mObjPiece : Unit();
    if (!unit || unit->isInMiwu() || unit->isMapData()) return {};
    const PiecesLogic& u = *unit;
    const bool mission = !mBattle.city;
    std::vector<std::string> list;
    const auto offer = [&](const char* tag, bool possible) {
        if (possible) list.emplace_back(tag);
    };
    offer(GameCmd::CMD_TAG_INFO, mission || !u.canProductAble());
    if (!isSameCampWithPlayer(u) || u.IsAi()) return list;
    offer(GameCmd::CMD_TAG_PRODUCT, mission && u.canProductAble());
    offer(GameCmd::CMD_TAG_STANDBY, !u.canOccupied() && u.canBattleAble() && !u.IsAttack());
    offer(GameCmd::CMD_TAG_GENERAL, mission && !u.isBuildPiece());
    offer(GameCmd::CMD_TAG_ZHUANGZAI, u.getCurZhuangzaiNum() < u.ConfigData().m_loadingCap);
    offer(GameCmd::CMD_TAG_XIEXIA, u.getCurZhuangzaiNum() > 0);
    offer(GameCmd::CMD_TAG_BUJI, u.canBuji() && u.hasFunction(Pfunction_move));
    offer(GameCmd::CMD_TAG_BUILD, mission && u.hasFunction(Pfunction_build) && !u.IsAttack() && !u.IsMoved() && hasRoomToBuild(*tile));
    return list;
}

// ---------------------------------------------------------------- units that have not acted yet
namespace {
bool waits(const Unit& u) { return stands(u) && u->hasFunction(Pfunction_attack); }
}

int BoardLogic::getPlayerUnControlNum() const { return int(std::ranges::count_if(mPlayerUnUsedPieces, waits)); }

bool BoardLogic::selectPlayerUnControlPiecebyIndex(int index)
{
    for (const Unit& u : Units(mPlayerUnUsedPieces)) {
        if (!waits(u) || index-- != 0) continue;
        if (const Tile at = u->mBoardTileLogic) {
            excuteTouchedTile(at);
            run(screen().look(at->node().position().xy()));
        }
        return true;
    }
    return false;
}

void BoardLogic::removeFromUnUsedPieces(const PiecesLogic& piece)
{
    if (std::erase(mPlayerUnUsedPieces, Unit(piece))) screen().flushUnControlNum();
}

// ---------------------------------------------------------------- what the chosen piece raises
std::vector<int> BoardLogic::getCurrentTileProductList() const
{
    const Unit maker = mCurSelectedTile ? mCurSelectedTile->mObjPiece : Unit();
    if (!maker) return {};
    if (!maker->canProductAble()) return maker->ConfigData().m_productedIdx;
    return maker->node().the<ProductAI>().getProductListByCountryId(m_CurrentPlayerCountry);
}

void BoardLogic::showBuildTileByInfantry(int piecesIdx)
{
    if (!mCurSelectedTile || !mCurSelectedTile->mObjPiece) return;
    screen().showCmd({});
    mCurSelectedTile->mObjPiece->showBuildAblePath(piecesIdx);
}

Unit BoardLogic::BuildPieces(int piecesIdx, int countryIdx)
{
    return mCurSelectedTile ? BuildPieces(piecesIdx, countryIdx, mCurSelectedTile, false) : Unit();
}
