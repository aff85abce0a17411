#pragma once
// What the player gets as a reward, and what he is offered to buy. Gifts for single things that he did stand in gifts.h.
#include "data/rewards.h"

namespace zem::Global {

// ---- rewards: a kind, an id as the tables have it, and how many
void addItemByData(RewardType type, const std::string& rewardId, int rewardNum); // the caller saves and shows it
[[nodiscard]] Reward exchanged(const Reward& reward); // medals in place of a general or regiment that he has already
[[nodiscard]] std::vector<Reward> exchanged(const std::vector<Reward>& rewards);
// The same for several. Returns what the player got, exchanged. A regiment brings a slot of its own, unless it is meant for a free one.
std::vector<Reward> addItems(const std::vector<Reward>& rewards, bool forFreeSlot = false);
[[nodiscard]] std::string getItemIconPath(RewardType type, const std::string& rewardId);
[[nodiscard]] std::string getItemName(RewardType type, const std::string& rewardId);
[[nodiscard]] int anyBadge(); // for a new troop

// ---- offers
inline bool m_canShowGift = true;       // one may come up by itself: at the start, and again after each battle
inline std::vector<int> hasPopGiftItem; // those that did since the start
[[nodiscard]] int getPopGiftId();       // the pack to offer now; above 1000 a pair, 50051 for 50 and 51; -1 for none
[[nodiscard]] bool isWhitePiaoPlayer(); // plays for more than a week and never paid
inline constexpr int FB_MEDAL_NUM = 10;
inline constexpr int m_TotalVipDay = 7, m_VipMoney = 10000, m_VipMedal = 200;
inline constexpr float m_VipIncreaseMoneyPrecent = 0.5f;
inline constexpr int m_TotalDailyCardDay = 15;

// ---- festivals
inline constexpr int mEggByTastLimitTime = 1, mEggByAdLimitTime = 5, mGainEggByWinLimitTime = 2;
inline constexpr int mChristmasDailyRewardTotalCount = 14, mChristmasDailyOnTime = 100;
inline constexpr int mChristmasByAdsEverydayCount = 10, mChristmasByAdsTotalCount = 140, mChristmasByAdsOnTime = 10;
inline constexpr int mChristmasByWinGameEvenydayCount = 2, mChristmasByWinGameTotalCount = 28, mChristmasByWinGameOnTime = 50;

}
