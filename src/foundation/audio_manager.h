#pragma once
// Effects and music by their names below "audios/", as loud as the player wants them. Of an effect with several takes (atk_line,
// atk_line_2 ...) any one is heard.
#include "engine/scene/sound_source.h"

struct AudioManager {
    static inline engine::Handle<engine::SoundSource> m_defaultPlayer; // the scene's main camera has it
    static inline std::string m_lastLoop;                              // the piece that went on and on last, maybe in a scene that is gone
    static inline bool m_musicEnable = true, m_soundEnable = true;
    static inline float m_musicVolume = 1, m_soundVolume = 1; // 0 to 1
    static inline float m_wantedMusic = 1, m_wantedSound = 1; // by the player; a scene may be quieter for a while

    // An effect beside whatever plays; with a loudness below 1 it is heard from afar. What a whole army does in one frame is heard once.
    static void playAudio(const std::string& clipName, float loudness = 1);
    static void playAudio(engine::SoundSource& source, const std::string& clipName); // one that can be ended
    // Goes on when the same piece is playing already. While music is off the piece waits until it is on again.
    static void playMusic(engine::Handle<engine::SoundSource> ads, const std::string& str, bool loop);
    static void changeBGVal(); // the music's own volume again
    static void closeBG() { isCloseAudio(m_musicEnable); }
    static void isCloseAudio(bool val); // false ends the music, true starts it

    // What a slider tells. Music at 0 is switched off.
    static void setMusicVolume(float volume);
    static void setSoundVolume(float volume);
};
