#include "screens/lobby/ui_setting.h"

#include "foundation/audio_manager.h"
#include "foundation/market.h"
#include "profile/player_data.h"

REGISTER_COMPONENT(ui_setting)

namespace {
constexpr float knobPlace = 18;
float placeOf(bool on) { return on ? knobPlace : -knobPlace; }
}

void ui_setting::onStart()
{
    BaseUI::onStart();
    sound_->setSilently(PlayerData::m_soundVolume);
    music_->setSilently(PlayerData::m_musicVolume);
    sound_->moved.add(*this, AudioManager::setSoundVolume);
    music_->moved.add(*this, AudioManager::setMusicVolume);
    mGridBtn->setSilently(PlayerData::m_showGrid);
    knob_->setLocalPosition({placeOf(PlayerData::m_showGrid), 0});
    mGridBtn->switched.add(*this, [this](bool on) { keyMapGrid(on); });
    on(exit_, [this] { keyExit(); });
    save_.node().setShown(Market::here().cloudSaves());
    on(save_, [this] {
        UIManager::LoadDialg(int(View_Id::ui_backup));
        keyExit();
    });
}

void ui_setting::keyMapGrid(bool shown)
{
    PlayerData::m_showGrid = shown;
    PlayerData::saveToFile();
    moveLocalXTo(*knob_, placeOf(shown), .15);
    AudioManager::playAudio(shown ? "switch_on" : "switch_off");
}

void ui_setting::keyExit()
{
    PlayerData::storeSettings();
    close();
}
