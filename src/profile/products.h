#pragma once
// What the shop has for this player at this moment: one rule for every place that sells, from the shop to the offers of the lobby.
#include "data/rewards.h"
#include "engine/scene/date_time.h"

#include <string>
#include <vector>

namespace zem {

struct Products {
    static constexpr int medalPage = 3, coinPage = 4;  // heaps of either lie there, packs on the pages before
    [[nodiscard]] static const ShopData* find(int id); // none when there is no such product
    [[nodiscard]] static bool isHeap(const ShopData& product) { return product.m_pageIdx >= medalPage; } // its name is a mere number
    [[nodiscard]] static bool isDouble(const ShopData& product);                                         // medals, in the first days

    // ---- lists, in the order in which they are shown
    [[nodiscard]] static std::vector<int> onPage(int page);           // of the chosen campaign; in battle mode those of both
    [[nodiscard]] static std::vector<int> inSmallShop(RewardType of); // what brings coins, or medals

    // ---- one product
    [[nodiscard]] static bool listed(const ShopData& product); // it is on one of the pages these days, of whichever campaign
    [[nodiscard]] static bool soldOut(const ShopData& product);
    [[nodiscard]] static bool canBuy(const ShopData& product); // not sold out, not running already, not used up
    // A pack at a better price that is made to this player today, by the table of special offers; -1: none.
    [[nodiscard]] static int shortOffer();
    // Packs of medals are doubled in a player's first days, each once. This is the one that stands in the place of either.
    [[nodiscard]] static int today(int id);
    [[nodiscard]] static bool anyDouble(const std::vector<int>& ids);
    [[nodiscard]] static engine::DateTime doublesEnd();

    [[nodiscard]] static Reward sweets(const ShopData& product);              // a festival's items that come with it; mostly none
    [[nodiscard]] static std::vector<Reward> brings(const ShopData& product); // all of it

    // ---- prices for real money, as "$4.99"
    [[nodiscard]] static std::string price(int hundredths);
    [[nodiscard]] static int priceOneByOne(const ShopData& product); // what its things cost otherwise; 0: none is told

    // ---- purchases
    // The bill is signed: grants all that the product brings, counts the payment, and saves both at once. What the player got by it. A regiment
    // may be meant for a free slot.
    static std::vector<Reward> receive(const ShopData& product, bool forFreeSlot);
    static void markBought(const ShopData& product);
    // All sums that were paid are told in the money of the player's country; where that has changed, in the new one from here on.
    static void countInOwnMoney();
};

}
