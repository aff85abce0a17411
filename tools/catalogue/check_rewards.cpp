/*
 * Checks what players can be given or sold: shop products, daily gifts, star track, tasks,
 * festival exchanges, offers and the questionnaire. Rewards from the shop and the gift tables pass
 * through checkReward, and gifts also through checkName, which holds their text against what they
 * give. Prices are judged in medals: market finds the best rates among the plain packs, worth
 * turns rewards into medals at these rates, and checkPrices compares the two. The tables of
 * GameConfigData must be filled before checkRewards runs, and findings go to the Check that is
 * handed down.
 */
#include "check.h"
#include "engine/scene/parse.h"
#include "profile/products.h"
#include "profile/rewards.h"

#include <algorithm>
#include <map>

using C = GameConfigData;

namespace {
// A reward as players get it: its id means something.
void checkReward(Check& check, RewardType type, const std::string& rewardId, int number, const std::string& who)
{
    int id = -1;
    // What follows a '|' is cut off, so "12|3" is read as 12; without one the whole text is the
    // id.
    const std::string first = rewardId.substr(0, rewardId.find('|'));
    if (type == TYPE_GENERAL || type == TYPE_TROOP) check.unless(engine::parse(first, id), "{}: \"{}\" is no id", who, rewardId);
    if (type == TYPE_GENERAL) check.id(C::mGeneralDatas, id, "general", who);
    if (type == TYPE_TROOP) check.id(C::mPiecesConfig, id, "unit", who);
    // TYPE_NONE and TYPE_MAX are bounds and no kinds themselves, so a value on either of them
    // fails too.
    check.unless(type > TYPE_NONE && type < TYPE_MAX && type != TYPE_GINGER_BREAD, "{}: rewards of kind {} are of no use", who, int(type));
    check.unless(number > 0, "{}: gives nothing", who);
}

// Its text names it.
void checkName(Check& check, const std::string& text, const Reward& reward, const std::string& who)
{
    // Generals and troops are named without a number and their text may say more around the name.
    // For other kinds the text must be exactly the number with the item's name right behind it.
    const bool counted = reward.type != TYPE_GENERAL && reward.type != TYPE_TROOP;
    const std::string name = (counted ? std::to_string(reward.number) : "") + Global::getItemName(reward.type, reward.id);
    check.reads(counted ? text == name : text.find(name) != text.npos, text, name, who);
}

void checkProduct(Check& check, const ShopData& product)
{
    const std::string who = fmt::format("shop {} ({})", product.m_id, product.m_name);
    check.text(product.m_name, who);
    check.unless(product.m_id < 256, "{}: the profile couldn't remember that it was bought", who);
    check.unless(product.m_rewardTypes.size() == product.m_rewardIds.size() && product.m_rewardTypes.size() == product.m_rewardNums.size(),
                 "{}: its lists of rewards differ in length", who);
    // Stops at the shortest list, so that lists of unequal length, reported just above, aren't
    // read past their end.
    for (std::size_t i = 0; i < std::min({product.m_rewardTypes.size(), product.m_rewardIds.size(), product.m_rewardNums.size()}); ++i)
        checkReward(check, product.m_rewardTypes[i], product.m_rewardIds[i], product.m_rewardNums[i], who);
    // A pack that stands in for another is held against the amounts of that other one: if it gives
    // 1200 in place of a pack of 600, its name must still tell 600.
    const ShopData* regular = C::mShopData.find(product.mReplaceID); // its name stays on the heap that is twice as large
    if (product.m_pageIdx >= 3) check.numbers(product.m_name, (regular ? regular : &product)->m_rewardNums, who);
    std::vector<int> numbers;
    // The description is compared with what Products::brings says the purchase yields, not with
    // the row's own numbers as the name is.
    for (const Reward& reward : Products::brings(product)) numbers.push_back(reward.number);
    check.numbers(product.m_des, numbers, who, false);
    check.resource(product.m_icon, who, product.m_pageIdx >= 0);
    for (const std::string* picture : {&product.m_giftIcon, &product.m_offIcon, &product.mIconName}) check.resource(*picture, who, false);
    check.id(C::mShopData, product.mReplaceID, "product", who, false);
    check.unless(product.m_id < 256 && product.m_pageIdx <= 4, "{}: ids are below 256, pages up to 4", who);
}

// ---- what products are worth, in medals
struct Market {
    double medals = 0, coins = 0; // at best, for a hundredth of the currency, and for a medal
};

Market market()
{
    Market best;
    for (const auto& [id, pack] : C::mShopData) {
        if (pack.m_rewardNums.size() != 1 || pack.Price <= 0 || pack.mReplaceID >= 0) continue;
        // On page 3 the price is in hundredths of the currency, on page 4 in medals. 600 medals
        // for 300 make a rate of 2 medals; 5000 coins for 50 medals make 100 coins.
        double& of = pack.m_pageIdx == 3 ? best.medals : best.coins;
        // Packs on the pages before 3 have `of` bound to the coins as well, but this test keeps
        // them from changing it.
        if (pack.m_pageIdx >= 3) of = std::max(of, double(pack.m_rewardNums[0]) / pack.Price);
    }
    return best;
}

// Adds up rewards in medals. Generals and units count at their own price whatever the number says,
// medals as they are, money at the market's rate, and other kinds as nothing. At 100 coins a
// medal, a general for 800 with 20000 money is worth 800 + 200 = 1000.
double worth(const std::vector<Reward>& rewards, const Market& market)
{
    double medals = 0;
    for (const Reward& reward : rewards) {
        int id = -1;
        engine::parse(reward.id.substr(0, reward.id.find('|')), id);
        const auto* general = reward.type == TYPE_GENERAL ? C::mGeneralDatas.find(id) : nullptr;
        const auto* unit = reward.type == TYPE_TROOP ? C::mPiecesConfig.find(id) : nullptr;
        // The table of generals holds pointers, so what find returns has to be followed twice;
        // units are held directly.
        if (general) medals += (*general)->Price;
        if (unit) medals += unit->ConscriptionPrice;
        if (reward.type == TYPE_MEDAL) medals += reward.number;
        if (reward.type == TYPE_MONEY) medals += reward.number / market.coins;
    }
    return medals;
}

// What comes after the purchase: the diary's days, and the second row of a campaign's star track.
std::vector<Reward> opened(int product)
{
    std::vector<Reward> all;
    if (product == shopItem_34)
        for (const auto& [id, day] : C::mGiftCardData) all.push_back({day.m_rewardType, day.m_rewardId, day.m_rewardNum});
    if (product == shopItem_44 || product == shopItem_45)
        for (const auto& [id, tier] : C::mStarAwardData) {
            // The first id belongs to the first row, those after it to the second, one for each
            // campaign. With three ids, shopItem_44 takes index 1 and shopItem_45 index 2; with
            // two ids both share index 1. Types and numbers aren't split by campaign, hence the
            // fixed 1 below.
            const std::size_t campaigns = tier.m_rewardIds.size() - 1, own = product == shopItem_45 && campaigns > 1 ? 2 : 1;
            all.push_back({tier.m_rewardTypes[1], tier.m_rewardIds[own], tier.m_rewardNums[1]});
        }
    return all;
}

// Nobody pays for less than medals would buy, and what a pack is said to be worth is true.
void checkPrices(Check& check)
{
    // Both the rates and the dearest general must be known before the loop over the packs, which
    // compares each dollar pack with them.
    const Market now = market();
    int dearest = 0;
    for (const auto& [id, general] : C::mGeneralDatas) {
        dearest = std::max(dearest, general->Price);
        check.unless(general->m_giftIdx < 0, "general {}: must be had for medals or at the fair, not in a pack alone", id);
    }
    for (const auto& [id, unit] : C::mPiecesConfig)
        check.unless(unit.m_unlockshopIdx <= 0 || unit.ConscriptionPrice > 0, "unit {}: must have a price in medals beside its pack", id);
    for (const auto& [id, pack] : C::mShopData) {
        // Packs paid for otherwise, such as money bought with medals, are not judged here.
        if (pack.m_payType != PayType::TYPE_DOLLAR) continue;
        if (pack.m_pageIdx == 3) {
            check.unless(pack.mReplaceID >= 0 || pack.m_rewardNums[0] <= dearest, "shop {}: holds more medals than any general costs", id);
            continue;
        }
        // `opened` knows the regular products by number, so a pack on a negative page is looked up
        // under the id it replaces; otherwise what comes after the purchase would be missing from
        // its worth.
        const double medals = worth(pack.rewards(), now), all = medals + worth(opened(pack.m_pageIdx < 0 ? pack.mReplaceID : id), now);
        // A pack must beat plain medals by a quarter: at a price of 500 and 2 medals per hundredth
        // the money buys 1000 medals, so it has to be worth 1250 or more.
        check.unless(all >= 1.25 * pack.Price * now.medals, "shop {}: is worth {:.0f} medals; for its price there are {:.0f} already", id,
                     all, pack.Price * now.medals);
        int before = 0;
        engine::parse(pack.m_pseudoPrice, before);
        // Leaves out what is opened later, and turns medals back into hundredths of the currency:
        // 2100 medals at a rate of 2 are 1050.
        const double oneByOne = medals / now.medals;
        // The price told may fall short by less than one whole unit of currency but never exceed
        // the sum: for 1050, 999 passes, while 950 and 1099 fail. With 0 there is nothing to
        // compare.
        check.unless(before == 0 || (before <= oneByOne && before > oneByOne - 100), "shop {}: one by one its things cost {:.0f}, not {}",
                     id, oneByOne, before);
    }
}

void checkShop(Check& check)
{
    // Both ends belong to a range, so {20, 20} is a single product. The ids in the gaps may be
    // missing from the table.
    std::vector<std::pair<int, int>> ranges{{0, 15},  {20, 20}, {22, 23}, {34, 40}, {44, 48},
                                            {50, 51}, {53, 55}, {57, 60}, {62, 63}, {65, 83}};
    for (const auto& [first, last] : ranges)
        for (int id = first; id <= last; ++id) check.id(C::mShopData, id, "product", "shop: screens ask for it");
    for (const auto& [id, product] : C::mShopData) checkProduct(check, product);
    // The packs that the small shop and the daily doubling offer by number.
    for (int id = 0; id <= 15; ++id)
        if (const ShopData* pack = C::mShopData.find(id)) {
            const RewardType gives = id >= 4 && id <= 7 ? TYPE_MONEY : TYPE_MEDAL;
            // Comparing whole lists rules out a second reward, even one of the same kind.
            check.unless(pack->m_rewardTypes == std::vector{gives}, "shop {}: must give {} alone", id,
                         gives == TYPE_MONEY ? "money" : "medals");
            // The page decides which rate a pack can set in market, so a pack on the wrong one
            // would spoil the prices checked below.
            check.unless(pack->m_pageIdx == (gives == TYPE_MONEY ? 4 : 3), "shop {}: medals are on page 3, money on page 4", id);
        }
    checkPrices(check);
    if (const ShopData* pass = C::mShopData.find(20)) {
        check.unless(!pass->m_limitBuy && pass->m_giftIcon.size() > 2, "shop 20: can be bought again and again, and needs \"gitfIcon\"");
        // The picture without its last two characters must exist as well: for "pass_1" that is
        // "pass". The length test keeps the subtraction from running below zero.
        if (pass->m_giftIcon.size() > 2) check.resource(pass->m_giftIcon.substr(0, pass->m_giftIcon.size() - 2), "shop 20, while it runs");
    }
}

void checkItems(Check& check, const std::vector<RewardItemData>& items, const std::string& table)
{
    for (const RewardItemData& item : items) {
        const std::string who = fmt::format("{} {}", table, item.m_id);
        check.text(item.m_name, who);
        checkName(check, item.m_name, {item.m_rewardType, item.m_rewardId, item.m_rewardNum}, who);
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
    // A day of the gift card is one item and not a group, so it is wrapped in a list of one to go
    // through the same checks.
    for (const auto& [id, day] : C::mGiftCardData) checkItems(check, {day}, "giftCard");
    check.fromZero(C::mStarAwardData, "starAward", 10, 10);
    for (const auto& [id, tier] : C::mStarAwardData)
        for (std::size_t i = 0; i < tier.m_rewardIds.size(); ++i) {
            // The first id has type, number and name to itself, and those after it share the
            // second entry: ids 0, 1 and 2 use entries 0, 1 and 1.
            const std::size_t reward = std::min<std::size_t>(i, 1);
            const std::string who = fmt::format("starAward {}", id);
            checkReward(check, tier.m_rewardTypes[reward], tier.m_rewardIds[i], tier.m_rewardNums[reward], who);
            check.text(tier.name[reward], who);
            checkName(check, tier.name[reward], {tier.m_rewardTypes[reward], tier.m_rewardIds[i], tier.m_rewardNums[reward]}, who);
        }
}

void checkTasks(Check& check)
{
    // Pairs of a task and its event. The condition is a set of bits and must hold that one bit and
    // no other: event 6 is 64, 7 is 128, 8 is 256.
    for (const auto& [id, event] : {std::pair{0, 6}, {21, 7}, {22, 8}}) {
        const DailyTaskConfig* task = C::mDailyTaskConfig.find(id);
        check.unless(task && task->m_isCommon && task->m_condition == 1 << event, "daily_task {}: must be there every day, for event {}",
                     id, event);
    }
    std::map<TaskQuality, int> drawn;
    for (const auto& [id, task] : C::mDailyTaskConfig) {
        const std::string who = fmt::format("daily_task {}", id);
        check.text(task.m_des, who);
        // A target of one is handed over as an empty list, so that the text isn't asked to contain
        // a 1.
        check.numbers(task.m_des, task.m_targetNum == 1 ? std::vector<int>() : std::vector{task.m_targetNum}, who);
        check.unless(!task.isChrisTask(), "{}: ids from 100 pay gingerbread, which buys nothing", who);
        check.unless(task.m_targetNum > 0 && task.m_rewardMoney + task.m_rewardMedal > 0, "{}: asks for nothing or gives nothing", who);
        for (const int type : task.m_targetList) check.id(C::mTypechian, type, "piece type", who);
        // Common tasks don't take part in the draw, so they can't help to fill a quality.
        if (!task.m_isCommon) ++drawn[task.m_quality];
    }
    // A quality without tasks gets a count of 0 from the lookup and so fails like one with too
    // few.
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
        // The place of a row fixes its kind for the first two; rows from 2 on may be of any kind.
        if (id < 2) check.unless(e.mType == (id == 0 ? general : troop), "{}: the first gives a general, the second a troop", who);
        check.unless(e.mExpendCount > 0 && e.mCount > 0, "{}: costs nothing or gives nothing", who);
        // What is none of the three kinds counts as money. One such row is enough, and one that
        // costs 50 and gives 50 still passes.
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
    // One number can hold two products, the remainder and the quotient by pairFrom. If that were
    // 1000, 45034 would offer 34 and 45, and 34 alone would leave a quotient of 0. A half of 0
    // means no product and is passed on as -1, so product 0 can't be offered this way.
    for (const OfferedPacks& offer : C::mOfferedPacks)
        for (const int pack : offer.packs)
            for (const int product : {pack % OfferedPacks::pairFrom, pack / OfferedPacks::pairFrom})
                check.id(C::mShopData, product == 0 ? -1 : product, "product", "offers", false);
    check.fromZero(C::mQuestionnaireDatas, "questionnaire", 3, 3);
    for (const auto& [id, question] : C::mQuestionnaireDatas) {
        check.unless(question.list.size() == 2, "questionnaire {}: needs two answers", id);
        check.text(question.msg, fmt::format("questionnaire {}", id));
        for (const auto& answer : question.list) check.text(answer.msg, fmt::format("questionnaire {}", id));
    }
}
