#pragma once
// Generals and named regiments that fell with the player's legions, each with the turn of its fall, and the regiments that serve in a
// legion.
#include "foundation/record_stream.h"

#include <algorithm>
#include <vector>

struct OneDeadGeneralData {
    template<class S> void fields(S& s) { s(mId, mTurn); }
    int mId = -1, mTurn = 0;
};
struct OneDeadSpecialTroopData {
    template<class S> void fields(S& s) { s(mSpecialTroopId, mTurn); }
    int mSpecialTroopId = -1, mTurn = 0;
};

// In the order of their fall. Who fell twice is found and removed one record at a time.
template<class Record, int Record::*id> class FallenList {
public:
    [[nodiscard]] int count() const { return int(records_.size()); }
    [[nodiscard]] const Record* at(int index) const { return index >= 0 && index < count() ? &records_[std::size_t(index)] : nullptr; }
    [[nodiscard]] const Record* byId(int wanted) const
    {
        const auto found = std::ranges::find(records_, wanted, id);
        return found == records_.end() ? nullptr : &*found;
    }
    void add(Record record) { records_.push_back(record); }
    void removeById(int wanted)
    {
        if (const auto found = std::ranges::find(records_, wanted, id); found != records_.end()) records_.erase(found);
    }
    void clear() { records_.clear(); }

    template<class S> void fields(S& s) { s(records_); }

private:
    std::vector<Record> records_;
};

class DeadGeneralLogic {
public:
    void addOneDeadGeneral(int generalId, int turn) { deadGeneralData.add({generalId, turn}); }
    void removeDeadGeneralById(int generalId) { deadGeneralData.removeById(generalId); }
    [[nodiscard]] const OneDeadGeneralData* getDeadGeneralById(int generalId) const { return deadGeneralData.byId(generalId); }
    void clearDeadGeneral() { deadGeneralData.clear(); }
    template<class S> void fields(S& s) { s(deadGeneralData); }

    FallenList<OneDeadGeneralData, &OneDeadGeneralData::mId> deadGeneralData;
};

class DeadSpecialTroopLogic {
public:
    void addOneDeadSpecialTroop(int troopId, int turn) { deadSpecialTroopData.add({troopId, turn}); }
    void removeDeadSpecialTroopById(int troopId) { deadSpecialTroopData.removeById(troopId); }
    [[nodiscard]] const OneDeadSpecialTroopData* getDeadSpecialTroopById(int troopId) const { return deadSpecialTroopData.byId(troopId); }
    [[nodiscard]] int getSpecialTroopDeadCount() const { return deadSpecialTroopData.count(); }

    void addUsedSpecialTroop(int troopId)
    {
        if (std::ranges::find(used_, troopId) == used_.end()) used_.push_back(troopId);
    }
    void removeUsedSpecialTroop(int troopId) { std::erase(used_, troopId); }
    [[nodiscard]] std::vector<int>& getAllUsedSpecialTroop() { return used_; }

    void clearSpecialTroopData() { deadSpecialTroopData.clear(), used_.clear(); }
    template<class S> void fields(S& s) { s(deadSpecialTroopData, used_); }

    FallenList<OneDeadSpecialTroopData, &OneDeadSpecialTroopData::mSpecialTroopId> deadSpecialTroopData;

private:
    std::vector<int> used_;
};
