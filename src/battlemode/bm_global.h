#pragma once
#include <array>
#include <string>

struct BMGlobal {
    [[nodiscard]] static bool isCanOpenBattleMode(); // the player has come far enough in the French campaign

    // A stock as a short text: 9999, 12k, 1.2m.
    [[nodiscard]] static std::string changeMaterialText(int count);

    [[nodiscard]] static std::string getLegionName(); // a new one, as the numbers of its parts

    static inline bool isPlaceInPiece = false;  // the player places his troops on a board
    static inline bool isBoardFightEnd = false; // the battle for a city is decided

    // Price and upkeep of what the player is about to recruit: gold, wood, iron; people at 4.
    static inline std::array<int, 5> mTempRecruitCost{}, mTempMaintainCost{};
};
