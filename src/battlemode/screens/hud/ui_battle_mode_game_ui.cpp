#include "battlemode/screens/hud/ui_battle_mode_game_ui.h"

#include "battlemode/bm_global.h"
#include "battlemode/purse.h"
#include "battlemode/screens/hud/ui_battle_mode_event_info.h"
#include "battlemode/screens/hud/ui_battle_mode_turn_info.h"
#include "battlemode/screens/map/big_map_controller.h"
#include "battlemode/screens/map/calm_changes.h"
#include "battlemode/screens/story/ui_battle_mode_ai_lost_country.h"
#include "battlemode/screens/the_war.h"
#include "battlemode/screens/war_scene.h"
#include "foundation/audio_manager.h"
#include "foundation/main_camera.h"
#include "foundation/text.h"
#include "ui/top_toast.h"
#include "ui/ui_tips_view.h"

REGISTER_COMPONENT(ui_battleModeGameUI)

namespace {
void click() { AudioManager::playAudio("Click_normal"); } // of buttons that do nothing while others move
}

void ui_battleModeGameUI::onStart()
{
    View::onStart();
    GameController& game = theWar();
    game.show(*this);
    bind();
    listen(BMCommonDefine::BROADCAST_FLUSHMONEY,
           [this](const std::string&, DataBundle* bundle) { mTopCompontent->refreshBattleMaterial(bundle); });
    listen(GameController::LEGION_CHANGE, [this](const std::string&, DataBundle*) { changed_ = true; });
    GameController::setFingerControll(true);
    game.changeBgAudio();
    if (MianCamera::mInstance) MianCamera::mInstance->setBars({.top = above_->size().y, .bottom = below_->size().y});
    attempt([this] { show(); }); // the war waits for what follows
    excuteDelayTime(.1f, Callback<>(*this, [] { theWar().onGameUILoadedAndAnimFinish(); }));
}

void ui_battleModeGameUI::onFrame()
{
    if (std::exchange(changed_, false)) show();
    const bool free = UIManager::instance->top() == this; // the banner has gone, and whatever he opened meanwhile
    if (!free || !std::exchange(theWar().mHasFallToTell, false)) return;
    theWar().knowFallen();
    ui_battleModeAiLostCountry::showDialog();
    theWar().saveToFile(); // it is no news any more
}

// ---------------------------------------------------------------- what it shows
void ui_battleModeGameUI::show()
{
    if (!theWar().getPlayerCountryData()) return;
    mTopCompontent->refreshBattleMaterial();
    showCountry();
    showButtons();
}

void ui_battleModeGameUI::showCountry()
{
    const auto country = theWar().getPlayerCountryData();
    const CountryConfg& land = GameConfigData::mCountryConfig.at(country->mCountryId);
    flag->node().the<Image>().setPicture(land.mFlagTexture + "_cf");
    country_->setText(land.mName);
    if (std::exchange(conquered_, false)) cities_->setText(std::to_string(country->cityCount()));
    const auto garrisons =
        std::ranges::count_if(country->mCities, [](const auto& city) { return city->mIsDenfenceOnlyFight; }); // just fight
    legions_->setText(std::to_string(int(theWar().getLegionsByCountryId(country->mCountryId).size()) - int(garrisons)));
    round_->setText(fmt::format("{:02}", theWar().mCurrentTurn + 1));
}

void ui_battleModeGameUI::showButtons()
{
    const GameController& game = theWar();
    const bool others = game.isInAiControl() || game.mState == State_AIControl || game.mState == State_playerDealRebel;
    const bool rebels = tapped_ != nullptr, away = others || envoys_;
    const double time = std::exchange(shown_, true) ? .5 : 0; // a new one stands as it should at once
    const auto slide = [time](SlidesAside& group, bool aside) {
        if (group.isAside() != aside) group.go(aside, time);
    };
    for (SlidesAside* group : {&*mOptBtns, &*mRightBottomBtns, &*mLeftBottom, &ressourcesBtn.node().the<SlidesAside>()})
        slide(*group, away || rebels);
    slide(*mLeftTopBtns, away || rebels);
    mTipRebel->setShown(rebels);

    const int canMove = game.getCanMoveLegionCountOnly();
    canMove_->setText(std::to_string(canMove));
    searchBtn.node().setShown(canMove > 0);
    mExitTurn->setInteractable(game.canCommand());
    shine->setShown(canMove == 0 && game.canCommand());

    const bool chosen = game.mCurSelectedCity != -1 && game.canCommand();
    mBackBtn.node().setShown(envoys_ ? isInDiplomacy() : chosen && !game.canUndoMove());
    mReturnBtn.node().setShown(!envoys_);
    mBuildInfoBtn.node().setShown(chosen);
    moveRetreat.node().setShown(game.canUndoMove() && game.canCommand());
    mSkipAiBtn.node().setShown(game.isInAiControl() && !game.isSkipAiAnima() && !asked_);
    const bool watches = game.isInAiControl();
    if (std::exchange(watches_, watches) != watches) GameController::setFingerControll(!watches);
    if (!watches) mReport->hideReportPanel();
    mReport->makeRoom(asked_);

    const Child<Button>* labels[] = {&labels0, &labels1, &labels2, &labels3};
    for (int i = 0; i < 4; ++i) labels[i]->node().setShown(i == int(game.mCurLegionShowState));
}

// ---------------------------------------------------------------- news
void ui_battleModeGameUI::countryActs(int country)
{
    mReport->showReportPanel(country);
    changed_ = true;
}

void ui_battleModeGameUI::turnBegins()
{
    if (theWar().mCurrentTurn > 0) WarScene::lookBack(WarScene::forOthersTurn);
    ui_battleModeTurnInfo::showDialog()->show(theWar().mCurrentTurn + 1);
    const std::vector<std::string> all = std::exchange(theWar().mNewsToTell, {});
    for (const std::string& news : all) TopToast::add(news);
    if (!all.empty()) theWar().saveToFile(); // they are none any more
}

void ui_battleModeGameUI::countryLost(int) { theWar().mHasFallToTell = true; }

void ui_battleModeGameUI::warEnded(bool won)
{
    const AnimState story = won ? AnimState::WinAnim : AnimState::LostAnim;
    UIManager::loadView(int(View_Id::ui_battleModePlot), uiParam().setValue("story", story));
}

void ui_battleModeGameUI::disbanded(const std::vector<std::string>& names)
{
    for (const std::string& name : names)
        TopToast::add(Msg::getMsgByKey("key_BMDisbanded", name)); // no notice can hold them all for long enough
}

// The others wait while the player reads something above the map. The deed before it may have ended the war, and this screen with it.
Steps ui_battleModeGameUI::breathe(Handle<ui_battleModeGameUI> screen)
{
    do co_await nextFrame();
    while (screen && UIManager::instance && UIManager::instance->top() != &*screen);
}

// ---------------------------------------------------------------- questions
Steps ui_battleModeGameUI::opening()
{
    const auto gone = std::make_shared<engine::OwnSignal>(new engine::Signal);
    const engine::Signal read = **gone;
    const bool speaks = UIManager::LoadDialg(
        int(View_Id::ui_BattleModeStartGuid),
        uiParam().setValue("StartGuidEnum", int(StartGuidEnum::Start)).setValue("closeAction", Callback<>(*this, [gone] {
                                                                                    gone->reset();
                                                                                })));
    if (speaks) co_await read;
    turnBegins();
}

Steps ui_battleModeGameUI::rebelsRise(int city)
{
    tapped_.reset(new engine::Signal);
    const engine::Signal read = *tapped_;
    tip->setText(Msg::getMsgByKey("key_RebellionTip", theWar().cityConfig(city).mName));
    changed_ = true;
    co_await read;
}

Steps ui_battleModeGameUI::choose(WarFight fight, std::shared_ptr<WarFightChoice> answer)
{
    co_await breathe();
    auto* dialog = ui_battleModeEventInfo::showDialog();
    if (!dialog) co_return;
    const engine::Signal chosen = dialog->ask(fight, answer);
    changed_ = asked_ = true;
    co_await chosen;
    changed_ = true, asked_ = false;
}

Steps ui_battleModeGameUI::fight(WarFight fight, std::shared_ptr<std::unique_ptr<WarFightOutcome>> answer)
{
    WarScene::keepPlace(WarScene::forFight);
    return theWar().handleEventBattle(fight, answer);
}

// ---------------------------------------------------------------- buttons
void ui_battleModeGameUI::bind()
{
    mTopCompontent->initTitle("");
    mTopCompontent->addReturnCallBack(Callback<>(*this, [this] { keyOption(); }));
    on(mBackBtn, [this] { keyBack(); });
    on(flag, [this] {
        if (!envoys_ || isInDiplomacy()) UIManager::LoadDialg(int(View_Id::UI_BMCountryInfo)); // or their screen would open over it
    });
    on(diplomacyBtn, [this] { keyDiplomacy(); });
    on(techBtn, [this] { keyTeckChange(); });
    on(helpBtn, [this] {
        makeFrom("Prefabs/uiPrefab/ui_tipsView", &canvas()).the<ui_tipsView>().setTipsViewConfig(PanelTab::ui_battleMode_map, canvas());
    });
    on(ressourcesBtn, [] {
        theWar().mCityRes = !theWar().mCityRes;
        BroadcastCenter::BoradCast(BMCommonDefine::BROADCASE_OPENCITYRES);
    });
    on(mSkipAiBtn, [this] {
        theWar().setSkipAiAnima(true);
        changed_ = true;
    });
    on(mExitTurn, [this] { keyExitTurn(); });
    on(legionBtn, [this] { showLegionByInfo(); });
    on(moveRetreat, [] { theWar().handleEventMoveRetreat(); });
    on(tipOk, [this] {
        tapped_.reset();
        changed_ = true;
    });
    on(mBuildInfoBtn, [] { UIManager::LoadDialg(int(View_Id::UI_BMCityInfo), uiParam().setValue("cityId", theWar().mCurSelectedCity)); });
    for (const Child<Button>* label : {&labels0, &labels1, &labels2, &labels3}) on(*label, [this] { keyChangeLegionShowState(); });
    on(searchBtn, [this] { searchLegion(); });
}

bool ui_battleModeGameUI::canCommand() const { return !envoys_ && theWar().canCommand(); }

void ui_battleModeGameUI::keyOption()
{
    if (pause_ || theWar().mStep == GameController::carriesOut) return;
    pause_ = UIManager::LoadDialg(int(View_Id::ui_BattleModeSetting), uiParam().setValue("exitaction", Callback<>([] {
                                                                                             theWar().leave();
                                                                                             loadScene("BattleMode");
                                                                                         })));
}

void ui_battleModeGameUI::keyBack()
{
    theWar().onRevertSelected();
    if (!isInDiplomacy()) return;
    GameController::setLockCameraScroll(false);
    std::exchange(mDiplomacy, nullptr)->close();
    WarScene::lookBack(WarScene::forEnvoys);
    changed_ = true;
}

void ui_battleModeGameUI::keyTeckChange()
{
    if (!canCommand()) return;
    click();
    UIManager::loadView(int(View_Id::UI_BMTechReform), {}, true);
}

// The others may be so quick that a double tap would end the next turn as well.
void ui_battleModeGameUI::keyExitTurn()
{
    constexpr double hammering = 1;
    if (!canCommand() || realTime() < ended_ + hammering) return;
    ended_ = realTime();
    click();
    if (auto* banner = findInScene<ui_battleModeTurnInfo>()) banner->close(); // it says that it is his
    WarScene::keepPlace(WarScene::forOthersTurn);
    theWar().playerEndTurn();
}

void ui_battleModeGameUI::keyChangeLegionShowState()
{
    theWar().changeLegionShowState();
    BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_CHANGE_LEGIONSHOWSTATE);
}

void ui_battleModeGameUI::searchLegion()
{
    const int count = theWar().getCanMoveLegionCount();
    if (count == 0) return;
    if (canMoveIdx >= std::size_t(count)) canMoveIdx = 0;
    theWar().moveToNextCanMoveLegion(int(canMoveIdx++));
}

void ui_battleModeGameUI::showLegionByInfo()
{
    if (!canCommand()) return;
    click();
    const uiParam bag = uiParam().setValue("selectCity", theWar().mCurSelectedCity).setValue("closeAction", Callback<>([] {
                                                                                                 floatCalmChanges();
                                                                                             })); // this HUD has gone by then
    theWar().onRevertSelected();
    UIManager::loadView(int(View_Id::UI_BMLegionSelect), bag, true);
}

// ---------------------------------------------------------------- envoys. The player chooses a country on the map behind their screen.
void ui_battleModeGameUI::keyDiplomacy()
{
    if (!canCommand()) return;
    click();
    envoys_ = true;
    theWar().onRevertSelected();
    changed_ = true;
    WarScene::keepPlace(WarScene::forEnvoys);
    GameController::changeCameraToMaxSize();
    GameController::setLockCameraScroll(true);
    run(enterDiplomacy());
}

Steps ui_battleModeGameUI::enterDiplomacy()
{
    co_await seconds(.5);
    if (!theWar().canCommand()) { // he has sent a legion off in the meantime
        GameController::setLockCameraScroll(false);
        co_return diplomacyLeft();
    }
    theWar().mCurLegionShowState = LegionShowState::Amy;
    BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_CHANGE_LEGIONSHOWSTATE);
    BaseUI* envoys = UIManager::LoadDialg(int(View_Id::ui_Diplomacy));
    envoys->addExitListener(Callback<BaseUI&>(*this, [this](BaseUI&) { diplomacyLeft(); }));
    mDiplomacy = *envoys;
    BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_DIPLOY, DataBundle::getDefaultBundle()->setValue("enter", true));
    changed_ = true;
}

void ui_battleModeGameUI::diplomacyLeft()
{
    envoys_ = false;
    BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_DIPLOY, DataBundle::getDefaultBundle()->setValue("enter", false));
    changed_ = true;
}
