#pragma once
// What the screen is made of, from back to front: finished pictures and plain areas at their places.
#include "pixels.h"

#include <vector>

namespace engine {

struct Stamp {
    PixelsRef pixels{};                   // none: an area of one colour
    Matrix place{};                       // from its pixels to those of the screen
    Box where{};                          // what it may cover, on the screen
    float alpha = 1;
    std::uint32_t color = 0;              // premultiplied, where there are no pixels
    std::uint64_t looks = 0;              // the same for what looks the same

    [[nodiscard]] bool straight() const { return place.a == 1 && place.d == 1 && place.b == 0 && place.c == 0 && place.e == std::floor(place.e) && place.f == std::floor(place.f); }
};

void put(const Stamp& stamp, Pixels& screen, const Box& within);

}
