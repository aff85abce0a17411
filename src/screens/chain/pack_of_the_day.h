#pragma once
// One pack a day opens by itself, whatever the day brings: a short offer that has just begun, what a new player is shown on his first days,
// or one that is drawn.
class PopUpChain;

struct PackOfTheDay {
    [[nodiscard]] static bool due();
    static void open(PopUpChain& chain);
};
