#include "sound_source.h"

namespace engine {

REGISTER_COMPONENT(SoundSource)

SoundPlayer* SoundPlayer::current = nullptr;

void SoundSource::fields(Fields& f)
{
    f("clip", &SoundSource::clip_);
    f("loop", &SoundSource::loop_);
    f("volume", &SoundSource::volume_);
    f("muted", &SoundSource::muted_);
    f("playAtStart", &SoundSource::playAtStart_);
}

void SoundSource::onEnable()
{
    if (playAtStart_ && !clip_.empty()) play();
}
void SoundSource::onDisable() { stop(); }

void SoundSource::setClip(std::string path)
{
    if (path == clip_) return;
    stop();
    clip_ = std::move(path);
}

void SoundSource::play()
{
    stop();
    if (SoundPlayer::current && running() && !clip_.empty()) voice_ = SoundPlayer::current->start(clip_, loop_, muted_ ? 0 : volume_);
}

void SoundSource::stop()
{
    if (SoundPlayer::current && voice_ >= 0) SoundPlayer::current->stop(voice_);
    voice_ = -1;
}

bool SoundSource::playing() const { return SoundPlayer::current && voice_ >= 0 && SoundPlayer::current->playing(voice_); }

void SoundSource::setLoop(bool loop)
{
    loop_ = loop;
    if (playing()) SoundPlayer::current->change(voice_, loop_, muted_ ? 0 : volume_);
}

void SoundSource::setVolume(float volume)
{
    volume_ = volume;
    setLoop(loop_);
}

void SoundSource::setMuted(bool muted)
{
    muted_ = muted;
    setLoop(loop_);
}

void SoundSource::playOnce(const std::string& path, float volume)
{
    if (SoundPlayer::current && running()) SoundPlayer::current->once(path, volume);
}

}
