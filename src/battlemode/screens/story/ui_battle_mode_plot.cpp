#include "battlemode/screens/story/ui_battle_mode_plot.h"

#include "battlemode/screens/story/ui_battle_mode_total_settlement.h"
#include "battlemode/screens/the_war.h"
#include "battlemode/screens/war_scene.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"

REGISTER_COMPONENT(ui_battleModePlot)

namespace {
constexpr std::size_t mostPages = 2;
constexpr double writing = 6, reading = 2, film = 13; // seconds
}

void ui_battleModePlot::onStart()
{
    View::onStart();
    story_ = m_paramSession.getValue("story", AnimState::StartAnim);
    readPages();
    on(skipBtn, [this] { end(true); });
    run(opens() ? playVideo() : playPlots());
}

void ui_battleModePlot::onFrame()
{
    const float scale = std::max(1.f, Screen::reference().x / 960);
    if (stage_->scale().x != scale) stage_->setScale(scale);
}

void ui_battleModePlot::readPages()
{
    const GameController& game = theWar();
    const ScenarioCountryConfig* start = game.scenario()->getCountryConfigByCountryId(game.mPlayerCountryId);
    if (!start) return;
    const bool won = story_ == AnimState::WinAnim;
    const auto& texts = opens() ? start->mDesOp : won ? start->mDesWin : start->mDesLost;
    for (std::size_t i = 0; i < std::min(texts.size(), mostPages); ++i) {
        const std::size_t last = start->mPicWin.empty() ? 0 : start->mPicWin.size() - 1;
        const std::string picture = opens()                  ? start->mPicOp
                                    : !won                   ? start->mPicLost
                                    : start->mPicWin.empty() ? ""
                                                             : start->mPicWin[std::min(i, last)];
        if (!texts[i].empty()) pages_.push_back({texts[i], "UI/common/battle_mode/plot/" + picture});
    }
}

// ---------------------------------------------------------------- the opening
Steps ui_battleModePlot::playVideo()
{
    AudioManager::playMusic(AudioManager::m_defaultPlayer, "start_cinema", false);
    stage_->setShown(false);
    videoPlayer.node().setShown(true);
    videoPlayer->setClip("UI/film/war_" + std::to_string(theWar().mPlayerCountryId));
    videoPlayer->play();
    double all = 0;
    for (const Page& page : pages_) all += readingTime(page.text);
    for (const Page& page : pages_) {
        const double time = film * readingTime(page.text) / all;
        std::string text = page.text;
        co_await write(std::move(text), time * .55);
        co_await seconds(time * .45);
    }
    end(false);
}

Steps ui_battleModePlot::write(std::string text, double seconds)
{
    const std::function<void(const std::string&)> say = [this](const std::string& part) { txtPlot->setText(part); };
    co_await typeText(*this, std::move(text), seconds, say);
}

// ---------------------------------------------------------------- an ending
Steps ui_battleModePlot::playPlots()
{
    constexpr Vec2 left{479, 464.5f}, right{579, 464.5f};
    constexpr float drift = 100; // of the seam between the halves, from the middle and back
    for (std::size_t i = 0; i < pages_.size(); ++i) {
        const Page page = pages_[i];
        imgPlotLeft->setPicture(page.picture + "_l");
        imgPlotRight->setPicture(page.picture + "_r");
        for (Image* half : {&*imgPlotLeft, &*imgPlotRight}) half->setNativeSize();
        txtPlot->setText("");
        for (Node* half : {&*leftMask, &*rightMask}) moveAnchoredXTo(*half, i == 0 ? -drift : 0, 10).ease(Ease::InOutSine);
        if (i == 0) {
            sizeTo(*leftMask, left, 1.5);
            co_await sizeTo(*rightMask, right, 1.5);
        }
        std::string text = page.text;
        co_await write(std::move(text), writing);
        co_await seconds(reading);
    }
    if (!pages_.empty()) {
        fadeTo(*imgPlotLeft, 0, 1.5);
        fadeTo(*imgPlotRight, 0, 1.5);
        co_await fadeTo(*txtPlot, 0, 1.5);
    }
    end(false);
}

void ui_battleModePlot::end(bool skipped)
{
    if (std::exchange(ended_, true)) return;
    if (!opens()) AudioManager::closeBG(); // else the map's music follows at once
    if (skipped || !opens()) AudioManager::playAudio("level_into");
    if (!opens()) return void(ui_BattleModeTotalSettlement::showView(uiParam().setValue("isWin", story_ == AnimState::WinAnim)));
    theWar().gameStart();
    WarScene::enterWar();
}
