#pragma once
// What the screen is made of, from back to front: finished pictures and plain areas at their places.
#include "pixels.h"

#include <vector>

namespace engine {

struct Stamp {
    PixelsRef pixels{}; // none: an area of one colour
    Matrix place{};     // from its pixels to those of the screen
    Box where{};        // what it may cover, on the screen
    float alpha = 1;
    std::uint32_t color = 0; // premultiplied, where there are no pixels
    std::uint64_t looks = 0; // the same for what looks the same

    [[nodiscard]] static Stamp area(const Box& where, Color color);
    [[nodiscard]] bool straight() const;            // pixel on pixel
    [[nodiscard]] bool hides(const Box& box) const; // nothing below it is seen there
};

void put(const Stamp& stamp, Pixels& screen, const Box& within);

}
