#pragma once
// Generals who are hired for one war: whom the player may hire now, whom he has, and whom the other countries are offered.
#include "battlemode/part_of_war.h"
#include "foundation/record_stream.h"

#include <vector>

class BattleRandomGeneralLogic : public PartOfWar {
public:
    using PartOfWar::PartOfWar;
    std::vector<int>& getCanRecuitRandomGeneral(); // the player's offer, filled up to three
    void bornARecuitRandomGenral(int count);
    // A computer country's offer: one from each pool that it knows, who leads the fewest legions and isn't the player's.
    [[nodiscard]] std::vector<int> getCanRecruitList(int countryId) const;

    void RecuitRandomGeneralList(int id);     // the player hires him
    void RecycleRandomGeneralList(int id);    // he can be offered again, the first of all
    void removeHaveRandomGeneralList(int id); // he has fallen
    [[nodiscard]] std::vector<int>& getHaveRandomGeneralList() { return have_; }

    template<class S> void fields(S& s)
    {
        s(offer_, have_);
        if constexpr (S::reading) mRandGeneralList.clear();
    }

private:
    void dismissClosedPools();
    void refill();
    std::vector<int> offer_, have_;
    std::vector<int> mRandGeneralList; // not dealt yet; made anew from the table when nobody is left whom the player may hire
};
