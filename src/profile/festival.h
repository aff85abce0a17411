#pragma once
// What a festival has for its own coin, and what it gives back for what was spent meanwhile: its rules. Its screen is FestivalFair.
#include "data/rewards.h"
#include "foundation/property.h"
#include "foundation/types.h"

namespace zem {

struct Festival {
    enum ExchangeType : int { gold, metal, troop, general }; // of a ware, in its table
    struct Step {
        int price = 0, gain = 0; // in hundredths of the player's currency; in items
    };

    // ---- wares; their ids are their places, from 0
    [[nodiscard]] bool IsHaveStcok(const ExChangeConfig& ware) const;
    [[nodiscard]] int left(const ExChangeConfig& ware) const { return ware.mStock - exchanged.at(std::size_t(ware.mId)); }
    [[nodiscard]] bool isOwned(const ExChangeConfig& ware) const; // whom one has once
    [[nodiscard]] bool isThere(const ExChangeConfig& ware) const { return IsHaveStcok(ware) && !isOwned(ware); }
    // Coins for each item: the player says how many he gives. 0: it is sold as a whole.
    [[nodiscard]] int forEach(const ExChangeConfig& ware) const;
    // Takes the items, gives what they buy, and saves. For none, or more than there are, nothing happens.
    [[nodiscard]] std::vector<Reward> exchange(const ExChangeConfig& ware, int items) const;

    // ---- the thank-you, step by step
    [[nodiscard]] bool isReached(const Step& step) const { return paid >= step.price; }
    [[nodiscard]] bool isReceived(int number) const { return received >> number & 1; }
    [[nodiscard]] bool waits() const; // something can be collected
    void receive(int number) const;   // and saves

    // ---- its end
    [[nodiscard]] int worthOfRest() const { return balance * coinsForOne(); }
    std::vector<Reward> sellRest() const; // all items that are left, and saves

    // ---- what makes the difference
    const OrderedMap<int, ExChangeConfig>& wares;
    std::vector<Step> (*steps)();
    int (*coinsForOne)(); // item that is left over
    Property<int>&balance, &paid;
    std::array<int, 7>& exchanged; // how often, by ware
    int& received;                 // steps, as bits
    int regiment;                  // the ware with the troop that one has once
    bool anyNumber;                // of items for coins
};

extern const Festival winterFair, jubilee, springFair;

}
