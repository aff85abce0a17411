#pragma once
// What the screen is made of, from back to front: finished pictures and plain areas at their places.
#include "pixels.h"

#include <vector>

union pixman_image;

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

// Pixman's view of some pixels. It remembers what it was last used for, so each thread has its own.
struct PixelView {
    pixman_image* image;
    explicit PixelView(const Pixels& pixels);
    ~PixelView();
    PixelView(const PixelView&) = delete;
    PixelView& operator=(const PixelView&) = delete;
};

void put(const Stamp& stamp, const PixelView& screen, const Box& within);

}
