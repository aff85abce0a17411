#pragma once
// Uniform random numbers. Formulas take a Random so that a test can seed it; everything else uses the game's own, and what only
// looks so another one, so that the same numbers give the same battle whether it is seen or not.
#include <cstdint>
#include <random>

namespace engine {

class Random {
public:
    explicit Random(std::uint64_t seed) : source_(seed) {}
    // From low to below high; low when the range is empty.
    [[nodiscard]] int range(int low, int high);
    // From low to high, both included.
    [[nodiscard]] float range(float low, float high);
    void seed(std::uint64_t seed) { source_.seed(seed); }
    [[nodiscard]] static Random& game();  // seeded by the machine
    [[nodiscard]] static Random& looks(); // the same: sparks, shaking, scattered coins

private:
    std::mt19937_64 source_;
};

}
