#include "screens/shell/main_view.h"

#include "battlemode/bm_global.h"
#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/campaign.h"
#include "profile/player_data.h"
#include "screens/lobby/ui_big_map.h"
#include "screens/shell/ui_conquerorbg.h"
#include "ui/msg_dialog.h"

REGISTER_COMPONENT(MainView)

void MainView::onCreate() { AudioManager::playMusic(AudioManager::m_defaultPlayer, "open", false); }

void MainView::onStart()
{
    View::onStart();
    enterMainView();
    ageTip_->setShown(Market::here().asksForAge());
    showConquest();
    listen(ConstantData::REFRESH_BIGMAP, [this](const std::string&, DataBundle*) { showConquest(); }); // an earlier copy has come back
    on(battleMode_, [this] { keyBattleMode(); });
    on(backUp_, [this] { keyBackUp(); });
    run(come());
    tellAboutProfile();
}

void MainView::showConquest()
{
    battleMode_.node().the<Image>().setPicture(BMGlobal::isCanOpenBattleMode() ? "UI/theme/button_main" : "UI/theme/button_off");
}

void MainView::enterMainView()
{
    m_bg->setCatches(true);
    on(m_bg.node().add<Button>(), [this] { keyMisson(); });
    if (!std::exchange(PlayerData::hasPlayerRefreshedChristmasActivity2025, true)) {
        PlayerData::RefreshChristmasData();
        PlayerData::saveToFile();
    }
    run(play());
}

// The opening is heard to its end.
Steps MainView::play()
{
    const Handle<SoundSource> player = AudioManager::m_defaultPlayer;
    while (player && player->clip() == "audios/open" && player->playing()) co_await nextFrame();
    AudioManager::playMusic(player, "cover", true);
}

// Day breaks, and the name and the buttons appear.
Steps MainView::come()
{
    fadeTo(*night_, 0, 1.2).ease(Ease::OutSine);
    struct Arrival {
        Drawable& what;
        double after;
    };
    for (const Arrival& a : {Arrival{*m_name, .3}, {*menu_, .9}}) {
        Node& node = a.what.node();
        const Vec2 place = node.anchoredPosition();
        node.setAnchoredPosition(place - Vec2{0, 14});
        moveAnchoredTo(node, place, .9).delay(a.after);
        fadeTo(a.what, 1, .7).delay(a.after);
    }
    co_await nextFrame(); // what moves takes longer to read; it is still dark then
    for (const Child<Node>* moving : {&marshal_, &column_, &columnBeyond_}) (*moving)->setShown(true);
    table_ = prepareTemplate("Prefabs/uiPrefab/ui_BigMap"); // the first tap finds it laid
    smoke_ = preparePictures({"Figures/effect/kaichang"});
    co_await seconds(2);
    fog_->play("7", true);
}

void MainView::tellAboutProfile()
{
    std::string& file = PlayerData::mBrokenFile;
    if (!file.empty()) MsgDialog::tell(Msg::getMsgByKey("key_profileBroken", std::exchange(file, {})));
}

void MainView::keyMisson()
{
    if (std::exchange(Global::mCurGameMode, GameMode::Mission) == GameMode::Battle) { // which has chosen France
        const auto difficulty = Global::m_diffMode;
        Campaign::recall();
        Global::m_diffMode = difficulty;
    }
    ui_BigMap::showView();
}

void MainView::keyBattleMode()
{
    if (BMGlobal::isCanOpenBattleMode() && Global::goBattleMode()) return;
    ui_conquerorbg::showDialog();
}

void MainView::keyBackUp() { UIManager::LoadDialg(int(View_Id::ui_backup)); }
