#include "battlemode/game_controller.h"

#include "battlemode/war_views.h"
#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "foundation/broadcast.h"
#include "foundation/finger_contral.h"

using LegionRef = GameController::LegionRef;
using CityRef = GameController::CityRef;
using CountryRef = GameController::CountryRef;

void GameController::init()
{
    if (_instance) return;
    _instance = std::make_unique<GameController>();
    using B = BMCommonDefine;
    for (const std::string& name : {BROADCAST_LEGIONCREATE, BROADCAST_YINCANG, LEGION_CHANGE, B::BROADCAST_FLUSHMONEY, B::BROADCAST_SELECTCITY,
                                    B::BROADCAST_DIPLOY, B::BROADCASE_OPENCITYRES, B::BROADCAST_ENDTEACH, B::BROADCAST_CHANGEDIAZE,
                                    B::BROADCAST_CHANGE_LEGIONSHOWSTATE, B::BROADCAST_CHANGE_CITYLEGION})
        BroadcastCenter::registerBroadcast(name);
}

GameController::GameController() : mAiManage(std::make_unique<WarOpponents>()) {}
GameController::~GameController() = default;

// ---------------------------------------------------------------- who sees it
void GameController::show(WarView& view) { WarViews::all().add(view); }
WarView& GameController::screen() { return WarViews::all(); }

WarView& GameController::view()
{
    static WarView silence;
    return isSkipAiAnima() ? silence : screen();
}

// ---------------------------------------------------------------- countries, cities, legions
CountryRef GameController::getCountryData(int countryId) const
{
    const auto* country = mCountriesData.find(countryId);
    return country ? *country : nullptr;
}

std::vector<CountryRef> GameController::GetAllCountories() const
{
    std::vector<CountryRef> all;
    for (const auto& [id, country] : mCountriesData) all.push_back(country);
    return all;
}

CityRef GameController::getCityDataByCityId(int cityId) const
{
    for (const auto& [id, country] : mCountriesData)
        if (auto city = country->getCityById(cityId)) return city;
    return nullptr;
}

std::vector<CityRef> GameController::getAllCitys() const
{
    std::vector<CityRef> all;
    for (const auto& [id, country] : mCountriesData) all.insert(all.end(), country->mCities.begin(), country->mCities.end());
    return all;
}

std::vector<LegionRef> GameController::getLegionByCityId(int cityId) const
{
    const auto city = getCityDataByCityId(cityId);
    return city ? city->mLegions : std::vector<LegionRef>();
}

std::vector<LegionRef> GameController::getLegionsByCountryId(int countryId) const
{
    std::vector<LegionRef> all;
    if (const auto country = getCountryData(countryId))
        for (const auto& city : country->mCities) all.insert(all.end(), city->mLegions.begin(), city->mLegions.end());
    return all;
}

bool GameController::isCountryRuin(int countryId) const
{
    const auto country = getCountryData(countryId);
    return !country || country->mCities.empty();
}

const engine::OrderedMap<int, bool>& GameController::aiCountryState()
{
    for (const auto& [id, country] : mCountriesData)
        if (id != mPlayerCountryId && id != BMCommonDefine::mRebelCountry && country->mCities.empty()) mAiOccupiedCountry[id] = true;
    return mAiOccupiedCountry;
}

const Scenario* GameController::scenario() const { return GameConfigData::mScenarioConfig.find(mCurSelectedScenario); }

float GameController::getScenarioResourceBoost(int countryId) const
{
    if (countryId == mPlayerCountryId) return 1;
    const auto* start = scenario() ? scenario()->getCountryConfigByCountryId(countryId) : nullptr;
    return start ? start->mAiResourceBoost : 2;
}

// ---------------------------------------------------------------- map, camera and sound
void GameController::setSkipAiAnima(bool skip) { mAiManage->setSkipAnim(skip); }
void GameController::setFingerControll(bool on)
{
    if (auto* fingers = findInScene<FingerContral>()) fingers->setEnabled(on);
}
void GameController::changeCameraToMaxSize()
{
    if (auto* fingers = findInScene<FingerContral>()) fingers->changeToMaxSize();
}
void GameController::changeCameraToSize(float size)
{
    if (auto* fingers = findInScene<FingerContral>()) fingers->changeToSize(size);
}
void GameController::setLockCameraScroll(bool lock)
{
    if (auto* fingers = findInScene<FingerContral>()) fingers->LockScroll = lock;
}

void GameController::changeLegionShowState()
{
    mCurLegionShowState = LegionShowState((int(mCurLegionShowState) + 1) % (int(LegionShowState::Population) + 1));
    screen().stateChanged();
}

// ---------------------------------------------------------------- a fight on the board
GameController::Fight GameController::getFight() const
{
    const auto order = mCurEventMainLegion ? mCurEventMainLegion->getLatestActionRecord() : nullptr;
    if (!order) return {};
    return {getCityDataByCityId(order->getParamByKey("from", -1)), getCityDataByCityId(order->getParamByKey("to", -1))};
}

void GameController::changeBgAudio()
{
    const auto country = getPlayerCountryData();
    const int cities = country ? country->cityCount() : 0;
    AudioManager::playMusic(AudioManager::m_defaultPlayer, cities >= 25 ? "map_music_glory" : cities < 10 ? "map_music_rise" : "map_music_expand",
                            true);
}
