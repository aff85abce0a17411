#pragma once
// What is in a pack, in words and pictures, and how the same comes without a bill.
#include "data/rewards.h"

struct Thing {
    std::string icon, name;
};
[[nodiscard]] std::vector<Thing> things(const ShopData& pack);
[[nodiscard]] int amount(const ShopData& pack, RewardType of); // 0: it brings none
[[nodiscard]] std::string otherWay(const ShopData& pack);
[[nodiscard]] std::string grouped(int number); // "12,400"
