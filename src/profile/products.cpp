#include "profile/products.h"

#include "data/game_config_data.h"
#include "engine/scene/parse.h"
#include "engine/scene/random.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/campaign.h"
#include "profile/player_data.h"
#include "profile/rewards.h"

#include <algorithm>
#include <fmt/format.h>

namespace zem {

namespace {
using P = PlayerData;
int bitOf(const ShopData& pack) { return 1 << (pack.m_id - shopItem_10); }

// Bits of the double packs that are used up; a profile from before there were any has used them all.
int usedDoubles()
{
    if (P::mIsDoubleRewardMedalsNewPlayer) return 0;
    return P::isResetDOubleMedal == 1 ? -1 : P::mPayDoubleRewardMedals;
}

bool hasDouble(const ShopData& pack) { return engine::DateTime::now() < Products::doublesEnd() && !(usedDoubles() & bitOf(pack)); }

// Of a double pack and the regular one only one is there.
bool standsInTheShop(const ShopData& product) { return Products::today(product.m_id) == product.m_id; }

enum class Whose { own, other, none }; // the chosen campaign's, the other one's
Whose whose(const ShopData& product)
{
    const int country = int(product.m_country);
    if (country < -1 || country > 2) return Whose::none;
    if (Global::mCurGameMode == GameMode::Battle) return country < 1 ? Whose::own : Whose::other;
    const bool french = Campaign::chosen().camp == CampType::type_France;
    return country == -1 || (country == 0) == french ? Whose::own : Whose::none;
}

// What can still be bought comes first, the running week's pay last.
auto rank(const ShopData& product)
{
    const bool pack = !Products::isHeap(product), bought = pack && P::hasBoughtShopItem(product.m_id);
    return std::tuple(product.m_id != shopItem_57, product.m_id == shopItem_20 && bought, pack && Products::soldOut(product),
                      whose(product), !bought, product.m_sort);
}

template<class F> std::vector<int> sorted(F belongs)
{
    std::vector<const ShopData*> found;
    for (const auto& [id, product] : GameConfigData::mShopData)
        if (belongs(product) && standsInTheShop(product)) found.push_back(&product);
    std::ranges::stable_sort(found, {}, [](const ShopData* p) { return rank(*p); });
    std::vector<int> ids;
    for (const ShopData* p : found) ids.push_back(p->m_id);
    return ids;
}
}

const ShopData* Products::find(int id) { return GameConfigData::mShopData.find(id); }
bool Products::isDouble(const ShopData& product) { return product.m_id >= shopItem_10 && product.m_id <= shopItem_15; }

// ---- lists

std::vector<int> Products::onPage(int page)
{
    return sorted([page](const ShopData& p) { return p.m_pageIdx == page && listed(p) && whose(p) != Whose::none; });
}

std::vector<int> Products::inSmallShop(RewardType of)
{
    return sorted([of](const ShopData& p) { return p.m_MiniStoreId > 0 && !p.m_rewardTypes.empty() && p.m_rewardTypes.front() == of; });
}

// ---- one product

bool Products::listed(const ShopData& product)
{
    if (product.m_pageIdx < 0) return false;
    switch (product.m_id) {
    case shopItem_48: return Global::mIsOpenEaster;
    case shopItem_58:
    case shopItem_59: return P::isOpenChristmas;
    case shopItem_34: {
        const double played = engine::DateTime::now().since(P::m_firstLoginTime);
        return played >= 0 && played <= Global::m_TotalDailyCardDay * 86400.;
    }
    default: return true;
    }
}

bool Products::soldOut(const ShopData& product)
{
    if (!product.m_limitBuy || !P::hasBoughtShopItem(product.m_id)) return false;
    return product.m_id != shopItem_34 || P::m_giftCatdVal == -1; // the diary stays until its last gift was taken
}

bool Products::canBuy(const ShopData& product)
{
    if (isDouble(product)) return hasDouble(product);
    if (product.m_id == shopItem_20) return !P::m_isVip;
    if (product.m_limitBuy && P::hasBoughtShopItem(product.m_id)) return false;
    const ShopData* regular = find(product.mReplaceID);
    return !regular || canBuy(*regular);
}

int Products::today(int id)
{
    for (int pack = shopItem_10; pack <= shopItem_15; ++pack)
        if (const ShopData* twice = find(pack); twice && (id == pack || id == twice->mReplaceID))
            return hasDouble(*twice) ? pack : twice->mReplaceID;
    return id;
}

bool Products::anyDouble(const std::vector<int>& ids)
{
    return std::ranges::any_of(ids, [](int id) { return isDouble(*find(id)); });
}

int Products::shortOffer()
{
    const int days = int(engine::DateTime::now().since(P::m_firstLoginTime) / 86400);
    std::vector<int> all;
    for (const auto& [id, rule] : GameConfigData::mSpecialOfferDatas) {
        if (!rule.checkPay(float(P::m_payCount)) || !rule.checkPlayDays(days) ||
            !rule.checkMission1(P::getOpenLevel(CampType::type_France)) || !rule.checkMission2(P::getOpenLevel(CampType::type_Other)))
            continue;
        std::ranges::copy_if(rule.m_shopIds, std::back_inserter(all), [](int pack) {
            const ShopData* product = find(pack);
            return product && whose(*product) == Whose::own && canBuy(*product);
        });
    }
    return all.empty() ? -1 : all[std::size_t(engine::Random::game().range(0, int(all.size())))];
}

engine::DateTime Products::doublesEnd() { return P::m_firstLoginTime.plusDays(3); }

Reward Products::sweets(const ShopData& product)
{
    constexpr int number = 1500;
    if (product.m_id == shopItem_48) return {TYPE_EGG, "", number};
    if (product.m_id == shopItem_58) return {TYPE_GINGER_BREAD, "", number};
    return {};
}

std::vector<Reward> Products::brings(const ShopData& product)
{
    auto all = product.rewards();
    if (const Reward extra = sweets(product); extra.type != TYPE_NONE) all.push_back(extra);
    return all;
}

// ---- prices

std::string Products::price(int hundredths) { return fmt::format("{}{:g}", Market::here().currency, hundredths / 100.); }

int Products::priceOneByOne(const ShopData& product)
{
    int hundredths = 0;
    engine::parse(product.m_pseudoPrice, hundredths);
    return hundredths;
}

// ---- purchases

namespace {
// What a short offer stands for, and what it grants, too.
const ShopData* regularOf(const ShopData& product) { return product.m_pageIdx < 0 ? Products::find(product.mReplaceID) : nullptr; }

// What a product brings beside its rewards.
void grantSpecials(const ShopData& product, std::vector<Reward>& gains)
{
    if (product.m_id == shopItem_20) {
        P::m_isVip = true;
        P::m_VipDayCount = 1;
        P::m_preWeekVipGetTime = engine::DateTime::now();
    }
    const Reward sweets = Products::sweets(product);
    if (sweets.type == TYPE_NONE) return;
    (sweets.type == TYPE_EGG ? P::EggCount : P::ChristmasGingerbreadCount) += sweets.number;
    gains.push_back(sweets);
}

// The same sum in the other country's money. The steps of the fair have their price in both, so whoever reached one has reached it still.
int converted(int sum, bool toYuan)
{
    int from = 0, to = 0;
    double rate = 1;
    for (const auto& [id, step] : GameConfigData::mAnniversaryPayRewardConfig) {
        const int nextFrom = toYuan ? step.mDollar : step.mYuan, nextTo = toYuan ? step.mYuan : step.mDollar;
        rate = double(nextTo - to) / double(nextFrom - from);
        if (sum < nextFrom) break;
        from = nextFrom;
        to = nextTo;
    }
    return to + int(double(sum - from) * rate);
}

void countPayment(int price)
{
    Products::countInOwnMoney();
    P::m_payCount += price;
    if (Global::mIsOpenEaster) P::PayInEaster += price;
    if (P::isOpenChristmas) P::PayInChristmas += price;
    if (P::mFirstChargeState == noCharge) P::mFirstChargeState = hadCharge;
    P::mLastPayTime = engine::DateTime::now();
    P::updateDailyTask({condition_pay}, nullptr, nullptr, price);
}

// The running offer ends when it was taken, or what it stands for.
void endOffer(int id)
{
    const int offer = P::getCurSpecilOfferGift();
    const ShopData* regular = offer < 0 ? nullptr : Products::find(Products::find(offer)->mReplaceID);
    if (offer >= 0 && (offer == id || (regular && !Products::canBuy(*regular)))) P::setCurSpecilOfferGift(-1);
}
}

std::vector<Reward> Products::receive(const ShopData& product, bool forFreeSlot)
{
    auto gains = Global::addItems(product.rewards(), forFreeSlot);
    for (const ShopData* part : {&product, regularOf(product)})
        if (part) {
            grantSpecials(*part, gains);
            markBought(*part);
        }
    countPayment(product.Price);
    endOffer(product.m_id);
    P::saveToFile();
    return gains;
}

void Products::countInOwnMoney()
{
    const std::string here = Market::here().currency, before = std::exchange(P::mPaidIn, here);
    if (before.empty() || before == here) return;
    for (int* sum : {&P::m_payCount, &P::mPayInEaster, &P::mPayInChristmas}) *sum = converted(*sum, Market::here().yuan);
}

void Products::markBought(const ShopData& product)
{
    std::int64_t* const sets[] = {&P::m_boughtShopItem, &P::m_boughtShopItem2, &P::m_boughtShopItem3, &P::m_boughtShopItem4};
    if (product.m_id >= 0 && product.m_id < 256) *sets[product.m_id / 64] |= std::int64_t(std::uint64_t(1) << product.m_id % 64);
    if (!isDouble(product)) return;
    P::mPayDoubleRewardMedals = usedDoubles() | bitOf(product);
    P::mIsDoubleRewardMedalsNewPlayer = false;
    P::isResetDOubleMedal = 2;
}

}
