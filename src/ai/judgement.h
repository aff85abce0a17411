#pragma once
// What an order is worth to a unit, one order ahead: where it goes, and whom it strikes from there. A whole unit is worth 1. It weighs the
// blow and its answer, how near the place is to what the unit is after, what cover it gives, and how many enemies could strike there next
// against the friends who stand by. Whoever sees to it comes in company, is not shot alone, and doesn't stand by where the enemy can strike
// first.
#include "board/board_logic.h"

#include <list>

inline bool contains(const Tiles& tiles, const Tile& tile) { return std::ranges::find(tiles, tile) != tiles.end(); }

// Its ground, whoever stands there.
[[nodiscard]] bool canPass(const PiecesLogic& unit, const BoardTileLogic& tile);

// A place that it can take.
[[nodiscard]] inline bool isPrize(const PiecesLogic& place, const PiecesLogic& unit)
{
    return place.canOccupied() && unit.occupyAble() && place.isFreeFor(unit);
}

class Judgement {
public:
    struct Manner {
        float threat = .2f;  // for each enemy who could strike there and is not made up for by friends
        float answer = .7f;  // how much the enemy's answer counts,
        float company = .3f; // and how much less for each friend who can strike him next
        float waiting = .1f; // for each enemy who could strike first, where it strikes nobody itself
    };
    // What a unit is after.
    struct Aim {
        Tiles goals{};           // places to go to; the nearest one counts
        Tiles wanted{};          // who stands there is worth more
        float hurry = 1;         // the more of it, the more he dares
        bool mustArrive = false; // all is lost if it falls
    };
    struct Order {
        Tile to;     // its own tile: it stays
        Unit target; // may be none
        float worth = 0;
    };

    // For one side's turn. The player's side counts only whom it sees.
    Judgement(const BoardLogic& board, int camp, Manner manner);
    Judgement(const BoardLogic& board, int camp) : Judgement(board, camp, Manner()) {}
    [[nodiscard]] Order best(PiecesLogic& unit, const Aim& aim) const;

    // What a unit is after that nobody has told more: whom it can fight and what it can take, more boldly with every round, but first
    // whoever threatens what the player has to take or to defeat; the badly hurt a free town of their own that mends them.
    [[nodiscard]] static Aim aimOf(const PiecesLogic& unit);

    [[nodiscard]] static int reachOf(const PiecesLogic& unit); // how many steps away it can strike in its next turn

private:
    struct Enemy {
        Unit unit;
        int reach = 0;
    };
    using Ways = std::vector<float>; // to the nearest goal, by tile, in steps over plain ground
    struct Case {                    // one unit and what it is after
        PiecesLogic& unit;
        const Aim& aim;
        const Ways& ways;
    };
    struct Known { // units of one type with the same goals have the same ways
        const PiecesConfig* type = nullptr;
        Tiles goals{};
        Ways ways{};
    };
    [[nodiscard]] const Ways& waysTo(const Tiles& goals, const PiecesLogic& unit) const;
    [[nodiscard]] Ways findWays(const Tiles& goals, const PiecesLogic& unit) const;
    [[nodiscard]] bool counts(const Enemy& enemy) const;
    [[nodiscard]] bool hasEnemiesWithin(const Tile& tile, int range) const;
    void weighBlows(Order& best, const Case& c, const Tile& to, float place) const;
    [[nodiscard]] float worthOfBlow(const Case& c, PiecesLogic& enemy, const Tile& from) const;
    [[nodiscard]] float worthOfPlace(const Case& c, const Tile& tile) const;
    [[nodiscard]] bool isCovered(const Tile& tile) const;
    [[nodiscard]] float worthOfBattery(const PiecesLogic& unit, const Tile& tile) const;
    [[nodiscard]] int whoCanStrikeAt(const PiecesLogic& unit, const Tile& tile) const;
    [[nodiscard]] int whoStrikesNext(const PiecesLogic& unit, const PiecesLogic& enemy) const;
    [[nodiscard]] float danger(const Case& c, const Tile& tile) const;
    [[nodiscard]] float worthOfWaiting(const Case& c, const Tile& tile) const;

    const BoardLogic& board_;
    Manner manner_;
    bool inFog_ = false;
    std::vector<Enemy> enemies_;
    Units friends_;
    mutable std::list<Known> known_;
};
