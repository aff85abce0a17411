#include "data/game_xml_loader.h"

#include "data/table.h"
#include "foundation/global.h"

namespace zem::Common {

namespace {
// Whoever reads the tables again finds each row once.
template<class Table> Table& fresh(Table& table)
{
    table.clear();
    return table;
}
}

void GameXmlLoader::loadAll()
{
    using C = GameConfigData;
    Global::m_maxLevel = {}, Global::m_maxLevelCamp = {}; // some rows count elsewhere as well
    Global::m_medalIdList.clear(), Global::tempCityConfig.clear();
    initPTypechian(fresh(C::mTypechian));
    paserPiecesConfig(fresh(C::mPiecesConfig));
    ParserLevelData(fresh(C::mLevelDatas), fresh(C::mLevelDatasCamp));
    ParserLevelTask(fresh(C::mLevelTasks));
    ParserPassiveSkillData(fresh(C::m_skillData));
    ParserMainSkillData(C::m_skillData);
    ParserGeneralData(fresh(C::mGeneralDatas), "general");
    ParserGeneralData(C::mGeneralDatas, "Randomgeneral");
    ParserCinemaData(fresh(C::mCiname));
    ParserCountryData(fresh(C::mCountryConfig));
    ParserProductConfig(fresh(C::mProductConfig));
    ParserMedalData(fresh(C::mMedalData));
    ParserScienceData(fresh(C::mScienceData));
    ParserHelpData(fresh(C::mHelpData));
    ParserShopData(fresh(C::mShopData));
    ParserDailyRewardData(fresh(C::mDailyReward));
    ParserInsetData(fresh(C::mInsetData));
    ParserLevelInfoData(fresh(C::mLevelInfoData));
    ParserGiftCardData(fresh(C::mGiftCardData));
    ParserStarAwardData(fresh(C::mStarAwardData));
    ParserTipsData(fresh(C::mTips));
    ParserDailyTaskData(fresh(C::mDailyTaskConfig));
    ParserScenario(fresh(C::mScenarioConfig));
    ParserCityConfig(fresh(C::mCityConfig));
    ParserEasterExChangeData(fresh(C::mEasterExChangeConfig));
    ParserScatterParamData(fresh(C::scatterParamDic));
    ParserEasterPayStepData(fresh(C::mEasterPayStepConfig));
    ParserTroopLevelData(fresh(C::mTroopLevel));
    ParserTroopNameData(fresh(C::mRandomNameConfig));
    ParserMapBuildingConfig(fresh(C::mBuildingConfig));
    ParserJudgeValueData(fresh(C::mJudgeValueConfig));
    ParserAnniversaryExChangeData(fresh(C::mAnniversaryExChangeConfig));
    ParserAnniversaryPayStepData(fresh(C::mAnniversaryPayRewardConfig));
    ParserSpecialOfferData(fresh(C::mSpecialOfferDatas));
    ParserOfferedPacks(fresh(C::mOfferedPacks));
    ParserQuestionnaireData(fresh(C::mQuestionnaireDatas));
    ParserFriendlyData(fresh(C::mFriendlyDatas));
    ParserTechReformData(fresh(C::mTechReformData));
    ParserAiStateData(fresh(C::mAiStateData));
    ParserAiBehaviorData(fresh(C::mAiAttackData), "AiAttack");
    ParserAiBehaviorData(fresh(C::mAiDefendData), "AiDefent");
    ParserAiBehaviorData(fresh(C::mAiBuildData), "AiBuild");
    ParserAiBehaviorData(fresh(C::mAiDiplomacyData), "AiDiplomacy");
    ParserRebelConfig(fresh(C::mRebelConfig));
    ParserStartScenarioDialogue(fresh(C::mStartScenario));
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
