// What an event can do. Whatever is missing is left out, and the next action follows.
#include "board/game_event_manager.h"
#include "units/piece_manager.h"

void GameEventManager::mark(const GameEventRecord& what, Tile at)
{
    // A negative range switches the mark off; a prefab value other than the two below draws
    // nothing either.
    if (!at || what.mTileTipsRange < 0) return;
    if (what.mTileTipsPrefab == GameEvent::type_green) mBoardLogic->screen().mark(at, what.mTileTipsRange, "Prefabs/targetMark_g");
    if (what.mTileTipsPrefab == GameEvent::type_red) mBoardLogic->screen().mark(at, what.mTileTipsRange, "Prefabs/targetMark_r");
}

// ---------------------------------------------------------------- units
Tile GameEventManager::placeFor(const GameEventRecord& what) const
{
    const PiecesConfig* type = GameConfigData::mPiecesConfig.find(what.m_piecesIdx);
    const Tile wanted = mBoardLogic->getTileDataByIdx(what.mTargetTileId);
    // Without a type or a wanted tile the result is empty, and addTroop then does nothing. If the
    // type cannot stand on the wanted tile, the first surrounding one that takes it is used, and
    // there is no search beyond these.
    if (!type || !wanted || mBoardLogic->canTileBulid(*wanted, *type)) return type ? wanted : Tile();
    for (const int index : BoardLogic::getSurroundTileIdxs(*wanted))
        if (const Tile next = mBoardLogic->getTileDataByIdx(index); next && mBoardLogic->canTileBulid(*next, *type)) return next;
    return {};
}

void GameEventManager::addTroop(const GameEventRecord& what)
{
    const Tile at = placeFor(what);
    if (!at) return;
    const bool ai = what.m_eventType == GameEvent::GameEventType_AddTroopWithAi;
    // Rank and AI name are set in the callback handed to BuildPieces; an empty name leaves the AI
    // that the piece has anyway. The general follows only when a unit has really come out of it.
    const Unit unit = mBoardLogic->BuildPieces(what.m_piecesIdx, what.m_CountryIdx, at, ai, [&](PiecesLogic& u) {
        u.mPiecesData.m_rank = what.m_piecesLv;
        if (!what.m_aiName.empty()) u.mPiecesData.m_AIName = what.m_aiName;
    });
    if (!unit) return;
    if (what.m_GeneralIdx >= 0) {
        unit->addGeneral(what.m_GeneralIdx);
        unit->SetGeneralLevel(what.m_GeneralLevel);
    }
    // The arrival is started and not awaited, so the mark is set without waiting for its end.
    mBoardLogic->run(mBoardLogic->screen().arrive(unit, mBoardLogic->getTileDataByIdx(what.mStartShowTileId)));
    mark(what, at);
}

Steps GameEventManager::changeOwner(GameEvent::Action action)
{
    // The action is taken by value, so this reference points into the coroutine's own copy and
    // survives the waiting.
    const Unit& unit = action.target;
    const auto isThere = [&] { return stands(unit) && unit->mBoardTileLogic; };
    if (isThere() && action.what.mTileTipsRange >= 0) co_await mBoardLogic->screen().look(unit->node().position().xy());
    // Asked a second time, because the unit may have fallen or left its tile while the camera was
    // moving.
    if (!isThere()) co_return;
    // The owner has to change before updateSight, which goes by the camp of the piece to decide
    // whether it reveals anything.
    PieceManager::mInstance->onPiecesCountryChanged(*unit, unit->CountryIdx(), action.what.m_CountryIdx);
    mBoardLogic->mFog.updateSight(*unit);
    if (unit->CountryCamp() == mBoardLogic->getPlayerCamp()) unit->show();
    mBoardLogic->calcuCrossMorale(unit->mBoardTileLogic, false);
    mark(action.what, unit->mBoardTileLogic);
}

void GameEventManager::changeAi(const GameEvent::Action& action)
{
    const Unit& unit = action.target;
    if (!unit.alive() || unit->falling()) return;
    unit->mPiecesData.m_AIName = action.what.m_content;
    const AIData* graph = AIDatas::s_instance ? AIDatas::s_instance->getAIData(action.what.m_content) : nullptr;
    // The target tile is handed on only if the AI of that name has moving to a target as its
    // current action. With an unknown name there is no graph, and the piece gets the name but no
    // destination.
    if (graph && graph->m_aiLink->m_curaction == ai_action_moveToTaregt) unit->setMoveToTargetAIDestination(action.what.mTargetTileId);
}

void GameEventManager::changeMorale(const GameEvent::Action& action)
{
    BoardLogic& board = *mBoardLogic;
    const GameEventRecord& what = action.what;
    // The player's side means his current country alone, while the enemy's takes in each country
    // of another camp. A single target that does not march keeps its morale but is still marked; a
    // fallen one gets neither.
    switch (what.m_ShiQiInfluence) {
    case GameEvent::ShiqiType_MyAll: return board.addCountryAllPieceMorale(board.m_CurrentPlayerCountry, what.m_ShiqiChange);
    case GameEvent::ShiqiType_EnemyAll:
        for (const int country : board.mCountries)
            if (board.getCampSideByCountryId(country) != board.getPlayerCamp()) board.addCountryAllPieceMorale(country, what.m_ShiqiChange);
        return;
    case GameEvent::ShiqiType_One:
        if (!action.target.alive() || action.target->falling()) return;
        if (action.target->marches()) action.target->addShiqi(what.m_ShiqiChange, false, true);
        return mark(what, action.target->mBoardTileLogic);
    default: return;
    }
}

// ---------------------------------------------------------------- what only the player notices
Steps GameEventManager::openFog(GameEventRecord what)
{
    const Tile middle = mBoardLogic->getTileDataByIdx(what.mTargetTileId);
    if (!middle) co_return;
    Tiles open{middle};
    // A value of 0 or less counts as 1, so the opening does not shrink to nothing.
    mBoardLogic->getSurroundTileIdxs(open, *middle, std::max(1, what.m_intValue));
    for (const Tile& t : open) t->closeMiWu();
    mark(what, middle);
    co_await mBoardLogic->screen().pause(what.m_waitTime);
    // The list is kept through the pause, so that the very tiles closed above are refreshed here.
    // The waiting time is spent inside this coroutine, which is why next() adds no pause of its
    // own for this type.
    for (const Tile& t : open) t->reflushMiWu();
}

Steps GameEventManager::tell(int cinema)
{
    if (cinema < 0) co_return;
    // Started without waiting, so the cinema need not wait for the edges. It is given shown_, the
    // places that fire and noteWhere have gathered.
    mBoardLogic->run(mBoardLogic->screen().openBlackEdge());
    co_await mBoardLogic->screen().cinema(cinema, shown_);
}
