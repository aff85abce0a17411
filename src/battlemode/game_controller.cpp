#include "battlemode/game_controller.h"

#include "battlemode/bm_global.h"
#include "battlemode/muster.h"
#include "battlemode/turns.h"
#include "battlemode/war_file.h"
#include "foundation/audio_manager.h"
#include "foundation/broadcast.h"
#include "foundation/finger_control.h"

using LegionRef = GameController::LegionRef;

// ---------------------------------------------------------------- one for all scenes
struct GameController::Parts {
    explicit Parts(GameController& game) : fights(game), marches(game, fights), turns(game, marches) {}
    Fights fights;
    Marches marches;
    Turns turns;
};

GameController::GameController() : mAiManage(std::make_unique<WarOpponents>()), parts_(std::make_unique<Parts>(*this))
{
    using B = BMCommonDefine;
    for (const std::string& name : {BROADCAST_LEGIONCREATE, BROADCAST_YINCANG, LEGION_CHANGE, B::BROADCAST_FLUSHMONEY,
                                    B::BROADCAST_SELECTCITY, B::BROADCAST_DIPLOY, B::BROADCASE_OPENCITYRES, B::BROADCAST_ENDTEACH,
                                    B::BROADCAST_CHANGEDIAZE, B::BROADCAST_CHANGE_LEGIONSHOWSTATE, B::BROADCAST_CHANGE_CITYLEGION})
        BroadcastCenter::registerBroadcast(name);
}

GameController::~GameController()
{
    leave();
    if (host_) destroy(host_->node());
}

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
void GameController::show(WarView& view) { views_.add(view); }
WarView& GameController::screen() { return views_; }

WarView& GameController::view()
{
    static WarView silence;
    return isSkipAiAnima() ? silence : screen();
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
void GameController::toSelectCountry()
{
    leave();
    std::optional<War> saved = WarFile::load(*this, mBrokenFile);
    goOnWith(saved ? std::move(*saved) : WarFile::loadStart(*this));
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

bool GameController::hasEnded()
{
    const std::optional<War> saved = WarFile::load(*this, mBrokenFile);
    return saved && (saved->IsOccupyAllCitys() || saved->IsLostAllCitys()); // he may have left while the last city fell
}

void GameController::restartGame()
{
    clearAllData();
    toSelectCountry();
}

void GameController::clearAllData() { WarFile::remove(*this); }

// ---------------------------------------------------------------- the war
void GameController::begin(BattleMode_State state)
{
    mState = state;
    mIsHadShowGameStart = false;
    updateCanMoveLegion();
    waits_ = true;
    screen().warLoaded();
}

void GameController::gameStart()
{
    for (const auto& legion : getLegionsByCountryId(mPlayerCountryId)) // who leads his first legions needs no hiring
        for (const int general : {legion->mFirstGeneral, legion->mSecondGeneral})
            if (BMGlobal::isRandmGeneral(general)) mRandomGeneralLogic.RecuitRandomGeneralList(general);
    mIsWillBornRebelGameStart = true;
    knowFallen();
    begin(State_playerDealRebel);
}

bool GameController::resumeGame()
{
    std::optional<War> saved = WarFile::load(*this, mBrokenFile);
    if (!saved) return false;
    leave();
    goOnWith(std::move(*saved));
    Muster::callRoll(*this); // the player may have been at his roster meanwhile
    begin(mState);
    return true;
}

void GameController::onGameUILoadedAndAnimFinish()
{
    if (away_) return away_.reset();
    const int turn = mCurrentTurn + (mState == State_AIControl);
    if (std::exchange(waits_, false)) host().run(upTo(turn, parts_->turns.goOn()));
}

void GameController::leave()
{
    mDraft = nullptr;
    mTempUseSpecialtroopList.clear();
    if (host_) host_->stopAllSteps();
    mAiManage->aiForceEnd();
    away_.reset();
    waits_ = mIsFighting = mIsWillBornRebelGameStart = false;
    mStep = mCurSelectedCity = mNextCity = -1;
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

void GameController::onRevertSelected()
{
    if (canCommand()) parts_->marches.chooseNothing();
}

void GameController::letGo()
{
    if (canCommand()) return parts_->marches.letGo();
    mCurSelectedCity = mNextCity = -1; // a legion still marches: its goal would be chosen when it arrives
}

void GameController::onLegionOrdered(LegionRef legion, int toCity)
{
    if (canCommand()) host().run(carryOut([=, this] { return parts_->marches.playersOrder(legion, toCity); }));
}

void GameController::handleEventMoveRetreat()
{
    if (canCommand() && canUndoMove()) host().run(carryOut([this] { return parts_->marches.undo(); }));
}

void GameController::playerEndTurn()
{
    const int next = mCurrentTurn + 1;
    if (canCommand()) host().run(upTo(next, parts_->turns.endTurn()));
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
    std::erase_if(canMoveLegions, [this](const LegionRef& legion) { return legion->isInAction() || legion->isLegionMoved(mCurrentTurn); });
}

void GameController::moveToNextCanMoveLegion(int index)
{
    letGo(); // or a tap beside the next one would send the one before
    mNextCity = canMoveLegions.at(std::size_t(index))->mCityId;
    foucsCity(mNextCity, false);
}

void GameController::foucsCity(int cityId, bool select)
{
    host().run(screen().look(cityId));
    if (select && canCommand()) parts_->marches.choose(cityId);
}

// ---------------------------------------------------------------- whoever waits
Steps GameController::handleAiLegion(LegionRef legion, int toCity) { return parts_->marches.order(std::move(legion), toCity); }
void GameController::bornOneRebel(CityData& city) { parts_->turns.bornOneRebel(city); }

Steps GameController::handleOneRebelLegion(int cityId)
{
    const std::function<Steps()> rising = [=, this] { return parts_->marches.rise(cityId); };
    co_await carryOut(rising);
    if (mState != State_scenarioEnd) getCityDataByCityId(cityId)->clearRebel(); // whose rising has failed would try for ever
}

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
    if (conquest) showGameEnd(); // it may have been the last city
}

// ---------------------------------------------------------------- errors
Steps GameController::carryOut(std::function<Steps()> deed)
{
    const Bytes before = WarFile::write(*this);
    try {
        Steps steps = deed();
        co_await steps;
        co_return;
    } catch (...) {
        keepError(&host());
    }
    host().attempt([&] { goBackTo(before); });
    co_await backOnMap();
}

// An error may have ended them early.
Steps GameController::upTo(int turn, Steps turns)
{
    co_await host().attempt(std::move(turns));
    if (mState == State_scenarioEnd || (canCommand() && mCurrentTurn == turn)) co_return;
    mAiManage->aiForceEnd();
    mCurrentTurn = turn;
    mStep = -1;
    setState(State_playerControl);
    updateCanMoveLegion();
    saveToFile();
}

void GameController::goBackTo(const Bytes& war)
{
    mIsFighting = false;
    mStep = mCurSelectedCity = mNextCity = -1;
    mMovedLegion = nullptr;
    CurSelectCities.clear();
    goOnWith(WarFile::read(*this, war));
    updateCanMoveLegion();
    screen().warLoaded();
    screen().stateChanged();
    saveToFile();
}

// ---------------------------------------------------------------- the end
bool GameController::showGameEnd()
{
    const bool won = IsOccupyAllCitys();
    if (!won && !IsLostAllCitys()) return false;
    mAiManage->aiForceEnd();
    mStep = -1;
    setState(State_scenarioEnd);
    saveToFile();
    screen().warEnded(won);
    return true;
}
