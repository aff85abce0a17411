/*
 * Holds the events of a battle, tests them when something happens and plays their actions one
 * after the other. init turns saved records into events with handles to units, and records turns
 * them back. triggerEvent puts each open event of the right kind to holds and passes those that
 * fit to fire, which queues their actions; play then works off the queue as a coroutine run by the
 * board. The static methods share mInstance and give an empty answer, or do nothing, while there
 * is none.
 */
#include "board/game_event_manager.h"

#include "units/piece_manager.h"

namespace {
Unit unitOf(int guid) { return guid < 0 ? Unit() : PieceManager::mInstance->getPieceLogicByGuid(guid); }
// A unit that no longer stands is written as -1, which unitOf reads back as no unit.
int guidOf(const Unit& u) { return stands(u) ? u->GUID() : -1; }
}

void GameEventManager::init(BoardLogic& board, std::vector<EventRecord> events, std::vector<int> happened)
{
    mInstance = std::make_unique<GameEventManager>();
    mInstance->mBoardLogic = board;
    mInstance->mTriggeredEvent = std::move(happened);
    for (EventRecord& record : events) {
        GameEvent& event = mInstance->mEventList.emplace_back();
        // Numbers become handles through PieceManager, so the pieces have to be on the board
        // before init is called.
        for (const int guid : record.targets) event.mTargetPieces.push_back(unitOf(guid));
        for (GameEventRecord& action : record.m_eventData) {
            // Looked up first, because the next line moves the action away.
            const Unit target = unitOf(action.m_taretObjectGuid);
            event.m_eventData.push_back({std::move(action), target});
        }
        // The actions live in the event from here on. The emptied vector goes along in when, and
        // records relies on it being empty as it appends to a copy.
        record.m_eventData.clear();
        event.when = std::move(record);
    }
}

void GameEventManager::OnDestroy() { mInstance.reset(); }

std::vector<EventRecord> GameEventManager::records()
{
    std::vector<EventRecord> all;
    if (!mInstance) return all;
    for (const GameEvent& event : mInstance->mEventList) {
        EventRecord& record = all.emplace_back(event.when);
        record.targets.clear();
        // Fallen targets keep their place as -1, so a list does not become empty by losses, which
        // holds would treat differently.
        for (const Unit& u : event.mTargetPieces) record.targets.push_back(guidOf(u));
        for (const GameEvent::Action& action : event.m_eventData)
            record.m_eventData.emplace_back(action.what).m_taretObjectGuid = guidOf(action.target);
    }
    return all;
}

std::vector<int> GameEventManager::happened() { return mInstance ? mInstance->mTriggeredEvent : std::vector<int>(); }

int GameEventManager::unitsToCome(int camp)
{
    if (!mInstance || !mInstance->mBoardLogic.alive()) return 0;
    // A change of owner counts only if the unit still stands and is not in this camp yet. Two
    // added troops and one such change for the camp make 3; if the unit has come over already,
    // they make 2.
    const auto joins = [camp, &board = *mInstance->mBoardLogic](const GameEvent::Action& a) {
        const int kind = a.what.m_eventType;
        const bool changes = kind == GameEvent::GameEventType_ChangeEnemyTroop && stands(a.target) && a.target->CountryCamp() != camp;
        return (changes || kind == GameEvent::GameEventType_AddTroop || kind == GameEvent::GameEventType_AddTroopWithAi) &&
               board.getCampSideByCountryId(a.what.m_CountryIdx) == camp;
    };
    int units = 0;
    // Only events that wait for a round are certain to come by themselves; those of other kinds
    // are not counted.
    for (const GameEvent& event : mInstance->mEventList)
        if (!event.when.m_isTrigger && event.when.m_TriggerType == gameEventTrigger_type_roundNum)
            units += int(std::ranges::count_if(event.m_eventData, joins));
    return units;
}

void GameEventManager::addStartHandleListener(Callback<> action)
{
    if (mInstance) mInstance->mStartHandleCallback.add(std::move(action));
}

void GameEventManager::addHandleCompleteListener(Callback<> action)
{
    if (mInstance) mInstance->mEventHandleComplete.add(std::move(action));
}

bool GameEventManager::isEventActive() { return mInstance && !mInstance->mCurrentEventPool.empty(); }

// ---------------------------------------------------------------- what has happened
bool GameEventManager::triggerEvent(gameEventTrigger_type kind, int round, Unit unit, Tile tile)
{
    if (!mInstance || !mInstance->mBoardLogic.alive()) return false;
    const gameState state = mInstance->mBoardLogic->CurrentGameState();
    if (state == gameState_over || state == gameState_exited) return false;
    bool any = false;
    for (GameEvent& event : mInstance->mEventList) {
        // holds must be asked last, because it may count an event's turns down. The mark is read
        // anew for each event, so one that fire has just closed along with its group is passed
        // over in the same round of the loop.
        if (event.when.m_isTrigger || event.when.m_TriggerType != kind || !mInstance->holds(event, round, unit, tile)) continue;
        // The place is the given tile, or else that of the unit; with neither it stays empty.
        mInstance->fire(event, tile || !unit ? tile : unit->mBoardTileLogic);
        any = true;
    }
    return any;
}

bool GameEventManager::holds(GameEvent& event, int round, Unit unit, Tile tile) const
{
    EventRecord& when = event.when;
    const int players = mBoardLogic->getPlayerCamp();
    const auto held = [&](const Unit& u) { return stands(u) && u->CountryCamp() == players; };
    const Units& targets = event.mTargetPieces;
    switch (gameEventTrigger_type(when.m_TriggerType)) {
    // Not an exact match, so an event whose round has passed still comes at the next test.
    case gameEventTrigger_type_roundNum: return round >= when.mTurnNum;
    case gameEventTrigger_type_StandHere: return held(unit) && tile && tile->index() == when.mTileId;
    case gameEventTrigger_type_MyDie:
    case gameEventTrigger_type_EnemyDie: return lastOf(targets, unit);
    // An empty list must be ruled out here and in the next case, since all_of and none_of are both
    // true for it.
    case gameEventTrigger_type_Occop: return !targets.empty() && std::ranges::all_of(targets, held);
    case gameEventTrigger_type_Occoped: return !targets.empty() && std::ranges::none_of(targets, held);
    case gameEventTrigger_type_PiecesNum: {
        const auto test = [this](const EventNumParam& c) { return counts(c); };
        // Pattern 1 asks for all conditions and 0 for any of them; another value never holds.
        if (when.mParamsPattern == 1) return !when.mNumParam.empty() && std::ranges::all_of(when.mNumParam, test);
        return when.mParamsPattern == 0 && std::ranges::any_of(when.mNumParam, test);
    }
    case gameEventTrigger_type_previouActive:
        // The countdown runs only once the earlier event has happened. With mTurnNum at 2, the
        // first test after that leaves 1 and fails, the second reaches 0 and holds. The count is
        // changed in the record itself, so records saves what remains.
        return std::ranges::find(mTriggeredEvent, when.mPreviouId) != mTriggeredEvent.end() && --when.mTurnNum <= 0;
    case gameEventTrigger_Null: break;
    }
    return false;
}

bool GameEventManager::lastOf(const Units& targets, Unit fallen) const
{
    // The fallen unit must be one of the targets, and it is left out of the second test, so it
    // does not matter whether it still passes for standing at this moment.
    return std::ranges::find(targets, fallen) != targets.end() &&
           std::ranges::none_of(targets, [&](const Unit& u) { return u != fallen && stands(u); });
}

bool GameEventManager::counts(const EventNumParam& c) const
{
    const int number = c.paramCamp == 0 ? mBoardLogic->curPlayerUnitNum : mBoardLogic->m_curEnemyNum;
    // Both comparisons are strict: fewer than 3 holds at 2 but not at 3.
    return (c.numCondition == 0 && number > c.num) || (c.numCondition == 1 && number < c.num);
}

void GameEventManager::fire(GameEvent& event, Tile where)
{
    // One event closes its whole group, so only one of them ever plays; a negative group ties it
    // to no other. Only the number of the event that really fired is noted below, so followers of
    // its closed companions keep waiting.
    for (GameEvent& other : mEventList)
        if (&other == &event || (event.when.m_groupIdx >= 0 && other.when.m_groupIdx == event.when.m_groupIdx))
            other.when.m_isTrigger = true;
    mTriggeredEvent.push_back(event.when.mIdx);
    // Taken before the actions are added. While a queue is playing, playAll finds the new ones at
    // its end, and a second play would remove actions from under the first. Places gathered for
    // the last queue are forgotten only when a new one begins.
    const bool idle = mCurrentEventPool.empty();
    if (idle) shown_.clear();
    if (where) shown_.push_back(where);
    mCurrentEventPool.insert(mCurrentEventPool.end(), event.m_eventData.begin(), event.m_eventData.end());
    if (idle && !mCurrentEventPool.empty()) mBoardLogic->run(play());
}

// ---------------------------------------------------------------- the queue
Steps GameEventManager::play()
{
    co_await mBoardLogic->attempt(playAll());
    mCurrentEventPool.clear(); // an error may have left some
    // Called after the queue is empty, so listeners find isEventActive false, and an event that
    // they trigger starts a play of its own.
    mEventHandleComplete();
}

Steps GameEventManager::playAll()
{
    mStartHandleCallback();
    co_await mBoardLogic->view().settle();
    while (!mCurrentEventPool.empty()) {
        co_await mBoardLogic->attempt(next(mCurrentEventPool.front()));
        // The action leaves the queue only after it has played. Until then the queue is not empty,
        // which keeps isEventActive true and stops fire from starting a second play.
        mCurrentEventPool.pop_front();
    }
    mBoardLogic->screen().mark({}, 0, "");
    mBoardLogic->run(mBoardLogic->screen().closeBlackEdge());
}

Steps GameEventManager::next(GameEvent::Action action)
{
    mBoardLogic->screen().mark({}, 0, "");
    // Noted before the action runs, so a cinema further down the queue is given this place too.
    noteWhere(action);
    co_await carryOut(action);
    if (action.what.m_waitTime > 0 && action.what.m_eventType != GameEvent::GameEventType_openFog)
        co_await mBoardLogic->screen().pause(action.what.m_waitTime);
}

void GameEventManager::noteWhere(const GameEvent::Action& action)
{
    const GameEvent::GameEventType type = GameEvent::GameEventType(action.what.m_eventType);
    // The unit's own tile is taken, as the action is aimed at a unit and not at a tile.
    if (type == GameEvent::GameEventType_ChangeEnemyTroop && stands(action.target)) shown_.push_back(action.target->mBoardTileLogic);
    constexpr std::array there{GameEvent::GameEventType_AddTroop, GameEvent::GameEventType_AddTroopWithAi,
                               GameEvent::GameEventType_MoveCamera, GameEvent::GameEventType_openFog};
    if (std::ranges::find(there, type) == there.end()) return;
    if (const Tile at = mBoardLogic->getTileDataByIdx(action.what.mTargetTileId)) shown_.push_back(at);
}

Steps GameEventManager::carryOut(GameEvent::Action action)
{
    const GameEventRecord& what = action.what;
    const Tile at = mBoardLogic->getTileDataByIdx(what.mTargetTileId);
    switch (what.m_eventType) {
    case GameEvent::GameEventType_AddTroop:
    case GameEvent::GameEventType_AddTroopWithAi:
        if (at && what.mTileTipsRange >= 0) co_await mBoardLogic->screen().look(at->node().position().xy()); // what is marked is to be seen
        addTroop(what);
        break;
    case GameEvent::GameEventType_ChangeEnemyTroop: co_await changeOwner(action); break;
    case GameEvent::GameEventType_ChangeShiqi: changeMorale(action); break;
    case GameEvent::GameEventType_ChangeAi: changeAi(action); break;
    case GameEvent::GameEventType_MoveCamera:
        // Marked before the camera moves, so that the mark is set when the view arrives.
        mark(what, at);
        if (at) co_await mBoardLogic->screen().look(at->node().position().xy());
        break;
    case GameEvent::GameEventType_Animation:
        if (at && !what.animation.empty()) mBoardLogic->screen().animation(at, "Prefabs/" + what.animation);
        break;
    case GameEvent::GameEventType_Cinema: co_await tell(what.m_cinemaIdx); break;
    case GameEvent::GameEventType_openFog: co_await openFog(what); break;
    case GameEvent::GameEventType_openBlackEdge: co_await mBoardLogic->screen().openBlackEdge(); break;
    case GameEvent::GameEventType_closeBlackEdge: co_await mBoardLogic->screen().closeBlackEdge(); break;
    // An unknown type is only logged, and the queue goes on with the next action.
    default: engine::logError("event type error!");
    }
}
