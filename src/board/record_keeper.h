#pragma once
// The record of an unfinished mission among the player's files, and the troops that are bound to it. A part of the board.
#include "board/battle_handles.h"
#include "data/board_records.h"

class RecordKeeper {
public:
    explicit RecordKeeper(BoardLogic& board) : board_(board) {}
    void keepRecord();                                      // from now on it is saved when the player's turns begin
    void saveToFile();                                      // in the second round and later
    void deleteRecord();                                    // saves the profile, in which its troops are free, and lets the record go
    void setPlayerNeedSave() { needSavePlayerData = true; } // with the next record

    // ---- the player's own troops: what they have become goes into his profile
    void storeLevels() const;    // which count in fights from the next turn on, whose ever it is
    void storeTroops();          // as his turn finds them, and its record, or the battle's end
    void takeBackTroops() const; // to that: what came later is fought once more

private:
    [[nodiscard]] bool bindTroops() const;
    void store(const engine::OrderedMap<int, SpecialTroopTempData>& troops, bool withHealth) const;

    BoardLogic& board_;
    bool keeps_ = false, needSavePlayerData = false;
    engine::OrderedMap<int, SpecialTroopTempData> stored_;
};
