#pragma once
// What researched technologies add to a unit in a mission: the player's to his side, the level's own to the others. Nobody learns
// anything during a battle.
#include "units/pieces_logic.h"

class ScienceManager {
public:
    static void init(BoardLogic& board);
    static inline std::unique_ptr<ScienceManager> mInstance; // none outside a battle

    struct Bonus {
        float number = 0, share = 0; // points, and a fraction of the base value
    };
    [[nodiscard]] static Bonus bonus(const PiecesLogic& unit, attribute_type attribute);
    [[nodiscard]] static float checkBaseScience(const PiecesLogic& unit, attribute_type attribute, float base);
    [[nodiscard]] static std::vector<int> getScience(const PiecesLogic& unit, int attribute); // -1: all of them

    Handle<BoardLogic> mBoardLogic;

private:
    std::unordered_map<int, Bonus> bonuses_; // by side, type and attribute
};
