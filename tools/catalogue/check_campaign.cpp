#include "check.h"
#include "foundation/global.h"

#include <algorithm>
#include <map>
#include <set>

using C = GameConfigData;

namespace {
constexpr int playable = 4, mostOwners = 11, guideCities[] = {48, 47, 46, 32}, troopPlaces = 8, offersOnScreen = 3;
constexpr int stepsOnPage = 5, reformsInStep = 3;
constexpr TechReformType levels[] = {TechReformType::Type_infantryLevel, TechReformType::Type_cavalryLevel,
                                     TechReformType::Type_artilleryLevel, TechReformType::Type_generalLevel};
constexpr BuildType mainBuildings[] = {BuildType::type_indusCenter, BuildType::type_busiCenter, BuildType::type_militaryCenter};

void checkPictures(Check& check, const ScenarioCountryConfig& country, const std::string& who)
{
    check.resource(country.m_leaderIcon, who);
    std::vector<std::string> story = country.mPicWin;
    story.push_back(country.mPicOp), story.push_back(country.mPicLost);
    for (const std::string& name : story)
        for (const char* side : {"_l", "_r"}) check.resource("UI/common/battle_mode/plot/" + name + side, who);
}

void checkStory(Check& check, const ScenarioCountryConfig& country, const std::string& who)
{
    check.text(country.mDesOp, who);
    check.text(country.mDesWin, who);
    check.text(country.mDesLost, who);
    check.unless(country.mDesWin.size() <= 2 && country.mPicWin.size() == country.mDesWin.size(),
                 "{}: needs one or two pages of victory, each with a picture", who);
    check.unless(country.m_firstReward.contains(1) && country.m_firstReward.contains(2),
                 "{}: \"first_clear_reward\" needs medals and money, 1 and 2", who);
    check.unless(country.m_victoryReward.contains(2) && country.m_defeatReward.contains(2), "{}: each end must pay money, 2", who);
}

// Each reform that promises better units opens some.
void checkRecruits(Check& check, int country, const std::string& who)
{
    for (const pieces_type branch : {pieces_type_infantry, pieces_type_cavalry, pieces_type_Artillery})
        for (const int grade : {1, 2})
            check.unless(std::ranges::any_of(C::mPiecesConfig,
                                             [&](const auto& entry) {
                                                 const PiecesConfig& unit = entry.second;
                                                 return unit.m_country == country && unit.cmodecanbuild == "1" &&
                                                        unit.techReformLevel == grade && Global::getMainPieceType(unit.mType) == branch;
                                             }),
                         "{}: none of its units of type {} has \"techReformLevel\" {}, so that reform opens nothing", who, int(branch),
                         grade);
}

void checkCountry(Check& check, const Scenario& scenario, const ScenarioCountryConfig& country)
{
    const std::string who = fmt::format("Scenario {}, country {}", scenario.mId, country.m_countryId);
    check.id(C::mCountryConfig, country.m_countryId, "country", who);
    for (const auto* others : {&country.m_friendlyVal, &country.m_diplomacy})
        for (const auto& [other, value] : *others) check.id(C::mCountryConfig, other, "country", who);
    for (const int id : country.startTech) check.id(C::mTechReformData, id, "reform", who, false);
    if (const auto* cities = Global::tempCityConfig.find(scenario.mId)) check.id(*cities, country.m_startCity, "city", who);
    checkPictures(check, country, who);
    if (!country.m_useAble) return;
    check.unless(country.m_id < 5, "{}: can be played, so its entry must be below 5", who);
    checkStory(check, country, who);
    checkRecruits(check, country.m_countryId, who);
    const auto* guides = C::mStartScenario.find(scenario.mId);
    check.unless(guides && std::ranges::any_of(*guides, [&](const StartGuid& g) { return int(g.countryId) == country.m_countryId; }),
                 "{}: has no adviser in startGuid", who);
}

void checkScenarios(Check& check)
{
    check.fromZero(C::mScenarioConfig, "Scenario", 5, 5);
    for (const auto& [id, scenario] : C::mScenarioConfig) {
        const std::string who = fmt::format("Scenario {} ({})", id, scenario.mName);
        check.text({scenario.mName, scenario.mYear, scenario.mDescrib, scenario.mBackDes}, who);
        for (const std::string* picture : {&scenario.mIconSmall, &scenario.mIconBig, &scenario.mScenarioPic}) check.resource(*picture, who);
        const bool open = std::ranges::any_of(scenario.mCountryConfigs, &ScenarioCountryConfig::m_useAble);
        if (open) check.resource(scenario.mMapPrefab, who), check.resource(scenario.mGameConfigPath, who);
        for (const auto& country : scenario.mCountryConfigs) checkCountry(check, scenario, country);
    }
    const auto& countries = C::mScenarioConfig.at(0).mCountryConfigs;
    check.unless(C::mScenarioConfig.at(0).mGameConfigPath == "battlemode_map_01.assets",
                 "Scenario 0: \"gameDataPath\" must be battlemode_map_01.assets");
    check.unless(std::ranges::count(countries, true, &ScenarioCountryConfig::m_useAble) == playable &&
                     std::all_of(countries.begin(), countries.begin() + playable, [](const auto& c) { return c.m_useAble; }),
                 "Scenario 0: the first {} countries, and no others, are the player's choice", playable);
    std::set<int> colours;
    for (const auto& country : countries) colours.insert(C::mCountryConfig.at(country.m_countryId).mLineIndex);
    colours.insert(C::mCountryConfig.at(107).mLineIndex);
    check.unless(colours.size() ==
                         countries.size() + (std::ranges::find(countries, 107, &ScenarioCountryConfig::m_countryId) == countries.end()) &&
                     colours.size() <= mostOwners,
                 "Scenario 0: two countries have the same colour, or there are more than {} with the rebels", mostOwners);
}

void checkCity(Check& check, const CityConfig& city)
{
    const std::string who = fmt::format("city {} ({})", city.m_id, city.mName);
    check.text({city.mName, city.mDescrib, city.mSumary}, who);
    check.resource(city.mConstructIcon, who);
    check.unless(city.buildSlot == 4, "{}: \"buildSlot\" must be 4", who);
    check.unless(
        std::ranges::any_of(city.cityBuild, [](const Building& b) { return b.type == BuildType::type_cityDefend && b.level >= 1; }),
        "{}: needs a city defence (9) of level 1 or more", who);
    check.unless(city.polulation <= city.populationCap, "{}: has more people than it can hold", who);
    for (const Building& building : city.cityBuild) check.id(C::mBuildingConfig, int(building.type), "building", who);
    for (const auto& [map, datas] :
         {std::pair{city.mBattleFieldMap, city.mBattleFieldDatas}, {city.mBattleFieldDefendMap, city.mBattleFieldDefendDatas}}) {
        check.resource("MissionLevel/battleMode/" + map, who);
        for (const std::string& data : datas) check.resource(map + data, who);
    }
}

void checkBuildings(Check& check)
{
    constexpr int types = int(BuildType::Max) + 1;
    check.fromZero(C::mBuildingConfig, "Mapbuilding", 1, C::mBuildingConfig.size());
    check.unless(C::mBuildingConfig.size() == types, "Mapbuilding: has {} rows for the {} types that BuildType names (src/data/campaign.h)",
                 C::mBuildingConfig.size(), types);
    std::map<int, int> offers; // on one screen: a main building with those that it opens
    for (const auto& [id, building] : C::mBuildingConfig) {
        const std::string who = fmt::format("Mapbuilding {} ({})", id, building.mName);
        check.text({building.mName, building.buildingDes, building.buildingIntro}, who);
        for (const std::string* picture : {&building.mIconInMap, &building.mIconInUI, &building.mPaintInUI}) check.resource(*picture, who);
        const bool main = std::ranges::find(mainBuildings, BuildType(id)) != std::end(mainBuildings);
        if (main || BuildType(id) == BuildType::type_cityDefend)
            check.unless(building.mPreId == -1, "{}: \"preId\" must be -1", who);
        else
            check.unless(std::ranges::find(mainBuildings, BuildType(building.mPreId)) != std::end(mainBuildings),
                         "{}: \"preId\" must be a main building, 0, 3 or 6", who);
        ++offers[main ? id : building.mPreId];
        for (int resource = 0; resource < 3; ++resource)
            check.unless(building.mCost[std::size_t(resource)].size() >= 5 && building.mTax[std::size_t(resource)].size() >= 5,
                         "{}: needs costs and yields of five levels", who);
    }
    for (const BuildType main : mainBuildings)
        check.unless(
            offers[int(main)] <= offersOnScreen,
            "Mapbuilding {}: opens {} buildings, but the screen has room for {} (src/battlemode/screens/cities/ui_bm_building_build.h "
            "and its layout), and a city for as many (\"buildSlot\" in city.xml)",
            int(main), offers[int(main)] - 1, offersOnScreen - 1);
}

// How many steps come before it, as far as a page has room: reforms that need one another have no end.
int stepOf(const TechReformData& reform, int room = stepsOnPage)
{
    int step = 0;
    for (const int before : reform.preIds)
        if (const TechReformData* earlier = room > 0 ? C::mTechReformData.find(before) : nullptr)
            step = std::max(step, stepOf(*earlier, room - 1) + 1);
    return step;
}

void checkReformPages(Check& check)
{
    std::map<int, std::map<int, int>> pages; // reforms in each step
    for (const auto& [id, reform] : C::mTechReformData) {
        const int step = stepOf(reform);
        ++pages[reform.pageId][step];
        check.unless(step < stepsOnPage, "TechReformData {} ({}): a page has room for {} steps, and this would be one more", id,
                     reform.name, stepsOnPage);
    }
    for (const auto& [page, steps] : pages)
        for (const auto& [step, count] : steps)
            check.unless(count <= reformsInStep, "TechReformData: step {} of page {} has {} reforms, but room for {}", step + 1, page,
                         count, reformsInStep);
    check.unless(pages.size() == 5 && pages.begin()->first == 0 && pages.rbegin()->first == 4,
                 "TechReformData: needs reforms on the pages 0 to 4, and on no others");
}

void checkReforms(Check& check)
{
    int places = 0;
    for (const auto& [id, reform] : C::mTechReformData) {
        const std::string who = fmt::format("TechReformData {} ({})", id, reform.name);
        check.unless(reform.type >= TechReformType() && reform.type < TechReformType::Max, "{}: there is no type {}", who,
                     int(reform.type));
        check.text({reform.name, reform.des, reform.effectDes}, who);
        const bool level = std::ranges::find(levels, reform.type) != std::end(levels); // players see the lowest as 1
        check.numbers(reform.effectDes, {std::abs(Check::told(reform.effectVal)) + level}, who, false);
        check.resource(reform.icon, who);
        check.unless(reform.mCost.size() == 3, "{}: needs three costs", who);
        for (const int before : reform.preIds) check.id(C::mTechReformData, before, "reform", who, false);
        if (reform.type == TechReformType::Type_increaseRes || reform.type == TechReformType::Type_increaseTrade)
            check.unless(reform.effectVal >= -1 && reform.effectVal <= 0, "{}: raises, so \"effectVal\" must be from -1 to 0", who);
        if (reform.type == TechReformType::Type_troopSlotInLegion) places = std::max(places, int(reform.effectVal));
    }
    checkReformPages(check);
    check.fromZero(C::mTroopLevel, "Legionlv", 1, 100);
    for (const auto& [id, level] : C::mTroopLevel)
        check.unless(level.troopsolt + places <= troopPlaces, "Legionlv {}: with its reform a legion would have more than {} places", id,
                     troopPlaces);
}

void checkDiplomacy(Check& check)
{
    check.unless(C::mFriendlyDatas.size() == 5, "DiplomacyFriend: needs five bands");
    for (int value = -100; value <= 100; ++value)
        check.unless(std::ranges::count_if(
                         C::mFriendlyDatas,
                         [&](const auto& b) { return b.second.mFriendValueMinCap <= value && value <= b.second.mFriendValueMaxCap; }) == 1,
                     "DiplomacyFriend: {} must lie in one band", value);
    for (const auto& [type, band] : C::mFriendlyDatas) {
        const std::string who = fmt::format("DiplomacyFriend {}", band.mName);
        check.text(band.mName, who);
        check.resource(band.mIcon, who);
        check.unless(band.mDampValue.size() == 3, "{}: \"dampValue\" needs three numbers", who);
    }
}

void checkRebels(Check& check)
{
    for (const RebelConfig& rule : C::mRebelConfig) {
        const std::string who = fmt::format("rebel {}", rule.mId);
        check.id(C::mGeneralDatas, rule.mGeneralId, "general", who);
        for (const int id : rule.mPieces) check.id(C::mPiecesConfig, id, "unit", who);
        check.unless(rule.mPieces.size() <= troopPlaces, "{}: a legion has {} places", who, troopPlaces);
    }
    for (const auto& [id, param] : C::scatterParamDic) {
        for (const float unit : param.value2) check.id(C::mPiecesConfig, int(unit), "unit", "scatterParam 0");
        check.unless(std::set(param.value2.begin(), param.value2.end()).size() == param.value2.size(),
                     "scatterParam 0: two levels of a fort bring the same work");
    }
    for (const int list : {1, 2, 3}) check.text(C::mRandomNameConfig[list], "namelegion");
}
}

void checkCampaign(Check& check)
{
    checkScenarios(check);
    for (const int id : guideCities) check.id(C::mCityConfig, id, "city", "city: the guided first turn needs it");
    for (const auto& [id, city] : C::mCityConfig) checkCity(check, *city);
    for (const auto& [id, guides] : C::mStartScenario)
        for (const StartGuid& guide : guides) {
            const std::string who = fmt::format("startGuid of country {}", int(guide.countryId));
            check.resource(guide.icon, who);
            for (const auto* lines :
                 {&guide.scenarioDialogue, &guide.ResourcesDeficitList, &guide.LossOfLandList, &guide.EstablishingTradeList,
                  &guide.AttackAllyList, &guide.AutoBattleFailedList, &guide.ARebelList, &guide.PopulationNotEnoughList})
                check.text(*lines, who);
        }
    checkBuildings(check);
    checkReforms(check);
    checkDiplomacy(check);
    checkRebels(check);
}
