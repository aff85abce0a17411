// The profile's file and its part of the settings store.
#include "data/game_config_data.h"
#include "engine/scene/files.h"
#include "engine/scene/log.h"
#include "engine/services/desktop.h"
#include "engine/services/settings.h"
#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/file_utils.h"
#include "foundation/global.h"
#include "foundation/record_stream.h"
#include "profile/kept_values.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "profile/rewards.h"

#include <system_error>
#include <variant>

namespace zem {

using P = PlayerData;
using engine::OrderedMap;

// ---- what holds before the first file is read. It stands here because `initial` below keeps it.

std::string P::mBrokenFile;
const engine::DateTime P::never{2000, 1, 1};
engine::DateTime P::m_thanksLoginTime = DateTime::now(), P::m_halloweenLoginTime = DateTime::now();
engine::DateTime P::m_firstLoginTime = never;
engine::DateTime P::m_preRecriutTime = DateTime::now();
engine::DateTime P::m_preWeekVipGetTime = never;
engine::DateTime P::mValentineGiftFirstLoginTime = never, P::mFacebookWishFirstLoginTime = never;
engine::DateTime P::mLastPayTime = never;
OrderedMap<int, std::array<bool, 5>> P::m_hasReceivedFirstReward{{0, {}}, {1, {}}, {2, {}}, {3, {}}, {4, {}}};
std::string P::mPaidIn;
std::string P::mMyInviteCode = "null";
std::vector<int> P::mReceivedInviteReward;
engine::DateTime P::mRecivedInviteStartTime = DateTime::now();
OrderedMap<std::string, std::string> P::mAskedGiftCodes;
std::vector<std::shared_ptr<DailyTaskData>> P::m_dailyTaskData;
std::vector<int> P::m_curOpenLevelIdx = std::vector<int>(4);
std::vector<std::vector<int>> P::m_curOpenedMode = std::vector<std::vector<int>>(4);
OrderedMap<CountryType, std::vector<P::Stars>> P::m_starNum;
std::vector<int> P::m_curOpenLevelIdxCamp = std::vector<int>(2);
std::vector<std::vector<int>> P::m_curOpenedModeCamp = std::vector<std::vector<int>>(2);
OrderedMap<CampType, std::vector<P::Stars>> P::m_starNumCamp;
std::vector<std::shared_ptr<SpecialTroop>> P::mTroopDatas;
std::vector<UseTroop> P::mUseTroopDatas;
OrderedMap<CountryType, int> P::mTroopSlotCount;
OrderedMap<int, std::shared_ptr<General>> P::mGeneralDatas;
OrderedMap<int, UseGeneral> P::mUseGeneralDatas;
OrderedMap<int, Lesson> P::mLessons;
std::vector<SavedMission> P::mSavedMissions;
std::vector<int> P::mSavedWars;
OrderedMap<CountryType, std::vector<int>> P::m_playerScienceDic;
OrderedMap<int, double> P::mScienceTimeDic;
OrderedMap<CountryType, std::vector<int>> P::mUnlockingScience;
engine::DateTime P::m_lastGetDailySignTime;
engine::DateTime P::lastLoginTime = DateTime::now();
engine::DateTime P::mSpecilOfferStartTime = never, P::mSpecilOfferEndTime = never;
engine::DateTime P::m_preWatchAdTime;
engine::DateTime P::m_preOfflineTime = DateTime::now();
Property<int> P::Money{mMoney}, P::Medal{mMedal}, P::GingerBread{mGingerBread};
Property<int> P::EggCount{mEggCount}, P::PayInEaster{mPayInEaster};
Property<int> P::CelebrationOakLeavesCcount{mCelebrationCount}, P::PayInCelebration{mPayInCelebration};
Property<int> P::ChristmasGingerbreadCount{mChristmasCount}, P::PayInChristmas{mPayInChristmas};
Property<int> P::DailySignNum{m_dailySignNum}, P::CurDailySignDay{m_curDailySignDay};
Property<bool> P::isGetDailySignRew{m_isGetDailySignRew};
Property<engine::DateTime> P::lastGetDailySignTime{m_lastGetDailySignTime};

namespace {
using Reader = RecordReader;
using Writer = RecordWriter;

// ---- groups of the file

struct Group {
    void (*write)(Writer&);
    void (*read)(Reader&);
    void (*keep)(KeptValues&);
    void (*absent)(); // what holds when an older file ends before this group, apart from the initial values
};

// From one description: a function object that names the fields.
template<class Fields> constexpr Group group(Fields, void (*absent)() = nullptr)
{
    return {[](Writer& s) { Fields{}(s); }, [](Reader& s) { Fields{}(s); }, [](KeptValues& s) { Fields{}(s); }, absent};
}

void readReward(engine::ByteReader& in)
{
    if (const int id = in.read<int>(); !P::isGetInviteReward(id)) P::addReceivedInviteReward(id);
}
void readTroop(engine::ByteReader& in)
{
    const auto troop = SpecialTroop::newInstance();
    troop->readFromBinnary(in);
    P::mLastTroop = std::max(P::mLastTroop, troop->m_idx);
    if (GameConfigData::mPiecesConfig.contains(troop->m_piecesId)) P::mTroopDatas.push_back(troop);
}
void readGeneral(engine::ByteReader& in)
{
    if (const auto general = General::loadFromBinary(in)) P::mGeneralDatas.add(general->m_idx, general);
}
void readUsedTroop(engine::ByteReader& in) { P::mUseTroopDatas.emplace_back(UseTroop::newInstance()).loadData(in); }
void readUsedGeneral(engine::ByteReader& in)
{
    UseGeneral use;
    use.loadData(in);
    P::mUseGeneralDatas.add(use.m_id, use);
}
void readTask(engine::ByteReader& in)
{
    DailyTaskData task;
    Reader{in}(task);
    if (GameConfigData::mDailyTaskConfig.contains(task.m_id)) P::m_dailyTaskData.push_back(std::make_shared<DailyTaskData>(task));
}

void campaignsFromCountries();
void firstDailyTasks();
void lastBegunDay();
void missionsWithRecords();
void warsWithFiles();

// What is new gets a group of its own at the end: in an older one it would make the profiles that players have unreadable.
constexpr std::size_t alwaysThere = 17;
const Group groups[] = {
    group([](auto& s) { s.note(std::string(engine::Program::version)); }),
    group([](auto& s) { s(P::m_curOpenLevelIdx); }),
    group([](auto& s) { s(P::m_curOpenedMode); }),
    group([](auto& s) { s(P::m_starNum); }),
    group([](auto& s) {
        s.records(
            P::mTroopDatas, [](const auto& troop, engine::ByteWriter& out) { troop->writeToBinnary(out); }, readTroop);
    }),
    group([](auto& s) {
        s.records(
            P::mUseTroopDatas, [](const auto& use, engine::ByteWriter& out) { use.saveData(out); }, readUsedTroop);
    }),
    group([](auto& s) {
        s.records(
            P::mGeneralDatas, [](const auto& owned, engine::ByteWriter& out) { owned.second->saveData(out); }, readGeneral);
    }),
    group([](auto& s) {
        s.records(
            P::mUseGeneralDatas, [](const auto& use, engine::ByteWriter& out) { use.second.saveData(out); }, readUsedGeneral);
    }),
    group([](auto& s) { s(P::mMoney, P::mMedal, P::mAdsCount, P::mIsTeachAddGeneral); }),
    group([](auto& s) { s.counted(P::m_curOpenedCountry); }),
    group([](auto& s) { s(P::mIsTeachTroopView, P::mIsTeachGeneralView, P::mIsteachGeneralTrain, P::mIsteachScienceView); }),
    group([](auto& s) { s(P::mScienceTimeDic); }),
    group([](auto& s) { s(P::mUnlockingScience); }),
    group([](auto& s) { s(P::m_playerScienceDic); }),
    group([](auto& s) {
        s(P::m_payCount, P::m_boughtShopItem, P::m_dailySignNum, P::m_curDailySignDay, P::m_isGetDailySignRew, P::m_lastGetDailySignTime,
          P::m_VipDayCount, P::m_isVip);
    }),
    group([](auto& s) { s.wideKeys(P::mTroopSlotCount); }),
    group([](auto& s) { s(P::m_hasOpenQQ, P::m_hasOpenFB, P::m_hasOpenFBToday, P::m_showGrid); }),
    // Older files end somewhere from here on.
    group([](auto& s) { s(P::mIsteachCustomGeneral); }),
    group([](auto& s) { s(P::mIsTeachCampSelect); }),
    group([](auto& s) { s(P::m_playTime, P::m_firstLoginTime, P::m_giftCatdVal); }),
    group([](auto& s) { s(P::m_recriutNum, P::m_preRecriutTime); }),
    group([](auto& s) { s(P::m_curOpenLevelIdxCamp, P::m_curOpenedModeCamp, P::m_starNumCamp); }, campaignsFromCountries),
    group([](auto& s) {
        s(P::m_starAwardNormalVal_France, P::m_starAwardNormalVal_Other, P::m_startAwardPayVal_France, P::m_startAwardPayVal_Other,
          P::m_preWeekVipGetTime, P::m_popGiftVal);
    }),
    group([](auto& s) { s(P::m_halloweenLoginTime); }),
    group(
        [](auto& s) {
            s(P::m_getDailyTask);
            s.records(
                P::m_dailyTaskData, [](const auto& task, engine::ByteWriter& out) { Writer{out}(*task); }, readTask);
        },
        firstDailyTasks),
    group([](auto& s) { s(P::m_thanksLoginTime); }),
    group([](auto& s) {
        s(P::mGingerBread, P::m_chrisDailyTaskNum, P::m_chrisPassLevelNum, P::m_chrisWatchAdNum, P::m_boughtTroopItem,
          P::m_getMoneyFromFbNum);
        s.counted(P::m_getChrisExchangeNum);
        s(P::m_hasEnterChrisPanel);
    }),
    group([](auto& s) {
        s(P::mMyInviteCode);
        s.records(
            P::mReceivedInviteReward, [](int id, engine::ByteWriter& out) { out.write(id); }, readReward);
    }),
    group([](auto& s) { s(P::mRecivedInviteStartTime, P::mInviteAccepted); }),
    group([](auto& s) { s(P::mValentineGiftFirstLoginTime); }),
    group([](auto& s) { s(P::mFacebookWishFirstLoginTime); }),
    group([](auto& s) { s(P::m_isGet9000Reward, P::m_isGet11000Reward, P::m_isGet13000Reward, P::m_isGet15000Reward); }),
    group([](auto& s) { s(P::m_isCanGetDailyCoin); }),
    group([](auto& s) { s(P::mRecuitTroopByAdsCount); }),
    group([](auto& s) { s(P::mFirstChargeState); }),
    group([](auto& s) { s(P::mLastPayTime); }),
    group([](auto& s) {
        s(P::mEggCount, P::mGainEggByTastTimes, P::mGainEggByAdTimes, P::mGainEggByWinTimes, P::mPayInEaster, P::mRecievedPayEggStep,
          P::mGainEasterItemCount, P::mEasterPosterPopCount);
    }),
    group([](auto& s) { s(P::mPayDoubleRewardMedals); }),
    group([](auto& s) { s(P::mIsDezivAveroderiTeach); }),
    group([](auto& s) { s(P::mIsClickZizorededMode); }),
    group([](auto& s) { s(P::mIsShowedBattleModeTip); }),
    group([](auto& s) { s(P::m_hasReceivedFirstReward); }),
    group([](auto& s) { s(P::isResetDOubleMedal); }),
    group([](auto& s) { s(P::m_IsFirstTimeClearTheBattleMode); }),
    group([](auto& s) { s(P::isOpenBattleMode); }),
    group(
        [](auto& s) {
            s(P::mCelebrationCount, P::m_GainOakLeavesByDailyTaskCount, P::m_GainOakLeavesByAdsCount, P::m_GainOakLeavesByWinCount,
              P::mCelebrationPopupCount, P::mCelebrationLibaoPopupCount, P::lastLoginTime, P::isCloseCelebrationForever,
              P::celebrationDayCount);
            s.counted(P::mGainAnniversaryItemCount);
            s(P::mRecievedPayAnniversaryItemStep, P::mPayInCelebration);
        },
        lastBegunDay),
    group([](auto& s) { s(P::mIsDoubleRewardMedalsNewPlayer); }),
    group([](auto& s) {
        s(P::mCurSpecilOfferGift, P::mSpecilOfferStartTime, P::mSpecilOfferEndTime, P::mSpecilOfferCount, P::mPretreatmentSpecilOfferGift);
    }),
    group([](auto& s) { s(P::mRequestPayCount, P::mBuyGoldCount); }),
    group([](auto& s) { s(P::isFirstTimeLogin); }),
    group([](auto& s) {
        s(P::mChristmasCount, P::m_GainGingerbreadManDailyTaskCount, P::m_GainGingerbreadManByAdsCount,
          P::m_GainGingerBreadManByAdsTotalCount, P::m_GainGingerbreadManByWinCount, P::m_GainGingerbreadManByWinCountTotalCount,
          P::mChristmasPopupCount);
        s.counted(P::mGainChristmasItemCount);
        s(P::mRecievedPayChristmasItemStep, P::isOpenChristmas, P::mPayInChristmas, P::inChristmasIsFirstWinInThisDay);
    }),
    group([](auto& s) { s(P::mIsTeachLevelPage); }),
    group([](auto& s) {
        s(P::mPopupFansPanel, P::isCommitQuestionnaire, P::isShowRussianRedDot, P::isGetFansFirstReward, P::isGetFansSecondReward);
    }),
    group([](auto& s) { s(P::mHasShowEaster); }),
    group([](auto& s) { s(P::hasGetEaster); }),
    group([](auto& s) { s(P::isClickWarSupply); }),
    group([](auto& s) { s(P::m_boughtShopItem2, P::m_boughtShopItem3, P::m_boughtShopItem4); }),
    group([](auto& s) { s(P::mIsHadSmrz); }),
    group([](auto& s) { s(P::mTodayIsGetSequelReward); }),
    group([](auto& s) { s(P::hasPlayerRefreshedChristmasActivity2025); }),
    group([](auto& s) { s(P::mLessons); }),
    group([](auto& s) { s(P::mSavedMissions); }, missionsWithRecords),
    group([](auto& s) { s(P::mSavedWars); }, warsWithFiles),
    group([](auto& s) { s(P::mAskedGiftCodes); }),
    group([](auto& s) { s(P::mPaidIn); }),
};
static_assert(std::size(groups) == 65);

KeptValues keepAll()
{
    KeptValues kept;
    for (const Group& g : groups) g.keep(kept);
    return kept;
}
const KeptValues initial = keepAll();

std::string profilePath() { return Global::mWritePath + "gamedata.assets"; }

// ---- what follows from the tables and from older versions

// As many levels as there are now; new ones are untouched.
template<class Key, class Counts> void fitLevels(std::vector<int>& open, std::vector<std::vector<int>>& modes,
                                                 P::Map<Key, std::vector<P::Stars>>& stars, const Counts& levels)
{
    open.resize(levels.size());
    modes.resize(levels.size());
    P::Map<Key, std::vector<P::Stars>> fitting;
    for (std::size_t i = 0; i < levels.size(); ++i) {
        open[i] = std::clamp(open[i], 0, levels[i]);
        modes[i].resize(std::size_t(levels[i]));
        fitting.add(Key(i), std::move(stars[Key(i)]));
        fitting.at(Key(i)).resize(std::size_t(levels[i]));
    }
    stars = std::move(fitting);
}

template<class F> void eachRecord(F use)
{
    for (const auto& [camp, levels] : GameConfigData::mLevelDatasCamp)
        for (std::size_t i = 0; i < levels.size(); ++i)
            for (const auto mode : {game_DiffcultMode_easy, game_DiffcultMode_normal, game_DiffcultMode_hard})
                if (const std::string file = Global::missionFile(levels[i], mode); FileUtils::fileExists(file))
                    use(SavedMission{levels[i].m_country, int(i), mode}, file);
}

void missionsWithRecords()
{
    eachRecord([](const SavedMission& mission, const std::string&) { P::addSavedMission(mission); });
}

void warsWithFiles()
{
    for (const auto& [id, scenario] : GameConfigData::mScenarioConfig)
        if (FileUtils::fileExists(Global::mWritePath + scenario.mGameConfigPath)) P::mSavedWars.push_back(id);
}

void dropOldRecords()
{
    for (const auto& [id, scenario] : GameConfigData::mScenarioConfig)
        if (const std::string file = Global::mWritePath + scenario.mGameConfigPath;
            std::ranges::find(P::mSavedWars, id) == P::mSavedWars.end() && FileUtils::fileExists(file))
            FileUtils::DeleteFile(file);
    eachRecord([](const SavedMission& mission, const std::string& file) {
        if (std::ranges::find(P::mSavedMissions, mission) == P::mSavedMissions.end()) FileUtils::DeleteFile(file);
    });
}

void deleteRecords(const std::vector<LevelData>& levels)
{
    for (const LevelData& level : levels)
        for (const auto mode : {game_DiffcultMode_easy, game_DiffcultMode_normal, game_DiffcultMode_hard})
            FileUtils::DeleteFile(Global::missionFile(level, mode));
}

void campaignsFromCountries()
{
    for (std::size_t k = 0; k < P::m_curOpenLevelIdxCamp.size(); ++k) {
        P::m_curOpenLevelIdxCamp[k] = P::m_curOpenLevelIdx[k];
        const auto levels = std::size_t(Global::m_levelCountCamp[k]);
        P::m_curOpenedModeCamp[k] = P::m_curOpenedMode[k];
        P::m_curOpenedModeCamp[k].resize(levels);
        auto& stars = P::m_starNumCamp[CampType(k)] = P::m_starNum[CountryType(k)];
        stars.resize(levels);
    }
    for (const auto country : {CountryType::type_Prussia, CountryType::type_Britain, CountryType::type_Russia})
        if (const auto* levels = GameConfigData::mLevelDatas.find(country)) deleteRecords(*levels);
    const auto other = [](CountryType country) { return country == CountryType::type_Prussia || country == CountryType::type_Britain; };
    P::freeFromMissions([&](int, game_DiffcultMode, CountryType country) { return other(country); });
}

void firstDailyTasks()
{
    P::m_isCanGetDailyCoin = true;
    P::resetDailyTask();
}

// Else today would count as begun already.
void lastBegunDay() { P::lastLoginTime = P::m_lastGetDailySignTime; }

void correct()
{
    constexpr int customGeneralFrom = 3, secondCountryFrom = 4;
    constexpr CampType france = CampType::type_France;
    const auto now = engine::DateTime::now();
    const int open = P::getOpenLevel(france);
    P::freeFromMissions([](int level, game_DiffcultMode mode, CountryType country) {
        // The third mission begins with a general, so whoever has not met him yet begins it anew.
        const bool tooEarly =
            !P::mIsTeachGeneralView && country == CountryType::type_France && level == 2 && mode == game_DiffcultMode_easy;
        return tooEarly || !Global::HasMissionFile(level, mode, country);
    });
    P::openLessons();
    if (open >= customGeneralFrom && !P::hasCustomGeneral()) P::addGeneral(CustomGeneral::id);
    if (P::m_firstLoginTime.year() == 2000) P::m_firstLoginTime = now;
    if (open >= secondCountryFrom) P::m_curOpenedCountry[1] = true;
    if (!P::m_preWatchAdTime.sameDay(now)) P::mAdsCount = 0;
    if (open == 1 && P::getAllTroopCount() == 0) Global::addItemByData(TYPE_TROOP, "104", 1);
    if (P::mLastPayTime.year() == 2000 && P::m_payCount != 0) P::mLastPayTime = now;
    if (!P::isOpenBattleMode)
        P::isOpenBattleMode =
            open > ConstantData::mBeginBattleModeLevel || FileUtils::fileExists(Global::mWritePath + "battlemode_map_01.assets");
    P::isOpenChristmas = true;
    Products::countInOwnMoney();
}

// What the catalogue no longer knows, and places in lists that are no longer there.
void dropUnknown()
{
    for (auto* lists : {&P::m_playerScienceDic, &P::mUnlockingScience})
        for (auto& [country, ids] : *lists) std::erase_if(ids, [](int id) { return !GameConfigData::mScienceData.contains(id); });
    std::erase_if(P::mUseTroopDatas, [](const UseTroop& use) { return !P::getTroopData(use.m_idx); });
    for (const auto& [id, use] : P::Map<int, UseGeneral>(P::mUseGeneralDatas))
        if (!P::hasGeneral(id)) P::mUseGeneralDatas.erase(id);
    for (const auto& [id, lesson] : P::Map<int, Lesson>(P::mLessons))
        if (!P::hasGeneral(id) || !GameConfigData::m_skillData.contains(lesson.skill)) P::mLessons.erase(id);
    for (int* offer : {&P::mCurSpecilOfferGift, &P::mPretreatmentSpecilOfferGift})
        if (!GameConfigData::mShopData.contains(*offer)) *offer = -1;
    P::m_dailySignNum = std::clamp(P::m_dailySignNum, 0, 1);
    P::m_curDailySignDay = std::clamp(P::m_curDailySignDay, 0, DailyRewardGroupData::days - 1);
    if (!(P::m_playTime >= 0)) P::m_playTime = 0;
}

// True when the bytes are so old that today's tasks had to be drawn.
bool readProfile(engine::ByteReader& in)
{
    initial.putBack();
    // A disk may leave zeros where a file was; they would read as a profile without anything.
    if (engine::ByteReader(in).read<std::string>().empty()) throw engine::BadBytes("it names no version of the game");
    Reader s(in);
    std::vector<const Group*> absent;
    for (const Group& g : groups)
        if (&g < groups + alwaysThere || !in.atEnd())
            g.read(s);
        else
            absent.push_back(&g);
    // All bytes were understood: from here on files may change, too.
    fitLevels(P::m_curOpenLevelIdx, P::m_curOpenedMode, P::m_starNum, Global::m_levelCount);
    fitLevels(P::m_curOpenLevelIdxCamp, P::m_curOpenedModeCamp, P::m_starNumCamp, Global::m_levelCountCamp);
    dropUnknown();
    for (const Group* g : absent)
        if (g->absent) g->absent();
    correct();
    return std::ranges::find(absent, &firstDailyTasks, &Group::absent) != absent.end();
}

// Does what replaces the profile; when that fails the profile is as it was.
template<class F> void orPutBack(F replace)
{
    const KeptValues before = keepAll();
    try {
        replace();
    } catch (...) {
        before.putBack();
        throw;
    }
}

// ---- settings

struct Setting {
    const char* key;
    std::variant<bool*, int*, float*, engine::DateTime*> field; // its value at the start is the default
};
const Setting settings[] = {
    {"musicVolume", &P::m_musicVolume},
    {"soundVolume", &P::m_soundVolume},
    {"popRateDialog", &P::m_popRateDialog},
    {"clickRateDialogInSettlement", &P::m_clickRateDialogInSettlement},
    {"rate", &P::m_hasRate},
    {"rateToday", &P::m_hasRateToday},
    {"winNum", &P::m_winNum},
    {"rateLater", &P::m_rateLater},
    {"clickSkip", &P::m_clickSkip},
    {"preWatchAdTime", &P::m_preWatchAdTime},
    {"popGiftNum", &P::m_popGiftNum},
    {"preOfflineTime", &P::m_preOfflineTime},
    {"showRecommendBtn", &P::m_showRecommendBtn},
    {"showSpecialGift", &P::m_showSpecialGift},
    {"loginDays", &P::m_loginDays},
    {"hadGuildToFacebookWish", &P::m_isHadGuildToFacebookWish},
    {"IsTapZizorededWarmUp", &P::mIsTapZizorededWarmUp},
    {"lastTroop", &P::mLastTroop},
};
template<class F> void eachSetting(F use)
{
    for (const Setting& setting : settings) std::visit([&](auto* field) { use(setting.key, *field); }, setting.field);
}
const KeptValues initialSettings = [] {
    KeptValues kept;
    eachSetting([&](const char*, auto& field) { kept(field); });
    return kept;
}();

void load(const char* key, bool& field) { field = engine::Settings::getInt(key, field) != 0; }
void load(const char* key, int& field) { field = engine::Settings::getInt(key, field); }
void load(const char* key, float& field) { field = engine::Settings::getFloat(key, field); }
void load(const char* key, engine::DateTime& field) { field = engine::DateTime::parse(engine::Settings::getText(key)).value_or(field); }
void store(const char* key, bool field) { engine::Settings::setInt(key, field); }
void store(const char* key, int field) { engine::Settings::setInt(key, field); }
void store(const char* key, float field) { engine::Settings::setFloat(key, field); }
void store(const char* key, engine::DateTime field) { engine::Settings::setText(key, field.text()); }

void loadSettings()
{
    initialSettings.putBack();
    eachSetting([](const char* key, auto& field) { load(key, field); });
    AudioManager::m_musicVolume = P::m_musicVolume;
    AudioManager::m_soundVolume = P::m_soundVolume;
}
}

void PlayerData::storeSettings()
{
    eachSetting([](const char* key, const auto& field) { store(key, field); });
    engine::Settings::flush();
}

void PlayerData::resetToInitial()
{
    initial.putBack();
    initialSettings.putBack();
}

bool PlayerData::saveToFile()
{
    BinaryFile file = FileUtils::CreateFileWithBinary(profilePath());
    Writer s(file);
    for (const Group& g : groups) g.write(s);
    const bool saved = file.close();
    storeSettings(); // behind it: a count that is older than what it counted gives the player more, not less
    return saved;
}

void PlayerData::loadFromFile()
{
    loadSettings();
    const std::string path = profilePath();
    engine::logInfo("{}", path);
    if (!FileUtils::fileExists(path)) return initData();
    try {
        const auto bytes = FileUtils::getFileStream(path);
        if (!bytes) throw std::system_error(errno, std::generic_category(), "The game can't open your progress in " + path);
        engine::ByteReader reader(*bytes);
        setPlayerdataWithReader(reader);
        dropOldRecords();
    } catch (const std::system_error&) { // another user's, or a disk that fails: it may be whole
        throw;
    } catch (const std::exception& error) {
        mBrokenFile = engine::setAside(path);
        engine::logError("the profile can't be read: {}. It lies in {} now, and a new one begins", error.what(), mBrokenFile);
        initData();
    }
}

void PlayerData::setPlayerdataWithReader(engine::ByteReader& reader)
{
    bool drawn = false;
    orPutBack([&] { drawn = readProfile(reader); });
    if (drawn) saveToFile();
}

bool PlayerData::loadFromBackup(std::span<const std::uint8_t> bytes)
{
    const std::vector<int> wars = mSavedWars; // they go on: their files lie here, not in the backup
    const auto codes = mAskedGiftCodes;       // the server may have used them up, and still owes what they bring
    orPutBack([&] {
        engine::ByteReader reader(bytes);
        readProfile(reader);
        mSavedWars = wars;
        for (const auto& [code, mark] : codes) mAskedGiftCodes[code] = mark;
        freeFromMissions([](int, game_DiffcultMode, CountryType) { return true; });
    });
    if (!saveToFile()) return false;
    clearLeveSavedData();
    return true;
}

void PlayerData::clearLeveSavedData()
{
    for (const auto& [camp, levels] : GameConfigData::mLevelDatasCamp) deleteRecords(levels);
}

void PlayerData::initData()
{
    initDailySign(true);
    for (const auto country : {CountryType::type_France, CountryType::type_Prussia, CountryType::type_Britain, CountryType::type_Russia,
                               CountryType::type_neutrality}) {
        m_playerScienceDic[country];
        mUnlockingScience[country];
    }
    fitLevels(m_curOpenLevelIdx, m_curOpenedMode, m_starNum, Global::m_levelCount);
    fitLevels(m_curOpenLevelIdxCamp, m_curOpenedModeCamp, m_starNumCamp, Global::m_levelCountCamp);
    Money = 3000;
    addGeneral(0);
    if (m_firstLoginTime.year() == 2000) m_firstLoginTime = DateTime::now();
    m_isCanGetDailyCoin = mIsDoubleRewardMedalsNewPlayer = true;
    resetDailyTask();
    Products::countInOwnMoney();
    warsWithFiles(); // who has lost his profile goes on with his war
    saveToFile();
}

}
