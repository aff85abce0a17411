#pragma once
// Music that goes on while the scene changes: the tune from the start of a mission into its loading screen. It is as loud as the
// player wants music, and silent when it is switched off.
#include "engine/scene/sound_source.h"
#include "foundation/singleton.h"
#include "foundation/types.h"

class KeepMusic : public Singleton<KeepMusic> {
public:
    void onCreate() override;
    void playClip(const std::string& clipName);
    void clearClip(); // ends it

private:
    Handle<SoundSource> m_musicPlayer;
};
