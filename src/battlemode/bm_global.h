#pragma once
// Small rules of the war for Europe.
#include "battlemode/bm_common_define.h"
#include "data/game_config_data.h"
#include "engine/scene/random.h"

#include <array>
#include <string>
#include <vector>

class Legion;
class TechReformManager;
struct War;

struct BMGlobal {
    static constexpr int MaxTroopNum = 8, MaxLegionInCity = 1, MaxBuildLevel = 5, MaxRandGeneralCount = 3;

    [[nodiscard]] static bool isCanOpenBattleMode(); // the player has come far enough in the French campaign
    [[nodiscard]] static bool isRebelCountry(int countryId) { return countryId == BMCommonDefine::mRebelCountry; }
    [[nodiscard]] static bool isRandmGeneral(int ngeneralId) { return ngeneralId > BMCommonDefine::mRandGeneralIdBase; }
    [[nodiscard]] static bool isNormalGeneral(int ngeneralId) { return ngeneralId != -1 && !isRandmGeneral(ngeneralId); }
    [[nodiscard]] static bool typeOf(const PiecesConfig& pd, pieces_type gtp); // below it in the tree of types; its own type doesn't count
    [[nodiscard]] static bool isHaveLegion(const War& war, int cityId);
    [[nodiscard]] static bool isNeighborHaveRebel(const War& war, int cityId);

    // Adds what the country can recruit of one branch.
    static void getCanRecuitTroopList(const TechReformManager& reforms, int countryId, pieces_type type, std::vector<int>& res);

    // ---- texts
    [[nodiscard]] static std::string changeMaterialText(int count);         // a stock in short: 9999, 12k, 1.2m
    [[nodiscard]] static std::string getLegionName(engine::Random& random); // a new one, as the numbers of its parts
    [[nodiscard]] static std::string getLegionShowName(const Legion& legion);
    [[nodiscard]] static std::string getCountryReportClrWithIndex(int index) { return mReportCountryColor.at(std::size_t(index)); }
    [[nodiscard]] static std::string getReportCountryNameFormat(int country); // with its colour tag
    [[nodiscard]] static std::string backIn(int turns);                       // for whoever has fallen

    // The share of its health that an army of value n loses when all have m on average.
    [[nodiscard]] static float getAutoBattleHpLoss(engine::Random& random, float n, float m);

    template<class T> [[nodiscard]] static std::vector<T> RandomSort(engine::Random& random, const std::vector<T>& list)
    {
        std::vector<T> mixed;
        for (const T& element : list) mixed.insert(mixed.begin() + random.range(0, int(mixed.size())), element);
        return mixed;
    }

private:
    static constexpr std::array<const char*, 11> mReportCountryColor = {"9da4ff", "ff5955", "ffeb6d", "a5ffc5", "e0e0e0", "ffb32a",
                                                                        "d180ff", "8fdbff", "ff9250", "cdff7a", "c9a27a"};
};

namespace zem::Global {
bool goBattleMode(); // to the map of Europe; false, and nothing happens, while nobody can set up its players
}
