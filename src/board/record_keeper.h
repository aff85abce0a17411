#pragma once
// The record of an unfinished mission among the player's files, and the troops that are bound to it. A part of the board.
#include "board/battle_handles.h"

class RecordKeeper {
public:
    explicit RecordKeeper(BoardLogic& board) : board_(board) {}
    void keepRecord();                                      // from now on it is saved when the player's turns begin
    void saveToFile();                                      // in the second round and later
    void deleteRecord();                                    // saves the profile, in which its troops are free, and lets the record go
    void setPlayerNeedSave() { needSavePlayerData = true; } // with the next record

private:
    [[nodiscard]] bool bindTroops() const;

    BoardLogic& board_;
    bool keeps_ = false, needSavePlayerData = false;
};
