#pragma once
// What is in a pack, in words and pictures, and how the same comes without a bill.
#include "data/rewards.h"
#include "engine/scene/node.h"
#include "ui/ui_param.h"

struct Thing {
    std::string icon, name;
};
[[nodiscard]] std::vector<Thing> things(const std::vector<Reward>& rewards);
void showThings(const engine::Node& rows, const std::vector<Reward>& rewards); // in rows with "icon" and "txt_name", as many as there are
[[nodiscard]] int amount(const std::vector<Reward>& rewards, RewardType of);   // 0: none
[[nodiscard]] std::vector<Reward> packedIn(const ShopData& pack);              // as it comes: medals in place of those who serve already
[[nodiscard]] std::string comesAsMedals(const ShopData& pack);                 // tells of them, or nothing
[[nodiscard]] std::string otherWay(const ShopData& pack);
[[nodiscard]] std::string priceOneByOne(const ShopData& pack); // "one by one: $14.99", or nothing
[[nodiscard]] std::string grouped(int number);                 // "12,400"

// More about a pack: its own dialog, or the screen to which it belongs. A star track's honours lead to the track where the player comes
// from the lobby, and to their dialog in the shop.
void showPack(const ShopData& pack, uiParam bag = {}, bool toTrack = false);
