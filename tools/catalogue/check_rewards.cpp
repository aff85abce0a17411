#include "check.h"
#include "engine/scene/parse.h"

#include <algorithm>
#include <map>

using C = GameConfigData;

namespace {
// A reward as players get it: its id means something.
void checkReward(Check& check, RewardType type, const std::string& rewardId, int number, const std::string& who)
{
    int id = -1;
    const std::string first = rewardId.substr(0, rewardId.find('|'));
    if (type == TYPE_GENERAL || type == TYPE_TROOP) check.unless(engine::parse(first, id), "{}: \"{}\" is no id", who, rewardId);
    if (type == TYPE_GENERAL) check.id(C::mGeneralDatas, id, "general", who);
    if (type == TYPE_TROOP) check.id(C::mPiecesConfig, id, "unit", who);
    check.unless(type > TYPE_NONE && type < TYPE_MAX && type != TYPE_GINGER_BREAD, "{}: rewards of kind {} are of no use", who, int(type));
    check.unless(number > 0, "{}: gives nothing", who);
}

void checkProduct(Check& check, const ShopData& product)
{
    const std::string who = fmt::format("shop {} ({})", product.m_id, product.m_name);
    check.text(product.m_name, who);
    check.unless(product.m_rewardTypes.size() == product.m_rewardIds.size() && product.m_rewardTypes.size() == product.m_rewardNums.size(),
                 "{}: its lists of rewards differ in length", who);
    for (std::size_t i = 0; i < std::min({product.m_rewardTypes.size(), product.m_rewardIds.size(), product.m_rewardNums.size()}); ++i)
        checkReward(check, product.m_rewardTypes[i], product.m_rewardIds[i], product.m_rewardNums[i], who);
    check.resource(product.m_icon, who, product.m_pageIdx >= 0);
    for (const std::string* picture : {&product.m_giftIcon, &product.m_offIcon, &product.mIconName}) check.resource(*picture, who, false);
    check.id(C::mShopData, product.mReplaceID, "product", who, false);
    check.unless(product.m_id < 256 && product.m_pageIdx <= 4, "{}: ids are below 256, pages up to 4", who);
}

void checkShop(Check& check)
{
    std::vector<std::pair<int, int>> ranges{{0, 15},  {20, 20}, {22, 23}, {34, 40}, {44, 48},
                                            {50, 51}, {53, 55}, {57, 60}, {62, 63}, {65, 83}};
    for (const auto& [first, last] : ranges)
        for (int id = first; id <= last; ++id) check.id(C::mShopData, id, "product", "shop: screens ask for it");
    for (const auto& [id, product] : C::mShopData) checkProduct(check, product);
    // The packs that the small shop and the daily doubling offer by number.
    for (int id = 0; id <= 15; ++id)
        if (const ShopData* pack = C::mShopData.find(id)) {
            const RewardType gives = id >= 4 && id <= 7 ? TYPE_MONEY : TYPE_MEDAL;
            check.unless(pack->m_rewardTypes == std::vector{gives}, "shop {}: must give {} alone", id,
                         gives == TYPE_MONEY ? "money" : "medals");
            check.unless(pack->m_pageIdx == (gives == TYPE_MONEY ? 4 : 3), "shop {}: medals are on page 3, money on page 4", id);
        }
    if (const ShopData* pass = C::mShopData.find(20)) {
        check.unless(!pass->m_limitBuy && pass->m_giftIcon.size() > 2, "shop 20: can be bought again and again, and needs \"gitfIcon\"");
        if (pass->m_giftIcon.size() > 2) check.resource(pass->m_giftIcon.substr(0, pass->m_giftIcon.size() - 2), "shop 20, while it runs");
    }
}

void checkItems(Check& check, const std::vector<RewardItemData>& items, const std::string& table)
{
    for (const RewardItemData& item : items) {
        const std::string who = fmt::format("{} {}", table, item.m_id);
        check.text(item.m_name, who);
        check.resource(item.m_icon, who);
        checkReward(check, item.m_rewardType, item.m_rewardId, item.m_rewardNum, who);
    }
}

void checkDaily(Check& check)
{
    check.fromZero(C::mDailyReward, "dailyReward", 2, 2);
    for (const auto& [id, group] : C::mDailyReward) {
        check.unless(group.m_itemList.size() == 15, "dailyReward {}: needs 15 days", id);
        checkItems(check, group.m_itemList, fmt::format("dailyReward {}, day", id));
    }
    check.fromZero(C::mGiftCardData, "giftCard", 1, 32);
    for (const auto& [id, day] : C::mGiftCardData) checkItems(check, {day}, "giftCard");
    check.fromZero(C::mStarAwardData, "starAward", 10, 10);
    for (const auto& [id, tier] : C::mStarAwardData)
        for (std::size_t i = 0; i < tier.m_rewardIds.size(); ++i) {
            const std::size_t reward = std::min<std::size_t>(i, 1);
            checkReward(check, tier.m_rewardTypes[reward], tier.m_rewardIds[i], tier.m_rewardNums[reward], fmt::format("starAward {}", id));
            check.text(tier.name[reward], fmt::format("starAward {}", id));
        }
}

void checkTasks(Check& check)
{
    for (const auto& [id, event] : {std::pair{0, 6}, {21, 7}, {22, 8}}) {
        const DailyTaskConfig* task = C::mDailyTaskConfig.find(id);
        check.unless(task && task->m_isCommon && task->m_condition == 1 << event, "daily_task {}: must be there every day, for event {}",
                     id, event);
    }
    std::map<TaskQuality, int> drawn;
    for (const auto& [id, task] : C::mDailyTaskConfig) {
        const std::string who = fmt::format("daily_task {}", id);
        check.text(task.m_des, who);
        check.unless(!task.isChrisTask(), "{}: ids from 100 pay gingerbread, which buys nothing", who);
        check.unless(task.m_targetNum > 0 && task.m_rewardMoney + task.m_rewardMedal > 0, "{}: asks for nothing or gives nothing", who);
        for (const int type : task.m_targetList) check.id(C::mTypechian, type, "piece type", who);
        if (!task.m_isCommon) ++drawn[task.m_quality];
    }
    check.unless(drawn[TaskQuality::low_quality] >= 5 && drawn[TaskQuality::middle_quality] >= 2 && drawn[TaskQuality::high_quality] >= 2,
                 "daily_task: each day draws five low, two middle and two high ones");
}

void checkFestival(Check& check, const char* name, const engine::OrderedMap<int, ExChangeConfig>& exchanges)
{
    constexpr int medals = 1, troop = 2, general = 3;
    check.fromZero(exchanges, name, 3, 7);
    bool money = false;
    for (const auto& [id, e] : exchanges) {
        const std::string who = fmt::format("{} {}", name, id);
        if (e.mType == troop) check.id(C::mPiecesConfig, e.mItemId, "unit", who);
        if (e.mType == general) check.id(C::mGeneralDatas, e.mItemId, "general", who);
        if (id < 2) check.unless(e.mType == (id == 0 ? general : troop), "{}: the first gives a general, the second a troop", who);
        check.unless(e.mExpendCount > 0 && e.mCount > 0, "{}: costs nothing or gives nothing", who);
        money |= e.mType != medals && e.mType != troop && e.mType != general && e.mCount >= e.mExpendCount;
    }
    check.unless(money, "{}: needs a row that gives money, at least as much as it costs", name);
}
}

void checkRewards(Check& check)
{
    checkShop(check);
    checkDaily(check);
    checkTasks(check);
    checkFestival(check, "easterExchange", C::mEasterExChangeConfig);
    checkFestival(check, "ChristmasExchange", C::mAnniversaryExChangeConfig);
    check.fromZero(C::mEasterPayStepConfig, "easterPayStep", 3, 5);
    check.fromZero(C::mAnniversaryPayRewardConfig, "ChristmasPayStep", 3, 5);
    for (const auto& [id, offer] : C::mSpecialOfferDatas)
        for (const int product : offer.m_shopIds) check.id(C::mShopData, product, "product", fmt::format("specialoffer {}", id));
    check.fromZero(C::mQuestionnaireDatas, "questionnaire", 3, 3);
    for (const auto& [id, question] : C::mQuestionnaireDatas) {
        check.unless(question.list.size() == 2, "questionnaire {}: needs two answers", id);
        check.text(question.msg, fmt::format("questionnaire {}", id));
        for (const auto& answer : question.list) check.text(answer.msg, fmt::format("questionnaire {}", id));
    }
}
