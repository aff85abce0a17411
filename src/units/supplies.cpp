// Oil and ammunition, cargo, and what else a unit could do that no order asks for: to call troops from the air, and to clear mines.
#include "board/board_logic.h"

// ---------------------------------------------------------------- supplies
bool PiecesLogic::needBuji() const { return getOilBujiNum() > 0 || getBulletBujiNum() > 0; }
bool PiecesLogic::cheackMoveByOil() const { return isPlane() || getCurOil() >= ConfigData().mCostGongOil; }

void PiecesLogic::setCurOil(int v)
{
    mPiecesData.m_curOil = v;
    redraw(Look::marks);
}

// Only the player's own troops use any.
void PiecesLogic::costOil()
{
    const bool pays = ConfigData().m_oilCap > 0 && CountryCamp() == mBoardLogic->getPlayerCamp() && !IsPlayerAi();
    if (pays) setCurOil(getCurOil() - ConfigData().mCostGongOil);
}

void PiecesLogic::resumeOil()
{
    showMoveFlag();
    if (ConfigData().m_oilCap > 0) setCurOil(getCurOil() + ConfigData().mCostGongOil);
}

int PiecesLogic::addOil(int num)
{
    const int added = ConfigData().m_oilCap > 0 ? std::min(num, getOilBujiNum()) : 0;
    if (added > 0) setCurOil(getCurOil() + added);
    return added;
}

int PiecesLogic::addBullet(int num)
{
    const int added = std::min(num, getBulletBujiNum());
    mPiecesData.m_curBullet += added;
    redraw(Look::marks);
    return added;
}

// ---------------------------------------------------------------- cargo
void PiecesLogic::Zhuangzai(Unit p)
{
    m_zhuangzai.push_back(p);
    std::vector<int>& guids = mPiecesData.m_zhuangzaiGuid;
    if (std::ranges::find(guids, p->GUID()) == guids.end()) guids.push_back(p->GUID());
}

Unit PiecesLogic::popZhuangzaiList()
{
    if (m_zhuangzai.empty()) return {};
    const Unit last = m_zhuangzai.back();
    m_zhuangzai.pop_back();
    if (last) std::erase(mPiecesData.m_zhuangzaiGuid, last->GUID());
    return last;
}

// ---------------------------------------------------------------- troops from the air, mines
void PiecesLogic::showCanKongTou()
{
    disFlyAblePath();
    mBoardLogic->getKongTouArea(moveAblePath, ConstantData::m_kongTouDistance, *mBoardTileLogic);
    mBoardLogic->screen().offer(moveAblePath, ConstantData::m_flyFlag);
}

void PiecesLogic::disFlyAblePath()
{
    moveAblePath.clear();
    m_aloneMovePath.clear();
    mBoardLogic->screen().ranges(*this);
    mBoardLogic->screen().offer({}, ConstantData::m_flyFlag);
}

bool PiecesLogic::canAirdrop(Tile btl) const { return canProductAble() && std::ranges::find(moveAblePath, btl) != moveAblePath.end(); }

void PiecesLogic::showRemoveAblePath(Tile targetTile)
{
    buildTile = mBoardLogic->getSurroundTiles(*targetTile);
    std::erase_if(buildTile, [this](const Tile& t) { return !t->hasEnemyDeiLei(mBoardLogic->getPlayerCamp()); });
    mBoardLogic->screen().offer(buildTile, ConstantData::m_removeFlag);
}
