#pragma once
// What researched technologies add to a unit in a mission: the player's to his side, the level's own to the others.
#include "units/pieces_logic.h"

class ScienceManager {
public:
    static void init(BoardLogic& board);
    static inline std::unique_ptr<ScienceManager> mInstance; // none outside a battle

    [[nodiscard]] static float checkBaseScience(const PiecesLogic& unit, attribute_type attribute, float base);
    [[nodiscard]] static std::vector<int> getScience(const PiecesLogic& unit, int attribute); // -1: all of them
    [[nodiscard]] static float getScienceValue(const std::vector<int>& technologies, float base);

    Handle<BoardLogic> mBoardLogic;
};
