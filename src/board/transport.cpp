// Whom a carrier takes aboard and where it sets him down, whom a wagon supplies, and where troops can come down from the air.
#include "board/board_logic.h"
#include "units/neighbours.h"

namespace {
bool holds(const std::vector<pieces_type>& types, pieces_type type) { return std::ranges::find(types, type) != types.end(); }

bool fitsAboard(const PiecesLogic& carrier, const PiecesLogic& cargo)
{
    static const std::vector byLand{pieces_type_paobing, pieces_type_bubing, pieces_type_qibing, pieces_type_tujibubing,
                                    pieces_fantankebing, pieces_motuobing,   pieces_huoyanbing};
    if (cargo.IsPlayerAi() || cargo.mPiecesData.m_isdroping || cargo.CountryIdx() != carrier.CountryIdx()) return false;
    if (!carrier.isNavy()) return holds(byLand, cargo.getPieceType());
    return !cargo.isNavy() && !cargo.isMapData() && !cargo.isPlane() && cargo.getMoveDistance() > 0;
}
}

Tiles BoardLogic::getZhuangzaiTiles(const BoardTileLogic& carrier) const
{
    const Unit& who = carrier.mObjPiece;
    if (!who || who->IsPlayerAi()) return {};
    Tiles found = getSurroundTiles(carrier);
    std::erase_if(found, [&](const Tile& t) { return !t->mObjPiece || !fitsAboard(*who, *t->mObjPiece); });
    return found;
}

Tiles BoardLogic::getXiezaiTiles(const BoardTileLogic& carrier, bool isshow) const
{
    const auto closed = [](const Tile& t) {
        const Unit& top = t->mObjPiece;
        return top && (holds({pieces_heliu, pieces_haiyang}, top->getPieceType()) || !(top->canOccupied() || top->isMapData()));
    };
    Tiles found = getSurroundTiles(carrier);
    if (isshow) std::erase_if(found, closed);
    return found;
}

Tiles BoardLogic::getBuJiTiles(const BoardTileLogic& supplier) const
{
    Tiles found;
    forNeighbours(supplier, [&](const PiecesLogic& p, int) {
        const bool takes = (p.getMoveDistance() > 0 || p.canBattleAble()) && !p.isPlane() && p.needBuji();
        if (takes && supplier.mObjPiece && p.CountryIdx() == supplier.mObjPiece->CountryIdx()) found.push_back(p.mBoardTileLogic);
    });
    return found;
}

void BoardLogic::getKongTouArea(Tiles& tilelist, int distance, const BoardTileLogic& from) const
{
    getAttackAbleTile(tilelist, from, distance);
    std::erase_if(tilelist, [](const Tile& t) {
        const Unit& top = t->mObjPiece;
        return top && (t->mObjPiece2 || !top->isMapData() || top->getPieceType() == pieces_haiyang);
    });
}

// ---------------------------------------------------------------- shown for the chosen unit, in place of its other marks
namespace {
void offer(BoardLogic& board, bool visiable, Tiles tiles, const char* flag)
{
    BoardTileLogic& chosen = *board.mOrders.mCurSelectedTile;
    if (visiable)
        chosen.tileUnSelected();
    else
        chosen.tileSelected();
    board.screen().offer(visiable ? std::move(tiles) : Tiles(), flag);
}
}

void BoardLogic::visiableZhuangzaiTiles(bool visiable)
{
    if (const Tile chosen = mOrders.mCurSelectedTile) offer(*this, visiable, getZhuangzaiTiles(*chosen), ConstantData::m_loadFlag);
}

void BoardLogic::visiableXiezaiTiles(bool visiable)
{
    if (const Tile chosen = mOrders.mCurSelectedTile) offer(*this, visiable, getXiezaiTiles(*chosen, visiable), ConstantData::m_debuskFlag);
}

void BoardLogic::visiableBujiTiles(bool visiable)
{
    if (const Tile chosen = mOrders.mCurSelectedTile) offer(*this, visiable, getBuJiTiles(*chosen), ConstantData::m_bujiFlag);
}
