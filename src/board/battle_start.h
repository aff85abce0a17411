#pragma once
// How a battle begins, for the loading screen, the tools and the tests alike.
#include "board/board_logic.h"

struct BattleStart {
    // What the loading screen makes: whoever opens "LoadingScene" says it here.
    static inline Battle next;
    // The board of this battle, built but not begun. It is hidden and outlives changes of scene: whoever enters "GameScene" shows it, and
    // its first frame opens the battle. Throws BadResource, with a text that names the file, when one is missing or broken. A mission's
    // record is then out of the way, so that the player may start anew.
    [[nodiscard]] static BoardLogic& make(Battle battle);
    // Boards without a map, for tools and tests: of a level, or of a record that goes on. No file is touched.
    [[nodiscard]] static BoardLogic& make(const LevelFile& level, int width, int height, Battle battle = {});
    [[nodiscard]] static BoardLogic& make(const MissionFile& record, int width, int height, Battle battle = {});
};
