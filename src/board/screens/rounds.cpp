// GameUI: from one of the player's turns to the next, and out of the battle.
#include "board/screens/game_ui.h"
#include "foundation/audio_manager.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "units/piece_manager.h"

// ---------------------------------------------------------------- the banner
Signal GameUI::showTurnPanel(BattleView::Turn turn)
{
    if (Global::m_blackEdgeOpen) run(moveBlackEdge(false));
    const bool mission = Global::mCurGameMode == GameMode::Mission;
    tempAddNum = turn.gained;
    mSelectUnControlIndex = 0;
    mViewRoot->setShown(true);
    m_skipBtn.node().setShown(false);
    setTurnBtnVisiable(true);
    cameraSelectShowHide(false);
    AudioManager::playAudio("turn_begin");
    showRound();
    flushUnControlNum();
    if (mission)
        mTrunPanel->show(turn);
    else
        mBMTurnPanel->show(turn);
    m_turnPanelClosed.reset(new Signal);
    return *m_turnPanelClosed;
}

void GameUI::showRound()
{
    const auto& tasks = mBoardLogic->m_GameTask;
    const int limit = tasks.empty() ? -1 : tasks[0].m_TurnNum;
    m_round->setText(fmt::format("{:02}", mBoardLogic->RoundCount()) + (limit < 0 ? "" : fmt::format("/{}", limit)));
}

void GameUI::keyExitTurnPanel()
{
    if (!m_turnPanelClosed) return;
    AudioManager::playAudio("Click_negative");
    const Callback<> gone(*this, [this] {
        cameraSelectShowHide(true);
        showGains();
    });
    if (Global::mCurGameMode == GameMode::Mission)
        mTrunPanel->close(gone);
    else
        mBMTurnPanel->close(gone);
    m_turnPanelClosed.reset(); // the battle goes on at once
}

void GameUI::showGains()
{
    if (Global::mCurGameMode != GameMode::Mission) return;
    for (const materials stock : {materials_qian, materials_oil, materials_steel}) {
        Text& gain = *m_stocks[std::size_t(stock)].gain;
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
Steps GameUI::moveBlackEdge(bool open)
{
    constexpr float height = 80;
    if (std::exchange(Global::m_blackEdgeOpen, open) != open)
        for (const Child<Node>* bar : {&m_topBanner, &m_bottomBanner}) {
            (*bar)->setShown(true);
            m_edgeMove = sizeTo(**bar, {(*bar)->size().x, open ? height : 0}, .5);
        }
    co_await m_edgeMove;
    if (Global::m_blackEdgeOpen) co_return;
    m_topBanner->setShown(false);
    m_bottomBanner->setShown(false);
}

// ---------------------------------------------------------------- the way out
void GameUI::leave()
{
    AudioManager::m_musicVolume = PlayerData::m_musicVolume; // it may still be turned down
    AudioManager::changeBGVal();
    if (mBoardLogic.alive()) destroyNow(mBoardLogic->node());
    PieceManager::Destory();
    loadScene("UIScene");
}
