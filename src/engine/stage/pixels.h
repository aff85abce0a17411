#pragma once
// A picture in memory: four bytes a pixel, blue first, colours multiplied by alpha, rows from the top.
// What is done to it here is slow and done once; the result is kept and put on the screen as it is.
#include "engine/scene/values.h"
#include "pixel_memory.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

// Whole pixels, y down.
struct Box {
    int x = 0, y = 0, w = 0, h = 0;

    [[nodiscard]] bool empty() const { return w <= 0 || h <= 0; }
    [[nodiscard]] Box with(const Box& other) const; // what both cover
    [[nodiscard]] Box moved(int dx, int dy) const { return {x + dx, y + dy, w, h}; }
    bool operator==(const Box&) const = default;
};

// The nearest pixel. What lies halfway between two goes the same way wherever it is, though its place is not exact.
[[nodiscard]] inline int wholePixel(float place) { return int(std::floor(place + .5f + 1 / 64.f)); }

class Pixels {
public:
    Pixels(int width, int height); // clear
    struct Later {
        bool opaque = false; // as it will be
    };
    Pixels(int width, int height, Later later); // has no rows before makeRoom(), which another thread may call
    void makeRoom();                            // clear
    void giveRoomBack() { data_.reset(); }
    [[nodiscard]] bool hasRoom() const { return data_ || packed(); }
    Pixels(const Pixels&) = delete;
    Pixels& operator=(const Pixels&) = delete;

    [[nodiscard]] int width() const { return width_; }
    [[nodiscard]] int height() const { return height_; }
    [[nodiscard]] std::size_t bytes() const { return std::size_t(width_) * std::size_t(height_) * (packed() ? 1 : 4); }
    [[nodiscard]] std::uint32_t* row(int y) { return data_.get() + std::size_t(y) * std::size_t(width_); }
    [[nodiscard]] const std::uint32_t* row(int y) const { return data_.get() + std::size_t(y) * std::size_t(width_); }

    // Nothing of it lets through what is below, or nothing of it is seen, or all of it is alike. Known after look().
    [[nodiscard]] bool opaque() const { return opaque_; }
    [[nodiscard]] bool clear() const { return clear_; }
    [[nodiscard]] bool plain() const { return plain_; }
    void look();

    // Up to 256 colours take a byte a pixel, for what is kept but seldom read. Packed pixels have no rows.
    void pack(); // where the colours are few enough
    [[nodiscard]] bool packed() const { return !places_.empty(); }
    void copyRow(int x, int y, int count, std::uint32_t* to) const; // packed or not

private:
    int width_, height_;
    std::vector<std::uint8_t> places_; // in the colours, while it is packed
    std::vector<std::uint32_t> colors_;
    Room data_;
    bool opaque_ = false, clear_ = false, plain_ = false;
};
using PixelsRef = std::shared_ptr<const Pixels>;

[[nodiscard]] std::uint32_t premultiplied(Color color);

// The part of a picture at another size, sharp and without flicker. `to` is where it lies in the target, and may begin between
// two pixels.
void resample(const Pixels& source, Area part, Pixels& target, Area to, bool mirrorX = false, bool mirrorY = false);
void premultiply(Pixels& pixels); // colours that a file keeps apart from alpha
void turnGrey(Pixels& pixels);
void tint(Pixels& pixels, Color color); // its alpha is left to the screen
// Keeps what lies between two angles around the middle, in degrees clockwise from the top.
void keepSector(Pixels& pixels, float from, float to);
void keepShape(Pixels& pixels, const Pixels& shape); // of the same size: what it covers
// A shape becomes no less opaque than another one times a strength.
void spread(const std::uint8_t* from, std::uint8_t* shape, std::size_t count, float strength);

}
