#include "board/teach_manager.h"

#include "board/game_cmd.h"
#include "profile/player_data.h"
#include "units/piece_manager.h"

void TeachManager::init(BoardLogic& board, std::vector<TeachRecord> steps)
{
    if (mInstance) return engine::logWarning("已经初始化过了");
    mInstance = std::make_unique<TeachManager>();
    mInstance->mBoardLogic = board;
    mInstance->mTeachDatas = std::move(steps);
}

void TeachManager::exitGame()
{
    if (mInstance && mInstance->current()) mInstance->mBoardLogic->screen().holdCamera(false);
    mInstance.reset();
}

void TeachManager::start()
{
    if (!mInstance || mInstance->mTeachDatas.empty() || mInstance->mTeachIndex >= 0) return;
    const Battle::Mission& mission = mInstance->mBoardLogic->mBattle.mission;
    if (!mission.data()) return;
    const auto& open = PlayerData::getOpenMode(mission.campaign);
    const auto level = std::size_t(mission.level);
    if (level < open.size() && mission.difficulty >= open[level]) mInstance->nextTeach();
}

// ---------------------------------------------------------------- where it is
const TeachRecord* TeachManager::current() const
{
    return mTeachIndex >= 0 && mTeachIndex < int(mTeachDatas.size()) ? &mTeachDatas[std::size_t(mTeachIndex)] : nullptr;
}

bool TeachManager::isTeaching() { return mInstance && mInstance->current(); }

int TeachManager::getCurrentStep() { return mInstance && mInstance->current() ? mInstance->current()->mStep : teach_none; }

bool TeachManager::canSelectedTile(const BoardTileLogic& tile)
{
    if (!mInstance || !mInstance->current()) return true;
    if (mInstance->mWaiteToNext) return false;
    if (mInstance->is(teach_none)) return true;
    if (mInstance->mTargetTile != Tile(tile)) return false;
    if (mInstance->is(teach_attackTarget)) mInstance->mBoardLogic->screen().teachHand({});
    return true;
}

// ---------------------------------------------------------------- what the player has done
void TeachManager::onTileSelected(const BoardTileLogic& tile)
{
    if (!mInstance || !mInstance->current() || mInstance->mTargetTile != Tile(tile)) return; // the board may choose another one anew
    mInstance->mBoardLogic->screen().teachHand({});
    if (mInstance->is(teach_selectTile)) mInstance->nextTeach();
}

void TeachManager::onPiecesMoved(const PiecesLogic& unit)
{
    if (mInstance && mInstance->is(teach_moveToTarget) && unit.mBoardTileLogic && unit.mBoardTileLogic == mInstance->mTargetTile)
        mInstance->nextTeach();
}

void TeachManager::onAttackEvent(Unit, Unit target)
{
    if (!mInstance || !mInstance->is(teach_attackTarget)) return;
    const Unit wanted = PieceManager::mInstance->getPieceLogicByGuid(mInstance->current()->mIntVa);
    if (!wanted || wanted == target) mInstance->nextTeach();
}

void TeachManager::onPiecesProduct(const BoardTileLogic&)
{
    if (mInstance && mInstance->is(teach_selectCMD) && mInstance->current()->mStrVal == GameCmd::CMD_TAG_PRODUCT) mInstance->nextTeach();
}

void TeachManager::onGeneralAdd()
{
    if (mInstance && mInstance->is(teach_selectCMD) && mInstance->current()->mStrVal == GameCmd::CMD_TAG_GENERAL) mInstance->nextTeach();
}

void TeachManager::toNextTeach()
{
    if (mInstance && mInstance->current()) mInstance->nextTeach();
}

void TeachManager::onTurnEnd()
{
    if (!isTeaching()) return;
    mInstance->mTeachIndex = int(mInstance->mTeachDatas.size());
    mInstance->clear();
    mInstance->mBoardLogic->screen().holdCamera(false);
}

// ---------------------------------------------------------------- one step after the other
namespace {
// A general whom the player could still give a unit.
bool hasFreeGeneral(const Battle& battle)
{
    return std::ranges::any_of(PlayerData::getCampGeneralLsit(battle.mission.campaign, -1, false),
                               [&](int id) { return std::ranges::count(battle.usedGenerals, id) == 0 && !PlayerData::isGeneralUsed(id); });
}
}

Tile TeachManager::targetOf(const TeachRecord& step) const
{
    if (step.mStep != teach_attackTarget) return mBoardLogic->getTileDataByIdx(step.mIntVa);
    const Unit unit = PieceManager::mInstance->getPieceLogicByGuid(step.mIntVa);
    return unit && !unit->falling() ? unit->mBoardTileLogic : Tile();
}

bool TeachManager::canBeTaught(const TeachRecord& step) const
{
    switch (step.mStep) {
    case teach_none: return !step.mTips.empty();
    case teach_selectTile:
    case teach_attackTarget:
    case teach_moveToTarget:
    case teach_moveCamera: return bool(targetOf(step));
    case teach_selectCMD: {
        const auto offered = mBoardLogic->mOrders.getPiecesCmdList(mBoardLogic->mOrders.mCurSelectedTile);
        return std::ranges::find(offered, step.mStrVal) != offered.end() &&
               (step.mStrVal != GameCmd::CMD_TAG_GENERAL || hasFreeGeneral(mBoardLogic->mBattle));
    }
    case teach_showCinema: return GameConfigData::mCiname.contains(step.mIntVa);
    case teach_showGameTarget:
    case teach_openBlackEdge:
    case teach_closeBlackEdge: return true;
    default: return false;
    }
}

void TeachManager::nextTeach()
{
    const double delay = current() && !is(teach_none) ? current()->mNextDelta : 0;
    do ++mTeachIndex;
    while (current() && !canBeTaught(*current()));
    clear();
    if (!current()) {
        mBoardLogic->screen().showCmd(mBoardLogic->mOrders.getPiecesCmdList(mBoardLogic->mOrders.mCurSelectedTile)); // hidden till now
        return mBoardLogic->screen().holdCamera(false);
    }
    mBoardLogic->screen().holdCamera(true);
    mWaiteToNext = true;
    mBoardLogic->run(teach(delay, mTeachIndex));
}

void TeachManager::clear()
{
    BattleView& screen = mBoardLogic->screen();
    mBoardLogic->run(screen.teachTip("", false));
    screen.teachHand({});
    screen.mark({}, 0, "");
    mTargetTile = {};
}

// After an error the player goes on alone.
Steps TeachManager::teach(double delay, int number)
{
    try {
        co_await show(delay, number);
    } catch (...) {
        engine::keepError(mBoardLogic.get());
        onTurnEnd();
    }
}

Steps TeachManager::show(double delay, int number)
{
    if (delay > 0) co_await mBoardLogic->screen().pause(delay);
    mWaiteToNext = false;
    const TeachRecord step = mTeachDatas[std::size_t(number)];
    const Tile at = targetOf(step);
    if (at && step.mTileTipsRange >= 0 && !step.mTileTipsPrefab.empty())
        mBoardLogic->screen().mark(at, step.mTileTipsRange, step.mTileTipsPrefab);
    if (step.mStep >= teach_selectTile && step.mStep <= teach_moveToTarget) {
        mTargetTile = at;
        mBoardLogic->run(mBoardLogic->screen().teachTip(step.mTips, false));
        mBoardLogic->screen().teachHand(at);
        co_await mBoardLogic->screen().look(at->node().position().xy());
    } else if (step.mStep == teach_selectCMD) {
        mBoardLogic->screen().showCmd(mBoardLogic->mOrders.getPiecesCmdList(mBoardLogic->mOrders.mCurSelectedTile));
        mBoardLogic->screen().teachCommand(step.mStrVal, step.mTips);
    } else {
        co_await showByItself(step);
        if (mTeachIndex == number) nextTeach();
    }
}

// What ends without the player, or with a tap on its text.
Steps TeachManager::showByItself(TeachRecord step)
{
    BattleView& screen = mBoardLogic->screen();
    switch (step.mStep) {
    case teach_none: co_await screen.teachTip(step.mTips, true); break;
    case teach_showCinema: co_await screen.cinema(step.mIntVa, {}); break;
    case teach_moveCamera:
        mBoardLogic->run(screen.teachTip(step.mTips, false));
        co_await screen.look(mBoardLogic->getTileDataByIdx(step.mIntVa)->node().position().xy());
        break;
    case teach_showGameTarget: co_await screen.teachGoals(); break;
    case teach_openBlackEdge: co_await screen.openBlackEdge(); break;
    default: co_await screen.closeBlackEdge();
    }
}
