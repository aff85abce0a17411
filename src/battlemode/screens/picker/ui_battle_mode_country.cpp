#include "battlemode/screens/picker/ui_battle_mode_country.h"

#include "battlemode/bm_global.h"
#include "battlemode/screens/the_war.h"
#include "battlemode/screens/war_scene.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "screens/lobby/homecoming.h"
#include "screens/social/ui_feed_back_battle_mode.h"
#include "ui/msg_dialog.h"

REGISTER_COMPONENT(ui_battleModeCountry)

void ui_battleModeCountry::onStart()
{
    View::onStart();
    mTopCompontent->mHelp = PanelTab::ui_battleMode_scenario;
    AudioManager::playMusic(AudioManager::m_defaultPlayer, "Level_campaign", true);
    flushTopComponet(true);
    bar->go(true, 0);
    bar->go(false);
    scenario_panel->started.add(*this, [this] { run(scenerioStart()); });
    scenario_panel->continued.add(*this, [this] { run(keyResume()); });
    scenario_panel->restarted.add(*this, [] { theWar().restartGame(); });
    country_panel->started.add(*this, [this] { startGame(); });
    country_panel->chosen.add(*this, [this](const ScenarioCountryConfig& start) { showStocks(start); });
    tellBrokenSave();
    if (std::exchange(theWar().isShowFeedback, false) && UI_FeedBackBattleMode::leadsSomewhere()) UI_FeedBackBattleMode::showDialog();
}

void ui_battleModeCountry::tellBrokenSave()
{
    std::string& file = theWar().mBrokenFile;
    if (!file.empty()) MsgDialog::tell(Msg::getMsgByKey("key_warBroken", std::exchange(file, {})));
}

// Medals and money before the choice of a country, its stocks during it.
void ui_battleModeCountry::flushTopComponet(bool isScenoria)
{
    for (const char* counter : {"panel_medal", "panel_money"}) mTopCompontent.node().at(counter).setShown(isScenoria);
    for (const char* stock : {"UI_Gold", "UI_Wood", "UI_Iron"}) mTopCompontent.node().at(stock).setShown(false);
    mTopCompontent->initTitle(isScenoria ? "key_ConqueroeMode" : "key_select_country");
    mTopCompontent->addReturnCallBack(Callback<>(*this, [this, isScenoria] {
        if (isScenoria)
            keyBackToCover();
        else
            run(keyBackToScenoria());
    }));
}

void ui_battleModeCountry::showStocks(const ScenarioCountryConfig& start)
{
    constexpr std::pair<const char*, materials> stocks[] = {
        {"UI_Gold", materials_qian}, {"UI_Wood", materials_oil}, {"UI_Iron", materials_steel}};
    for (const auto& [name, kind] : stocks) {
        Node& stock = mTopCompontent.node().at(name);
        stock.setShown(true);
        stock.the<Text>("txt_Number").setText(std::to_string(start.getStartRes(int(kind))));
        stock.at("txt_addNum").setShown(false);
    }
}

// ---------------------------------------------------------------- a new war
Steps ui_battleModeCountry::scenerioStart()
{
    GameController& game = theWar();
    bar->go(true, .3);
    co_await scenario_panel->leave();
    game.toSelectCountry(); // and smoke hides the map before the desk is gone
    mTopCompontent->mHelp = PanelTab::ui_battleMode_country;
    flushTopComponet(false);
    bar->go(false, .6);
    country_panel->open(*game.scenario());
    co_await fadeTo(*desk, 0, .4);
    desk->setShown(false);
}

void ui_battleModeCountry::startGame()
{
    if (UIManager::hasView(int(View_Id::ui_battleModePlot)))
        return void(UIManager::loadView(int(View_Id::ui_battleModePlot), uiParam().setValue("story", AnimState::StartAnim)));
    theWar().gameStart();
    WarScene::enterWar();
}

// ---------------------------------------------------------------- a saved one
Steps ui_battleModeCountry::keyResume()
{
    bar->go(true, .3);
    co_await scenario_panel->leave();
    if (theWar().resumeGame())
        WarScene::enterWar();
    else
        loadScene("BattleMode"); // which tells what became of the file
}

// ---------------------------------------------------------------- back
void ui_battleModeCountry::keyBackToCover() { loadScene("UIScene", Homecoming{.from = Homecoming::theWar}); }

Steps ui_battleModeCountry::keyBackToScenoria()
{
    bar->go(true, .8);
    co_await country_panel->leave();
    loadScene("BattleMode");
}
