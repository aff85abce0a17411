#include "foundation/audio_manager.h"
#include "player.h"
#include "profile/back_up_utils.h"
#include "profile/game_manager.h"
#include "profile/new_day.h"
#include "profile_layout.h"

#include <limits>
#include <system_error>

using P = PlayerData;

class ProfileFile : public Player {
protected:
    ProfileFile() { Settings::setText("preWatchAdTime", today.text()); }
    // The record of an unfinished mission; anything else need not be in it here.
    static std::string record(int level, game_DiffcultMode mode)
    {
        const std::string file = Global::missionFile(GameConfigData::mLevelDatasCamp.at(CampType::type_France)[std::size_t(level)], mode);
        engine::writeFile(file, std::string_view("x"));
        return file;
    }
    // The first group that is not read any more as players' files have it.
    int firstUnread()
    {
        int groups = ProfileLayout::alwaysThere;
        for (P::mBrokenFile.clear(); groups < ProfileLayout::groups; ++groups) {
            put(layout.upTo(groups));
            P::loadFromFile();
            if (!P::mBrokenFile.empty()) break;
        }
        return groups;
    }
    const ProfileLayout layout;
};

TEST_F(ProfileFile, EveryFieldIsReadAndWrittenInItsPlace)
{
    ASSERT_EQ(layout.ends.size(), ProfileLayout::groups + 1);
    put(layout.all());
    record(2, game_DiffcultMode_normal);
    P::loadFromFile();
    ASSERT_TRUE(P::mBrokenFile.empty()) << "profile_file.cpp: group " << firstUnread() << " is no longer as players' files have it. "
                                        << "What is new needs a group of its own behind the last one";
    for (std::size_t i = 0; i < layout.fields.size(); ++i)
        ASSERT_TRUE(layout.fields[i].asWritten())
            << "profile_file.cpp reads something else where players' files have field " << i << ", in group " << layout.fields[i].group;

    const auto troop = P::getTroopData(0);
    ASSERT_TRUE(troop);
    EXPECT_EQ(troop->m_name, "Les Braves");
    EXPECT_EQ(std::tuple(troop->getLevel(), troop->getExp(), troop->getHpPercent(), troop->getIsNeedRecuit()),
              std::tuple(4, 310, .5f, false));
    EXPECT_EQ(troop->getPreRecriutTime(), DateTime(2026, 2, 3, 16, 5, 6));
    EXPECT_TRUE(troop->m_useablePiecesData.at(105).m_isNeedRecuit);
    EXPECT_EQ(troop->m_killedNum.at(CountryType::type_Prussia), 21);
    EXPECT_EQ(P::getTroopListByOtherData(CountryType::type_France, 2, game_DiffcultMode_normal), std::vector{0});
    EXPECT_EQ(P::getGeneralIdByOtherData(CountryType::type_France, 2, game_DiffcultMode_normal), 0);
    const auto own = std::dynamic_pointer_cast<CustomGeneral>(P::getGeneralById(666));
    ASSERT_TRUE(own);
    EXPECT_EQ(std::tuple(own->getGeneralName(), own->Level(), own->getMainSkillLevel(own->otherSkill[0])), std::tuple("元帅 Müller", 5, 4));
    EXPECT_EQ(P::getOpenMode(CampType::type_France)[0], 3);
    EXPECT_EQ(P::getAllStarNum(CampType::type_France), 4 + 5);
    EXPECT_TRUE(P::m_hasReceivedFirstReward.at(3)[3]);
    EXPECT_EQ(P::getTroopSlot(CountryType::type_France), 4);

    P::saveToFile();
    EXPECT_EQ(layout.difference(saved()), "");
}

TEST_F(ProfileFile, OlderFilesLeaveTheRestAsItIsAtFirst)
{
    const std::set<const void*> notAtFirst{&P::m_firstLoginTime, &P::mLastPayTime, &P::m_isCanGetDailyCoin, &P::lastLoginTime, &P::mPaidIn};
    for (int groups = ProfileLayout::alwaysThere; groups < ProfileLayout::groups; ++groups) {
        SCOPED_TRACE(groups);
        P::resetToInitial();
        put(layout.upTo(groups));
        P::loadFromFile();
        ASSERT_EQ(P::mBrokenFile, "");
        EXPECT_EQ(P::getOpenLevel(CampType::type_France), 2);
        EXPECT_EQ(P::getAllStarNum(CampType::type_France), 4 + 5);
        EXPECT_EQ(P::m_dailyTaskData.size(), groups < 25 ? 7u : 2u);
        int wrong = 0;
        for (const auto& field : layout.fields)
            if (field.group <= groups)
                wrong += !field.asWritten();
            else if (!notAtFirst.contains(field.where))
                wrong += !field.initial();
        EXPECT_EQ(wrong, 0);
        EXPECT_EQ(P::m_firstLoginTime == today, groups < 20);
        EXPECT_EQ(P::mLastPayTime == today, groups < 36); // it tells that the player paid, not when
        EXPECT_EQ(P::m_isCanGetDailyCoin, groups < 25 || groups >= 33);
        EXPECT_EQ(P::lastLoginTime == P::m_lastGetDailySignTime, groups < 46); // the first day after it is a new one
    }
}

TEST_F(ProfileFile, WhatNamesNoVersionIsNoProfile)
{
    engine::ByteWriter nameless;
    nameless.write("");
    nameless.raw(layout.all().subspan(1 + std::string_view(engine::Program::version).size()));
    for (const Bytes& bytes : {Bytes(4096), nameless.bytes()}) {
        P::loadFromFile();
        P::Money = 8000;
        P::saveToFile();
        EXPECT_THROW(P::loadFromBackup(bytes), engine::BadBytes);
        EXPECT_EQ(P::Money, 8000);

        put(bytes);
        P::loadFromFile();
        EXPECT_EQ(P::Money, 3000);
        EXPECT_EQ(engine::readFile(std::exchange(P::mBrokenFile, "")), bytes);
    }
}

// It may be whole, and his missions with it: nothing is begun in its place.
TEST_F(ProfileFile, AnotherUsersStaysWhereItIs)
{
    constexpr uid_t nobody = 65534;
    P::loadFromFile();
    const Bytes before = saved();
    std::filesystem::permissions(data.profile, std::filesystem::perms::none);
    const uid_t user = ::geteuid();
    ASSERT_TRUE(user != 0 || ::seteuid(nobody) == 0) << "the system's own user may open everything";
    EXPECT_THROW(P::loadFromFile(), std::system_error);
    EXPECT_EQ(::seteuid(user), 0);
    std::filesystem::permissions(data.profile, std::filesystem::perms::owner_all);
    EXPECT_EQ(std::pair(saved(), P::mBrokenFile), std::pair(before, std::string()));
}

TEST_F(ProfileFile, WhoFoughtInAMissionThatIsGoneIsFreeAndTheFallenAreRecruited)
{
    constexpr auto france = CountryType::type_France;
    P::loadFromFile();
    P::mIsTeachGeneralView = true;
    for (const float health : {.5f, 0.f, 0.f}) P::addSpecialTroop(france, "T", 104, 1)->setHpPercent(health);
    Global::m_diffMode = game_DiffcultMode_easy;
    for (const int troop : {0, 1, 2}) {
        Global::m_curFightLevel = troop == 2 ? 4 : 3;
        P::addUsedTroop(troop, 0);
    }
    P::addUsedGeneral(0, france, 3, game_DiffcultMode_easy);
    const std::string gone = record(3, game_DiffcultMode_easy), there = record(4, game_DiffcultMode_easy);
    P::saveToFile();
    const auto recruited = [] {
        std::vector<bool> all;
        for (const auto& troop : P::mTroopDatas) all.push_back(troop->getIsNeedRecuit());
        return all;
    };
    P::loadFromFile();
    EXPECT_EQ(P::getUseTroopCount(), 3);

    std::filesystem::remove(gone);
    P::loadFromFile();
    EXPECT_FALSE(P::isTroopUsed(0) || P::isTroopUsed(1) || P::getUsedGeneral(0));
    EXPECT_TRUE(P::isTroopUsed(2));
    EXPECT_EQ(recruited(), (std::vector{false, true, false}));

    P::mSavedWars = {1};
    P::mAskedGiftCodes = {{"ULM1805", "a mark"}};
    P::loadFromBackup(saved());
    EXPECT_EQ(std::pair(P::getUseTroopCount(), P::mSavedWars), std::pair(0, std::vector{1})) << "a war goes on: its file is here";
    EXPECT_TRUE(P::mAskedGiftCodes.contains("ULM1805")) << "the server may have used it up";
    EXPECT_EQ(recruited(), (std::vector{false, true, true}));
    EXPECT_FALSE(std::filesystem::exists(there));

    const Bytes backup = saved();
    const int servesInTheWar = P::addSpecialTroop(france, "T", 104, 1)->m_idx;
    P::saveToFile();
    P::loadFromBackup(backup);
    startAgain();
    EXPECT_GT(P::addSpecialTroop(france, "T", 104, 1)->m_idx, servesInTheWar) << "nobody else gets its number";
    P::mLastTroop = std::numeric_limits<int>::max(); // says a damaged file
    EXPECT_TRUE(P::getTroopData(P::addSpecialTroop(france, "T", 104, 1)->m_idx));
}

TEST_F(ProfileFile, ATroopLearnsNoCommandersSkills)
{
    P::loadFromFile();
    const auto first = [](bool commanders) {
        for (const auto& [id, skill] : GameConfigData::m_skillData)
            if (bool(dynamic_cast<const MainSkillData*>(skill.get())) == commanders) return id;
        return -1;
    };
    const auto troop = P::addSpecialTroop(CountryType::type_France, "T", 104, 1);
    troop->addExtraSkillId(0, first(true));
    troop->addExtraSkillId(1, first(false));
    P::saveToFile();
    P::loadFromFile();
    EXPECT_EQ(P::getTroopData(0)->getExtraSkillId(), (std::array{-1, first(false), -1, -1, -1}));
}

TEST_F(ProfileFile, WhoHasNotMetHisGeneralKeepsAllMissionsButTheThird)
{
    P::loadFromFile();
    for (const int mission : {1, 2}) {
        P::addSpecialTroop(CountryType::type_France, "T", 104, 1);
        P::addUsedTroop(mission - 1, CountryType::type_France, mission, game_DiffcultMode_easy);
    }
    const std::string second = record(1, game_DiffcultMode_easy), third = record(2, game_DiffcultMode_easy);
    P::saveToFile();
    P::loadFromFile();
    EXPECT_TRUE(P::isTroopUsed(0) && std::filesystem::exists(second));
    EXPECT_FALSE(P::isTroopUsed(1) || std::filesystem::exists(third));
}

TEST_F(ProfileFile, SettingsThatCantBeWrittenStopNobody)
{
    P::loadFromFile();
    (void)engine::savingBeganToFail();
    const std::filesystem::path inTheWay = folder / "settings.xml.new";
    std::filesystem::create_directory(inTheWay);
    Node::make("manager").add<GameManager>().onPause(true);
    Global::timeCallBack(1, "2026,4,21");
    BackUpUtils::signIn("GoogleGames", "7", "Ney");
    EXPECT_TRUE(engine::savingBeganToFail());
    EXPECT_FALSE(Settings::flush() || engine::savingBeganToFail());

    std::filesystem::remove(inTheWay);
    EXPECT_TRUE(Settings::flush());
    Settings::open(folder / "settings.xml");
    EXPECT_EQ(Settings::getText("accountid"), "7");
    EXPECT_EQ(Settings::getText("preOfflineTime"), today.text());
    Settings::setFloat("musicVolume", .25f);
    Settings::setFloat("soundVolume", .75f);
    P::loadFromFile();
    EXPECT_EQ(std::pair(AudioManager::m_musicVolume, AudioManager::m_soundVolume), std::pair(.25f, .75f));
    World::clear();
}

TEST_F(ProfileFile, LoadingGivesWhatThePlayerShouldHaveByNow)
{
    constexpr auto france = CampType::type_France;
    const auto loadedAt = [](int level) {
        P::setOpenLevel(france, level);
        P::saveToFile();
        P::loadFromFile();
    };
    P::loadFromFile();
    P::mIsTeachGeneralView = true;
    P::addUsedTroop(7, 0); // neither of them is there
    P::addUsedGeneral(1, CountryType::type_France, 2, game_DiffcultMode_easy);
    P::mCurSpecilOfferGift = P::mPretreatmentSpecilOfferGift = 9999; // nor is this pack sold any more
    loadedAt(1);
    EXPECT_EQ(std::pair(P::mCurSpecilOfferGift, P::mPretreatmentSpecilOfferGift), std::pair(-1, -1));
    ASSERT_EQ(P::getAllTroopCount(), 1);
    EXPECT_EQ(std::pair(P::getTroopData(0)->m_name, P::getTroopData(0)->m_piecesId), std::pair(std::string("Line Infantry"), 104));
    EXPECT_FALSE(P::isTroopUsed(7) || P::getUsedGeneral(1));
    EXPECT_FALSE(P::hasCustomGeneral() || P::m_curOpenedCountry[1] || P::isOpenBattleMode || P::mIsTeachAddGeneral);
    loadedAt(10);
    EXPECT_EQ(P::getAllTroopCount(), 1);
    EXPECT_TRUE(P::hasCustomGeneral() && P::m_curOpenedCountry[1] && P::isOpenBattleMode && P::mIsTeachAddGeneral);
}
