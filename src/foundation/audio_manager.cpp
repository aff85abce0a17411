#include "foundation/audio_manager.h"

#include "engine/scene/log.h"
#include "engine/scene/random.h"
#include "engine/scene/resources.h"
#include "engine/scene/world.h"

namespace {
std::string anyTake(const std::string& clipName)
{
    const std::string first = "audios/" + clipName;
    const auto take = [&first](int number) { return number == 1 ? first : fmt::format("{}_{}", first, number); };
    int takes = 1;
    while (engine::Resources::has(take(takes + 1))) ++takes;
    static std::map<std::string, int> heard;
    int& last = heard[clipName];
    const int others = takes - (takes > 1 && last > 0);
    int next = engine::Random::looks().range(1, others + 1);
    if (others < takes && next >= last) ++next;
    return take(last = next);
}

bool firstInThisFrame(const std::string& clipName)
{
    static std::map<std::string, double> heard;
    const double now = engine::realTime();
    const auto [last, fresh] = heard.try_emplace(clipName, now);
    return std::exchange(last->second, now) != now || fresh;
}
}

void AudioManager::playAudio(const std::string& clipName, float loudness)
{
    if (m_soundEnable && m_defaultPlayer && firstInThisFrame(clipName))
        m_defaultPlayer->playOnce(anyTake(clipName), loudness * m_soundVolume);
}

void AudioManager::playAudio(engine::SoundSource& source, const std::string& clipName)
{
    source.setClip(anyTake(clipName));
    source.setVolume(m_soundVolume);
    if (m_soundEnable) source.play();
}

void AudioManager::playMusic(engine::Handle<engine::SoundSource> ads, const std::string& str, bool loop)
{
    const std::string clip = "audios/" + str;
    if (!ads || (ads->clip() == clip && ads->playing())) return;
    if (!engine::Resources::has(clip)) return engine::logError("audio clip:{} is not exist!", str);
    if (loop) m_lastLoop = str;
    ads->stop();
    ads->setClip(clip);
    ads->setLoop(loop);
    ads->setVolume(m_musicVolume);
    if (m_musicEnable) ads->play();
}

void AudioManager::changeBGVal()
{
    if (m_defaultPlayer) m_defaultPlayer->setVolume(m_musicVolume);
}

void AudioManager::isCloseAudio(bool val)
{
    if (!m_defaultPlayer) return;
    if (val)
        m_defaultPlayer->play();
    else
        m_defaultPlayer->stop();
}

void AudioManager::setMusicVolume(float volume)
{
    m_musicVolume = m_wantedMusic = volume;
    changeBGVal();
    if ((volume > 0) == m_musicEnable) return;
    m_musicEnable = volume > 0;
    closeBG();
}

void AudioManager::setSoundVolume(float volume) { m_soundVolume = m_wantedSound = volume; }
