#include "battlemode/screens/hud/ui_battle_mode_setting.h"

#include "battlemode/screens/the_war.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "ui/msg_dialog.h"
#include "ui/volumes.h"

REGISTER_COMPONENT(ui_BattleModeSetting)

void ui_BattleModeSetting::onStart()
{
    View::onStart();
    bindVolumes(*this, *sound_, *music_);
    on(continue_, [this] { close(); });
    on(exit_, [this] {
        if (!theWar().isInAiControl()) return leave();
        MsgDialog::ask(
            *this, Msg::getMsgByKey("key_leaveOthersTurn"), [this] { leave(); }, true);
    });
}

void ui_BattleModeSetting::leave()
{
    if (std::exchange(left_, true)) return;
    AudioManager::playAudio("Click_negative");
    theWar().saveToFile(); // nothing while others move: the war goes on from the end of the player's turn
    exitAnim(*mRoot, m_paramSession.getValue("exitaction", Callback<>()));
}
