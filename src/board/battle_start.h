#pragma once
// How a battle begins, for the loading screen, the tools and the tests alike: by what Global says of mode, campaign, level, difficulty,
// record, troops and commander.
#include "board/board_logic.h"

struct BattleStart {
    // The board of the chosen battle, built but not begun: its first frame in "GameScene" opens it. It outlives changes of scene until
    // then. Throws BadResource, with a text for the player's log, when its files are missing or broken.
    [[nodiscard]] static BoardLogic& make();
    // Figures, effects and sounds that the battle may need, later arrivals and productions included.
    [[nodiscard]] static std::vector<std::string> resources(const BoardLogic& board);
};
