#include "pixels.h"

#include "wide.h"

#include <algorithm>
#include <array>
#include <numbers>
#include <utility>

namespace engine {

Box Box::with(const Box& o) const
{
    const int left = std::max(x, o.x), top = std::max(y, o.y);
    return {left, top, std::max(0, std::min(x + w, o.x + o.w) - left), std::max(0, std::min(y + h, o.y + o.h) - top)};
}

Pixels::Pixels(int width, int height, Later later) : width_(std::max(1, width)), height_(std::max(1, height)), opaque_(later.opaque) {}
Pixels::Pixels(int width, int height) : Pixels(width, height, Later()) { makeRoom(); }
void Pixels::makeRoom() { data_ = takeRoom(bytes()); }

void Pixels::pack()
{
    constexpr std::size_t slots = 1024;
    std::array<std::uint16_t, slots> found{}; // one more than the place of the colour that hashes to it
    std::vector<std::uint8_t> places(bytes() / 4);
    std::vector<std::uint32_t> colors;
    for (std::size_t i = 0; i < places.size(); ++i) {
        const std::uint32_t color = data_[i];
        if (i > 0 && color == data_[i - 1]) {
            places[i] = places[i - 1];
            continue;
        }
        std::size_t slot = (color * 0x9e3779b1u) >> 22;
        while (found[slot] && colors[found[slot] - 1u] != color) slot = (slot + 1) % slots;
        if (!found[slot]) {
            if (colors.size() == 256) return;
            colors.push_back(color);
            found[slot] = std::uint16_t(colors.size());
        }
        places[i] = std::uint8_t(found[slot] - 1);
    }
    places_ = std::move(places);
    colors_ = std::move(colors);
    data_.reset();
}

void Pixels::copyRow(int x, int y, int count, std::uint32_t* to) const
{
    if (!packed()) return void(std::copy_n(row(y) + x, count, to));
    const std::uint8_t* from = places_.data() + std::size_t(y) * std::size_t(width_) + x;
    for (const std::uint32_t* end = to + count; to < end;) *to++ = colors_[*from++];
}

std::uint32_t premultiplied(Color c)
{
    const auto byte = [](float v) { return std::uint32_t(std::clamp(v, 0.f, 1.f) * 255 + .5f); };
    const float a = std::clamp(c.a, 0.f, 1.f);
    return byte(a) << 24 | byte(c.r * a) << 16 | byte(c.g * a) << 8 | byte(c.b * a);
}

// ---------------------------------------------------------------- colours and shapes
namespace {
// 256 leaves a value as it is; none becomes larger than its alpha.
std::uint32_t scaled(std::uint32_t pixel, std::uint32_t blue, std::uint32_t green, std::uint32_t red, std::uint32_t alpha)
{
    const std::uint32_t a = (pixel >> 24) * alpha >> 8;
    return a << 24 | std::min(a, (pixel >> 16 & 255) * red >> 8) << 16 | std::min(a, (pixel >> 8 & 255) * green >> 8) << 8 |
           std::min(a, (pixel & 255) * blue >> 8);
}

WIDE void tintRow(std::uint32_t* pixels, std::size_t count, std::uint32_t blue, std::uint32_t green, std::uint32_t red)
{
    for (std::size_t i = 0; i < count; ++i) pixels[i] = scaled(pixels[i], blue, green, red, 256);
}

WIDE void shapeRow(std::uint32_t* __restrict pixels, const std::uint32_t* shape, std::size_t count)
{
    for (std::size_t i = 0; i < count; ++i) {
        const std::uint32_t alpha = shape[i] >> 24, kept = alpha + (alpha >> 7); // 256 is all
        pixels[i] = scaled(pixels[i], kept, kept, kept, kept);
    }
}
}

void turnGrey(Pixels& pixels)
{
    for (int y = 0; y < pixels.height(); ++y)
        for (std::uint32_t *p = pixels.row(y), *end = p + pixels.width(); p < end; ++p) {
            const std::uint32_t grey = ((*p & 255) * 29 + (*p >> 8 & 255) * 150 + (*p >> 16 & 255) * 77) >> 8;
            *p = (*p & 0xff000000) | grey << 16 | grey << 8 | grey;
        }
}

void tint(Pixels& pixels, Color color)
{
    const auto part = [](float v) { return std::uint32_t(std::clamp(v, 0.f, 8.f) * 256 + .5f); };
    const std::uint32_t r = part(color.r), g = part(color.g), b = part(color.b);
    for (int y = 0; y < pixels.height(); ++y) tintRow(pixels.row(y), std::size_t(pixels.width()), b, g, r);
}

// Soft by a pixel at the two cuts.
void keepSector(Pixels& pixels, float from, float to)
{
    if (to - from >= 360) return;
    const Vec2 middle{float(pixels.width()) / 2, float(pixels.height()) / 2};
    const auto direction = [](float degrees) {
        const float turn = degrees * std::numbers::pi_v<float> / 180;
        return Vec2{std::sin(turn), -std::cos(turn)};
    };
    const Vec2 a = direction(from), b = direction(to);
    const bool wide = to - from > 180;
    for (int y = 0; y < pixels.height(); ++y)
        for (int x = 0; x < pixels.width(); ++x) {
            const Vec2 p = Vec2{float(x) + .5f, float(y) + .5f} - middle;
            const float behind = std::clamp(a.x * p.y - a.y * p.x + .5f, 0.f, 1.f); // past the first cut
            const float before = std::clamp(b.y * p.x - b.x * p.y + .5f, 0.f, 1.f);
            const auto kept = std::uint32_t(256 * (to <= from ? 0 : wide ? std::max(behind, before) : std::min(behind, before)));
            std::uint32_t& pixel = pixels.row(y)[x];
            pixel = scaled(pixel, kept, kept, kept, kept);
        }
}

WIDE void spread(const std::uint8_t* __restrict from, std::uint8_t* __restrict shape, std::size_t count, float strength)
{
    if (strength == 1)
        for (std::size_t i = 0; i < count; ++i) shape[i] = std::max(shape[i], from[i]);
    else
        for (std::size_t i = 0; i < count; ++i) shape[i] = std::max(shape[i], std::uint8_t(float(from[i]) * strength));
}

void keepShape(Pixels& pixels, const Pixels& shape)
{
    for (int y = 0; y < pixels.height(); ++y) shapeRow(pixels.row(y), shape.row(y), std::size_t(pixels.width()));
}

}
