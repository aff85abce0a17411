#include "foundation/keep_music.h"

#include "engine/scene/world.h"
#include "foundation/audio_manager.h"

REGISTER_COMPONENT(KeepMusic)

void KeepMusic::onCreate()
{
    if (!becomeInstance()) return;
    surviveScenes(node());
    m_musicPlayer = node().the<SoundSource>();
}

void KeepMusic::playClip(const std::string& clipName)
{
    if (!AudioManager::m_musicEnable) return;
    m_musicPlayer->setClip("audios/" + clipName);
    m_musicPlayer->setVolume(AudioManager::m_musicVolume);
    m_musicPlayer->play();
}

void KeepMusic::clearClip() { m_musicPlayer->setClip(""); }
