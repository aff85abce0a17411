// The tables lie here and not in the header, where every file that reads one would have to make them all.
#include "data/game_config_data.h"

namespace zem::Common {

using Data = GameConfigData;
template<class K, class V> using Table = Data::Table<K, V>;

Table<int, PiecesConfig> Data::mPiecesConfig;
Table<int, std::shared_ptr<GeneralData>> Data::mGeneralDatas;
Table<CountryType, std::vector<LevelData>> Data::mLevelDatas;
Table<CampType, std::vector<LevelData>> Data::mLevelDatasCamp;
Table<int, levelStarTast> Data::mLevelTasks;
Table<int, std::shared_ptr<BaseSkillData>> Data::m_skillData;
Table<int, Cinema> Data::mCiname;
Table<int, DailyRewardGroupData> Data::mDailyReward;
Table<int, CountryConfg> Data::mCountryConfig;
Table<pieces_type, PTypechian> Data::mTypechian;
Table<int, Table<int, ProductConfig>> Data::mProductConfig;
Table<int, MedalData> Data::mMedalData;
Table<int, ScienceData> Data::mScienceData;
Table<int, HelpData> Data::mHelpData;
Table<int, ShopData> Data::mShopData;
Table<int, InsetGroupData> Data::mInsetData;
Table<int, LevelInfo> Data::mLevelInfoData;
Table<int, GiftCardItemData> Data::mGiftCardData;
Table<int, StarAwardItemData> Data::mStarAwardData;
Table<int, TipsData> Data::mTips;
Table<int, DailyTaskConfig> Data::mDailyTaskConfig;
Table<int, EasterExChangeConfig> Data::mEasterExChangeConfig;
Table<int, EasterPayStepConfig> Data::mEasterPayStepConfig;
Table<int, Scenario> Data::mScenarioConfig;
Table<int, std::shared_ptr<CityConfig>> Data::mCityConfig;
Table<int, MapBuildingConfig> Data::mBuildingConfig;
Table<ScatterParamEnum, ScatterParam> Data::scatterParamDic;
Table<int, TroopLevel> Data::mTroopLevel;
Table<int, std::vector<std::string>> Data::mRandomNameConfig;
Table<int, JudgeValue> Data::mJudgeValueConfig;
Table<int, AnniversaryExChangeConfig> Data::mAnniversaryExChangeConfig;
Table<int, AnniversaryPayRewardConfig> Data::mAnniversaryPayRewardConfig;
Table<int, SpecialOfferData> Data::mSpecialOfferDatas;
std::vector<OfferedPacks> Data::mOfferedPacks;
Table<int, Questionnaire> Data::mQuestionnaireDatas;
Table<FriendlyType, FriendlyData> Data::mFriendlyDatas;
Table<int, TechReformData> Data::mTechReformData;
Table<int, std::vector<StartGuid>> Data::mStartScenario;
Table<int, aiStateData> Data::mAiStateData;
std::vector<aiBehaviorData> Data::mAiAttackData, Data::mAiDefendData, Data::mAiBuildData, Data::mAiDiplomacyData;
std::vector<RebelConfig> Data::mRebelConfig;

}
