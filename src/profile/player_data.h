#pragma once
// All that the player earns, owns and chooses. It lies in the file "gamedata.assets" among the player's files; a few small
// values lie in the settings store.
//
// Operations change memory only: whoever changes something calls PlayerData::saveToFile() afterwards.
#include "engine/scene/callback.h"
#include "foundation/audio_manager.h"
#include "profile/general.h"
#include "profile/troop.h"

namespace zem {

enum FirstChargeState : int { noCharge, hadCharge, gotReward };

// One task of today's list.
struct DailyTaskData {
    DailyTaskData() = default;
    explicit DailyTaskData(int id) : m_id(id) {}

    int m_id = 0;
    int m_curVal = 0;      // goes on above the target
    bool m_hasGet = false; // its reward was collected
    template<class S> void fields(S& s) { s(m_id, m_curVal, m_hasGet); }
};

// Events that daily tasks ask for.
enum TaskCondition : int {
    condition_pay,
    condition_pass_level,
    condition_three_star,
    condition_kill,
    condition_build,
    conditon_main_skill,
    condition_watchAd,
    condition_gotoFb,
    condition_gotoSequel
};

struct PlayerData {
    using DateTime = engine::DateTime;
    template<class K, class V> using Map = engine::OrderedMap<K, V>;
    using Stars = std::array<int, 3>; // for each goal of a level a bit for each difficulty at which it was met

    // ---- the whole profile
    static bool saveToFile(); // with the settings; false when the disk has an older one now: the player is told, and it is tried again
    // Once, after the tables. Without a file the player is new; one that can't be read is set aside, see mBrokenFile.
    static void loadFromFile();
    static void initData(); // what a new player starts with; saves it
    // In place of all that lies in the file. Bytes that are no profile throw engine::BadBytes and change nothing.
    static void setPlayerdataWithReader(engine::ByteReader& reader);
    // The same, and saves it. Nobody fights in a saved mission any more. False when the disk still has the old one.
    static bool loadFromBackup(std::span<const std::uint8_t> bytes);
    static void resetToInitial();     // as before the first load
    static void storeSettings();      // the values that lie in the settings store
    static void clearLeveSavedData(); // the records of all unfinished missions
    static void openAll();

    static std::string mBrokenFile; // where a profile lies that could not be read at this start; the player is told

    // ---- festivals
    static void RefreshChristmasData();
    static void ResetCelebreationData() {}

    // ---- progress in the two campaigns
    [[nodiscard]] static int getOpenLevel(CampType type);
    static void setOpenLevel(CampType type, int level);
    static void addOpenLevel(CampType type);
    static void openLessons(); // what a mission teaches is open to whoever has won it, also when he missed the lesson
    [[nodiscard]] static std::vector<int>& getOpenMode(CampType type);
    static void addOpenMode(CampType type, int level);
    [[nodiscard]] static std::vector<Stars>* getStarNum(CampType type);
    [[nodiscard]] static int getAllStarNum(CampType type);

    // ---- troops
    static std::shared_ptr<SpecialTroop> recruit(int unit,
                                                 int badge = -1); // a new regiment; it gets any badge. Its place is another matter
    static std::shared_ptr<SpecialTroop> addSpecialTroop(CountryType countryId, const std::string& name, int pieceId, int iconId);
    [[nodiscard]] static bool isHavePieceInSpecialTroop(int pieceId);
    [[nodiscard]] static std::shared_ptr<SpecialTroop> getTroopData(int troopIdx); // none for a troop that is not there
    [[nodiscard]] static std::vector<std::shared_ptr<SpecialTroop>> getAllTroopList(int exceptId);
    [[nodiscard]] static std::vector<std::shared_ptr<SpecialTroop>> getCountryTroopLsit(CountryType type, int exceptId);
    [[nodiscard]] static int getAllTroopCount() { return int(mTroopDatas.size()); }
    [[nodiscard]] static int getTroopSlot(CountryType type);
    [[nodiscard]] static int getAllTroopSlotCount();
    static void addTroopSlot(CountryType type);
    // The highest number that a regiment has had. None is given again: in a war one may serve on whom a returned backup doesn't know.
    static inline int mLastTroop = -1;

    // ---- saved missions, and who fights in them. A record that the profile doesn't know is of a mission that is over.
    static std::vector<SavedMission> mSavedMissions;
    static bool addSavedMission(const SavedMission& mission); // true when it was not known
    static std::vector<int> mSavedWars;                       // the same for wars for Europe, by scenario
    static void addUsedTroop(int tpId, int countryId);        // in the chosen level and difficulty
    static void addUsedTroop(int tpId, CountryType country, int level, game_DiffcultMode mode);
    [[nodiscard]] static bool isTroopUsed(int tpid) { return getUseTroopData(tpid) != nullptr; }
    [[nodiscard]] static UseTroop* getUseTroopData(int troopIdx);
    [[nodiscard]] static std::vector<int> getUseTroopDataList(int troopIdx); // all troops of the mission in which this one fights
    [[nodiscard]] static std::vector<int> getTroopListByOtherData(CountryType type, int levelId, game_DiffcultMode mode);
    [[nodiscard]] static int getUseTroopCount() { return int(mUseTroopDatas.size()); }
    // Frees the troops, and the general, of a mission that is over. A troop that fell in it is recruited anew.
    static void removeUsedToopInLevel(int levelId, game_DiffcultMode mode, CountryType country);
    // The same for all missions of which this is true.
    static void freeFromMissions(const std::function<bool(int levelId, game_DiffcultMode mode, CountryType country)>& over);
    static void addUsedGeneral(int idx, CountryType country, int level, game_DiffcultMode mode);
    [[nodiscard]] static bool isGeneralUsed(int generalId); // frees him when his mission's record is gone
    [[nodiscard]] static UseGeneral* getUsedGeneral(int generalId);
    [[nodiscard]] static int getGeneralUsedLevelId(int generalId);
    [[nodiscard]] static CountryType getGeneralUsedCountry(int generalId);
    [[nodiscard]] static int getGeneralIdByOtherData(CountryType type, int levelId, game_DiffcultMode mode);
    static void removeUsedGeneral(int levelId, game_DiffcultMode mode, CountryType country);

    // ---- generals
    static void addGeneral(int generalId);
    [[nodiscard]] static bool hasGeneral(int generalId) { return mGeneralDatas.contains(generalId); }
    [[nodiscard]] static std::shared_ptr<General> getGeneralById(int generalId); // none when he is not owned
    [[nodiscard]] static bool hasCustomGeneral();
    [[nodiscard]] static bool isInCamp(const GeneralData& gd, CampType ct);
    [[nodiscard]] static std::vector<int> getCampGeneralLsit(CampType type, int exceptId, bool checkMainSkill);
    [[nodiscard]] static int getGeneralNumWithMainSkill(CampType type);
    static Map<int, Lesson> mLessons; // by general: understood, but without a place among his skills yet

    // ---- research; times are seconds since 1970 in UTC
    [[nodiscard]] static bool IsPlayerHasScience(int id, CampType type);
    static void addScienceByCountry(int id, CountryType type);
    [[nodiscard]] static std::vector<int>* getPlayerScienceByCountry(CountryType type);
    static void addUnlockingScience(int id, double t);
    [[nodiscard]] static bool isScienceUnlocking(int id, CountryType type);
    [[nodiscard]] static bool isHasScienceUnlocking(CountryType type);
    [[nodiscard]] static double getUnlockingScienceTime(int id); // when it began; -1: it did not
    static void removeUnlockingScienceAndAdd(int id);
    static bool checkScienceUnLockByTime(double t, CountryType type); // true when something was completed

    // ---- purchases and offers
    // Pays from Money, Medal or another currency; false, and nothing changes, when it does not suffice.
    [[nodiscard]] static bool spend(Property<int>& currency, int price);
    [[nodiscard]] static bool hasBoughtShopItem(int idx);
    [[nodiscard]] static bool hasBoughtTheShopItem(int idx, std::int64_t boughtShopItem) { return boughtShopItem >> (idx & 63) & 1; }
    [[nodiscard]] static bool hasBoughtTroopItem(int idx) { return hasBoughtTheShopItem(idx, m_boughtTroopItem); }
    [[nodiscard]] static int getCurSpecilOfferGift(); // -1 when its time is over
    static void setCurSpecilOfferGift(int shopid);
    [[nodiscard]] static DateTime getSpecialOfferGiftEndTime() { return mSpecilOfferEndTime; }

    // ---- daily tasks and signing in
    using Counts = Map<int, int>; // how many of what a task may ask for
    static void resetDailyTask();
    // One event: a task advances when the event meets all that it asks for.
    static void updateDailyTask(std::vector<TaskCondition> completeCondition, const Counts* killDic = nullptr,
                                const Counts* buildDic = nullptr, int addRecharge = 0);
    [[nodiscard]] static int getCompleteDailyTaskNum();
    [[nodiscard]] static int getCompleteDailyTaskNumRedDot(); // without those that were collected
    static void setTaskHasGet(int taskId);
    [[nodiscard]] static std::vector<std::shared_ptr<DailyTaskData>> cloneDailyTaskData() { return m_dailyTaskData; }
    [[nodiscard]] static bool IsGetToFaceBookDailyReward();
    static void initDailySign(bool isNewPlayer);
    static void addReceivedInviteReward(int rewardId) { mReceivedInviteReward.push_back(rewardId); }
    [[nodiscard]] static bool isGetInviteReward(int rewardId);
    [[nodiscard]] static int getReceivedInviteRewardCount() { return int(mReceivedInviteReward.size()); }
    [[nodiscard]] static int getReceivedInviteRewardByIndex(int index); // -1 outside the list
    static void addChrisExchangeNum(int idx, int num);
    [[nodiscard]] static int getChrisExchangeNum(int idx);

    // ---- kept in the file. A date in the year 2000 means never.
    static const DateTime never;
    static inline int mGingerBread = 0;
    static inline int m_chrisDailyTaskNum = 0, m_chrisPassLevelNum = 0, m_chrisWatchAdNum = 0;
    static inline std::int64_t m_boughtTroopItem = 1; // unlocked types of unit, by PiecesConfig::m_unlockshopIdx
    static inline int m_getMoneyFromFbNum = 0;
    static inline std::array<int, 7> m_getChrisExchangeNum{};
    static inline bool m_hasEnterChrisPanel = false;
    static DateTime m_thanksLoginTime, m_halloweenLoginTime;
    static inline float m_playTime = 0; // in seconds
    static DateTime m_firstLoginTime;
    static inline int m_giftCatdVal = 0;
    static inline int m_recriutNum = 0;
    static DateTime m_preRecriutTime;
    static inline int m_starAwardNormalVal_France = 0, m_starAwardNormalVal_Other = 0; // collected tiers of the star track as bits
    static inline int m_startAwardPayVal_France = 0, m_startAwardPayVal_Other = 0;
    static DateTime m_preWeekVipGetTime;
    static DateTime mValentineGiftFirstLoginTime, mFacebookWishFirstLoginTime;
    static DateTime mLastPayTime;
    static inline std::int64_t m_popGiftVal = 0;
    // First victories of battle mode that were rewarded: by scenario, then by its country entry.
    static Map<int, std::array<bool, 5>> m_hasReceivedFirstReward;
    static inline bool m_getDailyTask = false;
    static std::string mMyInviteCode; // "null": none yet
    static std::vector<int> mReceivedInviteReward;
    static DateTime mRecivedInviteStartTime;
    // Gift codes without an answer yet, each with the mark of its question: asked again under the same one, the server answers the same.
    static Map<std::string, std::string> mAskedGiftCodes;
    static inline bool mInviteAccepted = false;
    static std::vector<std::shared_ptr<DailyTaskData>> m_dailyTaskData;

    // Progress by country, as older versions had it; the campaigns' own follows.
    static inline std::array<bool, 4> m_curOpenedCountry{true, false, false, false};
    static std::vector<int> m_curOpenLevelIdx;
    static std::vector<std::vector<int>> m_curOpenedMode;
    static Map<CountryType, std::vector<Stars>> m_starNum;
    static std::vector<int> m_curOpenLevelIdxCamp;
    static std::vector<std::vector<int>> m_curOpenedModeCamp; // difficulties won in turn
    static Map<CampType, std::vector<Stars>> m_starNumCamp;

    static std::vector<std::shared_ptr<SpecialTroop>> mTroopDatas;
    static std::vector<UseTroop> mUseTroopDatas;
    static Map<CountryType, int> mTroopSlotCount;
    static Map<int, std::shared_ptr<General>> mGeneralDatas;
    static Map<int, UseGeneral> mUseGeneralDatas;

    static Map<CountryType, std::vector<int>> m_playerScienceDic;
    static Map<int, double> mScienceTimeDic;
    static Map<CountryType, std::vector<int>> mUnlockingScience;

    static inline int m_VipDayCount = 0;
    static inline bool m_isVip = false;
    static inline int m_payCount = 0; // all that was ever paid
    static std::string mPaidIn;       // the currency's sign; older files have none
    static inline std::int64_t m_boughtShopItem = 1, m_boughtShopItem2 = 0, m_boughtShopItem3 = 0, m_boughtShopItem4 = 0;
    static inline int m_dailySignNum = 0, m_curDailySignDay = 0;
    static inline bool m_isGetDailySignRew = false;
    static DateTime m_lastGetDailySignTime;

    static inline bool mIsDezivAveroderiTeach = false;
    static inline bool mIsClickZizorededMode = false;
    static inline bool mIsShowedBattleModeTip = false;
    static inline bool m_hasOpenQQ = false, m_hasOpenFB = false, m_hasOpenFBToday = false;
    static inline bool m_isGet9000Reward = false, m_isGet11000Reward = false, m_isGet13000Reward = false, m_isGet15000Reward = false;
    static inline bool m_isCanGetDailyCoin = false;
    static inline bool m_showGrid = false;
    static inline bool m_IsFirstTimeClearTheBattleMode = false;
    static inline bool isOpenBattleMode = false;
    static inline int mMedal = 0;
    static inline int mAdsCount = 0;
    static inline bool mIsTeachAddGeneral = false, mIsTeachTroopView = false, mIsTeachGeneralView = false, mIsteachGeneralTrain = false;
    static inline bool mIsteachScienceView = false, mIsteachCustomGeneral = false, mIsTeachCampSelect = false, mIsTeachLevelPage = false;
    static inline bool mHasShowEaster = false, hasGetEaster = false;
    static inline bool isClickWarSupply = false;
    static inline int mMoney = 0;
    static inline bool isFirstTimeLogin = true;
    static inline int isResetDOubleMedal = 1;
    static inline int mRecuitTroopByAdsCount = 0;
    static inline FirstChargeState mFirstChargeState = noCharge;

    static inline int mEggCount = 0;
    static inline int mGainEggByTastTimes = 0, mGainEggByAdTimes = 0, mGainEggByWinTimes = 0;
    static inline int mPayInEaster = 0, mRecievedPayEggStep = 0;
    static inline std::array<int, 7> mGainEasterItemCount{};
    static inline int mEasterPosterPopCount = 0;

    static inline int mCelebrationCount = 0;
    static inline int m_GainOakLeavesByDailyTaskCount = 0, m_GainOakLeavesByAdsCount = 0, m_GainOakLeavesByWinCount = 0;
    static inline int mCelebrationLibaoPopupCount = 0, mCelebrationPopupCount = 0;
    static inline std::array<int, 7> mGainAnniversaryItemCount{};
    static inline int mRecievedPayAnniversaryItemStep = 0;
    static DateTime lastLoginTime;
    static inline bool isCloseCelebrationForever = false;
    static inline int celebrationDayCount = 999;
    static inline int mPayInCelebration = 0;

    static inline int mChristmasCount = 0;
    static inline int m_GainGingerbreadManDailyTaskCount = 0, m_GainGingerbreadManByAdsCount = 0, m_GainGingerBreadManByAdsTotalCount = 0;
    static inline int m_GainGingerbreadManByWinCount = 0, m_GainGingerbreadManByWinCountTotalCount = 0;
    static inline int mChristmasPopupCount = 0;
    static inline std::array<int, 7> mGainChristmasItemCount{};
    static inline int mRecievedPayChristmasItemStep = 0;
    static inline bool isOpenChristmas = true, hasPlayerRefreshedChristmasActivity2025 = false;
    static inline int mPayInChristmas = 0;
    static inline int inChristmasIsFirstWinInThisDay = 0;

    static inline int mPayDoubleRewardMedals = 0;
    static inline bool mIsDoubleRewardMedalsNewPlayer = false;
    static inline int mCurSpecilOfferGift = -1;
    static DateTime mSpecilOfferStartTime, mSpecilOfferEndTime;
    static inline int mSpecilOfferCount = 0, mPretreatmentSpecilOfferGift = -1;
    static inline int mRequestPayCount = 0, mBuyGoldCount = 0;
    static inline bool mPopupFansPanel = false;
    static inline bool isCommitQuestionnaire = false, isShowRussianRedDot = true;
    static inline bool isGetFansFirstReward = false, isGetFansSecondReward = false;
    static inline int mIsHadSmrz = 0;
    static inline bool mTodayIsGetSequelReward = false;

    // ---- kept in the settings store; saved with the file, or by storeSettings()
    static inline bool m_popRateDialog = false, m_clickRateDialogInSettlement = false, m_hasRate = false, m_hasRateToday = false;
    static inline int m_winNum = 0;
    static inline bool m_rateLater = false;
    static inline float &m_musicVolume = AudioManager::m_wantedMusic, &m_soundVolume = AudioManager::m_wantedSound;
    static inline int m_clickSkip = 0;
    static DateTime m_preWatchAdTime;
    static inline int m_popGiftNum = 0;
    static DateTime m_preOfflineTime;
    static inline bool m_showRecommendBtn = false, m_showSpecialGift = false, m_isHadGuildToFacebookWish = false;
    static inline int m_loginDays = 0;
    static inline bool mIsTapZizorededWarmUp = false;

    // ---- the same values by the names that the game uses
    static Property<int> Money, Medal, GingerBread;
    static Property<int> EggCount, PayInEaster;
    static Property<int> CelebrationOakLeavesCcount, PayInCelebration;
    static Property<int> ChristmasGingerbreadCount, PayInChristmas;
    static Property<int> DailySignNum, CurDailySignDay;
    static Property<bool> isGetDailySignRew;
    static Property<DateTime> lastGetDailySignTime;
};

}
