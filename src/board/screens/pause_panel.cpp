#include "board/screens/pause_panel.h"

#include "board/screens/game_ui.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "ui/msg_dialog.h"
#include "ui/volumes.h"
#include "units/screens/retreat_told.h"

REGISTER_COMPONENT(PausePanel)

void PausePanel::begin()
{
    const bool mission = !board().mBattle.city;
    leaves_->setShown(mission);
    retreats_->setShown(!mission);
    grid_->setSilently(PlayerData::m_showGrid);
    bindVolumes(*this, *sound_, *music_);
    grid_->switched.add(*this, [this](bool on) { keyMapGrid(on); });
    ui().on(continue_, [this] { goOn(); });
    ui().on(exit_, [this] { leave(); });
}

// A fight for a city is lost then. The record of a mission was written when the round began; there is none in the first one.
void PausePanel::leave()
{
    MsgDialog::ask(
        ui(), whatIsLost(), [this] { ui().leave(); }, true);
}

std::string PausePanel::whatIsLost() const
{
    const auto& city = board().mBattle.city;
    if (!city) return Msg::getMsgByKey(board().RoundCount() < 2 ? "key_leaveFirstRound" : "key_leaveRound");
    const std::string question =
        city->playerAttacks ? Msg::getMsgByKey("key_leaveFight") : Msg::getMsgByKey("key_leaveCity", city->data()->mName);
    return retreatTold(question, board().mFight.retreat());
}

void PausePanel::show()
{
    ui().putSkipAside(true);
    open();
}

void PausePanel::goOn()
{
    close();
    ui().putSkipAside(false);
}

void PausePanel::keyMapGrid(bool shown)
{
    PlayerData::m_showGrid = shown;
    PlayerData::saveToFile();
    AudioManager::playAudio(shown ? "switch_on" : "switch_off");
    board().screen().grid(shown);
}
