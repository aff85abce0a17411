#include "data/game_config_data.h"
#include "player.h"
#include "profile/products.h"
#include "profile/rewards.h"

#include <set>

using P = PlayerData;

namespace {
using Ids = std::vector<int>;
const ShopData& product(int id) { return *Products::find(id); }

class Shop : public Player {
protected:
    Shop()
    {
        P::loadFromFile();
        Global::m_curSelectCamp = CampType::type_France;
    }
    ~Shop() override
    {
        Global::mIsOpenEaster = false;
        Global::mCurGameMode = GameMode::Mission;
    }
    [[nodiscard]] static std::size_t place(int page, int id) // behind the last one when it isn't there
    {
        const Ids all = Products::onPage(page);
        return std::size_t(std::ranges::find(all, id) - all.begin());
    }
    [[nodiscard]] static bool on(int page, int id) { return place(page, id) < Products::onPage(page).size(); }
};
}

TEST_F(Shop, PacksOfMedalsAreDoubledOnceInTheFirstThreeDays)
{
    EXPECT_EQ(Products::onPage(3), (Ids{10, 11, 12, 13, 14, 15}));
    Products::markBought(product(12));
    Products::markBought(product(12)); // not back again
    EXPECT_EQ(Products::onPage(3), (Ids{10, 11, 2, 13, 14, 15}));
    EXPECT_EQ(std::pair(Products::today(12), Products::today(0)), std::pair(2, 10));
    EXPECT_FALSE(Products::canBuy(product(12)));
    EXPECT_EQ(Products::inSmallShop(TYPE_MEDAL), (Ids{10, 11}));
    EXPECT_TRUE(Products::anyDouble(Products::onPage(3)));
    for (const int id : {10, 11, 13, 14, 15}) Products::markBought(product(id));
    EXPECT_FALSE(Products::anyDouble(Products::onPage(3))) << "all are taken, before their time is up";
    DateTime::setNow(P::m_firstLoginTime.plusDays(3));
    EXPECT_EQ(Products::onPage(3), (Ids{0, 1, 2, 3, 8, 9}));
    EXPECT_EQ(Products::inSmallShop(TYPE_MEDAL), (Ids{0, 1}));
    EXPECT_EQ(Products::inSmallShop(TYPE_MONEY), (Ids{4, 5, 6, 7}));

    P::resetToInitial(); // a profile from before there were any
    P::m_firstLoginTime = DateTime::now();
    EXPECT_EQ(Products::onPage(3), (Ids{0, 1, 2, 3, 8, 9}));
}

TEST_F(Shop, ShortOffersAreMadeToThoseWhomTheirTableNames)
{
    const auto offers = [] {
        std::set<int> all;
        for (int i = 0; i < 200; ++i) all.insert(Products::shortOffer());
        return all;
    };
    for (const auto chosen : {CampType::type_none, CampType::type_France}) { // a day mostly begins on the title, before he goes on
        Global::m_curSelectCamp = chosen;
        EXPECT_EQ(offers(), (std::set{100, 101, 103, 106, 109})) << "who is new";
    }
    P::m_payCount = 3000;
    EXPECT_EQ(offers(), (std::set{101, 108}));
    Global::m_curSelectCamp = CampType::type_Other;
    EXPECT_EQ(offers(), (std::set{102, 108}));
    for (const int bought : {45, 108}) Products::markBought(product(bought)); // 102 stands for 45
    EXPECT_EQ(offers(), std::set{-1});
}

// The fair thanks for a sum that has a price in both; whoever plays in another language neither gains nor loses a thank-you.
TEST_F(Shop, WhatWasPaidIsToldInTheMoneyOfTheCountry)
{
    const auto paid = [](SystemLanguage language) {
        Language::mCurrentLanguage = language;
        P::saveToFile();
        startAgain();
        return int(P::PayInChristmas);
    };
    const auto home = Language::mCurrentLanguage;
    for (const auto& [dollars, yuan] : {std::pair(499, 3000), {498, 2993}, {1499, 9800}, {9999, 64800}, {12000, 77606}}) {
        P::resetToInitial();
        P::m_payCount = P::mPayInChristmas = dollars; // by a version that didn't tell the money
        EXPECT_EQ(paid(SystemLanguage::English), dollars);
        EXPECT_EQ(paid(SystemLanguage::Chinese), yuan);
        EXPECT_EQ(paid(SystemLanguage::Chinese), yuan);
        EXPECT_NEAR(paid(SystemLanguage::English), dollars, 1);
        EXPECT_EQ(P::PayInChristmas >= 499, dollars >= 499);
        EXPECT_EQ(P::m_payCount, P::PayInChristmas);
    }
    Language::mCurrentLanguage = home;
}

TEST_F(Shop, ListsWhatIsOnTheseDaysInThisCampaign)
{
    struct Case {
        int page, id;
        bool now;
        std::function<void()> change;
    };
    const Case cases[] = {{0, 48, false, [] { Global::mIsOpenEaster = true; }},
                          {0, 58, true, [] { P::isOpenChristmas = false; }},
                          {0, 34, true, [] { DateTime::setNow(P::m_firstLoginTime.plusDays(15).plusSeconds(1)); }},
                          {1, 37, true, [] { Global::m_curSelectCamp = CampType::type_Other; }},
                          {1, 37, false, [] { Global::mCurGameMode = GameMode::Battle; }}};
    for (const Case& c : cases) {
        EXPECT_EQ(on(c.page, c.id), c.now) << c.id;
        c.change();
        EXPECT_EQ(on(c.page, c.id), !c.now) << c.id;
    }
    EXPECT_LT(place(1, 46), place(1, 39)) << "in battle mode the other campaign's own packs come last";
}

TEST_F(Shop, WhatIsTakenStandsBehindWhatCanBeBought)
{
    EXPECT_EQ(place(1, 57), 0u);
    for (const int taken : {20, 35, 37, 57}) Products::markBought(product(taken));
    EXPECT_EQ(place(1, 57), 0u) << "the guest of honour stays in front";
    EXPECT_EQ(place(1, 37), Products::onPage(1).size() - 1);
    EXPECT_EQ(place(0, 20), Products::onPage(0).size() - 1);
    EXPECT_EQ(place(0, 35), Products::onPage(0).size() - 2);
    EXPECT_TRUE(Products::canBuy(product(20))) << "the week is over";
}

TEST_F(Shop, SellsOnceWhatIsSoldOnce)
{
    EXPECT_TRUE(Products::canBuy(product(106))); // the short offer of 37
    for (const int id : {34, 37, 0, 20}) Products::markBought(product(id));
    P::m_isVip = true;
    for (const auto& [id, can, gone] :
         {std::tuple{34, false, false}, {37, false, true}, {106, false, false}, {0, true, false}, {20, false, false}}) {
        EXPECT_EQ(Products::canBuy(product(id)), can) << id;
        EXPECT_EQ(Products::soldOut(product(id)), gone) << id;
    }
    P::m_giftCatdVal = -1;
    EXPECT_TRUE(Products::soldOut(product(34)));
}
