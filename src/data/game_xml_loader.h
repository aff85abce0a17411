#pragma once
// Reads the tables, one operation for each file. Each adds to the container that it is given. The first thing that does not
// fit throws engine::BadResource; what was read until then stays.
#include "data/game_config_data.h"
#include "data/view_data.h"

namespace zem::Common {

struct GameXmlLoader {
    template<class K, class V> using Table = engine::OrderedMap<K, V>;

    static void initPTypechian(Table<pieces_type, PTypechian>& types);
    static void paserPiecesConfig(Table<int, PiecesConfig>& pieces);
    static void ParserProductConfig(Table<int, Table<int, ProductConfig>>& products);

    static void ParserLevelData(Table<CountryType, std::vector<LevelData>>& levels, Table<CampType, std::vector<LevelData>>& byCamp);
    static void ParserLevelTask(Table<int, levelStarTast>& tasks);
    static void ParserCinemaData(Table<int, Cinema>& cinemas);
    static void ParserHelpData(Table<int, HelpData>& pages);
    static void ParserInsetData(Table<int, InsetGroupData>& groups);
    static void ParserLevelInfoData(Table<int, LevelInfo>& levels);
    static void ParserTipsData(Table<int, TipsData>& tips);

    static void ParserPassiveSkillData(Table<int, std::shared_ptr<BaseSkillData>>& skills);
    static void ParserMainSkillData(Table<int, std::shared_ptr<BaseSkillData>>& skills);
    static void ParserGeneralData(Table<int, std::shared_ptr<GeneralData>>& generals, const std::string& fileName);

    static void ParserCountryData(Table<int, CountryConfg>& countries);
    static void ParserMedalData(Table<int, MedalData>& medals);
    static void ParserScienceData(Table<int, ScienceData>& technologies);

    static void ParserShopData(Table<int, ShopData>& products);
    static void ParserDailyRewardData(Table<int, DailyRewardGroupData>& groups);
    static void ParserGiftCardData(Table<int, GiftCardItemData>& days);
    static void ParserStarAwardData(Table<int, StarAwardItemData>& tiers);
    static void ParserDailyTaskData(Table<int, DailyTaskConfig>& tasks);
    static void ParserSpecialOfferData(Table<int, SpecialOfferData>& offers);
    static void ParserOfferedPacks(std::vector<OfferedPacks>& offers);
    static void ParserQuestionnaireData(Table<int, Questionnaire>& questions);
    static void ParserEasterExChangeData(Table<int, EasterExChangeConfig>& exchanges);
    static void ParserEasterPayStepData(Table<int, EasterPayStepConfig>& steps);
    static void ParserAnniversaryExChangeData(Table<int, AnniversaryExChangeConfig>& exchanges);
    static void ParserAnniversaryPayStepData(Table<int, AnniversaryPayRewardConfig>& steps);

    static void ParserScenario(Table<int, Scenario>& scenarios);
    static void ParserCityConfig(Table<int, std::shared_ptr<CityConfig>>& cities); // of scenario 0; Global::tempCityConfig gets all
    static void ParserMapBuildingConfig(Table<int, MapBuildingConfig>& buildings);
    static void ParserStartScenarioDialogue(Table<int, std::vector<StartGuid>>& guides);
    static void ParserScatterParamData(Table<ScatterParamEnum, ScatterParam>& params);
    static void ParserTroopLevelData(Table<int, TroopLevel>& levels);
    static void ParserTroopNameData(Table<int, std::vector<std::string>>& names);
    static void ParserJudgeValueData(Table<int, JudgeValue>& rules);
    static void ParserFriendlyData(Table<FriendlyType, FriendlyData>& bands);
    static void ParserTechReformData(Table<int, TechReformData>& reforms);
    static void ParserRebelConfig(std::vector<RebelConfig>& rules);

    static void ParserAiStateData(Table<int, aiStateData>& states);
    static void ParserAiBehaviorData(std::vector<aiBehaviorData>& behaviors, const std::string& fileName);
    static void checkBehaviorData(const aiBehaviorData& behavior, const std::string& fileName); // logs what can't work

    static void ParserViewData(Table<int, zem::UI::ViewData>& views);

    // All tables into GameConfigData, in the order in which they build on one another. After the texts, which some need.
    static void loadAll();
};

}
