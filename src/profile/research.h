#pragma once
// The technologies of a campaign: what is known, what can be researched now, and the research itself.
#include "data/nations.h"
#include "data/rewards.h"

namespace zem {

struct Research {
    CampType camp = CampType::type_France;

    [[nodiscard]] bool known(int id) const;
    [[nodiscard]] std::vector<int> lacking(const ScienceData& science) const; // what must be known first and is not
    [[nodiscard]] bool busy() const;                                          // older profiles may have one under way
    [[nodiscard]] bool runs(int id) const;                                    // this one
    // Pays, completes it and saves. In what the player has too little, and then nothing happens; TYPE_NONE when it is done.
    [[nodiscard]] RewardType buy(int id) const;
};

}
