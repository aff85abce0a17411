#pragma once
// The shop, and all that is given again and again: for signing in, for stars, for tasks and at festivals.
#include "data/kinds.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace zem::Common {

enum class PayType : int { TYPE_NONE = -1, TYPE_MONEY, TYPE_MEDAL, TYPE_DOLLAR, TYPE_MIX, TYPE_MAX };
enum ShopElementShowOtherType : int { ShowOtherTypeNormal, ShowOtherTypeStarAward, ShowOtherTypeGiftCard };

// Something that the player receives.
struct Reward {
    RewardType type = TYPE_NONE;
    std::string id{}; // of a general or a troop, as the tables have it
    int number = 1;
};

struct ShopData {
    int m_id = 0;
    std::string m_name, m_des;
    std::string m_icon, m_giftIcon, m_offIcon, mIconName; // paths; the last is the title's picture
    int m_pageIdx = 0;
    std::uint8_t m_sort = 0;
    int m_MiniStoreId = 0; // above 0: the small shop has it too
    PayType m_payType = PayType::TYPE_MONEY;
    int Price = 0, Price2 = 0;                  // the second of a price in two currencies
    std::string m_pseudoPrice, m_sku;           // for real money: the price to show, the store's name of the product
    bool m_hotSale = false, m_limitBuy = false; // liked by many; sold once to each player
    std::vector<RewardType> m_rewardTypes;      // what it gives: three lists, read side by side
    std::vector<std::string> m_rewardIds;
    std::vector<int> m_rewardNums;
    std::string m_extraNum;
    CountryType m_country = CountryType::type_France;
    bool m_shopshow = false; // a click on it shows what is inside
    ShopElementShowOtherType m_showOtherDialog = ShowOtherTypeNormal;
    int mReplaceID = 0; // the regular product for which this one stands

    [[nodiscard]] std::vector<Reward> rewards() const
    {
        std::vector<Reward> all;
        for (std::size_t i = 0; i < std::min({m_rewardTypes.size(), m_rewardIds.size(), m_rewardNums.size()}); ++i)
            all.push_back({m_rewardTypes[i], m_rewardIds[i], m_rewardNums[i]});
        return all;
    }
};

struct RewardItemData {
    int m_id = 0;
    std::string m_name;
    RewardType m_rewardType = TYPE_MONEY;
    std::string m_rewardId;
    int m_rewardNum = 0;
    std::string m_icon;
    int m_quality = 0;
};
using DailyRewardItemData = RewardItemData; // one day of signing in
using GiftCardItemData = RewardItemData;    // one day of a gift card

struct DailyRewardGroupData {
    static constexpr int days = 15; // of signing in; then the next group begins
    int m_groupId = 0;
    std::string m_groupName;
    std::vector<DailyRewardItemData> m_itemList; // day by day
};

// One tier of the star track: a reward for everybody and one for those who bought the track.
struct StarAwardItemData {
    int m_id = 0;
    std::array<std::string, 2> name;
    std::array<RewardType, 2> m_rewardTypes{};
    std::vector<std::string> m_rewardIds; // the free one, then the other; or that of the French and of the other campaign
    std::array<int, 2> m_rewardNums{};
    int m_starLimit = 0;
};

enum class TaskQuality : int { none_quality = -1, low_quality, middle_quality, high_quality, max };
enum class LevelDiff : int { diff_none = -1, diff_easy, diff_normal, diff_hard, max };

struct DailyTaskConfig {
    [[nodiscard]] bool needCalcuTotal() const { return m_condition & 0x19; } // counts amounts, not events
    [[nodiscard]] bool isChrisTask() const { return m_id >= 100; }
    [[nodiscard]] bool needShowGoBtn() const { return m_id == 0 || m_id == 21 || m_id == 22; }

    int m_id = 0;
    std::string m_des;
    bool m_isCommon = false; // on every day's list
    int m_condition = 0;     // a bit for each event that counts
    TaskQuality m_quality = TaskQuality::low_quality;
    std::vector<int> m_targetList; // units that count; empty: all
    int m_targetNum = 0;
    LevelDiff m_diff = LevelDiff::diff_easy;
    int m_rewardMoney = 0, m_rewardMedal = 0;
    int m_sort = 0;
};

// To whom a special offer is made. A negative bound is none.
struct SpecialOfferData {
    [[nodiscard]] bool checkPay(float totalPay) const;
    [[nodiscard]] bool checkPlayDays(int playDays) const;
    [[nodiscard]] bool checkMission1(int openMissionFrance) const;
    [[nodiscard]] bool checkMission2(int openMissionOther) const;

    int m_id = 0;
    std::vector<int> m_shopIds;
    float l_pay = 0, u_pay = 0;
    int m_gameDays = 0;
    int m_missionFrace_L = 0, m_missionFrace_U = 0, m_missionOther_L = 0, m_missionOther_U = 0;
};

// Packs that come up by themselves, for so many open missions of a campaign. A negative bound is none.
struct OfferedPacks {
    static constexpr int pairFrom = 1000; // from here on a number stands for two packs
    [[nodiscard]] bool isFor(CampType campaign, int openMissions) const;

    CampType camp = CampType::type_France;
    int from = -1, to = -1;
    std::vector<int> packs;
};

struct QuestionnaireItem {
    int id = 0;
    std::string msg, statistival;
};
struct Questionnaire {
    int groupId = 0;
    std::string msg;
    std::vector<QuestionnaireItem> list;
};

// What a festival's items buy.
struct ExChangeConfig {
    int mId = 0;
    int mCount = 0;
    int mType = 0; // 1 medals, 2 a troop, 3 a general, else money
    int mItemId = 0;
    int mStock = 0; // -1: without limit
    int mExpendCount = 0;
    int mQulity = 0;
    int mCountry = 0;
};
using EasterExChangeConfig = ExChangeConfig;
using AnniversaryExChangeConfig = ExChangeConfig;

// What paying during a festival brings, by the sum that was paid.
struct EasterPayStepConfig {
    int mId = 0, mDollar = 0, mYuan = 0, mGainEggCount = 0;
};
struct AnniversaryPayRewardConfig {
    int mId = 0, mDollar = 0, mYuan = 0, mGainItemCount = 0;
};

}
