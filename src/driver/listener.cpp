#include "listener.h"

#include "driver.h"
#include "engine/scene/world.h"

#include <fmt/format.h>

namespace engine {

Listener::Listener(const std::string& file) : out_(file), began_(realTime())
{
    if (!out_) throw DriverError(file + " can't be written");
    current = this;
}

Listener::~Listener()
{
    line() << "end\n";
    current = player_;
}

std::ostream& Listener::line() { return out_ << fmt::format("{:.3f} ", realTime() - began_); }

int Listener::start(const std::string& clip, bool loop, float volume)
{
    const int voice = player_->start(clip, loop, volume);
    if (voice >= 0) line() << fmt::format("start {} {} {} {}\n", voice, clip, loop ? "loop" : "plain", volume);
    return voice;
}

void Listener::stop(int voice)
{
    line() << fmt::format("stop {}\n", voice);
    player_->stop(voice);
}

void Listener::change(int voice, bool loop, float volume)
{
    line() << fmt::format("turn {} {} {}\n", voice, loop ? "loop" : "plain", volume);
    player_->change(voice, loop, volume);
}

void Listener::once(const std::string& clip, float volume)
{
    line() << fmt::format("once {} {}\n", clip, volume);
    player_->once(clip, volume);
}

}
