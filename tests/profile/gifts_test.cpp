#include "profile/festival.h"
#include "profile/gifts.h"
#include "profile/player.h"
#include "profile/video_pay.h"

namespace {
using P = PlayerData;

class Presents : public Player {
protected:
    Presents() { P::loadFromFile(); }
    static std::array<int, 4> fortune() // by RewardType
    {
        return {P::Money, P::Medal, int(P::mGeneralDatas.size()), P::getAllTroopCount()};
    }
};
}

TEST_F(Presents, AreGivenOnceAlsoToWhoSwitchesOffAtOnce)
{
    P::mFirstChargeState = hadCharge;
    P::m_dailyTaskData = {std::make_shared<DailyTaskData>(21)}; // to visit a page
    std::vector<Gift> all = Gifts::friends;
    all.insert(all.end(), Gifts::volunteers.begin(), Gifts::volunteers.end());
    for (const Gift* gift :
         {&Gifts::marshal, &Gifts::firstBill, &Gifts::examination, &Gifts::easterEgg, &Gifts::friendsCode, &Gifts::chatGroup,
          &Gifts::videoPage, &Gifts::chatPage, &Gifts::dailyVisit, &Gifts::dailyCoins, &Gifts::nextGame})
        all.push_back(*gift);
    for (std::size_t i = 0; i < all.size(); ++i) {
        SCOPED_TRACE(i);
        const Gift& gift = all[i];
        EXPECT_TRUE(gift.ready(gift.people));
        EXPECT_TRUE(gift.people == 0 || !gift.ready(gift.people - 1));
        auto richer = fortune();
        for (const Reward& reward : gift.brings) richer.at(std::size_t(reward.type)) += reward.number;
        for (int time = 0; time < 2; ++time) {
            EXPECT_EQ(gift.collect().empty(), time == 1);
            startAgain();
            EXPECT_EQ(fortune(), richer);
        }
    }
}

TEST_F(Presents, OfVolunteersComeOneAfterTheOther)
{
    constexpr int many = 20'000;
    const auto& tiers = Gifts::volunteers;
    EXPECT_FALSE(tiers[1].ready(many) || Gifts::marshal.ready(many));
    EXPECT_TRUE(tiers[1].collect().empty());
    for (int i = 0; i < 3; ++i) tiers[std::size_t(i)].collect();
    EXPECT_TRUE(tiers[3].ready(many) && Gifts::marshal.ready(many));
}

TEST_F(Presents, ForACodeNeedTheServersOwnAnswer)
{
    P::mAskedGiftCodes = {{"JENA1806", "a mark"}, {"ULM1805", "another"}};
    const auto medals = [](const char* code, const char* reply) {
        const auto gains = Gifts::redeem(code, reply);
        return gains.empty() ? 0 : gains[0].number;
    };
    EXPECT_EQ(medals("JENA1806", "<html>error 511: sign in to use the inn's network"), 0);
    EXPECT_EQ(medals("JENA1806", "4"), 100);
    EXPECT_EQ(medals("JENA1806", "4"), 0) << "it was asked twice";
    EXPECT_EQ(medals("ULM1805", "error"), 0);
    EXPECT_TRUE(P::mAskedGiftCodes.empty());
}

TEST_F(Presents, WhatAFestivalLeavesIsSoldOnce)
{
    for (const Festival* festival : {&winterFair, &springFair}) {
        festival->balance = 7;
        const int money = P::Money + festival->worthOfRest();
        EXPECT_GT(money, P::Money);
        for (int time = 0; time < 2; ++time) {
            festival->sellRest();
            startAgain();
            EXPECT_EQ(std::pair(P::Money(), festival->balance()), std::pair(money, 0));
        }
    }
}

TEST_F(Presents, OfVideosHaveSweetsWithThemDuringAFestivalButNotAlways)
{
    struct {
        const Festival& festival;
        int before, sweet; // videos that had some before today, and those that have some today
    } rows[] = {{winterFair, 0, 10}, {winterFair, 138, 2}, {springFair, 0, 5}};
    for (const auto& row : rows) {
        startAgain();
        P::isOpenChristmas = &row.festival == &winterFair, Global::mIsOpenEaster = !P::isOpenChristmas;
        P::mAdsCount = P::m_GainGingerbreadManByAdsCount = row.festival.balance = 0;
        P::m_GainGingerBreadManByAdsTotalCount = row.before;
        for (int video = 0; video < VideoPay::mostADay; ++video)
            EXPECT_EQ(VideoPay::collect().size(), video < row.sweet ? 2u : 1u) << video;
        EXPECT_FALSE(VideoPay::hasMore());
        EXPECT_EQ(row.festival.balance, row.sweet * 10);
    }
    Global::mIsOpenEaster = false;
}
