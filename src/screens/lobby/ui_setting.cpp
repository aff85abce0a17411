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
    m_sound->setSilently(PlayerData::m_soundVolume);
    m_music->setSilently(PlayerData::m_musicVolume);
    m_sound->moved.add(*this, AudioManager::setSoundVolume);
    m_music->moved.add(*this, AudioManager::setMusicVolume);
    mGridBtn->setSilently(PlayerData::m_showGrid);
    m_knob->setLocalPosition({placeOf(PlayerData::m_showGrid), 0});
    mGridBtn->switched.add(*this, [this](bool on) { keyMapGrid(on); });
    on(m_exit, [this] { keyExit(); });
    m_save.node().setShown(Market::here().cloudSaves());
    on(m_save, [this] {
        UIManager::LoadDialg(int(View_Id::ui_backup));
        keyExit();
    });
}

void ui_setting::keyMapGrid(bool shown)
{
    PlayerData::m_showGrid = shown;
    PlayerData::saveToFile();
    moveLocalXTo(*m_knob, placeOf(shown), .15);
    AudioManager::playAudio(shown ? "switch_on" : "switch_off");
}

void ui_setting::keyExit()
{
    PlayerData::storeSettings();
    close();
}
