#pragma once
// What the player has chosen at the moment. Nothing of it is saved.
#include "engine/scene/callback.h"
#include "engine/scene/date_time.h"
#include "engine/scene/ordered_map.h"
#include "engine/scene/values.h"
#include "foundation/types.h"

#include <array>
#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace zem::Common {
struct CityConfig;
struct LevelData;
struct Reward;
}

namespace zem {

struct Global {
    // ---- the process
    static inline bool m_initRes = false; // the start-up has run
    static inline std::string mWritePath; // where the player's files lie, with "/" behind
    static inline channel m_currentChannel = channel_googleplay;
    static inline std::atomic<bool> firebaseEnbale = false;  // events can be sent to the analytics service
    static inline engine::DateTime m_serverTime{2000, 1, 1}; // the year 2000: the server has not told its date
    static inline std::string m_unionId, m_nickName;         // the signed-in account

    // ---- the choice for the next battle
    static inline GameMode mCurGameMode = GameMode::Mission;
    static inline CampType m_curSelectCamp = CampType::type_none; // none yet in this process: the title opens
    static inline CountryType m_curSelectCountry = CountryType::type_none;
    static inline int m_curFightLevel = 0; // place in its campaign's list of levels
    static inline game_DiffcultMode m_diffMode = game_DiffcultMode_easy;
    static inline std::array<int, 20> m_troopIdxInGame = [] { // owned troops by slot, -1 for an empty one
        std::array<int, 20> none;
        none.fill(-1);
        return none;
    }();
    static inline int m_leaderIdx = -1; // the general who leads it

    // ---- counted by the readers of the tables
    static inline std::array<int, 4> m_levelCount{}, m_maxLevel{}; // by country: all levels, and the main ones
    static inline std::array<int, 2> m_levelCountCamp{}, m_maxLevelCamp{};
    static inline std::vector<int> m_medalIdList; // badges for troops
    [[nodiscard]] static int anyBadge();          // for a new one
    using CityTable = engine::OrderedMap<int, std::shared_ptr<CityConfig>>;
    static engine::OrderedMap<int, CityTable> tempCityConfig;     // by scenario
    [[nodiscard]] static const CityTable& citiesOf(int scenario); // the first one's for one that has none

    // ---- offers and festivals
    static inline std::vector<int> hasPopGiftItem; // packs that came up by themselves since the start
    static constexpr int m_troopMaxLv = 20;
    static constexpr int MaxLevelShow = 8;
    static constexpr int FB_MEDAL_NUM = 10;
    static constexpr int m_TotalVipDay = 7, m_VipMoney = 10000, m_VipMedal = 200;
    static constexpr float m_VipIncreaseMoneyPrecent = 0.5f;
    static constexpr int m_TotalDailyCardDay = 15;
    static inline bool mIsShowEaster = false, mIsOpenEaster = false;
    static constexpr int mEggByTastLimitTime = 1, mEggByAdLimitTime = 5, mGainEggByWinLimitTime = 2;
    static constexpr int mChristmasDailyRewardTotalCount = 14, mChristmasDailyOnTime = 100;
    static constexpr int mChristmasByAdsEverydayCount = 10, mChristmasByAdsTotalCount = 140, mChristmasByAdsOnTime = 10;
    static constexpr int mChristmasByWinGameEvenydayCount = 2, mChristmasByWinGameTotalCount = 28, mChristmasByWinGameOnTime = 50;

    [[nodiscard]] static int getTroopInGameCount();
    [[nodiscard]] static int getCountyLevelCountCamp();

    // The class of a type of unit: infantry, cavalry, artillery, ships …; a root of the tree when it has none.
    [[nodiscard]] static pieces_type getMainPieceType(pieces_type type);
    [[nodiscard]] static std::string getMainTypeName(pieces_type type);
    [[nodiscard]] static engine::Color getColorByMapType(pieces_type type); // of terrain, on small maps

    // ---- rewards: a kind, an id as the tables have it, and how many
    static void addItemByData(RewardType type, const std::string& rewardId, int rewardNum); // the caller saves and shows it
    [[nodiscard]] static Reward exchanged(const Reward& reward); // medals in place of a general or regiment that he has already
    // The same for several. Returns what the player got, exchanged. A regiment brings a slot of its own, unless it is meant for a free one.
    static std::vector<Reward> addItems(const std::vector<Reward>& rewards, bool forFreeSlot = false);
    [[nodiscard]] static std::string getItemIconPath(RewardType type, const std::string& rewardId);
    [[nodiscard]] static std::string getItemName(RewardType type, const std::string& rewardId);
    [[nodiscard]] static int getPopGiftId(); // the pack to offer now; above 1000 a pair, 50051 for 50 and 51; -1 for none

    // ---- missions and their records
    [[nodiscard]] static bool isInRealLevel();                                                    // a main level, not an extra one
    [[nodiscard]] static std::string missionFile(const LevelData& level, game_DiffcultMode mode); // of the player's files
    [[nodiscard]] static bool HasMissionFile(int lvid, game_DiffcultMode pDifmode, CountryType pCountry);
    [[nodiscard]] static std::string getDiffStr(game_DiffcultMode mode);
    [[nodiscard]] static int getCurLevelExp(int Exp); // of a troop, since its level began
    [[nodiscard]] static int getCurLevelExpNormal(int Exp);
    [[nodiscard]] static int getGeneralUpgradeMoney(int level, int baseprice) { return baseprice + 20 * level; }

    // ---- seconds as a text
    [[nodiscard]] static std::string GetTime(float time);           // 01:02:05
    [[nodiscard]] static std::string GetHourTime(float time);       // 01h
    [[nodiscard]] static std::string GetTimeWithSecond(float time); // 01h: 02m

    // ---- a new day
    static void timeCallBack(int state, const std::string& data); // the time service's answer; state 1 when there is one
    static void DailyRewardInit();                                // renews what counts by the day, once for each date of the server

    // ---- battle mode. Whoever has the strategic map sets up its players here; before that there is none to go to.
    static inline std::function<void()> m_initBattleMode;
    static bool goBattleMode(); // false, and nothing happens, without a strategic map

    // ---- offers and festivals
    [[nodiscard]] static bool isWhitePiaoPlayer();                                      // plays for more than a week and never paid
    static void keyRecuitTroopAds(engine::Callback<bool, const std::string&> callback); // a video that speeds up recruiting
    static void ResetCelebrationCount();                                                // what counts anew each day
};

}
