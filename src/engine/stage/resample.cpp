// The work on many pixels at once that decides how quickly a new screen appears.
#include "pixels.h"
#include "wide.h"

#include <algorithm>
#include <cstring>
#include <utility>
#include <vector>

namespace engine {

namespace {
using Quad = float __attribute__((vector_size(16))); // a pixel's four values
using Whole4 = std::int32_t __attribute__((vector_size(16)));
using Bytes4 = std::uint8_t __attribute__((vector_size(4)));

// Which source pixels make up each target pixel of one direction.
struct Weights {
    struct Taps {
        int first = 0;
        std::size_t start = 0, count = 0;
    };
    int begin = 0; // the first target pixel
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
    const int low = std::clamp(int(std::floor(from)), 0, sourceEnd - 1),
              high = std::clamp(int(std::ceil(from + length)) - 1, low, sourceEnd - 1);
    w.begin = std::max(0, int(std::floor(to + 1e-3f)));
    const int end = std::min(targetEnd, int(std::ceil(to + toLength - 1e-3f)));
    const float step = length / toLength, width = std::max(1.f, step);
    for (int i = w.begin; i < end; ++i) {
        const float covered = std::min(float(i + 1), to + toLength) - std::max(float(i), to);
        const float along = std::clamp((float(i) + .5f - to) * step, 0.f, length);
        const float centre = from + (mirror ? length - along : along) - .5f;
        const int first = int(std::ceil(centre - 2 * width + 1e-3f)), last = int(std::floor(centre + 2 * width - 1e-3f));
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

// Four rows at once spare three ways to memory.
WIDE void addRows(float* __restrict sum, const std::uint8_t* const* rows, const float* weights, std::size_t bytes)
{
    const std::uint8_t *a = rows[0], *b = rows[1], *c = rows[2], *d = rows[3];
    const float wa = weights[0], wb = weights[1], wc = weights[2], wd = weights[3];
    for (std::size_t i = 0; i < bytes; ++i) sum[i] += wa * float(a[i]) + wb * float(b[i]) + wc * float(c[i]) + wd * float(d[i]);
}

WIDE void addPixels(std::uint32_t* __restrict pixels, const Quad* line, const Weights::Taps* taps, const float* weights, std::size_t count)
{
    for (std::size_t x = 0; x < count; ++x) {
        Quad sum{};
        const Quad* from = line + taps[x].first;
        const float* weight = weights + taps[x].start;
        for (std::size_t n = 0; n < taps[x].count; ++n) sum += weight[n] * from[n];
        const float alpha = std::min(std::max(sum[3], 0.f), 255.f);
        const Quad none{}, most{alpha, alpha, alpha, alpha}; // never brighter than its alpha
        sum = sum < none ? none : sum;
        sum = sum > most ? most : sum;
        const Bytes4 bytes = __builtin_convertvector(__builtin_convertvector(sum + .5f, Whole4), Bytes4);
        std::memcpy(pixels + x, &bytes, 4);
    }
}

WIDE void premultiplyRow(std::uint32_t* pixels, std::size_t count)
{
    for (std::size_t i = 0; i < count; ++i) {
        const std::uint32_t p = pixels[i], a = p >> 24;
        const std::uint32_t rb = (p & 0xff00ff) * a + 0x800080, g = (p >> 8 & 255) * a + 0x80;
        pixels[i] = a << 24 | ((rb + (rb >> 8 & 0xff00ff)) >> 8 & 0xff00ff) | ((g + (g >> 8)) & 0xff00);
    }
}

// The rows that are needed, from the first column that is. Packed ones are unpacked once, as many as one target row takes: new memory for
// all of a large picture would cost more time than the rest.
class Rows {
public:
    Rows(const Pixels& source, const Weights& down, int left, int width) : source_(source), left_(left), width_(width)
    {
        if (!source.packed() || down.taps.empty()) return;
        held_.resize(std::ranges::max(down.taps, {}, &Weights::Taps::count).count, -1);
        open_.resize(held_.size() * std::size_t(width));
    }
    const std::uint32_t* operator[](int y)
    {
        if (held_.empty()) return source_.row(y) + left_;
        const std::size_t place = std::size_t(y) % held_.size();
        std::uint32_t* row = open_.data() + place * std::size_t(width_);
        if (std::exchange(held_[place], y) != y) source_.copyRow(left_, y, width_, row);
        return row;
    }

private:
    const Pixels& source_;
    int left_, width_;
    std::vector<int> held_; // which row lies at each place
    std::vector<std::uint32_t> open_;
};

// One pixel on another: nothing to reckon.
bool copyWhole(const Pixels& source, Area part, Pixels& target, Area to)
{
    const auto whole = [](Area a) {
        return a.x == std::floor(a.x) && a.y == std::floor(a.y) && a.w == std::floor(a.w) && a.h == std::floor(a.h);
    };
    if (part.w != to.w || part.h != to.h || !whole(part) || !whole(to)) return false;
    const int dx = int(part.x) - int(to.x), dy = int(part.y) - int(to.y);
    const Box all = Box{int(to.x), int(to.y), int(to.w), int(to.h)}
                        .with({0, 0, target.width(), target.height()})
                        .with({-dx, -dy, source.width(), source.height()});
    for (int y = all.y; y < all.y + all.h; ++y) source.copyRow(all.x + dx, y + dy, all.w, target.row(y) + all.x);
    return true;
}
}

void Pixels::look()
{
    const std::uint32_t* colors = packed() ? colors_.data() : data_.get();
    std::uint32_t all = 0xffffffff, any = 0;
    for (std::size_t i = 0, n = packed() ? colors_.size() : bytes() / 4; i < n; ++i) {
        all &= colors[i];
        any |= colors[i];
    }
    opaque_ = all >> 24 == 255;
    clear_ = any == 0;
    plain_ = all == any;
}

void premultiply(Pixels& pixels)
{
    for (int y = 0; y < pixels.height(); ++y) premultiplyRow(pixels.row(y), std::size_t(pixels.width()));
}

void resample(const Pixels& source, Area part, Pixels& target, Area to, bool mirrorX, bool mirrorY)
{
    if (part.w <= 0 || part.h <= 0 || to.w <= 0 || to.h <= 0) return;
    if (!mirrorX && !mirrorY && copyWhole(source, part, target, to)) return;
    Weights across = weigh(part.x, part.w, source.width(), to.x, to.w, target.width(), mirrorX);
    const Weights down = weigh(part.y, part.h, source.height(), to.y, to.h, target.height(), mirrorY);
    if (across.taps.empty()) return;
    int low = source.width(), high = 0; // the columns that are needed
    for (const auto& t : across.taps) {
        low = std::min(low, t.first);
        high = std::max(high, t.first + int(t.count));
    }
    for (auto& t : across.taps) t.first -= low;
    Rows from(source, down, low, high - low);
    std::vector<Quad> line(std::size_t(high - low));
    for (std::size_t y = 0; y < down.taps.size(); ++y) {
        const auto& rows = down.taps[y];
        std::ranges::fill(line, Quad{});
        for (std::size_t n = 0; n < rows.count; n += 4) {
            const std::uint8_t* four[4];
            float weights[4]{};
            for (std::size_t i = 0; i < 4; ++i) {
                const bool there = n + i < rows.count;
                four[i] = reinterpret_cast<const std::uint8_t*>(from[rows.first + int(there ? n + i : n)]);
                if (there) weights[i] = down.values[rows.start + n + i];
            }
            addRows(reinterpret_cast<float*>(line.data()), four, weights, line.size() * 4);
        }
        addPixels(target.row(down.begin + int(y)) + across.begin, line.data(), across.taps.data(), across.values.data(),
                  across.taps.size());
    }
}

}
