#include "random.h"

namespace engine {

int Random::range(int low, int high)
{
    if (high <= low) return low;
    return std::uniform_int_distribution<int>(low, high - 1)(source_);
}

float Random::range(float low, float high)
{
    constexpr std::uint32_t steps = 1u << 24; // both ends can be drawn, which the library's own distribution does not offer
    return low + (high - low) * (float(std::uniform_int_distribution<std::uint32_t>(0, steps)(source_)) / float(steps));
}

Random& Random::game()
{
    static Random random(std::random_device{}());
    return random;
}

Random& Random::looks()
{
    static Random random(std::random_device{}());
    return random;
}

}
