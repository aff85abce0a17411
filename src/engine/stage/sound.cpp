#include "sound.h"

#include "engine/scene/files.h"
#include "engine/scene/log.h"
#include "engine/scene/resources.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <chrono>

namespace engine {

namespace {
constexpr int channels = 32, musicChannel = channels; // the music's is none of the mixer's
constexpr double longClip = 20;                       // seconds: from here on it is read while it plays
constexpr double quickClip = 1;                       // up to here no frame is late for it
constexpr int fading = 400;                           // milliseconds

// Ogg pages begin with "OggS"; the last one tells how many samples there are, the first one how many make a second.
double lengthOf(const Bytes& ogg)
{
    const std::string_view text(reinterpret_cast<const char*>(ogg.data()), ogg.size());
    const auto number = [&](std::size_t at, int bytes) {
        std::uint64_t value = 0;
        for (int i = 0; i < bytes; ++i) value |= std::uint64_t(ogg[at + std::size_t(i)]) << (8 * i);
        return double(value);
    };
    const std::size_t header = text.find("\x01vorbis"), last = text.rfind("OggS");
    if (!text.starts_with("OggS") || header == text.npos || header + 16 > ogg.size() || last + 14 > ogg.size()) return 0;
    const double rate = number(header + 12, 4);
    return rate > 0 ? number(last + 6, 8) / rate : 0;
}

int loudness(float volume) { return int(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME + .5f); }
}

Sound::Sound(bool heard) : plays_(channels + 1)
{
    if (heard) open();
    if (heard && !heard_) logInfo("there is no sound device");
    Resources::dropUnused().add(drop_);
    current = this;
}

Sound::~Sound()
{
    Resources::dropUnused().remove(drop_);
    current = nullptr;
    if (heard_) shut();
}

void Sound::open()
{
    const bool device = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && SDL_GetNumAudioDevices(0) > 0;
    if (device) Mix_Init(MIX_INIT_OGG); // not by two threads at the same time
    heard_ = device && Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
    if (heard_) Mix_AllocateChannels(channels);
}

void Sound::shut()
{
    Mix_HaltChannel(-1);
    music_.reset();
    clips_.clear();
    Mix_CloseAudio();
    heard_ = false;
}

void Sound::deviceLeft()
{
    if (!heard_) return;
    shut();
    opensAt_ = now_;
}

Sound::Clip& Sound::find(const std::string& path)
{
    const auto [known, fresh] = clips_.try_emplace(path);
    Clip& clip = known->second;
    if (!fresh) return clip;
    const auto file = Resources::file(path, {".ogg"});
    const auto bytes = file ? readFile(*file) : std::nullopt;
    if (bytes) clip = {*file, lengthOf(*bytes)};
    if (clip.length <= 0) logOnce(LogLevel::error, fmt::format("{}: this sound {}", path, bytes ? "can't be read" : "is missing"));
    return clip;
}

void Sound::dropUnused()
{
    if (!heard_) return;
    for (auto& [path, clip] : clips_) {
        bool used = false;
        for (int c = 0; c < channels; ++c) used |= Mix_Playing(c) && Mix_GetChunk(c) == clip.chunk.get();
        if (!used) clip.chunk.reset();
    }
}

bool Sound::ready(Clip& clip)
{
    using namespace std::chrono_literals;
    if (!heard_ || clip.chunk || (clip.length > longClip && !Mix_PlayingMusic())) return true;
    if (clip.length > longClip && Mix_FadingMusic() == MIX_FADING_OUT) return false; // one piece after the other
    const auto load = [file = clip.file] { return std::shared_ptr<Mix_Chunk>(Mix_LoadWAV(file.c_str()), Mix_FreeChunk); };
    if (clip.length <= quickClip)
        clip.chunk = load();
    else if (!clip.coming.valid())
        clip.coming = std::async(std::launch::async, load);
    else if (clip.coming.wait_for(0s) == std::future_status::ready)
        clip.chunk = clip.coming.get();
    return !clip.coming.valid();
}

// The channel that plays it now.
int Sound::play(Clip& clip, bool loop, float volume)
{
    if (!heard_) return -1;
    int channel = -1;
    if (clip.length > longClip && !Mix_PlayingMusic()) {
        Mix_Music* music = Mix_LoadMUS(clip.file.c_str());
        music_.reset(music, Mix_FreeMusic);
        Mix_VolumeMusic(loudness(volume));
        const double place = loop ? std::fmod(now_ - lastPiece_.began, clip.length) : 0;
        if (music && Mix_FadeInMusicPos(music, loop ? -1 : 0, place > 0 ? fading : 0, place) == 0) channel = musicChannel;
    }
    if (channel < 0) {
        channel = clip.chunk ? Mix_PlayChannel(-1, clip.chunk.get(), loop ? -1 : 0) : -1;
        if (channel >= 0) Mix_Volume(channel, loudness(volume));
    }
    if (channel >= 0) plays_[std::size_t(channel)] = ++playCount_;
    return channel;
}

void Sound::sound(Voice& voice)
{
    Clip& clip = find(voice.clip);
    voice.waits = !ready(clip);
    if (voice.waits) return;
    voice.channel = play(clip, voice.loop, voice.volume);
    voice.play = playCount_;
}

// Its channel may have gone on to something else.
bool Sound::sounds(const Voice& v) const
{
    return v.channel >= 0 && plays_[std::size_t(v.channel)] == v.play &&
           (v.channel == musicChannel ? Mix_PlayingMusic() : Mix_Playing(v.channel)) != 0;
}

void Sound::silence(Voice& voice)
{
    if (sounds(voice)) voice.channel == musicChannel ? Mix_FadeOutMusic(fading) : Mix_FadeOutChannel(voice.channel, fading);
    voice.channel = -1;
}

int Sound::start(const std::string& path, bool loop, float volume)
{
    const double length = find(path).length;
    if (length <= 0) return -1;
    if (loop && length > longClip && path != lastPiece_.clip) lastPiece_ = {path, now_};
    Voice& voice = voices_[++voiceCount_];
    voice.clip = path;
    voice.began = now_;
    voice.loop = loop;
    voice.volume = volume;
    sound(voice);
    return voiceCount_;
}

void Sound::stop(int voice)
{
    const auto found = voices_.find(voice);
    if (found == voices_.end()) return;
    silence(found->second);
    voices_.erase(found);
}

bool Sound::playing(int voice)
{
    const auto found = voices_.find(voice);
    return found != voices_.end() && (found->second.loop || now_ - found->second.began < find(found->second.clip).length);
}

void Sound::change(int voice, bool loop, float volume)
{
    const auto found = voices_.find(voice);
    if (found == voices_.end()) return;
    Voice& v = found->second;
    v.volume = volume;
    if (sounds(v)) v.channel == musicChannel ? Mix_VolumeMusic(loudness(volume)) : Mix_Volume(v.channel, loudness(volume));
    if (loop == v.loop) return;
    // The mixer can't change its mind: what is to go on begins anew when it ends, and what is to end is stopped then.
    const double length = find(v.clip).length;
    if (v.loop) v.began = now_ - std::fmod(now_ - v.began, length);
    v.loop = loop;
}

void Sound::once(const std::string& path, float volume)
{
    Clip& clip = find(path);
    if (clip.length <= 0) return;
    ready(clip) ? void(play(clip, false, volume)) : later_.push_back({path, volume}); // in the next frame
}

void Sound::pause(bool paused)
{
    if (!heard_) return;
    paused ? Mix_Pause(-1) : Mix_Resume(-1);
    paused ? Mix_PauseMusic() : Mix_ResumeMusic();
}

void Sound::advance(double seconds)
{
    now_ += seconds;
    if (opensAt_ >= 0 && now_ >= opensAt_) {
        constexpr double pause = 2;
        SDL_QuitSubSystem(SDL_INIT_AUDIO); // the server that it knew is gone
        open();
        opensAt_ = heard_ ? -1 : now_ + pause;
    }
    const auto later = std::exchange(later_, {});
    for (const Later& l : later) once(l.clip, l.volume);
    for (auto next = voices_.begin(); next != voices_.end();) {
        const auto voice = next++;
        if (!playing(voice->first))
            stop(voice->first);
        else if (heard_ && (voice->second.loop || voice->second.waits) && !sounds(voice->second))
            sound(voice->second);
    }
}

}
