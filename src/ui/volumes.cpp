/*
 * Ties two sliders to the stored volumes: their positions are loaded first, then moving one sets
 * the audio manager's volume and letting go plays a click and stores the settings.
 */
#include "ui/volumes.h"

#include "foundation/audio_manager.h"
#include "profile/player_data.h"

void bindVolumes(Component& owner, Slider& sound, Slider& music)
{
    sound.setSilently(PlayerData::m_soundVolume);
    music.setSilently(PlayerData::m_musicVolume);
    sound.moved.add(owner, AudioManager::setSoundVolume);
    music.moved.add(owner, AudioManager::setMusicVolume);
    for (Slider* slider : {&sound, &music})
        slider->released.add(owner, [] {
            AudioManager::playAudio("Click_normal");
            PlayerData::storeSettings();
        });
}
