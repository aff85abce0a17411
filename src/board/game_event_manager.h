#pragma once
// What a level has prepared: when something happens, its actions follow one another, and the player waits meanwhile.
#include "board/board_logic.h"

#include <deque>

namespace zem::Common {
enum gameEventTrigger_type : int {
    gameEventTrigger_Null = -1,
    gameEventTrigger_type_roundNum,
    gameEventTrigger_type_StandHere,
    gameEventTrigger_type_MyDie,
    gameEventTrigger_type_EnemyDie,
    gameEventTrigger_type_Occop,
    gameEventTrigger_type_Occoped,
    gameEventTrigger_type_PiecesNum,
    gameEventTrigger_type_previouActive
};
}

// One of the level's events. It happens once.
struct GameEvent {
    enum GameEventType : int {
        GameEventType_Null = -1,
        GameEventType_AddTroop,
        GameEventType_AddTroopWithAi,
        GameEventType_ChangeEnemyTroop,
        GameEventType_ChangeShiqi,
        GameEventType_MoveCamera,
        GameEventType_Animation,
        GameEventType_Cinema,
        GameEventType_ChangeAi,
        GameEventType_openFog,
        GameEventType_openBlackEdge,
        GameEventType_closeBlackEdge
    };
    enum ShiqiType : int { ShiqiType_Null = -1, ShiqiType_MyAll, ShiqiType_EnemyAll, ShiqiType_One };
    enum TargetTileColorType : int { type_none, type_green, type_red };

    struct Action {
        GameEventRecord what;
        Unit target;
    };
    EventRecord when; // without its actions
    Units mTargetPieces;
    std::vector<Action> m_eventData;
};

class GameEventManager {
public:
    // `happened`: the numbers of those that have happened before the battle was left.
    static void init(BoardLogic& board, std::vector<EventRecord> events, std::vector<int> happened = {});
    static void OnDestroy();
    static inline std::unique_ptr<GameEventManager> mInstance; // none outside a battle

    // Something happened. Whether an event answers to it.
    static bool triggerEvent(gameEventTrigger_type kind, int round = 0, Unit unit = {}, Tile tile = {});
    [[nodiscard]] static bool isEventActive();
    [[nodiscard]] static std::vector<EventRecord> records(); // for the mission's record
    [[nodiscard]] static std::vector<int> happened();
    [[nodiscard]] static int unitsToCome(int camp); // how many the clock will still bring to that side
    static void addStartHandleListener(Callback<> action);
    static void addHandleCompleteListener(Callback<> action);

private:
    [[nodiscard]] bool holds(GameEvent& event, int round, Unit unit, Tile tile) const;
    [[nodiscard]] bool lastOf(const Units& targets, Unit fallen) const;
    [[nodiscard]] bool counts(const EventNumParam& condition) const;
    void fire(GameEvent& event, Tile where);

    // ---- the queue: whatever an action does, the next one follows when it has ended
    Steps play();
    Steps playAll();
    Steps next(GameEvent::Action action);
    void noteWhere(const GameEvent::Action& action);
    Steps carryOut(GameEvent::Action action);
    void addTroop(const GameEventRecord& what);
    void changeMorale(const GameEvent::Action& action);
    Steps changeOwner(GameEvent::Action action);
    void changeAi(const GameEvent::Action& action);
    Steps openFog(GameEventRecord what);
    Steps tell(int cinema);
    [[nodiscard]] Tile placeFor(const GameEventRecord& what) const;
    void mark(const GameEventRecord& what, Tile at);

    Handle<BoardLogic> mBoardLogic;
    std::vector<GameEvent> mEventList;
    std::vector<int> mTriggeredEvent;                // numbers of those that have happened, in their order
    std::deque<GameEvent::Action> mCurrentEventPool; // the first one is being carried out
    Tiles shown_;                                    // where the events that run have happened, or have shown something
    Event<> mStartHandleCallback, mEventHandleComplete;
};
