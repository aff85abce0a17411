// GameUI: from one of the player's turns to the next, and out of the battle.
#include "board/screens/game_ui.h"
#include "board/screens/ui_settlement.h"
#include "foundation/audio_manager.h"
#include "foundation/main_camera.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "screens/lobby/homecoming.h"
#include "units/piece_manager.h"

// ---------------------------------------------------------------- the banner
Signal GameUI::showTurnPanel(BattleView::Turn turn)
{
    if (m_blackEdgeOpen) run(moveBlackEdge(false));
    const bool mission = inMission();
    tempAddNum = turn.gained;
    mSelectUnControlIndex = 0;
    mViewRoot->setShown(true);
    m_skipBtn.node().setShown(false);
    setTurnBtnVisiable(true);
    mMinimapPanel->stepAside(false);
    cameraSelectShowHide(false);
    if (const auto before = std::exchange(lookedAt_, {})) MianCamera::mInstance->CameraMove(*before, .5f);
    AudioManager::playAudio("turn_begin");
    showRound();
    flushUnControlNum();
    commander_->flushCommanderSkillState();
    if (mission)
        mTrunPanel->show(turn);
    else
        mBMTurnPanel->show(turn);
    turnPanelClosed_.reset(new Signal);
    if (turn.lost.empty() && mBoardLogic->RoundCount() > 1) panelGoes_ = run(turnPanelGoes());
    return *turnPanelClosed_;
}

// With nobody lost it has little to tell; but in a mission the goals of the stars stand nowhere else.
Steps GameUI::turnPanelGoes()
{
    co_await seconds(inMission() ? 6 : 2.5);
    closeTurnPanel();
}

void GameUI::showRound()
{
    const auto& tasks = mBoardLogic->mGoals.m_GameTask;
    const int end = tasks.empty() ? -1 : tasks[0].m_TurnNum;
    const int limit = end > 0 && mBoardLogic->mBattle.city ? end - 1 : end; // a fight for a city ends as that round begins
    m_round->setText(fmt::format("{:02}", mBoardLogic->RoundCount()) + (limit < 0 ? "" : fmt::format("/{}", limit)));
}

void GameUI::keyExitTurnPanel()
{
    if (!turnPanelClosed_) return;
    AudioManager::playAudio("Click_negative");
    stop(std::exchange(panelGoes_, 0));
    closeTurnPanel();
}

void GameUI::closeTurnPanel()
{
    const Callback<> gone(*this, [this] {
        cameraSelectShowHide(true);
        showGains();
    });
    if (inMission())
        mTrunPanel->close(gone);
    else
        mBMTurnPanel->close(gone);
    turnPanelClosed_.reset(); // the battle goes on at once
}

void GameUI::showGains()
{
    if (!inMission()) return;
    for (const materials stock : {materials_qian, materials_oil, materials_steel}) {
        Text& gain = *stocks_[std::size_t(stock)].gain;
        gain.setText("+" + toText(tempAddNum[std::size_t(stock)]));
        gain.setAlpha(1);
        gain.node().setScale(0);
        scaleTo(gain.node(), 1, .5).ease(Ease::OutBack).then(*this, [this, &gain] {
            mBoardLogic->flushMaterial();
            fadeTo(gain, 0, 2);
        });
    }
}

void GameUI::cameraSelectShowHide(bool show)
{
    const Camera* camera = Camera::main();
    if (Node* mark = camera ? camera->node().find("select") : nullptr) mark->setShown(show);
}

// ---------------------------------------------------------------- black bars
namespace {
constexpr float barHeight = 80, leftButtons = 48;
constexpr float rightButtons = 76; // from afar the board's paper reaches just as far (fog_cover.cpp)
}

MianCamera::Bars GameUI::bars() const
{
    using Bars = MianCamera::Bars;
    return m_blackEdgeOpen ? Bars{.top = barHeight, .bottom = barHeight}
                           : Bars{top_->size().y, mBottom->size().y, leftButtons, rightButtons};
}

Steps GameUI::moveBlackEdge(bool open)
{
    while (open && mPausePanel->isOpen()) co_await nextFrame(); // it would fade with the controls, and nobody could close it any more
    if (std::exchange(m_blackEdgeOpen, open) != open) {
        controls_->setTouches(!open); // nothing but the board, and who speaks
        fadeTo(*controls_, !open, .5);
        for (const Child<Node>* bar : {&m_topBanner, &m_bottomBanner}) {
            (*bar)->setShown(true);
            edgeMove_ = sizeTo(**bar, {(*bar)->size().x, open ? barHeight : 0}, .5);
        }
        MianCamera::mInstance->setBars(bars());
    }
    co_await edgeMove_;
    if (m_blackEdgeOpen) co_return;
    m_topBanner->setShown(false);
    m_bottomBanner->setShown(false);
}

// ---------------------------------------------------------------- the end of the battle
namespace {
void setMusic(float volume)
{
    AudioManager::m_musicVolume = volume;
    AudioManager::changeBGVal();
}
}

// There is always a way out.
Steps GameUI::endBattle(bool isWin)
{
    try {
        co_await settle(isWin);
        co_return;
    } catch (...) {
        keepError(this);
    }
    co_await nextFrame(); // the board, which goes now, may be still at its last blow
    leaveBoard(inMission() ? "UIScene" : "BattleMode");
}

Steps GameUI::settle(bool isWin)
{
    m_skipBtn.node().setShown(false);
    const LevelData* mission = mBoardLogic->mBattle.mission.data();
    if (mission) (void)MissionResult::settle(*mBoardLogic, isWin); // whoever leaves during the last words has won, too
    setMusic(std::min(.1f, PlayerData::m_musicVolume));            // it makes room for the last words and the fanfare
    if (mission && isWin && mission->mEndCinema >= 0) {
        co_await moveBlackEdge(true);
        co_await mBoardLogic->screen().cinema(mission->mEndCinema, {});
    }
    if (!mission) co_await nextFrame(); // the board, which goes now, is still at its last blow
    run(RecoverMusicVolume(14.5));
    showSettlement(isWin);
}

Steps GameUI::RecoverMusicVolume(double sec)
{
    co_await seconds(sec);
    for (const float share : {.25f, .5f, 1.f}) {
        setMusic(share * PlayerData::m_musicVolume);
        co_await seconds(.5);
    }
}

void GameUI::showSettlement(bool isWin)
{
    if (inMission()) {
        ui_settlement::showDialog(uiParam().setValue("isWin", isWin));
        return;
    }
    AudioManager::playAudio(node().add<SoundSource>(), isWin ? "level_win" : "level_fail");
    showFightSettlement(isWin, false);
}

// It shows what the board has counted, and takes the player back to the strategic map.
void GameUI::showFightSettlement(bool isWin, bool isRetreat)
{
    mPausePanel->close(); // it would be seen behind
    const Callback<> report(*mBoardLogic, [board = mBoardLogic] { board->handBack(); });
    const uiParam bag = uiParam().setValue("isWin", isWin).setValue("isRetreat", isRetreat).setValue("openEvent", report);
    if (UIManager::LoadDialg(int(View_Id::ui_battleModeSettlement), bag)) return;
    report();
    leaveBoard("BattleMode");
}

// ---------------------------------------------------------------- the way out
void GameUI::leave()
{
    if (mBoardLogic->isDecided()) return mPausePanel->close(); // its sheet is about to come
    if (inMission()) return leaveBoard("UIScene", Homecoming{.from = Homecoming::aMission});
    mBoardLogic->setGameState(gameState_exited); // the enemy may be acting
    showFightSettlement(false, true);
}

std::string GameUI::lostByQuitting() const
{
    if (!inMission()) return mBoardLogic->mBattle.ended ? Msg::getMsgByKey("key_quitFight") : ""; // until the war knows how it has ended
    if (!mBoardLogic || mBoardLogic->isDecided()) return "";
    return Msg::getMsgByKey(mBoardLogic->RoundCount() < 2 ? "key_quitFirstRound" : "key_quitRound");
}

void GameUI::leaveBoard(std::string scene, std::any bag)
{
    AudioManager::m_musicVolume = PlayerData::m_musicVolume; // for what comes next: it may still be turned down
    if (auto* board = findInScene<BoardLogic>()) {
        board->handBack();
        destroyNow(board->node());
    }
    PieceManager::Destory();
    loadScene(std::move(scene), std::move(bag));
}
