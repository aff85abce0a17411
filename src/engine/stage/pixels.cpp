#include "pixels.h"

#include <pixman.h>

#include <algorithm>
#include <new>
#include <numbers>
#include <vector>

namespace engine {

Box Box::with(const Box& o) const
{
    const int left = std::max(x, o.x), top = std::max(y, o.y);
    return {left, top, std::max(0, std::min(x + w, o.x + o.w) - left), std::max(0, std::min(y + h, o.y + o.h) - top)};
}

Pixels::Pixels(int width, int height)
    : width_(std::max(1, width)), height_(std::max(1, height)), data_(new std::uint32_t[bytes() / 4]()),
      image_(pixman_image_create_bits(PIXMAN_a8r8g8b8, width_, height_, data_.get(), width_ * 4))
{
    if (!image_) throw std::bad_alloc();
}

Pixels::~Pixels() { pixman_image_unref(image_); }

void Pixels::look()
{
    std::uint32_t all = 0xffffffff, any = 0;
    for (std::size_t i = 0, n = bytes() / 4; i < n; ++i) {
        all &= data_[i];
        any |= data_[i];
    }
    opaque_ = all >> 24 == 255;
    clear_ = any == 0;
}

std::uint32_t premultiplied(Color c)
{
    const auto byte = [](float v) { return std::uint32_t(std::clamp(v, 0.f, 1.f) * 255 + .5f); };
    const float a = std::clamp(c.a, 0.f, 1.f);
    return byte(a) << 24 | byte(c.r * a) << 16 | byte(c.g * a) << 8 | byte(c.b * a);
}

// ---------------------------------------------------------------- other sizes
namespace {
using Quad = float __attribute__((vector_size(16)));          // a pixel's four values
using Bytes4 = std::uint8_t __attribute__((vector_size(4)));

Quad toQuad(std::uint32_t pixel) { return __builtin_convertvector(reinterpret_cast<Bytes4&>(pixel), Quad); }

std::uint32_t toPixel(Quad q)
{
    const int a = std::clamp(int(q[3] + .5f), 0, 255);
    const auto part = [a](float v) { return std::uint32_t(std::clamp(int(v + .5f), 0, a)); }; // never brighter than its alpha
    return std::uint32_t(a) << 24 | part(q[2]) << 16 | part(q[1]) << 8 | part(q[0]);
}

// Which source pixels make up each target pixel of one direction.
struct Weights {
    struct Taps {
        int first = 0;
        std::size_t start = 0, count = 0;
    };
    int begin = 0;                    // the first target pixel
    std::vector<Taps> taps;
    std::vector<float> values;
};

// A cubic that keeps edges sharp (Catmull-Rom).
float sharp(float x)
{
    x = std::abs(x);
    if (x < 1) return (1.5f * x - 2.5f) * x * x + 1;
    return x < 2 ? ((-.5f * x + 2.5f) * x - 4) * x + 2 : 0;
}

Weights weigh(float from, float length, int sourceEnd, float to, float toLength, int targetEnd, bool mirror)
{
    Weights w;
    const int low = std::clamp(int(std::floor(from)), 0, sourceEnd - 1), high = std::clamp(int(std::ceil(from + length)) - 1, low, sourceEnd - 1);
    w.begin = std::max(0, int(std::floor(to + 1e-3f)));
    const int end = std::min(targetEnd, int(std::ceil(to + toLength - 1e-3f)));
    const float step = length / toLength, width = std::max(1.f, step);
    for (int i = w.begin; i < end; ++i) {
        const float covered = std::min(float(i + 1), to + toLength) - std::max(float(i), to);
        const float along = std::clamp((float(i) + .5f - to) * step, 0.f, length);
        const float centre = from + (mirror ? length - along : along) - .5f;
        const int first = int(std::ceil(centre - 2 * width + 1e-4f)), last = int(std::floor(centre + 2 * width - 1e-4f));
        const int kept = std::clamp(first, low, high);
        Weights::Taps taps{kept, w.values.size(), std::size_t(std::clamp(last, low, high) - kept + 1)};
        w.values.resize(taps.start + taps.count);
        float sum = 0;
        for (int s = first; s <= last; ++s) {
            const float value = sharp((float(s) - centre) / width);
            w.values[taps.start + std::size_t(std::clamp(s, low, high) - kept)] += value;
            sum += value;
        }
        for (std::size_t n = 0; n < taps.count; ++n) w.values[taps.start + n] *= std::min(1.f, covered) / sum;
        w.taps.push_back(taps);
    }
    return w;
}
}

void resample(const Pixels& source, Area part, Pixels& target, Area to, bool mirrorX, bool mirrorY)
{
    if (part.w <= 0 || part.h <= 0 || to.w <= 0 || to.h <= 0) return;
    const Weights across = weigh(part.x, part.w, source.width(), to.x, to.w, target.width(), mirrorX);
    const Weights down = weigh(part.y, part.h, source.height(), to.y, to.h, target.height(), mirrorY);
    if (across.taps.empty()) return;
    int low = source.width(), high = 0; // the columns that are needed
    for (const auto& t : across.taps) {
        low = std::min(low, t.first);
        high = std::max(high, t.first + int(t.count));
    }
    std::vector<Quad> line(std::size_t(high - low));
    for (std::size_t y = 0; y < down.taps.size(); ++y) {
        const auto& rows = down.taps[y];
        std::ranges::fill(line, Quad{});
        for (std::size_t n = 0; n < rows.count; ++n) {
            const float weight = down.values[rows.start + n];
            if (weight == 0) continue;
            const std::uint32_t* pixels = source.row(rows.first + int(n)) + low;
            for (std::size_t x = 0; x < line.size(); ++x) line[x] += toQuad(pixels[x]) * weight;
        }
        std::uint32_t* out = target.row(down.begin + int(y)) + across.begin;
        for (const auto& t : across.taps) {
            Quad sum{};
            for (std::size_t n = 0; n < t.count; ++n) sum += line[std::size_t(t.first - low) + n] * across.values[t.start + n];
            *out++ = toPixel(sum);
        }
    }
}

// ---------------------------------------------------------------- colours and shapes
namespace {
// 256 leaves a value as it is; none becomes larger than its alpha.
std::uint32_t scaled(std::uint32_t pixel, std::uint32_t blue, std::uint32_t green, std::uint32_t red, std::uint32_t alpha)
{
    const std::uint32_t a = (pixel >> 24) * alpha >> 8;
    return a << 24 | std::min(a, (pixel >> 16 & 255) * red >> 8) << 16 | std::min(a, (pixel >> 8 & 255) * green >> 8) << 8 | std::min(a, (pixel & 255) * blue >> 8);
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
    for (int y = 0; y < pixels.height(); ++y)
        for (std::uint32_t *p = pixels.row(y), *end = p + pixels.width(); p < end; ++p) *p = scaled(*p, b, g, r, 256);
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

}
