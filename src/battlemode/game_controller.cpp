#include "battlemode/game_controller.h"

#include "battlemode/bm_global.h"
#include "battlemode/diplomacy_manage.h"
#include "battlemode/turns.h"
#include "battlemode/war_file.h"
#include "battlemode/war_views.h"
#include "foundation/audio_manager.h"
#include "foundation/broadcast.h"
#include "foundation/finger_control.h"
#include "foundation/global.h"

using LegionRef = GameController::LegionRef;
using CityRef = GameController::CityRef;
using CountryRef = GameController::CountryRef;

// ---------------------------------------------------------------- one for all scenes
struct GameController::Parts {
    explicit Parts(GameController& game) : fights(game), marches(game, fights), turns(game, marches) {}
    Fights fights;
    Marches marches;
    Turns turns;
};

void GameController::init()
{
    if (_instance) return;
    _instance = std::make_unique<GameController>();
    using B = BMCommonDefine;
    for (const std::string& name : {BROADCAST_LEGIONCREATE, BROADCAST_YINCANG, LEGION_CHANGE, B::BROADCAST_FLUSHMONEY,
                                    B::BROADCAST_SELECTCITY, B::BROADCAST_DIPLOY, B::BROADCASE_OPENCITYRES, B::BROADCAST_ENDTEACH,
                                    B::BROADCAST_CHANGEDIAZE, B::BROADCAST_CHANGE_LEGIONSHOWSTATE, B::BROADCAST_CHANGE_CITYLEGION})
        BroadcastCenter::registerBroadcast(name);
}

GameController::GameController() : mAiManage(std::make_unique<WarOpponents>()), parts_(std::make_unique<Parts>(*this)) {}
GameController::~GameController() = default;

namespace {
class WarHost : public Component {};
}

Component& GameController::host()
{
    if (!host_) {
        Node& node = Node::make("mAiObj");
        surviveScenes(node);
        host_ = node.add<WarHost>();
    }
    return *host_;
}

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

void GameController::changeBgAudio()
{
    const auto country = getPlayerCountryData();
    const int cities = country ? country->cityCount() : 0;
    AudioManager::playMusic(AudioManager::m_defaultPlayer,
                            cities >= 25  ? "map_music_glory"
                            : cities < 10 ? "map_music_rise"
                                          : "map_music_expand",
                            true);
}

// ---------------------------------------------------------------- before the war
void GameController::selectedScenario(int sid)
{
    mCurSelectedScenario = sid;
    if (const auto* cities = Global::tempCityConfig.find(sid)) GameConfigData::mCityConfig = *cities;
}

void GameController::toSelectCountry()
{
    leave();
    if (!WarFile::load(*this)) forgetWar(), WarFile::loadStart(*this);
    mState = State_selectCountry;
    screen().warLoaded();
}

void GameController::onCountrySelected(int countryId, Vec2 offset)
{
    mPlayerCountryId = countryId;
    for (const auto& [id, country] : mCountriesData)
        if (const auto* start = scenario()->getCountryConfigByCountryId(id)) {
            country->mGold = start->getStartRes(int(materials_qian));
            country->mWood = start->getStartRes(int(materials_oil));
            country->mIron = start->getStartRes(int(materials_steel));
        }
    const auto country = getPlayerCountryData();
    mTotalGoldIncome = country->mGold, mTotalWoodIncome = country->mWood, mTotalIronIncome = country->mIron;
    const auto* start = scenario()->getCountryConfigByCountryId(countryId);
    GcEvent::Broadcast(GcEventId::SelectCountry, countryId, start ? start->m_startCity : -1, offset);
}

bool GameController::hasSave() const { return WarFile::exists(*this); }

void GameController::restartGame()
{
    clearAllData();
    toSelectCountry();
}

void GameController::clearAllData()
{
    WarFile::remove(*this);
    forgetWar();
}

void GameController::forgetWar()
{
    static_cast<WarStatistics&>(*this) = {};
    mCurrentTurn = mStartGuidStep = 0;
    mRandomGeneralLogic.clear();
    mDeadGeneralLogic.clearDeadGeneral();
    mDeadSpecialTroopLogic.clearSpecialTroopData();
    mTempUseSpecialtroopList.clear();
    mAiOccupiedCountry.clear();
    mAiLostCountry.clear();
    mCurOccupyCountry = -1;
    BMGlobal::StabilityValueChange.clear();
}

// ---------------------------------------------------------------- the war
void GameController::begin(BattleMode_State state)
{
    mState = state;
    mIsHadShowGameStart = false;
    mAiOccupiedCountry.clear();
    mAiLostCountry = aiCountryState();
    BMGlobal::mMarkStartGameTime = DateTime::now();
    BMGlobal::mMarkStartGameTurn = 0;
    updateCanMoveLegion();
    waits_ = true;
    screen().warLoaded();
}

void GameController::gameStart()
{
    mIsWillBornRebelGameStart = true;
    begin(State_playerDealRebel);
}

bool GameController::resumeGame()
{
    leave();
    if (!WarFile::load(*this)) return false;
    begin(mState);
    return true;
}

void GameController::onGameUILoadedAndAnimFinish()
{
    if (away_) return away_.reset();
    if (std::exchange(waits_, false)) host().run(parts_->turns.goOn());
}

void GameController::leave()
{
    mDraft = nullptr;
    if (host_) host_->stopAllSteps();
    mAiManage->aiForceEnd();
    away_.reset();
    waits_ = mIsFighting = mIsWillBornRebelGameStart = false;
    mStep = mCurSelectedCity = -1;
    mMovedLegion = nullptr;
    CurSelectCities.clear();
    mHasFallToTell = false;
    mNewsToTell.clear();
    mState = State_init;
}

void GameController::saveToFile()
{
    const bool atWar =
        mState == State_playerControl || mState == State_AIControl || mState == State_playerDealRebel || mState == State_scenarioEnd;
    if (!atWar || isInAiControl() || mIsFighting) return;
    const auto officers = mRandomGeneralLogic;
    if (mDraft) mRandomGeneralLogic = mDraft->officersBefore();
    WarFile::save(*this);
    mRandomGeneralLogic = officers;
}

void GameController::setState(BattleMode_State state)
{
    mState = state;
    screen().stateChanged();
}

// ---------------------------------------------------------------- the player
void GameController::onCitySelected(int cityId) { parts_->marches.tap(cityId); }

bool GameController::beginsWar(int cityId) const { return parts_->marches.sentBy(cityId) && isSpared(*getCityDataByCityId(cityId)); }

bool GameController::isSpared(const CityData& city) const
{
    return !isPlayers(city) && DiplomacyManage::Instance().getDiplomacyState(mPlayerCountryId, city.mCountryId) != DiplomacyState::war;
}

void GameController::onRevertSelected()
{
    if (canCommand()) parts_->marches.chooseNothing();
}

void GameController::onLegionOrdered(LegionRef legion, int toCity)
{
    if (canCommand()) host().run(parts_->marches.playersOrder(std::move(legion), toCity));
}

void GameController::handleEventMoveRetreat()
{
    if (canCommand() && canUndoMove()) host().run(parts_->marches.undo());
}

void GameController::playerEndTurn()
{
    if (canCommand()) host().run(parts_->turns.endTurn());
}

void GameController::RemoveLegion(const LegionRef& legion) { parts_->turns.disband(legion); }

int GameController::getCanMoveLegionCount()
{
    updateCanMoveLegion();
    return getCanMoveLegionCountOnly();
}

void GameController::updateCanMoveLegion()
{
    canMoveLegions = getLegionsByCountryId(mPlayerCountryId);
    std::erase_if(canMoveLegions, [](const LegionRef& legion) { return legion->isLegionMoved(); });
}

void GameController::moveToNextCanMoveLegion(int index) { foucsCity(canMoveLegions.at(std::size_t(index))->mCityId, false); }

void GameController::foucsCity(int cityId, bool select)
{
    host().run(screen().look(cityId));
    if (select && canCommand()) parts_->marches.choose(cityId);
}

// ---------------------------------------------------------------- whoever waits
Steps GameController::handleAiLegion(LegionRef legion, int toCity) { return parts_->marches.order(std::move(legion), toCity); }
void GameController::bornOneRebel(CityData& city) { parts_->turns.bornOneRebel(city); }
Steps GameController::handleOneRebelLegion(int cityId) { return parts_->marches.rise(cityId); }

Steps GameController::backOnMap()
{
    if (!away_) co_return;
    const Signal back = *away_;
    co_await back;
}

void GameController::tellMoved(int fromCity, int toCity, bool conquest)
{
    screen().cityChanged(fromCity);
    if (toCity != fromCity) screen().cityChanged(toCity);
    if (conquest) screen().bordersChanged(), changeBgAudio();
    screen().stateChanged();
}

// ---------------------------------------------------------------- the end
bool GameController::IsOccupyAllCitys() const
{
    return std::ranges::all_of(mCountriesData,
                               [this](const auto& entry) { return entry.first == mPlayerCountryId || entry.second->mCities.empty(); });
}

bool GameController::IsLostAllCitys() const { return isCountryRuin(mPlayerCountryId); }

bool GameController::showGameEnd()
{
    const bool won = IsOccupyAllCitys();
    if (!won && !IsLostAllCitys()) return false;
    mAiManage->aiForceEnd();
    mStep = -1;
    Global::mCurAnimMode = won ? AnimState::WinAnim : AnimState::LostAnim;
    setState(State_scenarioEnd);
    saveToFile();
    screen().warEnded(won);
    return true;
}
