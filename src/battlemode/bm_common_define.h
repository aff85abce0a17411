#pragma once
// Numbers and names on which the rules of the war for Europe and its screens agree.
#include <string>

struct BMCommonDefine {
    static constexpr int mInavlid = -1;
    static constexpr int mRebelCountry = 107;
    static constexpr int mRandGeneralIdBase = 10000; // generals above it are hired for one war
    static constexpr int mTownMajor = 68;            // a rank, not a man: he can defend any number of cities
    static constexpr int mMaxBuildingLevel = 5;

    // The guided first game, and the cities that it leads to.
    enum BMTeachStep {
        StepNone = -1,
        ScenarioSelect,
        ScenarioStart,
        CountrySelect,
        CountryStart,
        CityClick,
        ClickTroopBtn,
        ClickGeneralSlot,
        SelectGeneral,
        DeployGeneral,
        ClickArmySlot,
        SelectArmy,
        ProduceArmy,
        ClickBuildLegion,
        ClickLegion,
        ClickStrenthEnemy,
        ClickMoveTarget,
        ClickAutoBattle,
        ClickBattleBtn,
        TeachEnd,
        BMTeachStepMax
    };
    static constexpr int mBMTeachStepCitySelectId = 48, mBMTeachStepClickLegionMove = 47, mBMTeachStepClickStrenth = 32,
                         mBMTeachStepClickWeak = 46;

    // ---- broadcasts
    static inline const std::string BROADCAST_FLUSHMONEY =
        "BROADCAST_FLUSHMONEY"; // the player's stocks; "isInCreating": a legion is a draft
    static inline const std::string BROADCAST_SELECTCITY = "BROADCAST_SELECTCITY"; // "cityId", "countryId"
    static inline const std::string BROADCAST_DIPLOY = "BROADCAST_DIPLOY";         // "enter": the envoys' screen opens or closes
    static inline const std::string BROADCASE_OPENCITYRES = "BROADCASE_OPENCITYRES";
    static inline const std::string BROADCAST_ENDTEACH = "BROADCAST_ENDTEACH";
    static inline const std::string BROADCAST_CHANGEDIAZE = "BROADCAST_CHANGEDIAZE";
    static inline const std::string BROADCAST_CHANGE_LEGIONSHOWSTATE = "BROADCAST_CHANGE_LEGIONSHOWSTATE";
    static inline const std::string BROADCAST_CHANGE_CITYLEGION = "BROADCAST_CHANGE_CITYLEGION"; // "cityId"
};
