#pragma once
// All that the tables tell, by id. It is filled once at the start and only read afterwards.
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

    static Table<int, PiecesConfig> mPiecesConfig;
    static Table<int, std::shared_ptr<GeneralData>> mGeneralDatas;
    static Table<CountryType, std::vector<LevelData>> mLevelDatas;
    static Table<CampType, std::vector<LevelData>> mLevelDatasCamp; // a level's number is its place here
    static Table<int, levelStarTast> mLevelTasks;
    static Table<int, std::shared_ptr<BaseSkillData>> m_skillData;
    static Table<int, Cinema> mCiname;
    static Table<int, DailyRewardGroupData> mDailyReward;
    static Table<int, CountryConfg> mCountryConfig;
    static Table<pieces_type, PTypechian> mTypechian;
    static Table<int, Table<int, ProductConfig>> mProductConfig; // by country, then by producing piece
    static Table<int, MedalData> mMedalData;
    static Table<int, ScienceData> mScienceData;
    static Table<int, HelpData> mHelpData;
    static Table<int, ShopData> mShopData;
    static Table<int, InsetGroupData> mInsetData;
    static Table<int, LevelInfo> mLevelInfoData;
    static Table<int, GiftCardItemData> mGiftCardData;
    static Table<int, StarAwardItemData> mStarAwardData;
    static Table<int, TipsData> mTips;
    static Table<int, DailyTaskConfig> mDailyTaskConfig;
    static Table<int, EasterExChangeConfig> mEasterExChangeConfig;
    static Table<int, EasterPayStepConfig> mEasterPayStepConfig;
    static Table<int, Scenario> mScenarioConfig;
    static Table<int, std::shared_ptr<CityConfig>> mCityConfig; // of scenario 0; a war asks for its own
    static Table<int, MapBuildingConfig> mBuildingConfig;
    static Table<ScatterParamEnum, ScatterParam> scatterParamDic;
    static Table<int, TroopLevel> mTroopLevel;
    static Table<int, std::vector<std::string>> mRandomNameConfig; // 1 numbers, 2 first names, 3 last names
    static Table<int, JudgeValue> mJudgeValueConfig;
    static Table<int, AnniversaryExChangeConfig> mAnniversaryExChangeConfig;
    static Table<int, AnniversaryPayRewardConfig> mAnniversaryPayRewardConfig;
    static Table<int, SpecialOfferData> mSpecialOfferDatas;
    static std::vector<OfferedPacks> mOfferedPacks; // the first that fits counts
    static Table<int, Questionnaire> mQuestionnaireDatas;
    static Table<FriendlyType, FriendlyData> mFriendlyDatas;
    static Table<int, TechReformData> mTechReformData;
    static Table<int, std::vector<StartGuid>> mStartScenario; // by scenario
    static Table<int, aiStateData> mAiStateData;
    static std::vector<aiBehaviorData> mAiAttackData, mAiDefendData, mAiBuildData, mAiDiplomacyData; // highest score first
    static std::vector<RebelConfig> mRebelConfig;
};

}
