#pragma once
// The end of a mission: what it earns the player, and what it leaves in his profile.
#include "board/board_logic.h"

struct MissionResult {
    struct Recruit { // one of the player's best units, who may join his own troops
        int type = -1, exp = 0;
    };

    static constexpr int eggs = 50; // for a victory at Easter

    bool won = false;
    std::array<bool, 3> met{}; // the star goals
    int money = 0, medals = 0;
    bool egg = false, gingerbread = false, lastGingerbread = false;
    int giftGeneral = -1, giftTroop = -1;
    bool openedDifficulty = false, asksForRating = false;
    std::array<Recruit, 2> recruits;
    [[nodiscard]] int stars() const { return won ? int(std::ranges::count(met, true)) : 0; }

    // Pays and opens all that the mission brings, frees its troops, saves all that at once, and only then lets the mission's record go.
    // Once for each battle: whoever asks again gets the same.
    [[nodiscard]] static MissionResult settle(BoardLogic& board, bool won);

    // Takes one of them into the player's own troops, for medals.
    static constexpr int slotPrice = 50;
    [[nodiscard]] static bool hasRoom();        // for another troop
    [[nodiscard]] static int priceOf(int type); // in medals; without room he costs that, too
    static void hire(const Recruit& recruit);

private:
    Battle::Mission mission_;
    void countVictory();
    void chooseRecruits(const BoardLogic& board);
    void payFestivals();
    void payStars();
    void payMoney();
    void clearFirst();
    void openMore();
};
