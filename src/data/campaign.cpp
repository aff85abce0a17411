#include "data/game_xml_loader.h"
#include "data/table.h"
#include "foundation/global.h"

namespace zem::Common {

namespace {
const Columns<Scenario> scenarioColumns{
    {"ID", &Scenario::mId},
    {"name", &Scenario::mName},
    {"year", &Scenario::mYear},
    {"describe", &Scenario::mDescrib},
    {"iconSmall", &Scenario::mIconSmall},
    {"iconBig", &Scenario::mIconBig},
    {"scenarioPic", &Scenario::mScenarioPic},
    {"mapPreferb", &Scenario::mMapPrefab},
    {"maxCameraSize", &Scenario::mMaxCameraSize},
    {"minCameraSize", &Scenario::mMinCameraSiz},
    {"gameDataPath", &Scenario::mGameConfigPath},
    {"startCameraPos", &Scenario::mCinemaCamera},
    {"startCameraZoom", &Scenario::mCinemaCinemaSize},
    {"background", &Scenario::mBackDes},
};

const Columns<ScenarioCountryConfig> entryColumns{
    {"id", &ScenarioCountryConfig::m_id},
    {"leaderIcon", &ScenarioCountryConfig::m_leaderIcon},
    {"countryID", &ScenarioCountryConfig::m_countryId},
    {"openUp", &ScenarioCountryConfig::m_useAble},
    {"startCity", &ScenarioCountryConfig::m_startCity},
    {"countrySelectZoom", &ScenarioCountryConfig::m_startCamZoom},
    {"countrySelectPos", &ScenarioCountryConfig::m_startCamPos},
    {"startResource", &ScenarioCountryConfig::mStartResource},
    {"difficulty", &ScenarioCountryConfig::mDiffcult},
    {"friendValue", &ScenarioCountryConfig::m_friendlyVal},
    {"diplomacy", &ScenarioCountryConfig::m_diplomacy},
    {"isTrade", &ScenarioCountryConfig::mTradeValue},
    {"isPeace", &ScenarioCountryConfig::mPeaceValue},
    {"pic_op", &ScenarioCountryConfig::mPicOp},
    {"describe_op", &ScenarioCountryConfig::mDesOp, parts('/')},
    {"pic_win", &ScenarioCountryConfig::mPicWin, parts('/')},
    {"describe_win", &ScenarioCountryConfig::mDesWin, parts('/')},
    {"pic_lost", &ScenarioCountryConfig::mPicLost},
    {"describe_lost", &ScenarioCountryConfig::mDesLost, parts('/')},
    {"JunBeiValue", &ScenarioCountryConfig::JunBeiValue},
    {"XuanZhanValue", &ScenarioCountryConfig::XuanZhanValue},
    {"AttackValue", &ScenarioCountryConfig::AttackValue},
    {"first_clear_reward", &ScenarioCountryConfig::m_firstReward},
    {"victory_reward", &ScenarioCountryConfig::m_victoryReward},
    {"defeat_reward", &ScenarioCountryConfig::m_defeatReward},
    {"startTech", &ScenarioCountryConfig::startTech},
    {"aiType", &ScenarioCountryConfig::mAiType},
    {"aiResourceBoost", &ScenarioCountryConfig::mAiResourceBoost},
    {"rivalsBoost", &ScenarioCountryConfig::mRivalsBoost},
    {"rivalsWake", &ScenarioCountryConfig::mRivalsWake},
};

// The map, then the names of its armies: "map,data1|data2".
auto battleField(std::string CityConfig::*map, std::vector<std::string> CityConfig::*datas)
{
    return [=](CityConfig& city, const Cell& cell) {
        std::vector<std::string> both;
        readCell(both, cell);
        if (both.size() < 2) cell.mustBe("a map, \",\" and the names of its armies");
        city.*map = both[0];
        readCell(city.*datas, cell.part(both[1]), '|');
    };
}

const Columns<CityConfig> cityColumns{
    {"id", &CityConfig::m_id},
    {"name", &CityConfig::mName},
    {"des", &CityConfig::mDescrib},
    {"buildSlot", &CityConfig::buildSlot},
    {"maxlegion", &CityConfig::mMaxLegion},
    {"type", &CityConfig::mconsType},
    {"constructIcon", &CityConfig::mConstructIcon},
    {"sumary", &CityConfig::mSumary},
    {"battleField", battleField(&CityConfig::mBattleFieldMap, &CityConfig::mBattleFieldDatas)},
    {"battleFieldDEF", battleField(&CityConfig::mBattleFieldDefendMap, &CityConfig::mBattleFieldDefendDatas)},
    {"building", &CityConfig::cityBuild,
     [](std::vector<Building>& buildings, const Cell& cell) {
         eachPair(cell, ';', ',', [&](int type, int level) { buildings.push_back({BuildType(type), level}); });
     }},
    {"polulation", &CityConfig::polulation},
    {"populationCap", &CityConfig::populationCap},
    {"stability", &CityConfig::stability},
    {"scenarioID", &CityConfig::scenarioID},
    {"ifIconVisible", &CityConfig::visibleIcon},
    {"citySize", &CityConfig::sizeType},
};

// Levels between ";", each with up to three resources; kept by resource.
void readByResource(std::array<std::vector<int>, 3>& amounts, const Cell& cell)
{
    eachPart(cell.text, ';', [&](std::string_view level) {
        std::vector<int> resources;
        readCell(resources, cell.part(level));
        if (resources.size() > amounts.size()) cell.mustBe("at most three numbers a level");
        for (std::size_t k = 0; k < resources.size(); ++k) amounts[k].push_back(resources[k]);
    });
}

const Columns<MapBuildingConfig> buildingColumns{
    {"id", &MapBuildingConfig::mid},
    {"preId", &MapBuildingConfig::mPreId},
    {"name", &MapBuildingConfig::mName},
    {"icon", &MapBuildingConfig::mIconInMap},
    {"ui_icon", &MapBuildingConfig::mIconInUI},
    {"buildingDes", &MapBuildingConfig::buildingDes},
    {"buildingIntro", &MapBuildingConfig::buildingIntro},
    {"tax", &MapBuildingConfig::mTax, readByResource},
    {"cost", &MapBuildingConfig::mCost, readByResource},
    {"reduction", &MapBuildingConfig::mRedcue,
     [](std::vector<float>& factors, const Cell& cell) {
         eachPart(cell.text, ';', [&](std::string_view part) {
             if (!part.empty()) readCell(factors.emplace_back(), cell.part(part));
         });
     }},
    {"populationChange", &MapBuildingConfig::populationChangeList, parts(';')},
    {"stabilityChange", &MapBuildingConfig::stabilityChangeList, parts(';')},
    {"rebellionChange", &MapBuildingConfig::rebellionChangeList, parts(';')},
    {"populationIncrease", &MapBuildingConfig::populationMaxList, parts(';')},
    {"painting", &MapBuildingConfig::mPaintInUI},
};

const Columns<StartGuid> guideColumns{
    {"scenarioID", &StartGuid::scenarioId},
    {"id", &StartGuid::countryId},
    {"icon", &StartGuid::icon},
    {"name", &StartGuid::name},
    {"des", &StartGuid::scenarioDialogue, parts(';')},
    {"guide_res", &StartGuid::ResourcesDeficitList, parts(';')},
    {"guide_blockLost", &StartGuid::LossOfLandList, parts(';')},
    {"guide_trade", &StartGuid::EstablishingTradeList, parts(';')},
    {"guide_attackAlly", &StartGuid::AttackAllyList, parts(';')},
    {"guide_autoLost", &StartGuid::AutoBattleFailedList, parts(';')},
    {"guide_rebel", &StartGuid::ARebelList, parts(';')},
    {"guide_population", &StartGuid::PopulationNotEnoughList, parts(';')},
};

const Columns<ScatterParam> paramColumns{{"id", &ScatterParam::id}, {"value1", &ScatterParam::value1}, {"value2", &ScatterParam::value2}};

const Columns<TroopLevel> legionColumns{
    {"id", &TroopLevel::id},
    {"level", &TroopLevel::level},
    {"needexp", &TroopLevel::needexp},
    {"totalexp", &TroopLevel::totalexp},
    {"troopsolt", &TroopLevel::troopsolt},
};

const Columns<JudgeValue> judgeColumns{
    {"id", &JudgeValue::id},           {"value_1_type", &JudgeValue::value_1_type},
    {"value_1", &JudgeValue::value_1}, {"value_2_type", &JudgeValue::value_2_type},
    {"value_2", &JudgeValue::value_2}, {"operation", &JudgeValue::operation},
};

const Columns<FriendlyData> friendlyColumns{
    {"id", &FriendlyData::mId},
    {"friendType", &FriendlyData::mType},
    {"name", &FriendlyData::mName},
    {"minCap", &FriendlyData::mFriendValueMinCap},
    {"maxCap", &FriendlyData::mFriendValueMaxCap},
    {"icon", &FriendlyData::mIcon},
    {"dampValue", &FriendlyData::mDampValue},
};

const Columns<TechReformData> reformColumns{
    {"ID", &TechReformData::id},
    {"type", &TechReformData::type},
    {"piecesId", &TechReformData::piecesLevel},
    {"effectVal", &TechReformData::effectVal},
    {"preid", &TechReformData::preIds},
    {"randomId", &TechReformData::generalRandId},
    {"cost", &TechReformData::mCost},
    {"name", &TechReformData::name},
    {"icon", &TechReformData::icon},
    {"des", &TechReformData::des},
    {"effectDes", &TechReformData::effectDes},
    {"pageid", &TechReformData::pageId},
};

const Columns<RebelConfig> rebelColumns{
    {"id", &RebelConfig::mId},
    {"poplationLimit", &RebelConfig::mPoplationLimit},
    {"piecesId", &RebelConfig::mPieces},
    {"general", &RebelConfig::mGeneralId},
    {"generalLevel", &RebelConfig::mGeneralLevel},
};
}

void GameXmlLoader::ParserScenario(Table<int, Scenario>& scenarios)
{
    readTable(scenarios, &Scenario::mId, localised("Scenario"), "Scenario", "Item", scenarioColumns,
              [](Scenario& scenario, const Row& row) { scenario.mCountryConfigs = readList(row, "Data", entryColumns); });
}

void GameXmlLoader::ParserCityConfig(Table<int, std::shared_ptr<CityConfig>>& cities)
{
    eachRow(localised("city"), "city", "Item", [&](const Row& row) {
        const auto city = std::make_shared<CityConfig>();
        fill(*city, row, cityColumns);
        add(Global::tempCityConfig[city->scenarioID], city->m_id, city, row);
        if (city->scenarioID == 0) add(cities, city->m_id, city, row);
    });
}

void GameXmlLoader::ParserMapBuildingConfig(Table<int, MapBuildingConfig>& buildings)
{
    readTable(buildings, &MapBuildingConfig::mid, localised("Mapbuilding"), "Mapbuilding", "Info", buildingColumns);
}

void GameXmlLoader::ParserStartScenarioDialogue(Table<int, std::vector<StartGuid>>& guides)
{
    eachRow(localised("startGuid"), "cinema", "Item", [&](const Row& row) {
        StartGuid guide;
        fill(guide, row, guideColumns);
        guides[guide.scenarioId].push_back(std::move(guide));
    });
}

void GameXmlLoader::ParserScatterParamData(Table<ScatterParamEnum, ScatterParam>& params)
{
    readTable(params, &ScatterParam::id, neutral("scatterParam"), "scatterParam", "param", paramColumns);
}

void GameXmlLoader::ParserTroopLevelData(Table<int, TroopLevel>& levels)
{
    readTable(levels, &TroopLevel::id, localised("Legionlv"), "Legionlv", "Info", legionColumns);
}

void GameXmlLoader::ParserTroopNameData(Table<int, std::vector<std::string>>& names)
{
    const Columns<Table<int, std::vector<std::string>>> columns{
        {"Number", [](auto& lists, const Cell& cell) { readCell(lists[1], cell); }},
        {"FirstName", [](auto& lists, const Cell& cell) { readCell(lists[2], cell); }},
        {"LastName", [](auto& lists, const Cell& cell) { readCell(lists[3], cell); }},
    };
    eachRow(localised("namelegion"), "Namelegion", "Item", [&](const Row& row) { fill(names, row, columns); });
}

void GameXmlLoader::ParserJudgeValueData(Table<int, JudgeValue>& rules)
{
    readTable(rules, &JudgeValue::id, neutral("judge_value"), "Judge", "Info", judgeColumns);
}

void GameXmlLoader::ParserFriendlyData(Table<FriendlyType, FriendlyData>& bands)
{
    readTable(bands, &FriendlyData::mType, localised("DiplomacyFriend"), "DiplomacyFriend", "item", friendlyColumns);
}

void GameXmlLoader::ParserTechReformData(Table<int, TechReformData>& reforms)
{
    readTable(reforms, &TechReformData::id, localised("TechReformData"), "TechReformData", "Info", reformColumns);
}

void GameXmlLoader::ParserRebelConfig(std::vector<RebelConfig>& rules)
{
    eachRow(neutral("rebel"), "rebel", "Item", [&](const Row& row) { fill(rules.emplace_back(), row, rebelColumns); });
}

const ScenarioCountryConfig* Scenario::getCountryConfigByCountryId(int countryId) const
{
    const auto found = std::ranges::find(mCountryConfigs, countryId, &ScenarioCountryConfig::m_countryId);
    return found == mCountryConfigs.end() ? nullptr : &*found;
}

}
