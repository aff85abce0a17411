#pragma once
// What a level has prepared: when something happens, its actions follow one another, and the player waits meanwhile.
#include "board/board_logic.h"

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

class GameEventManager {
public:
    static void init(BoardLogic& board, std::vector<EventRecord> events);
    static void OnDestroy();
    static inline std::unique_ptr<GameEventManager> mInstance; // none outside a battle

    // Something happened. Whether an event answers to it.
    static bool triggerEvent(gameEventTrigger_type kind, int round = 0, Unit unit = {}, Tile tile = {});
    [[nodiscard]] static bool isEventActive();
    [[nodiscard]] static std::vector<EventRecord> records(); // for the mission's record
    static void addStartHandleListener(Callback<> action);
    static void addHandleCompleteListener(Callback<> action);
};
