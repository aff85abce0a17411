#pragma once
// Writes down what a player would hear, and when, in seconds from its making: tools/mix.py makes sounds and a picture of it.
//
//     0.000 start 7 audios/battle_france loop 1    what can be ended: its number, its clip and how loud it is
//     12.350 once audios/atk_line 0.8
//     14.500 turn 7 loop 0.1                       louder or softer from now on
//     90.000 stop 7
#include "engine/scene/sound_source.h"

#include <fstream>

namespace engine {

class Listener : public SoundPlayer {
public:
    explicit Listener(const std::string& file); // hears what plays beside it
    ~Listener() override;
    Listener(const Listener&) = delete;
    Listener& operator=(const Listener&) = delete;

    int start(const std::string& clip, bool loop, float volume) override;
    void stop(int voice) override;
    bool playing(int voice) override { return player_->playing(voice); }
    void change(int voice, bool loop, float volume) override;
    void once(const std::string& clip, float volume) override;

private:
    std::ostream& line();
    SoundPlayer* player_ = current;
    std::ofstream out_;
    double began_ = 0;
};

}
