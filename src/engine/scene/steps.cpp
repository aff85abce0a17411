#include "steps.h"

#include "waits.h"

#include <algorithm>

namespace engine {

Waits& Waits::all()
{
    static Waits& waits = *new Waits; // steps of objects that outlive main still unregister
    return waits;
}

void Waits::add(Wait& wait)
{
    if (wait.length_ <= 0) { // no time is a frame, even while the game's time stands still
        wait.clock_ = Wait::Clock::frames;
        wait.length_ = 1;
    }
    wait.due_ = now_[int(wait.clock_)] + wait.length_;
    wait.order_ = ++order_;
    waits_[int(wait.clock_)].emplace(Key{wait.due_, wait.order_}, &wait);
}

void Waits::remove(Wait& wait) { waits_[int(wait.clock_)].erase({wait.due_, wait.order_}); }

std::vector<Waits::Key> Waits::due(Wait::Clock clock) const
{
    std::vector<Key> keys;
    for (const auto& [key, wait] : waits_[int(clock)]) {
        if (key.first > now_[int(clock)] + 1e-9) break;
        keys.push_back(key);
    }
    return keys;
}

std::coroutine_handle<> Waits::take(Wait::Clock clock, const Key& key)
{
    auto& waits = waits_[int(clock)];
    const auto place = waits.find(key);
    if (place == waits.end()) return {}; // an earlier one of this frame ended these steps
    const auto steps = place->second->steps_;
    waits.erase(place);
    return steps;
}

void Waits::setTimes(double game, double real, double frame)
{
    now_[0] = game;
    now_[1] = real;
    now_[2] = frame;
}

void Waits::clear()
{
    for (auto& waits : waits_) waits.clear();
    told.clear();
}

Wait::Wait(Clock clock, double length) : clock_(clock), length_(length) {}
Wait::~Wait()
{
    if (steps_) Waits::all().remove(*this);
}

void Wait::await_suspend(std::coroutine_handle<> steps)
{
    steps_ = steps;
    Waits::all().add(*this);
}

struct Signal::State {
    bool told = false;
    std::vector<Awaiter*> waiting;
};

Signal::Signal() : state_(std::make_shared<State>()) {}
bool Signal::told() const { return state_->told; }

void Signal::tell()
{
    state_->told = true;
    auto& told = Waits::all().told;
    told.insert(told.end(), state_->waiting.begin(), state_->waiting.end());
    state_->waiting.clear();
}

bool Signal::Awaiter::await_ready() const { return state_->told; }

void Signal::Awaiter::await_suspend(std::coroutine_handle<> steps)
{
    steps_ = steps;
    state_->waiting.push_back(this);
}

Signal::Awaiter::~Awaiter()
{
    if (!steps_) return;
    std::erase(state_->waiting, this);
    std::erase(Waits::all().told, this);
}

}
