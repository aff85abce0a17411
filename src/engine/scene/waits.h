#pragma once
// The waits of all steps. Only the world turns them.
#include "steps.h"

#include <map>
#include <vector>

namespace engine {

class Waits {
public:
    static Waits& all();
    void add(Wait& wait);
    void remove(Wait& wait);
    // Resumes what is due, in the order of the due times; `between` runs before each one.
    template<class F> void resumeDue(F between)
    {
        for (const Wait::Clock clock : {Wait::Clock::game, Wait::Clock::real, Wait::Clock::frames})
            for (const Key& key : due(clock)) {
                between();
                if (const auto steps = take(clock, key)) steps.resume();
            }
    }
    // Steps whose signal was told since.
    template<class F> void resumeTold(F between)
    {
        while (!told.empty()) {
            between();
            if (told.empty()) return;
            Signal::Awaiter* next = told.front();
            told.erase(told.begin());
            std::exchange(next->steps_, {}).resume();
        }
    }
    void setTimes(double game, double real, double frame);
    void clear();

    std::vector<Signal::Awaiter*> told;

private:
    using Key = std::pair<double, std::uint64_t>;
    std::vector<Key> due(Wait::Clock clock) const;
    std::coroutine_handle<> take(Wait::Clock clock, const Key& key);
    std::map<Key, Wait*> waits_[3];
    double now_[3]{};
    std::uint64_t order_ = 0;
};

}
