#pragma once
// Plays the player's side by a plain plan, as somebody would who knows the rules and thinks one order ahead: he raises troops, strikes
// where it pays, goes for what the mission asks or stays with what he has to hold, and takes the badly hurt out of the line.
#include "ai/judgement.h"

#include <map>

class Player {
public:
    explicit Player(BoardLogic& board) : board_(board) {}
    void turn();                      // all his orders; the board is silent, so each is carried out at once
    static inline bool tells = false; // prints what he and the computer do
    // He keeps out of reach until his side strikes together, and somebody stays in each place that he has to hold.
    static inline bool patient = false;
    static inline int asleep = 0;     // so many of his first turns pass without orders
    static inline int aside = 0;      // so many units go for each side task; a plain plan spares none
    static inline bool obeys = false; // he does what the first missions' story and lessons tell him, to the letter; then he runs
    // Tricks that should fail: nobody leaves his place in so many of his first turns; who has to arrive somewhere minds nobody.
    static inline int still = 0, runs = 0;

    // The same for whoever carries the orders out himself: once a turn, then the next order until it has no unit.
    struct Order {
        Unit unit;
        Tile to;     // where it stands when it strikes; its own tile: it stays
        Unit target; // may be none
        float worth = 0;
    };
    void begin();
    [[nodiscard]] Order next();
    [[nodiscard]] std::string state() const; // how many units still fight

private:
    void findGoals();
    void findDetours();
    void chooseHolders();
    void raiseTroops();
    [[nodiscard]] Judgement::Aim aimOf(const PiecesLogic& unit) const;
    [[nodiscard]] std::optional<Judgement::Aim> toldAim(const PiecesLogic& unit) const;
    [[nodiscard]] Tiles goalsOf(const PiecesLogic& unit) const;
    void lead();
    void carryOut(const Order& order);

    BoardLogic& board_;
    Units friends_, waiting_;            // who still has no orders
    std::optional<Judgement> judgement_; // of this turn
    Order last_;
    int blows_ = 0;                               // of the last one's unit, before it
    Tiles goals_;                                 // what has to be taken or defeated
    Tiles posts_;                                 // what has to be held
    std::map<int, Tile> holders_;                 // a careful player's: who stays in which of them, by guid
    std::map<int, Tile> marches_;                 // who has to arrive where, by guid
    std::map<int, std::pair<int, Tile>> detours_; // who goes for which side task, and where, by guid
    bool hasBoth_ = false;                        // places to take and others to hold
    float hurry_ = 1;
};
