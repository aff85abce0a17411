#pragma once
// What the player has chosen at the moment, and what the process knows; nothing of it is saved. Each room declares in the same namespace what it
// decides itself: rewards and offers in profile/rewards.h, the new day in profile/new_day.h, times as a text in foundation/text.h.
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
}

namespace zem::Global {

// ---- the process
inline bool m_initRes = false; // the start-up has run
inline std::string mWritePath; // where the player's files lie, with "/" behind
inline channel m_currentChannel = channel_googleplay;
inline std::atomic<bool> firebaseEnbale = false;  // events can be sent to the analytics service
inline engine::DateTime m_serverTime{2000, 1, 1}; // the year 2000: the server has not told its date
inline std::string m_unionId, m_nickName;         // the signed-in account
inline bool mIsShowEaster = false, mIsOpenEaster = false;

// ---- the choice for the next battle
inline GameMode mCurGameMode = GameMode::Mission;
inline CampType m_curSelectCamp = CampType::type_none; // none yet in this process: the title opens
inline CountryType m_curSelectCountry = CountryType::type_none;
inline int m_curFightLevel = 0; // place in its campaign's list of levels
inline game_DiffcultMode m_diffMode = game_DiffcultMode_easy;
inline std::array<int, 20> m_troopIdxInGame = [] { // owned troops by slot, -1 for an empty one
    std::array<int, 20> none;
    none.fill(-1);
    return none;
}();
inline int m_leaderIdx = -1; // the general who leads it

inline constexpr int m_troopMaxLv = 20;
inline constexpr int MaxLevelShow = 8; // main levels on a sheet of the lobby

// ---- counted by the readers of the tables
inline std::array<int, 4> m_levelCount{}, m_maxLevel{}; // by country: all levels, and the main ones
inline std::array<int, 2> m_levelCountCamp{}, m_maxLevelCamp{};
inline std::vector<int> m_medalIdList; // badges for troops
using CityTable = engine::OrderedMap<int, std::shared_ptr<CityConfig>>;
extern engine::OrderedMap<int, CityTable> tempCityConfig; // by scenario
[[nodiscard]] const CityTable& citiesOf(int scenario);    // the first one's for one that has none

[[nodiscard]] int getTroopInGameCount();
[[nodiscard]] int getCountyLevelCountCamp();

// The class of a type of unit: infantry, cavalry, artillery, ships …; a root of the tree when it has none.
[[nodiscard]] pieces_type getMainPieceType(pieces_type type);
[[nodiscard]] std::string getMainTypeName(pieces_type type);
[[nodiscard]] engine::Color getColorByMapType(pieces_type type); // of terrain, on small maps

// ---- missions and their records
[[nodiscard]] bool isInRealLevel();                                                    // a main level, not an extra one
[[nodiscard]] std::string missionFile(const LevelData& level, game_DiffcultMode mode); // of the player's files
[[nodiscard]] bool HasMissionFile(int lvid, game_DiffcultMode pDifmode, CountryType pCountry);
[[nodiscard]] std::string getDiffStr(game_DiffcultMode mode);
[[nodiscard]] int getCurLevelExp(int Exp); // of a troop, since its level began
[[nodiscard]] int getCurLevelExpNormal(int Exp);
[[nodiscard]] inline int getGeneralUpgradeMoney(int level, int baseprice) { return baseprice + 20 * level; }

// ---- battle mode. Whoever has the strategic map sets up its players here; before that there is none to go to.
inline std::function<void()> m_initBattleMode;

}
