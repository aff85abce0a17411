#pragma once
// The record of an unfinished mission among the player's files, and the troops that are bound to it. A part of the board.
#include "board/battle_handles.h"
#include "data/board_records.h"
#include "profile/troop.h"

class RecordKeeper {
public:
    explicit RecordKeeper(BoardLogic& board) : board_(board) {}
    void keepRecord();                                      // from now on it is saved when the player's turns begin
    void saveToFile();                                      // in the second round and later
    void deleteRecord();                                    // saves the profile, in which its troops are free, and lets the record go
    void setPlayerNeedSave() { needSavePlayerData = true; } // with the next record

    // ---- the player's own troops: what they have become goes into his profile
    // As his turn finds them, and its record, or the battle's end: what comes between may be fought once more.
    void storeTroops();
    void countDamage(int troop, int damage) { sinceTurn_[troop].damage += damage; }
    void countKill(int troop, CountryType of) { sinceTurn_[troop].killed.push_back(of); }
    void storeDeeds();
    void countLevels(); // what they have learnt counts in fights from the next turn on, whose ever it is
    [[nodiscard]] int levelInFights(const SpecialTroop& troop) const;

private:
    struct Deeds { // that aren't in the profile yet
        int damage = 0;
        std::vector<CountryType> killed;
    };
    [[nodiscard]] bool bindTroops() const;

    BoardLogic& board_;
    bool keeps_ = false, needSavePlayerData = false;
    engine::OrderedMap<int, SpecialTroopTempData> atTurn_;
    engine::OrderedMap<int, Deeds> sinceTurn_;
};
