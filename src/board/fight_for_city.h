#pragma once
// What is different when a city of the strategic map is fought for: its sides and troops, where they stand, and who has won. A part of
// the board, asleep in a mission.
#include "board/battle.h"
#include "board/goals.h"
#include "data/units.h"

class FightForCity {
public:
    struct Led { // a troop with its general, if it has one
        int legion = -1, slot = 0;
        bool players = false;
        std::shared_ptr<Army> army;
        Battle::General general;
        bool getsAway = true;
    };

    explicit FightForCity(BoardLogic& board) : board_(board) {}

    // ---- while the battlefield is read
    void setSides();
    void mark(const PiecesConfig& type, int tile); // it is for troops or works of one side
    void giveToOwner(PiecesLogic& building) const;
    void placeFighters(); // garrison, fort and the enemy's legions

    // ---- later
    [[nodiscard]] std::vector<Led> playersArmies() const;
    Unit placeArmy(const std::shared_ptr<Army>& army, int country, Tile tile, Battle::General general);
    [[nodiscard]] Goals::State judge() const;
    [[nodiscard]] static Units whoHolds(int country);              // its units, and towns and forts if several; without any it is beaten
    [[nodiscard]] std::vector<BattleResult::Troop> troops() const; // what became of the legions
    [[nodiscard]] std::array<int, 3> loot() const;                 // that the player has made
    [[nodiscard]] Retreat retreat() const;                         // if the player's legions had to leave now

private:
    [[nodiscard]] const Battle::City& city() const;
    [[nodiscard]] Tile placeFor(const std::vector<int>& markers, std::size_t number, const PiecesConfig& type) const;

    BoardLogic& board_;
    std::vector<Led> fighters_;                                     // of the legions on both sides
    std::vector<int> enemyTiles_, playersGarrison_, enemyGarrison_; // markers of the battlefield
    int playersFort_ = -1, enemyFort_ = -1;
};
