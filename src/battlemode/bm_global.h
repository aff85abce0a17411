#pragma once
// Small rules of the war for Europe, and what its screens leave for one another.
#include "battlemode/bm_common_define.h"
#include "data/game_config_data.h"
#include "engine/scene/date_time.h"
#include "engine/scene/random.h"

#include <array>
#include <string>
#include <vector>

class Legion;

struct BMGlobal {
    static constexpr int MaxTroopNum = 8, MaxLegionInCity = 1, MaxBuildLevel = 5, MaxRandGeneralCount = 3;

    // The war's own source: dice, risings, names and shuffles draw from it, and nothing that only looks.
    [[nodiscard]] static engine::Random& random();

    [[nodiscard]] static bool isCanOpenBattleMode(); // the player has come far enough in the French campaign
    [[nodiscard]] static bool isRebelCountry(int countryId) { return countryId == BMCommonDefine::mRebelCountry; }
    [[nodiscard]] static bool isRandmGeneral(int ngeneralId) { return ngeneralId > BMCommonDefine::mRandGeneralIdBase; }
    [[nodiscard]] static bool isNormalGeneral(int ngeneralId) { return ngeneralId != -1 && !isRandmGeneral(ngeneralId); }
    [[nodiscard]] static bool typeOf(const PiecesConfig& pd, pieces_type gtp); // below it in the tree of types; its own type doesn't count
    [[nodiscard]] static bool isHaveLegion(int cityId);
    [[nodiscard]] static bool isNeighborHaveRebel(int cityId);

    // Adds what the country can recruit of one branch; its other prices and costs stand in purse.h.
    static void getCanRecuitTroopList(int countryId, pieces_type type, std::vector<int>& res);

    // ---- texts
    [[nodiscard]] static std::string changeMaterialText(int count); // a stock in short: 9999, 12k, 1.2m
    [[nodiscard]] static std::string getLegionName();               // a new one, as the numbers of its parts
    [[nodiscard]] static std::string getLegionShowName(const Legion& legion);
    [[nodiscard]] static std::string getCountryReportClrWithIndex(int index) { return mReportCountryColor.at(std::size_t(index)); }
    [[nodiscard]] static std::string getReportCountryNameFormat(int country); // with its colour tag

    // The share of its health that an army of value n loses when all have m on average.
    [[nodiscard]] static float getAutoBattleHpLoss(float n, float m);

    template<class T> [[nodiscard]] static std::vector<T> RandomSort(const std::vector<T>& list)
    {
        std::vector<T> mixed;
        for (const T& element : list) mixed.insert(mixed.begin() + random().range(0, int(mixed.size())), element);
        return mixed;
    }

    // ---- from screen to screen
    static inline bool isInSelectCountry = false;
    static inline bool isShowFeedback = false; // asked once, after the first war
    static inline bool mCityRes = false;       // the map shows what cities yield
    static inline bool mIsChoseAutoBattle = false;
    static inline bool mIsCreatNewLegion = false;
    static inline int lastOperation = -1, mStarAwardShowCamp = -1;
    static inline engine::DateTime mMarkStartGameTime = engine::DateTime::now(); // since when, and for how many turns, he plays
    static inline int mMarkStartGameTurn = 0;
    static void recordPointConqPlayTurn() { mMarkStartGameTurn = std::clamp(mMarkStartGameTurn, 1, 99); }

    // Price and upkeep of what the player is about to recruit: gold, wood, iron; people at 4.
    static inline std::array<int, 5> mTempRecruitCost{}, mTempMaintainCost{};

    static inline engine::OrderedMap<int, int> StabilityValueChange; // by city: numbers that are still to float over it
    static void AddStabilityValueChange(int cityId, int value) { StabilityValueChange[cityId] += value; }

private:
    static constexpr std::array<const char*, 11> mReportCountryColor = {"9da4ff", "ff5955", "ffeb6d", "a5ffc5", "e0e0e0", "ffb32a",
                                                                        "d180ff", "8fdbff", "ff9250", "cdff7a", "c9a27a"};
};
