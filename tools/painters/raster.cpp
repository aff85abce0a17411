// Loops over pixels, for raster.py, which says what they are for. Colours are premultiplied by their alpha, which is their last
// value. Pictures that cairo has drawn hold blue, green, red and alpha in a byte each; all others hold floats from 0 to 1.
#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <vector>

namespace {
using Bytes = const std::uint8_t*;

// The mean of 2 r + 1 values, `step` apart, around each of n values; beyond its ends the row goes on with its last value.
void mean(const float* from, float* to, int n, int step, int r)
{
    // The index is widened before it is multiplied, so that large pictures don't overflow an int.
    const float* const last = from + std::ptrdiff_t(n - 1) * step;
    // The window around the first value holds that value and r copies of it from beyond the start,
    // hence r + 1. For 1 2 3 and r = 2 the sum begins as 3 * 1 + 2 + 3 = 8, and the first mean is
    // 8 / 5 = 1.6.
    double sum = double(*from) * (r + 1);
    for (int i = 1; i <= r; ++i) sum += from[std::ptrdiff_t(std::min(i, n - 1)) * step];
    const double share = 1. / (2 * r + 1);
    for (int i = 0; i < n; ++i, to += step) {
        *to = float(sum * share);
        // Moves the window on by one: value i + r + 1 comes in, i - r goes out, both held at the
        // ends. It still reads values behind the one just written, so `from` and `to` must not
        // overlap.
        sum += double(i + r + 1 < n ? from[std::ptrdiff_t(i + r + 1) * step] : *last) -
               double(i > r ? from[std::ptrdiff_t(i - r) * step] : *from);
    }
}

// The same for all columns at once, as memory likes it.
void meanOfRows(const float* from, float* to, int rows, int wide, int r)
{
    // Rows above the first and below the last are taken to be copies of these two.
    const auto row = [&](int i) { return from + std::ptrdiff_t(std::clamp(i, 0, rows - 1)) * wide; };
    // A running sum for each column, in double, since the errors of all additions and subtractions
    // pile up in it down the picture.
    std::vector<double> sums(std::size_t(wide), 0.);
    for (int i = -r; i <= r; ++i)
        for (int x = 0; x < wide; ++x) sums[std::size_t(x)] += row(i)[x];
    const double share = 1. / (2 * r + 1);
    for (int i = 0; i < rows; ++i, to += wide) {
        const float *in = row(i + r + 1), *out = row(i - r);
        for (int x = 0; x < wide; ++x) {
            to[x] = float(sums[std::size_t(x)] * share);
            sums[std::size_t(x)] += double(in[x]) - double(out[x]);
        }
    }
}
}

extern "C" {
// Reads a field of n by n values, which repeats without end, at count places, blending the four
// nearest values. One unit of u or v is the whole field, and n must be a power of two for the
// masks below.
void sample(const float* field, int n, const float* u, const float* v, float* out, std::ptrdiff_t count)
{
    for (std::ptrdiff_t k = 0; k < count; ++k) {
        float x = u[k] * float(n), y = v[k] * float(n);
        int i = int(x), j = int(y);
        // The cast cuts towards zero, so places below zero go one further down. With n = 4 and u =
        // -0.1, x is -0.4 and i becomes -1, which leaves x = 0.6 between columns 3 and 0.
        i -= x < float(i), j -= y < float(j);
        x -= float(i), y -= float(j);
        const int left = i & (n - 1), right = (i + 1) & (n - 1);
        const float *upper = field + std::ptrdiff_t(j & (n - 1)) * n, *lower = field + std::ptrdiff_t((j + 1) & (n - 1)) * n;
        const float above = upper[left] * (1 - x) + upper[right] * x;
        out[k] = above + (lower[left] * (1 - x) + lower[right] * x - above) * y;
    }
}

// Repeated box means come close to a Gaussian blur, at a cost that doesn't grow with r. Each round
// goes down the columns into `between` and along the rows back into `a`, so the result is in `a`
// after any number of rounds.
void blur(float* a, int h, int w, int channels, int r, int times)
{
    std::vector<float> between(std::size_t(h) * std::size_t(w) * std::size_t(channels));
    const std::ptrdiff_t row = std::ptrdiff_t(w) * channels;
    for (; times; --times) {
        meanOfRows(a, between.data(), h, int(row), r);
        for (int y = 0; y < h; ++y)
            for (int c = 0; c < channels; ++c) mean(between.data() + y * row + c, a + y * row + c, w, channels, r);
    }
}

// Writes a mask of h by w in one colour, each row shifted by `step` more than the one above. It
// replaces what was there and checks no bounds: the caller leaves room in `out` for the furthest
// shift. With first = 10 and step = -0.5, row 4 begins at column 8.
void shear(const float* rows, float* out, int h, int w, int wide, float first, float step, const float* colour, float fading)
{
    for (int y = 0; y < h; ++y, rows += w) {
        float* to = out + 4 * (std::ptrdiff_t(y) * wide + std::lrint(first + step * float(y)));
        // Full at the top and weaker downwards. It scales alpha too, so the colour stays
        // premultiplied.
        const float strength = 1 - fading * float(y) / float(h);
        for (int x = 0; x < w; ++x, to += 4)
            for (int i = 0; i < 4; ++i) to[i] = rows[x] * strength * colour[i];
    }
}

// Gives each pixel the mean colour of eight places around it, in which calm places count far more
// than restless ones. Both inputs have a margin of `far` pixels on all sides, `out` has none, and
// r must not exceed `far`, or the corners would leave the margin.
void calmest(const float* colours, const float* restless, float* out, int h, int w, int r, int far)
{
    constexpr float alike = 3e-5f; // the spread of what looks like one colour
    const std::ptrdiff_t row = w + 2 * far, middle = far * row + far;
    std::vector<float> calm(restless, restless + row * (h + 2 * far));
    for (float& c : calm) {
        // A spread of 0 weighs 1, one of 3e-5 weighs (1/2)^4 = 1/16 and one of 9e-5 only 1/256.
        // The weight of a spread of 1 is still about 8e-19, so the sum that is divided by below
        // doesn't become 0 where nothing is calm.
        const float one = alike / (std::max(c, 0.f) + alike);
        c = one * one * one * one;
    }
    const std::ptrdiff_t around[] = {-r * row - r, -r * row + r, r * row - r, r * row + r, -far * row, far * row, -far, far};
    for (int y = 0; y < h; ++y)
        for (std::ptrdiff_t k = middle + y * row, end = k + w; k < end; ++k, out += 4) {
            float sum[4] = {}, all = 0;
            for (const std::ptrdiff_t step : around) {
                const float share = calm[k + step], *colour = colours + 4 * (k + step);
                for (int i = 0; i < 4; ++i) sum[i] += share * colour[i];
                all += share;
            }
            for (int i = 0; i < 4; ++i) out[i] = sum[i] / all;
        }
}

// Each step makes a pixel the sum of its four neighbours and 1, times its value in `inside`; where
// that is 0, the skin stays at 0.
void relax(float* skin, const float* inside, int h, int w, int times)
{
    const std::ptrdiff_t row = w + 2; // both have an empty edge of one pixel
    std::vector<float> next(skin, skin + row * (h + 2));
    // Each pass steps from skin to next and back, so the result ends in skin. `times` must be even
    // and not negative, as the loop stops at exactly 0.
    for (; times; times -= 2)
        for (const auto& [from, to] : {std::pair(skin, next.data()), std::pair(next.data(), skin)})
            for (std::ptrdiff_t y = 1; y <= h; ++y)
                for (std::ptrdiff_t k = y * row + 1; k <= y * row + w; ++k)
                    to[k] = (from[k - row] + from[k + row] + from[k - 1] + from[k + 1] + 1) * inside[k];
}

// Turns cairo's bytes into red, green, blue and alpha with the colours no longer multiplied by
// alpha.
void straight(Bytes from, std::uint8_t* to, std::ptrdiff_t count)
{
    for (; count; --count, from += 4, to += 4) {
        // Alpha 0 has no colour to recover and would divide by zero. Half of alpha is added to
        // round to the nearest: 50 at alpha 100 gives (12750 + 50) / 100 = 128.
        const int a = from[3];
        for (int i = 0; i < 3; ++i)
            to[i] = a == 0 ? 0 : a == 255 ? from[2 - i] : std::uint8_t(std::min(255, (from[2 - i] * 255 + a / 2) / a));
        to[3] = from[3];
    }
}

void floats(Bytes from, float* to, std::ptrdiff_t count)
{
    for (; count; --count, from += 4, to += 4) {
        for (int i = 0; i < 3; ++i) to[i] = float(from[2 - i]) / 255;
        to[3] = float(from[3]) / 255;
    }
}

// Lights a flat picture in place as if it were embossed: `form` is its height, `edge` a dark rim
// and `thrown` a shadow, both of which show where the picture is not opaque.
void tin(std::uint8_t* flat, Bytes form, Bytes edge, Bytes thrown, int h, int w, float zoom, const float* lamps)
{
    const float *lamp = lamps, *half = lamps + 3, *warm = lamps + 6, *bright = lamps + 9, *shadow = lamps + 12;
    const float steep = zoom / 3 / 255; // the reliefs below are for 3 pixels a unit
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x, flat += 4, ++form, ++edge, ++thrown) {
            if (!*edge && !*thrown && !flat[3]) continue;
            // The slope between both neighbours; at the border of the picture one of them is
            // missing, so it counts as level there.
            const float dx = x && x < w - 1 ? float(form[-1] - form[1]) * steep : 0,
                        dy = y && y < h - 1 ? float(form[-w] - form[w]) * steep : 0;
            // The cosine between the ray and the surface, whose normal is (relief * dx, relief *
            // dy, 1) before it is scaled to length 1. The ray must have length 1 itself.
            const auto facing = [&](const float* ray, float relief) {
                return (relief * (dx * ray[0] + dy * ray[1]) + ray[2]) / std::sqrt(relief * relief * (dx * dx + dy * dy) + 1);
            };
            const float diffuse = 1.3f * facing(lamp, 5.5f), alpha = float(flat[3]) / 255;
            float glint = facing(half, 4);
            for (int i = 0; i < 4; ++i) glint *= glint; // to the sixteenth
            const float dark = std::min(float(*edge) / 255 * 2.4f, 1.f) * .8f;
            // The rim lies over the shadow, and both get what the picture's alpha leaves. Since
            // dark is at most .8, this is at most .924 * (1 - alpha), so alpha + under stays
            // within 1.
            const float under = (dark + (1 - dark) * float(*thrown) / 255 * .62f) * (1 - alpha);
            for (int i = 0; i < 3; ++i) {
                const float body =
                    float(flat[i]) / 255 * (1.06f * std::clamp(diffuse * warm[i], 0.f, 1.f) + .04f) + glint * alpha * .231f * bright[i];
                // Light may push a colour above its alpha, which a premultiplied one can't be, so
                // it is cut there. Adding .5 rounds to the nearest byte.
                flat[i] = std::uint8_t((std::min(body, alpha) + under * shadow[i]) * 255 + .5f);
            }
            flat[3] = std::uint8_t((alpha + under) * 255 + .5f);
        }
}

void over(float* sheet, Bytes top, std::ptrdiff_t count)
{
    for (; count; --count, top += 4, sheet += 3)
        if (top[3])
            for (int i = 0; i < 3; ++i) sheet[i] = sheet[i] * (1 - float(top[3]) / 255) + float(top[2 - i]) / 255;
}

// Lays a premultiplied picture over a part of the sheet. Both row lengths count pixels, not
// floats.
void stamp(float* sheet, std::ptrdiff_t row, int channels, const float* one, std::ptrdiff_t oneRow, int h, int w, const float* away,
           float z)
{
    for (int y = 0; y < h; ++y) {
        float* to = sheet + y * row * channels;
        const float* from = one + y * oneRow * 4;
        for (int x = 0; x < w; ++x, to += channels, from += 4) {
            // `away` has the distance of what is already on the sheet, with 0 for nothing. What is
            // as near as z or nearer hides the stamp.
            if (away && away[y * row + x] != 0 && away[y * row + x] <= z) continue;
            for (int i = 0; i < channels; ++i) to[i] = to[i] * (1 - from[3]) + from[i];
        }
    }
}

// Blends by a share for each pixel. A step of 0 uses one colour for all of them, 3 a colour for
// each.
void lay(float* sheet, const float* colour, int step, const float* share, std::ptrdiff_t count)
{
    for (; count; --count, sheet += 3, colour += step, ++share)
        if (*share > 0)
            for (int i = 0; i < 3; ++i) sheet[i] += (colour[i] - sheet[i]) * *share;
}

// Looks up t among colours at rising places; beyond the ends the first or last colour holds. It
// needs two stops or more, and neighbours at different places, as their distance is divided by.
// For places 0, .5 and 1, t = .75 lies halfway between the last two.
void ramp(const float* t, float* out, std::ptrdiff_t count, const float* places, const float* colours, int stops)
{
    for (; count; --count, ++t, out += 3) {
        int i = 1;
        while (i < stops - 1 && *t > places[i]) ++i;
        const float share = std::clamp((*t - places[i - 1]) / (places[i] - places[i - 1]), 0.f, 1.f);
        const float *from = colours + 3 * (i - 1), *to = from + 3;
        for (int c = 0; c < 3; ++c) out[c] = from[c] + (to[c] - from[c]) * share;
    }
}
}
