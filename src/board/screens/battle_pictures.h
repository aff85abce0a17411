#pragma once
// Which pictures a battle may show, for whoever makes them ready in time.
#include "board/board_logic.h"

struct BattlePictures {
    // Pictures and figures, later arrivals and productions included: for preparePictures().
    [[nodiscard]] static std::vector<std::string> neededBy(const BoardLogic& board);
    // The drawing of its ground, for what no scout has seen ("Board/survey/NAME"); empty on a board without a map.
    [[nodiscard]] static std::string surveyOf(const BoardLogic& board);
};
