#include "profile_layout.h"

ProfileLayout::ProfileLayout()
{
    PlayerData::resetToInitial();
    countries();
    roster();
    common();
    campaigns();
    festivals();
    later();
}

// The first campaign stands at its third level, the others have nothing yet.
template<class Levels> void ProfileLayout::openLevels(const Levels& levels)
{
    ints(levels.size());
    for (std::size_t i = 0; i < levels.size(); ++i) ints(i == 0 ? 2 : 0);
}

template<class Levels> void ProfileLayout::difficulties(const Levels& levels)
{
    ints(levels.size());
    for (std::size_t i = 0; i < levels.size(); ++i) {
        ints(levels[i]);
        for (int level = 0; level < levels[i]; ++level) ints(i == 0 && level < 2 ? 3 - level : 0);
    }
}

template<class Levels> void ProfileLayout::stars(const Levels& levels)
{
    ints(levels.size());
    for (std::size_t i = 0; i < levels.size(); ++i) {
        byte(int(i)), ints(levels[i]);
        for (int level = 0; level < levels[i]; ++level)
            if (i == 0 && level < 2)
                ints(7, 1, level);
            else
                ints(0, 0, 0);
    }
}

void ProfileLayout::countries()
{
    out.write(Program::version);
    group();
    openLevels(Global::m_levelCount);
    group();
    difficulties(Global::m_levelCount);
    group();
    stars(Global::m_levelCount);
    group();
}

void ProfileLayout::roster()
{
    // One troop that has served as two units.
    ints(1, 0);
    out.write("Les Braves");
    byte(0);
    ints(104, 3, 11, 12, 13, 14, 15);
    ints(2);
    for (const int unit : {104, 105}) {
        ints(unit + 30000, unit, 4, 310);
        out.write(0.5f);
        list({-1, -1, -1, -1, -1});
        out.write("2/3/2026 4:05:06 PM");
        ints(unit == 105);
    }
    ints(2);
    byte(1), ints(21);
    byte(9), ints(22);
    group();

    // It fights in a saved mission.
    ints(1, 0), byte(0), ints(2), byte(1);
    group();

    // Two generals, the second one the player's own.
    ints(2, 0, 3), list({-1, -1, -1, -1, -1}), list({1, 2, 0, 0, 0});
    const auto& choice = GameConfigData::mGeneralDatas.at(666)->mMianSkillIdx;
    ints(666, 5), list({choice[1], -1, -1, -1, -1}), list({4, 0, 0, 0, 0});
    ints(0, 2, choice[0], 1, choice[1], 4);
    out.write("元帅 Müller");
    ints(1);
    group();

    ints(1, 0), byte(0), ints(2), byte(1);
    group();
}

void ProfileLayout::common()
{
    group(P::mMoney, P::mMedal, P::mAdsCount, P::mIsTeachAddGeneral);
    counted(P::m_curOpenedCountry);
    group();
    group(P::mIsTeachTroopView, P::mIsTeachGeneralView, P::mIsteachGeneralTrain, P::mIsteachScienceView);
    ints(1, 101);
    out.write(1.75e9);
    group();
    ints(1), byte(0), list({101});
    group();
    ints(2), byte(0), list({102, 103});
    byte(9), list({1});
    group();
    next(P::m_payCount), next(P::m_boughtShopItem);
    is(P::m_dailySignNum, 1), is(P::m_curDailySignDay, 12);
    group(P::m_isGetDailySignRew, P::m_lastGetDailySignTime, P::m_VipDayCount, P::m_isVip);
    ints(1, 0, 4);
    group();
    group(P::m_hasOpenQQ, P::m_hasOpenFB, P::m_hasOpenFBToday, P::m_showGrid);
}

void ProfileLayout::campaigns()
{
    group(P::mIsteachCustomGeneral);
    group(P::mIsTeachCampSelect);
    group(P::m_playTime, P::m_firstLoginTime, P::m_giftCatdVal);
    group(P::m_recriutNum, P::m_preRecriutTime);
    openLevels(Global::m_levelCountCamp), difficulties(Global::m_levelCountCamp), stars(Global::m_levelCountCamp);
    group();
    group(P::m_starAwardNormalVal_France, P::m_starAwardNormalVal_Other, P::m_startAwardPayVal_France, P::m_startAwardPayVal_Other,
          P::m_preWeekVipGetTime, P::m_popGiftVal);
    group(P::m_halloweenLoginTime);
    next(P::m_getDailyTask);
    ints(2, 9, 1), byte(0);
    ints(3, 8), byte(1);
    group();
    group(P::m_thanksLoginTime);
}

void ProfileLayout::festivals()
{
    for (int* n : {&P::mGingerBread, &P::m_chrisDailyTaskNum, &P::m_chrisPassLevelNum, &P::m_chrisWatchAdNum}) next(*n);
    next(P::m_boughtTroopItem), next(P::m_getMoneyFromFbNum);
    counted(P::m_getChrisExchangeNum);
    group(P::m_hasEnterChrisPanel);
    next(P::mMyInviteCode);
    list({3, 5});
    group();
    group(P::mRecivedInviteStartTime, P::mInviteAccepted);
    group(P::mValentineGiftFirstLoginTime);
    group(P::mFacebookWishFirstLoginTime);
    group(P::m_isGet9000Reward, P::m_isGet11000Reward, P::m_isGet13000Reward, P::m_isGet15000Reward);
    group(P::m_isCanGetDailyCoin);
    group(P::mRecuitTroopByAdsCount);
    group(P::mFirstChargeState);
    group(P::mLastPayTime);
    group(P::mEggCount, P::mGainEggByTastTimes, P::mGainEggByAdTimes, P::mGainEggByWinTimes, P::mPayInEaster, P::mRecievedPayEggStep,
          P::mGainEasterItemCount, P::mEasterPosterPopCount);
    group(P::mPayDoubleRewardMedals);
    group(P::mIsDezivAveroderiTeach);
    group(P::mIsClickZizorededMode);
    group(P::mIsShowedBattleModeTip);
    ints(5);
    for (int scenario = 0; scenario < 5; ++scenario) {
        ints(scenario);
        for (int country = 0; country < 5; ++country) byte(country == scenario);
    }
    group();
    group(P::isResetDOubleMedal);
    group(P::m_IsFirstTimeClearTheBattleMode);
    group(P::isOpenBattleMode);
}

void ProfileLayout::later()
{
    for (int* n : {&P::mCelebrationCount, &P::m_GainOakLeavesByDailyTaskCount, &P::m_GainOakLeavesByAdsCount, &P::m_GainOakLeavesByWinCount,
                   &P::mCelebrationPopupCount, &P::mCelebrationLibaoPopupCount})
        next(*n);
    next(P::lastLoginTime), next(P::isCloseCelebrationForever), next(P::celebrationDayCount);
    counted(P::mGainAnniversaryItemCount);
    group(P::mRecievedPayAnniversaryItemStep, P::mPayInCelebration);
    group(P::mIsDoubleRewardMedalsNewPlayer);
    is(P::mCurSpecilOfferGift, 100);
    next(P::mSpecilOfferStartTime), next(P::mSpecilOfferEndTime), next(P::mSpecilOfferCount), is(P::mPretreatmentSpecilOfferGift, 101);
    group();
    group(P::mRequestPayCount, P::mBuyGoldCount);
    group(P::isFirstTimeLogin);
    for (int* n : {&P::mChristmasCount, &P::m_GainGingerbreadManDailyTaskCount, &P::m_GainGingerbreadManByAdsCount,
                   &P::m_GainGingerBreadManByAdsTotalCount, &P::m_GainGingerbreadManByWinCount,
                   &P::m_GainGingerbreadManByWinCountTotalCount, &P::mChristmasPopupCount})
        next(*n);
    counted(P::mGainChristmasItemCount);
    next(P::mRecievedPayChristmasItemStep), is(P::isOpenChristmas, true);
    group(P::mPayInChristmas, P::inChristmasIsFirstWinInThisDay);
    group(P::mIsTeachLevelPage);
    group(P::mPopupFansPanel, P::isCommitQuestionnaire, P::isShowRussianRedDot, P::isGetFansFirstReward, P::isGetFansSecondReward);
    group(P::mHasShowEaster);
    group(P::hasGetEaster);
    group(P::isClickWarSupply);
    group(P::m_boughtShopItem2, P::m_boughtShopItem3, P::m_boughtShopItem4);
    group(P::mIsHadSmrz);
    group(P::mTodayIsGetSequelReward);
    group(P::hasPlayerRefreshedChristmasActivity2025);
    ints(1, 0, GameConfigData::m_skillData.begin()->first, 2); // a lesson without a place yet
    group();
    ints(1), byte(0), ints(2), byte(1); // the mission in which the troop and the general fight
    group();
    ints(1, 0); // the first war for Europe is under way
    group();
    ints(1), out.write("JENA1806"), out.write("a mark"); // a gift code without an answer yet
    group();
    is(P::mPaidIn, std::string("$"));
    group();
}

std::string ProfileLayout::difference(std::span<const std::uint8_t> written) const
{
    const auto known = all();
    const std::size_t same = std::size_t(std::ranges::mismatch(known, written).in1 - known.begin());
    if (same == known.size())
        return written.size() == same
                   ? ""
                   : fmt::format("{} bytes stand behind the last group: a new one belongs here, too", written.size() - same);
    const std::size_t group = std::size_t(std::ranges::upper_bound(ends, same) - ends.begin());
    return fmt::format(
        "from byte {} of group {} on profile_file.cpp writes something else: players' files have to stay readable, so what is new "
        "goes into a group behind the last one",
        same - ends[group - 1], group);
}
