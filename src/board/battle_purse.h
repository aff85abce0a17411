#pragma once
// What units and works cost in battle, for the player and for who plays in his place: what it costs, what is missing for it, pay. Screens
// have no prices of their own.
#include "board/board_logic.h"

struct BattlePurse {
    using Price = std::array<int, 3>; // money, wood, iron

    [[nodiscard]] static Price full(const PiecesConfig& type); // as it is shown
    // What is really paid: the commander's orders may help the town or unit that raises it.
    [[nodiscard]] static Price price(const PiecesConfig& type, const PiecesLogic* raisedBy);
    [[nodiscard]] static std::optional<materials> lacking(const BoardLogic& board, const Price& price); // the first one that is short
    static void pay(BoardLogic& board, const Price& price);
};
