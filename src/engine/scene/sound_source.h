#pragma once
// A place that sounds come from. It holds what should be heard; the stage plays it. Without a sound device it is silent
// and otherwise the same.
#include "node.h"

namespace engine {

class SoundSource : public Component {
public:
    static void fields(Fields& f);
    void onEnable() override;
    void onDisable() override;

    [[nodiscard]] const std::string& clip() const { return clip_; } // resource path; "" is none
    void setClip(std::string path);
    void play(); // from the beginning
    void stop();
    [[nodiscard]] bool playing() const;
    void setLoop(bool loop);
    void setVolume(float volume); // 0 to 1
    [[nodiscard]] float volume() const { return volume_; }
    void setMuted(bool muted);
    // An effect beside whatever plays; several overlap. Not bound to this source's volume.
    void playOnce(const std::string& path, float volume);

private:
    std::string clip_;
    bool loop_ = false, muted_ = false, playAtStart_ = false;
    float volume_ = 1;
    int voice_ = -1;
};

// What the stage provides; without one nothing plays.
class SoundPlayer {
public:
    virtual ~SoundPlayer() = default;
    virtual int start(const std::string& clip, bool loop, float volume) = 0; // a voice; -1 when there is no such clip
    virtual void stop(int voice) = 0;
    virtual bool playing(int voice) = 0;
    virtual void change(int voice, bool loop, float volume) = 0;
    virtual void once(const std::string& clip, float volume) = 0;
    static SoundPlayer* current;
};

}
