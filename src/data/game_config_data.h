#pragma once
// All that the tables tell, by id. It is filled once at the start and only read afterwards, with two exceptions: a scenario
// puts its own cities into mCityConfig, and a festival may change what its third exchange gives.
#include "data/ai_rules.h"
#include "data/campaign.h"
#include "data/generals.h"
#include "data/missions.h"
#include "data/nations.h"
#include "data/rewards.h"
#include "data/units.h"

#include <memory>

namespace zem::Common {

struct GameConfigData {
    // Whether a unit is of this type, or of one below it in the tree.
    [[nodiscard]] static bool isPieceTypeOf(pieces_type type, const PiecesConfig& config);

    template<class K, class V> using Table = engine::OrderedMap<K, V>; // in the order of its file

    static inline Table<int, PiecesConfig> mPiecesConfig;
    static inline Table<int, std::shared_ptr<GeneralData>> mGeneralDatas;
    static inline Table<CountryType, std::vector<LevelData>> mLevelDatas;
    static inline Table<CampType, std::vector<LevelData>> mLevelDatasCamp; // a level's number is its place here
    static inline Table<int, levelStarTast> mLevelTasks;
    static inline Table<int, std::shared_ptr<BaseSkillData>> m_skillData;
    static inline Table<int, Cinema> mCiname;
    static inline Table<int, DailyRewardGroupData> mDailyReward;
    static inline Table<int, CountryConfg> mCountryConfig;
    static inline Table<pieces_type, PTypechian> mTypechian;
    static inline Table<int, Table<int, ProductConfig>> mProductConfig; // by country, then by producing piece
    static inline Table<int, MedalData> mMedalData;
    static inline Table<int, ScienceData> mScienceData;
    static inline Table<int, HelpData> mHelpData;
    static inline Table<int, ShopData> mShopData;
    static inline Table<int, InsetGroupData> mInsetData;
    static inline Table<int, LevelInfo> mLevelInfoData;
    static inline Table<int, GiftCardItemData> mGiftCardData;
    static inline Table<int, StarAwardItemData> mStarAwardData;
    static inline Table<int, TipsData> mTips;
    static inline Table<int, DailyTaskConfig> mDailyTaskConfig;
    static inline Table<int, EasterExChangeConfig> mEasterExChangeConfig;
    static inline Table<int, EasterPayStepConfig> mEasterPayStepConfig;
    static inline Table<int, Scenario> mScenarioConfig;
    static inline Table<int, std::shared_ptr<CityConfig>> mCityConfig;
    static inline Table<int, MapBuildingConfig> mBuildingConfig;
    static inline Table<ScatterParamEnum, ScatterParam> scatterParamDic;
    static inline Table<int, TroopLevel> mTroopLevel;
    static inline Table<int, std::vector<std::string>> mRandomNameConfig; // 1 numbers, 2 first names, 3 last names
    static inline Table<int, JudgeValue> mJudgeValueConfig;
    static inline Table<int, AnniversaryExChangeConfig> mAnniversaryExChangeConfig;
    static inline Table<int, AnniversaryPayRewardConfig> mAnniversaryPayRewardConfig;
    static inline Table<int, SpecialOfferData> mSpecialOfferDatas;
    static inline Table<int, Questionnaire> mQuestionnaireDatas;
    static inline Table<FriendlyType, FriendlyData> mFriendlyDatas;
    static inline Table<int, TechReformData> mTechReformData;
    static inline Table<int, std::vector<StartGuid>> mStartScenario; // by scenario
    static inline Table<int, aiStateData> mAiStateData;
    static inline std::vector<aiBehaviorData> mAiAttackData, mAiDefendData, mAiBuildData, mAiDiplomacyData; // highest score first
    static inline std::vector<RebelConfig> mRebelConfig;
};

}
