#include "battlemode/screens/picker/ui_battle_mode_cinema_page.h"

#include "battlemode/screens/picker/ui_battle_mode_country.h"
#include "battlemode/screens/the_war.h"
#include "battlemode/screens/war_scene.h"
#include "foundation/audio_manager.h"
#include "ui/ui_tips_view.h"

REGISTER_COMPONENT(ui_battleModeCinemaPage)

void ui_battleModeCinemaPage::onStart()
{
    View::onStart();
    AudioManager::playMusic(AudioManager::m_defaultPlayer, "Level_campaign", true);
    mTopCompontent->initTitle("");
    mTopCompontent->addReturnCallBack(Callback<>(*this, ui_battleModeCountry::keyBackToCover));
    mTopCompontent->m_tipsBtn->clicked.clear();
    on(mTopCompontent->m_tipsBtn, [this] {
        makeFrom("Prefabs/uiPrefab/ui_tipsView", &canvas())
            .the<ui_tipsView>()
            .setTipsViewConfig(PanelTab::ui_battleMode_scenario, canvas());
    });
    wars_->started.add(*this, [this] { run(leave(false)); });
    wars_->continued.add(*this, [this] { run(leave(true)); });
    wars_->restarted.add(*this, [] { theWar().clearAllData(); });
}

Steps ui_battleModeCinemaPage::leave(bool goesOn)
{
    co_await wars_->leave();
    close();
    GameController& game = theWar();
    if (!goesOn)
        game.toSelectCountry();
    else if (game.resumeGame())
        WarScene::enterWar();
}
