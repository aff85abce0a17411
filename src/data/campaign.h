#pragma once
// The strategic map: its scenarios, cities and buildings, and the numbers by which it is played.
#include "data/kinds.h"
#include "engine/scene/ordered_map.h"
#include "engine/scene/values.h"

#include <array>
#include <string>
#include <vector>

// The buildings of a city, by their rows in Mapbuilding. A new one begins here, behind the others, since saved wars know them by number: then
// the compiler tells where the computer has to know it, and marshal-check what its row and the screens need.
enum class BuildType : int {
    type_none = -1,
    type_indusCenter,
    type_woodFact,
    type_ironFact,
    type_busiCenter,
    type_bank,
    type_supplyFact,
    type_militaryCenter,
    type_trainCamp,
    type_fort,
    type_cityDefend,
    Max = type_cityDefend
};
enum class CityType : int { type_business, type_industrial, type_military, Max };

// A building of a city, as the tables and the saved game have it. Level 0: it was torn down.
struct Building {
    BuildType type = BuildType::type_none;
    int level = 0;
    template<class S> void fields(S& s) { s(type, level); }
};

enum class TechReformType : int {
    Type_juniorInfantry,
    Type_mediumInfantry,
    Type_highInfantry,
    Type_infantryLevel,
    Type_juniorCavalry,
    Type_mediumCavalry,
    Type_highCavalry,
    Type_cavalryLevel,
    Type_juniorArtillery,
    Type_mediumArtillery,
    Type_highArtillery,
    Type_artilleryLevel,
    Type_troopSlotInLegion,
    Type_generalLevel,
    Type_generalRandArea,
    Type_maintenCost,
    Type_increaseRes,
    Type_reduceBuildCost,
    Type_redeceDiplomacyCost,
    Type_increaseTrade,
    Max
};

struct TechReformData {
    int id = 0;
    TechReformType type = TechReformType::Type_juniorInfantry;
    std::vector<int> preIds; // must come first; a single -1: none
    float effectVal = 0;
    int piecesLevel = 0;
    std::vector<int> generalRandId; // pools of generals that it opens
    std::string icon, name, des, effectDes;
    int pageId = 0;
    std::vector<int> mCost;
};

// The moments at which a country's adviser speaks.
enum class StartGuidEnum : int {
    Min = -1,
    Start,
    ResourcesDeficit,
    LossOfLand,
    EstablishingTrade,
    AttackAlly,
    AutoBattleFailed,
    ARebel,
    PopulationNotEnough,
    Max
};

namespace zem::Common {

enum class DiplomacyState : int { normal, ally, war };
enum class aiType : int { defend, attack };
enum class CitySizeType : int { small, middle, big };
enum class ScatterParamEnum : int { param_goverBuildFort, Max };
enum class FriendlyType : int { enthusiastic, friendly, normal, exclude, hate };

// How a country starts into a scenario. Maps between countries are by the id of the other one.
struct ScenarioCountryConfig {
    void addStartRes(int index, int value) { mStartResource.at(std::size_t(index)) = value; }
    [[nodiscard]] int getStartRes(int index) const { return mStartResource.at(std::size_t(index)); }

    int m_id = 0; // its number in the scenario
    int m_countryId = 0;
    std::string m_leaderIcon;
    bool m_useAble = false; // the player may choose it
    float m_startCamZoom = 0;
    engine::Vec3 m_startCamPos;
    int m_startCity = 0;
    std::array<int, 3> mStartResource{}; // by materials
    int mDiffcult = 0;
    engine::OrderedMap<int, int> m_friendlyVal, m_diplomacy; // the second: a DiplomacyState
    engine::OrderedMap<int, bool> mTradeValue, mPeaceValue;
    std::string mPicOp, mPicLost; // stories: one picture for all pages, or one for each
    std::vector<std::string> mPicWin, mDesOp, mDesWin, mDesLost;
    std::array<int, 2> JunBeiValue{}, XuanZhanValue{}, AttackValue{};
    engine::OrderedMap<int, int> m_firstReward, m_victoryReward, m_defeatReward; // 1: medals, 2: money
    std::vector<int> startTech;
    aiType mAiType = aiType::defend;
    float mAiResourceBoost = 0;
    // The same for all others when the player leads this one: at first, and once he has conquered much.
    std::array<float, 2> mRivalsBoost{1, 1};
    std::array<int, 2> mRivalsWake{10, 20}; // with how many cities of his that begins to change, and has changed
};

struct Scenario {
    [[nodiscard]] const ScenarioCountryConfig* getCountryConfigByCountryId(int countryId) const; // none: it takes no part

    int mId = 0;
    std::string mName, mYear, mDescrib, mBackDes;
    std::string mMapPrefab;
    std::string mGameConfigPath; // start data in the package, and the saved game among the player's files
    float mMaxCameraSize = 0, mMinCameraSiz = 0;
    engine::Vec3 mCinemaCamera; // where the camera starts
    float mCinemaCinemaSize = 0;
    std::string mIconSmall, mIconBig, mScenarioPic;
    std::vector<ScenarioCountryConfig> mCountryConfigs;
};

struct CityConfig {
    int m_id = 0, scenarioID = 0;
    std::string mName, mDescrib, mSumary, mConstructIcon;
    CityType mconsType = CityType::type_business;
    CitySizeType sizeType = CitySizeType::small;
    bool visibleIcon = false;
    int mMaxLegion = 0, buildSlot = 0;
    std::string mBattleFieldMap, mBattleFieldDefendMap;                  // the board on which the player attacks it, and defends it
    std::vector<std::string> mBattleFieldDatas, mBattleFieldDefendDatas; // its armies: one of them is drawn
    std::vector<Building> cityBuild;
    int polulation = 0, populationCap = 0, stability = 0;
};

// A kind of building. What depends on its level stands at level - 1.
struct MapBuildingConfig {
    int mid = 0;    // a BuildType
    int mPreId = 0; // the main building above it; -1 for a main one
    std::string mName, buildingDes, buildingIntro, mIconInMap, mIconInUI, mPaintInUI;
    std::array<std::vector<int>, 3> mTax, mCost; // by materials, then by level
    std::vector<float> mRedcue;
    std::vector<int> populationChangeList, stabilityChangeList, rebellionChangeList, populationMaxList;
};

// What a country's adviser says.
struct StartGuid {
    int scenarioId = 0;
    CountryType countryId = CountryType::type_France;
    std::string name, icon;
    std::vector<std::string> scenarioDialogue, ResourcesDeficitList, LossOfLandList, EstablishingTradeList, AttackAllyList,
        AutoBattleFailedList, ARebelList, PopulationNotEnoughList;
};

struct ScatterParam {
    ScatterParamEnum id = ScatterParamEnum::param_goverBuildFort;
    std::vector<float> value1, value2; // read side by side
};

// A legion's level.
struct TroopLevel {
    int id = 0, level = 0, needexp = 0;
    int totalexp = 0;  // with which it would rise; no legion does
    int troopsolt = 0; // troops that it may have
};

struct JudgeValue {
    int id = 0, value_1_type = 0, value_1 = 0, value_2_type = 0, value_2 = 0, operation = 0;
};

// How much two countries like each other.
struct FriendlyData {
    int mId = 0;
    FriendlyType mType = FriendlyType::enthusiastic;
    std::string mName, mIcon;
    int mFriendValueMinCap = 0, mFriendValueMaxCap = 0;
    std::vector<int> mDampValue; // change a turn, by DiplomacyState
};

struct DiplomacyData {
    template<class S> void fields(S& s)
    {
        s(mCountryIdA, mCountryIdB, mFriendValue, mDiplomacyState, mIsInTrade, mForbidTowarTurnCount, mForbidGiftTurnCount);
    }

    int mCountryIdA = 0, mCountryIdB = 0;
    int mFriendValue = 0;
    DiplomacyState mDiplomacyState = DiplomacyState::normal;
    bool mIsInTrade = false;
    int mForbidTowarTurnCount = 0, mForbidGiftTurnCount = 0;
};

struct RebelConfig {
    int mId = 0;
    int mPoplationLimit = 0; // of cities with more people than this
    std::vector<int> mPieces;
    int mGeneralId = 0, mGeneralLevel = 0;
};

}
