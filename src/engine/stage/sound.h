#pragma once
// Plays clips. Without a sound device, or on a hidden stage, nobody hears them, but they last as long. What is ended fades. Music that
// begins again before another piece was heard goes on as if it had never paused.
#include "engine/scene/callback.h"
#include "engine/scene/sound_source.h"

#include <future>
#include <map>
#include <memory>
#include <string>
#include <vector>

struct Mix_Chunk;

namespace engine {

class Sound : public SoundPlayer {
public:
    explicit Sound(bool heard);
    ~Sound() override;
    Sound(const Sound&) = delete;
    Sound& operator=(const Sound&) = delete;

    int start(const std::string& clip, bool loop, float volume) override;
    void stop(int voice) override;
    bool playing(int voice) override;
    void change(int voice, bool loop, float volume) override;
    void once(const std::string& clip, float volume) override;
    void advance(double seconds);
    void pause(bool paused); // all that is heard
    void deviceLeft();       // it may come again: a sound server that was started anew

private:
    struct Clip {
        std::string file;
        double length = 0; // seconds; 0: missing or broken
        std::shared_ptr<Mix_Chunk> chunk{};
        std::future<std::shared_ptr<Mix_Chunk>> coming{}; // a long one is unpacked beside the game
    };
    struct Voice {
        std::string clip;
        double began = 0;
        bool loop = false;
        int channel = -1; // none where nobody hears it
        int play = 0;     // which of all that the channel has played
        float volume = 1;
        bool waits = false; // for its clip
    };
    struct Piece {
        std::string clip;
        double began = 0;
    };
    struct Later {
        std::string clip;
        float volume;
    };
    Clip& find(const std::string& path);
    bool ready(Clip& clip); // and begins to make it so
    int play(Clip& clip, bool loop, float volume);
    void sound(Voice& voice);
    [[nodiscard]] bool sounds(const Voice& voice) const;
    void silence(Voice& voice);
    void dropUnused();
    void open();
    void shut();

    Callback<> drop_{[this] { dropUnused(); }};
    bool heard_ = false;
    std::map<std::string, Clip> clips_;
    std::map<int, Voice> voices_;
    std::vector<Later> later_;
    Piece lastPiece_;             // of the long ones that loop
    std::shared_ptr<void> music_; // the mixer's
    std::vector<int> plays_;      // the last one of each channel
    int voiceCount_ = 0, playCount_ = 0;
    double now_ = 0;
    double opensAt_ = -1; // when the lost device is tried again
};

}
