#include "data/game_xml_loader.h"

#include "data/table.h"

namespace zem::Common {

void GameXmlLoader::loadAll()
{
    using C = GameConfigData;
    initPTypechian(C::mTypechian);
    paserPiecesConfig(C::mPiecesConfig);
    ParserLevelData(C::mLevelDatas, C::mLevelDatasCamp);
    ParserLevelTask(C::mLevelTasks);
    ParserPassiveSkillData(C::m_skillData);
    ParserMainSkillData(C::m_skillData);
    ParserGeneralData(C::mGeneralDatas, "general");
    ParserGeneralData(C::mGeneralDatas, "Randomgeneral");
    ParserCinemaData(C::mCiname);
    ParserCountryData(C::mCountryConfig);
    ParserProductConfig(C::mProductConfig);
    ParserMedalData(C::mMedalData);
    ParserScienceData(C::mScienceData);
    ParserHelpData(C::mHelpData);
    ParserShopData(C::mShopData);
    ParserDailyRewardData(C::mDailyReward);
    ParserInsetData(C::mInsetData);
    ParserLevelInfoData(C::mLevelInfoData);
    ParserGiftCardData(C::mGiftCardData);
    ParserStarAwardData(C::mStarAwardData);
    ParserTipsData(C::mTips);
    ParserDailyTaskData(C::mDailyTaskConfig);
    ParserScenario(C::mScenarioConfig);
    ParserCityConfig(C::mCityConfig);
    ParserEasterExChangeData(C::mEasterExChangeConfig);
    ParserScatterParamData(C::scatterParamDic);
    ParserEasterPayStepData(C::mEasterPayStepConfig);
    ParserTroopLevelData(C::mTroopLevel);
    ParserTroopNameData(C::mRandomNameConfig);
    ParserMapBuildingConfig(C::mBuildingConfig);
    ParserJudgeValueData(C::mJudgeValueConfig);
    ParserAnniversaryExChangeData(C::mAnniversaryExChangeConfig);
    ParserAnniversaryPayStepData(C::mAnniversaryPayRewardConfig);
    ParserSpecialOfferData(C::mSpecialOfferDatas);
    ParserOfferedPacks(C::mOfferedPacks);
    ParserQuestionnaireData(C::mQuestionnaireDatas);
    ParserFriendlyData(C::mFriendlyDatas);
    ParserTechReformData(C::mTechReformData);
    ParserAiStateData(C::mAiStateData);
    ParserAiBehaviorData(C::mAiAttackData, "AiAttack");
    ParserAiBehaviorData(C::mAiDefendData, "AiDefent");
    ParserAiBehaviorData(C::mAiBuildData, "AiBuild");
    ParserAiBehaviorData(C::mAiDiplomacyData, "AiDiplomacy");
    ParserRebelConfig(C::mRebelConfig);
    ParserStartScenarioDialogue(C::mStartScenario);
}

void GameXmlLoader::ParserViewData(Table<int, ViewData>& views)
{
    static const Columns<ViewData> columns{
        {"id", &ViewData::m_id},           {"guid", &ViewData::m_guid}, {"name", &ViewData::m_name},
        {"describ", &ViewData::m_describ}, {"path", &ViewData::m_path},
    };
    readTable(views, &ViewData::m_id, neutral("view"), "UIView", "view", columns);
}

}
