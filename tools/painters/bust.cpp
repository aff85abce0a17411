// Models a bust from round forms, for bust.py, which says what its numbers mean, and lights it like a sitter beside a window.
// Lengths are centimetres: x to the right, y up, z towards the painter; the head's origin lies between the eyes, the body's in the neck.
#include <algorithm>
#include <cmath>
#include <cstddef>
#include <vector>

namespace {
struct P {
    float x = 0, y = 0, z = 0;
};
P operator+(P a, P b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
P operator-(P a, P b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
P operator*(P a, P b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
P operator*(P a, float k) { return {a.x * k, a.y * k, a.z * k}; }
float dot(P a, P b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
float length(P a) { return std::sqrt(dot(a, a)); }
P unit(P a) { return a * (1 / std::max(length(a), 1e-6f)); }
P mix(P a, P b, float t) { return a + (b - a) * t; }
P side(P a) { return {std::sqrt(a.x * a.x + .06f), a.y, a.z}; } // both halves of a face are the same; no edge between them
float step(float a, float b, float x)                           // smoothly from 0 to 1
{
    const float t = std::clamp((x - a) / (b - a), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}

// ---------------------------------------------------------------- forms: how far a point is from them
float ball(P p, P at, float r) { return length(p - at) - r; }
float egg(P p, P at, P r)
{
    p = p - at;
    const P a{p.x / r.x, p.y / r.y, p.z / r.z}, b{a.x / r.x, a.y / r.y, a.z / r.z};
    const float k = length(a);
    return k * (k - 1) / std::max(length(b), 1e-5f);
}
float rod(P p, P a, P b, float ra, float rb)
{
    const P pa = p - a, ba = b - a;
    const float t = std::clamp(dot(pa, ba) / dot(ba, ba), 0.f, 1.f);
    return length(pa - ba * t) - (ra + (rb - ra) * t);
}
float join(float a, float b, float k)
{
    const float h = std::max(k - std::fabs(a - b), 0.f) / k;
    return std::min(a, b) - h * h * k * .25f;
}
float cut(float a, float b, float k) { return -join(-a, b, k); } // a without b

struct Turn { // from the picture into a form's own space
    P x, y, z;
    Turn(float yaw, float pitch, float roll)
    {
        const float cy = std::cos(yaw), sy = std::sin(yaw), cp = std::cos(pitch), sp = std::sin(pitch), cr = std::cos(roll),
                    sr = std::sin(roll);
        const P a{cy, 0, sy}, b{sy * sp, cp, -cy * sp}, c{-sy * cp, sp, cy * cp}; // the form's axes in the picture
        const auto rolled = [&](P v) { return P{v.x * cr - v.y * sr, v.x * sr + v.y * cr, v.z}; };
        x = rolled(a), y = rolled(b), z = rolled(c);
    }
    P in(P v) const { return {dot(x, v), dot(y, v), dot(z, v)}; }
    P out(P v) const { return x * v.x + y * v.y + z * v.z; }
};

// ---------------------------------------------------------------- the sitter
// clang-format off
#define FACE(V) \
    V(nose, 0) V(hook, 0) V(tip, 0) V(wide, 0) V(brow, 0) V(slope, 0) V(chin, 0) V(jaw, 0) V(cheek, 0) V(lips, 0) V(mouth, 0) V(fat, 0) \
    V(age, 0) V(tall, 0) V(eyes, 0) V(lids, 0) V(sad, 0) V(frown, 0) V(wry, 0) V(bushy, 0) V(blush, 0) V(blind, 0) V(smooth, 0)
#define BEARING(V) V(yaw, .6f) V(pitch, 0) V(roll, 0) V(turn, .62f) V(lean, 0) V(neck, 0) V(bulk, 0) V(gaze, .8f)
#define LIGHT(V) V(sun, -1) V(noon, 0) V(warm, 0) V(dusk, 0)
#define HAIR(V) V(thick, 0) V(top, 1) V(sides, 1) V(back, 1) V(line, 0) V(temples, 0) V(bald, 0) V(curl, 0)
#define BEARD(V) V(whiskers, 0) V(moustache, 0) V(droop, 0) V(beard, 0) V(length, 0)
#define HAT(V) \
    V(hat, 0) V(across, 0) V(high, 0) V(square, 0) V(peak, 0) V(brim, 0) V(lift, 0) V(furry, 0) V(band, 0) V(laced, 0) V(plate, 0) \
    V(wrap, 0) V(crested, 0) V(plumed, 0) V(px, 0)
#define WORN(V) V(stock, 1) V(epaulette, 0) V(spectacles, 0) V(patch, 0) V(headband, 0) V(earring, 0) V(scar, 0) V(pipe, 0)
#define VALUES(V) FACE(V) BEARING(V) LIGHT(V) HAIR(V) BEARD(V) HAT(V) WORN(V)
// clang-format on
struct Sitter {
#define V(name, value) float name = value;
    VALUES(V)
#undef V
};
constexpr int Blobs = 12, Rings = 8;

struct Colours {
    P skin, hair, eye, coat, linen, lace, felt, trim, cockade, ring, core, fur, crest, plume, key, sky, bounce, brows;
};

enum Kind { None, Skin, Eye, Coat, Collar, Linen, Lace, Hat, Cloth };
enum Fibre { Hair, Fur, Crest, Plume };

struct Bust {
    Sitter s;
    Colours c;
    const float* blobs; // x, y, z, and the three radii of each mass of hair; a radius of 0 ends them
    const float* crown; // height and radius of each ring of a turned hat; a radius of 0 ends them
    const float* sheet; // what is drawn on the coat: red, green, blue, how high it lies
    int sheetHigh, sheetWide;
    Turn head, body;
    P pivot{0, -9, -3}; // of the head, in the head's space
    float eyeZ = 6.65f, eyeR = 1.38f + .09f * s.eyes;

    P inHead(P p) const
    {
        p = head.in(p - P{0, -9, 0}) + pivot;
        return {p.x * (1 + .05f * s.tall), p.y * (1 - .035f * s.tall), p.z};
    }
    P inBody(P p) const { return body.in(p - P{0, -9, 0}) + pivot + P{0, -3.5f + s.neck, 0}; } // the head sits low in the collar

    float skull(P p) const
    {
        const P q = side(p);
        float d = egg(q, {0, 3.7f, -.8f}, {7.3f, 7.9f, 9.5f});
        d = join(d, egg(q, {0, 5.2f - s.slope * .6f, 3.6f - s.slope * 1.1f}, {5.8f, 4.6f, 5.1f}), 2);
        return d;
    }
    float face(P p) const
    {
        const P q = side(p);
        const float fat = s.fat, thin = std::max(0.f, -fat);
        float d = skull(p);
        d = join(d, egg(q, {0, -2.4f, 2.0f}, {5.8f + .3f * fat, 7.9f, 6.3f}), 2.5f);
        d = join(d, egg(q, {2.9f, -5.2f, 4.2f}, {2.7f + .3f * fat, 3.6f, 3.1f}), 2);
        d = join(d, rod(q, {4.0f + .6f * s.jaw + .3f * fat, -6.0f, .6f}, {1.0f + .3f * s.jaw, -10.1f - .3f * s.chin, 5.9f}, 1.7f, 1.4f),
                 2.8f);
        d = join(d, egg(q, {0, -10.1f - .35f * s.chin, 6.5f + .7f * s.chin}, {2.1f + .3f * s.jaw, 1.6f, 1.7f}), 1.6f);
        d = join(d, egg(q, {4.2f, -2.2f, 4.8f + .3f * s.cheek}, {1.9f, 1.5f, 2.1f + .2f * s.cheek}), 2.2f);
        if (fat > 0) { // jowls and a second chin
            d = join(d, egg(q, {3.9f, -6.9f, 3.6f}, {1.8f + .9f * fat, 2.4f + .6f * fat, 2.4f + .6f * fat}), 2.8f);
            d = join(d, egg(q, {0, -11.2f, 3.4f}, {3.2f + .9f * fat, 1.0f + .9f * fat, 3.4f + .5f * fat}), 2.4f);
        }
        if (s.hat > 0 && s.high < 2) d = cut(d, 4.9f - p.y, .5f); // what a hat covers
        if (thin > 0) d = cut(d, egg(q, {6.3f, -5.6f, 6.6f}, {1.6f, 2.6f, 2.2f}), 1 + 2.2f * thin);
        if (d > 7) return d - 5;
        d = join(d, egg(q, {0, -6.9f, 6.1f}, {3.2f, 2.9f, 2.9f}), 1.6f);
        d = join(d,
                 rod(q, {4.3f, 1.75f, 6.0f}, {1.2f, 1.5f - .3f * s.frown, 7.9f + .35f * s.brow + .15f * s.frown}, .9f + .15f * s.brow,
                     .95f + .2f * s.brow),
                 1.5f);
        d = cut(d, egg(q, {3.15f, -.15f, 9.1f}, {2.15f, 1.35f, 2.0f}), 1.2f);
        if (q.z < 4) return d;
        if (d > 5.2f) return d - 4.3f; // no farther than to the tip of the nose
        d = join(d, lids(q, s.blind > 0 && p.x < 0), .35f);
        if (s.age > .3f) d = join(d, egg(q, {3.0f, -1.55f, 7.45f}, {1.4f, .5f, .5f}), .7f);
        d = join(d, nose(q), .8f);
        if (s.age > .1f || fat > .3f)
            d = cut(d, rod(q, {2.4f, -4.6f, 9.0f}, {3.5f, -7.6f, 8.0f}, .02f, .02f), .5f + .6f * std::max(s.age, fat * .6f));
        return mouth(q, d, smile(p.x));
    }
    float opening(P q, bool shut = false) const // below 0 between the lids
    {
        const P e = q - P{3.2f, 0, eyeZ};
        const float tilt = e.x * (.10f - .16f * s.sad), z = e.z - .66f;
        const float up = shut ? .2f : .74f - .28f * s.lids, down = shut ? .3f : .46f;
        return std::max((e.y - tilt - z * up) * .85f, (-(e.y - tilt) - z * down) * .9f);
    }
    float lids(P q, bool shut) const { return cut(ball(q, {3.2f, 0, eyeZ}, eyeR + .2f), opening(q, shut), .12f); }
    float nose(P q) const
    {
        const float l = -3.75f - .55f * s.nose, out = 10.75f + .45f * s.nose, w = 1 + .18f * s.wide;
        const P tip{0, l + .45f * s.tip, out};
        float d = rod(q, {0, .9f, 7.9f + .3f * s.hook}, tip, .62f * w, .88f * w);
        d = join(d, rod(q, {0, .2f, 6.9f}, {0, l + .2f, 8.4f}, 1.05f, 1.75f * w), 1.1f);
        if (s.hook > 0) d = join(d, egg(q, {0, -1.1f, 9.1f + .28f * s.hook}, {.6f, 1.3f, .75f}), .9f);
        if (s.hook < 0) d = cut(d, egg(q, {0, -1.0f, 10.9f}, {1.2f, 1.5f, .9f - .25f * s.hook}), .8f);
        d = join(d, egg(q, {1.25f * w, l - .25f, 9.35f}, {.72f * w, .72f, .95f}), .45f);
        d = join(d, rod(q, {0, l - .55f + .3f * s.tip, 10.1f + .3f * s.nose}, {0, l - .95f, 8.8f}, .42f, .4f), .4f);
        return cut(d, egg(q, {.68f * w, l - .95f + .2f * s.tip, 9.85f + .3f * s.nose}, {.30f, .22f, .5f}), .2f);
    }
    float smile(float x) const { return s.mouth + s.wry * std::clamp(x * .6f, -1.f, 1.f); } // one half of it may be another one
    float corner() const { return 2.8f - .3f * s.smooth; }                                  // of the mouth: how far from its middle
    float mouth(P q, float d, float smile) const
    {
        const float full = .85f + .35f * s.lips + .15f * s.smooth, x = q.x, end = corner() - .15f, back = 7.3f + .3f * s.smooth;
        d = cut(d, rod(q, {0, -5.1f, 9.7f}, {0, -6.0f, 9.45f}, .16f, .24f), .4f);
        const float bow = .16f * std::cos(std::min(x * 2.1f, 3.1f));
        d = join(d, rod(q, {0, -6.42f - bow, 8.72f}, {end, -6.95f + .45f * smile, back}, .42f * full, .12f), .35f);
        d = join(d, rod(q, {0, -7.42f, 8.55f}, {end - .15f, -7.0f + .45f * smile, back - .1f}, .52f * full, .12f), .35f);
        return cut(d, rod(q, {0, -6.98f, 9.3f}, {end, -7.02f + .5f * smile, back + .35f}, .06f, .03f), .3f);
    }
    float ear(P p) const
    {
        P q = side(p) - P{6.75f, -1.2f, -1.2f};
        const float c = .94f, k = .34f; // it stands off the head and leans back
        q = {q.x * c + q.z * k, q.y, q.z * c - q.x * k};
        q = {q.x, q.y * .98f + q.z * .2f, q.z * .98f - q.y * .2f};
        float d = egg(q, {0, 0, 0}, {.6f, 2.9f, 1.7f});
        d = cut(d, egg(q, {.75f, .35f, .1f}, {.75f, 2.0f, 1.05f}), .4f);
        return join(d, egg(q, {.2f, -.3f, -.1f}, {.35f, 1.1f, .5f}), .4f);
    }
    float neck(P p) const { return rod(p, {0, -7, -1.8f}, {0, -17, -3}, 5.4f + .8f * s.fat - .9f * s.smooth, 6 + .8f * s.fat - s.smooth); }

    // ------------------------------------------------------------ hair
    float cap(P p) const
    {
        const P q = side(p);
        const float t = .8f * s.thick;
        float d = egg(q, {0, 3.6f + .5f * s.top, -1.0f - .3f * s.back}, {7.35f + t * s.sides, 7.9f + t * s.top, 9.4f + t * s.back});
        // the forehead and the face stay free
        const float recede = s.temples * step(1.2f, 4.5f, q.x) * (1 - step(4.5f, 6.5f, q.x));
        const float line = 8.0f + 1.5f * s.line + 2.2f * recede;
        const P f = q - P{0, line - 8.6f, 0};
        const float front = std::max(egg({f.x, f.y, 0}, {0, 0, 0}, {6.35f - .3f * s.line, 8.6f, 5}), 1.2f + 1.8f * s.line - p.z);
        d = cut(d, front, 1.1f);
        d = cut(d, egg(q, {8, -1.6f, .2f}, {3, 3, 2.6f}), .7f); // round the ears
        d = cut(d, std::max(-1.2f - p.z, p.y + 3.2f), .8f);     // none before them, lower down
        d = cut(d, p.y + 8.5f + 2 * s.back, 1.5f);
        if (s.bald > 0) d = cut(d, egg(q, {0, 10.0f, 1.5f}, {6.1f + .9f * s.bald, 6.2f + 1.4f * s.bald, 12.f}), 1);
        return d;
    }
    float region(P q) const // below 0 where whiskers, beard, moustache grow
    {
        float d = 99;
        if (s.whiskers > 0 && q.x > 3) {
            const float w = s.whiskers;
            d = std::min(d, rod({0, q.y, q.z}, {0, 3.5f, 1.9f}, {0, -3.0f - 3.2f * w, 2.2f + 1.2f * w}, 1.1f, 1.0f + .9f * w));
        }
        if (s.moustache > 0 && q.z > 4) {
            const float w = s.moustache, y = -6.55f - .6f * s.droop;
            const P f{q.x, q.y, 0}, mid{2.4f, y, 0};
            d = std::min({d, rod(f, {.2f, -5.75f, 0}, mid, .45f + .2f * w, .55f + .2f * w),
                          rod(f, mid, {3.3f + .9f * w, -6.4f - 2.8f * s.droop, 0}, .5f + .2f * w, .15f)});
        }
        if (s.beard > 0) {
            const float mouth = egg({q.x, q.y, 0}, {0, -6.95f, 0}, {2.3f, .85f, 9});
            d = std::min(d, std::max({q.y + 2.1f + .6f * std::max(0.f, q.z - 2.5f), -mouth, .8f - q.z + .25f * (q.y + 6)}) * .8f);
        }
        return d;
    }
    float brows(P p) const // below 0 in the brows
    {
        const P q = side(p);
        const float y = 2.0f + .1f * s.brow - .3f * s.wry * std::clamp(p.x, -1.f, 1.f), rise = .32f - .35f * s.sad + .12f * s.frown,
                    w = .40f + .13f * s.bushy;
        const P f{q.x, q.y, 0}, mid{3.6f, y + rise, 0};
        return join(rod(f, {1.6f, y - .02f + .4f * s.sad - .4f * s.frown, 0}, mid, .85f * w, w),
                    rod(f, mid, {5.4f, y - .5f + .3f * rise, 0}, w, .1f), .5f);
    }
    float hairs(P p) const
    {
        const P q = side(p);
        float d = s.thick > 0 ? cap(p) : 99;
        for (const float* b = blobs; b < blobs + 6 * Blobs && b[3] > 0; b += 6)
            d = join(d, egg(p, {b[0], b[1], b[2]}, {b[3], b[4], b[5]}), 1.2f);
        if (d < 1) { // curls and locks
            const float lump =
                std::sin(1.9f * p.x + 1.3f * std::sin(1.6f * p.y)) * std::sin(1.8f * p.y + 1.4f * std::sin(1.5f * p.z) + .8f * p.z);
            d -= (.06f + .32f * s.curl) * lump;
        }
        if (s.hat > 0 && s.high < 2) d = cut(d, 5.2f - p.y, .3f); // what the hat covers
        if (s.length > 0)
            d = join(d, egg(p, {0, -10.8f - 3 * s.length, 5.6f}, {3.4f + .6f * s.length, 2.4f + 4.6f * s.length, 2.6f}), 1.5f);
        const float r = region(q);
        if (r > .9f) return std::min(d, r);
        if (r < d) d = join(d, -join(-(face(p) - (.25f + .3f * std::max({s.moustache, s.whiskers, 1.2f * s.beard}))), -r, .5f), .5f);
        return d;
    }

    static float glasses(P q)
    {
        const P g = q - P{3.2f, -.1f, 9.0f};
        const float ring = std::hypot(std::hypot(g.x, g.y) - 1.75f, g.z + .18f * g.x) - .11f;
        return std::min({ring, rod(q, {0, .5f, 9.5f}, {1.5f, .2f, 9.3f}, .1f, .1f), rod(q, {4.9f, .2f, 8.7f}, {7.5f, .5f, 0}, .1f, .1f)});
    }

    static float smoked(P p) // a pipe in the corner of the mouth
    {
        const P lips{-1.4f, -7.0f, 8.2f}, bend{-4.8f, -10.8f, 14.2f}, rim{-5.2f, -7.3f, 15.0f};
        const float bowl = cut(rod(p, bend, rim, 1.1f, 1.35f), rod(p, rim, rim + (rim - bend), .95f, .95f), .1f);
        return join(rod(p, lips, bend, .24f, .4f), bowl, .5f);
    }

    // ------------------------------------------------------------ clothes
    float torso(P p) const
    {
        const P q = side(p);
        const float b = s.bulk;
        float d = rod(q, {0, -20.5f, -3}, {14.0f + b, -24.6f, -3.4f}, 4.6f, 4.3f);
        d = join(d, egg(q, {0, -34, -1.5f}, {15.5f + b, 17, 10.5f + b}), 4);
        d = join(d, rod(q, {14.8f + b, -25.2f, -3.2f}, {18.8f + 1.4f * b, -46, -2}, 4.7f, 5.1f), 1.6f);
        return join(d, egg(q, {0, -18, -4}, {8.5f, 4, 6.5f}), 4);
    }
    float cone(P p, float low, float high, float rl, float rh, float thick) const // a standing band around the neck
    {
        const float t = std::clamp((p.y - low) / (high - low), 0.f, 1.f);
        const float r = std::hypot(p.x, p.z + 2.4f) - (rl + (rh - rl) * t);
        return std::max(std::fabs(r) - thick, std::fabs(p.y - (low + high) / 2) - (high - low) / 2) * .9f;
    }
    float band(P p) const
    {
        const float top = -12.0f - 1.6f * (1 - s.stock) + .07f * std::fabs(p.z + 2.4f) - .14f * std::max(0.f, p.z);
        float d = cone(p, -20.5f, top, 7.7f + .5f * s.fat, 6.9f + .6f * s.fat, .34f);
        return cut(d, std::fabs(p.x) - (1.1f + .20f * (p.y + 20)) + 99 * (p.z < -2), .4f);
    }
    float cravat(P p) const
    {
        float d = cone(p, -20, -13.2f, 6.7f + .5f * s.fat, 6.3f + .6f * s.fat, .5f) - .25f;
        d = join(d, egg(p, {0, -18.0f, 4.6f}, {1.3f, 1.0f, .9f}), .4f);
        d = join(d, egg(side(p), {1.5f, -18.6f, 4.5f}, {1.5f, .8f, .7f}), .3f);
        return d;
    }
    float shoulder(P p) const
    {
        const P q = side(p);
        const float b = s.bulk;
        if (const float far = ball(q, {14.5f + b, -22.5f, -3.2f}, 9.5f); far > 1) return far;
        P e = q - P{15.9f + b, -20.6f, -3.2f};
        e.y += .24f * e.x; // it slopes as the shoulder does
        float d = join(egg(q, {11.6f + b, -19.7f, -3.2f}, {5.6f, .8f, 2.4f}), egg(e, {0, 0, 0}, {4.6f, 1.0f, 5.2f}), .5f);
        const float strands = .14f * std::sin(std::atan2(e.z, e.x) * 26);
        const float bell = egg(e, {0, -4.0f, 0}, {5.5f, 5.6f, 6.0f}) + strands; // the fringe lies on the arm
        return join(d, std::max(bell, std::fabs(e.y + 2.9f) - 2.9f - 2 * strands) * .8f, .4f);
    }

    // ------------------------------------------------------------ hats: 1 with two flaps, 2 turned, 3 with three flaps
    P hatted(P p) const
    {
        p = p - P{0, 3.7f + s.high, -.6f};
        const float c = std::cos(s.across), n = std::sin(s.across);
        return {p.x * c + p.z * n, p.y, p.z * c - p.x * n};
    }
    static float rim(P h, float u)
    {
        const float top = h.z > 0 ? 11.2f : 13.8f;
        return top - (top - 1.2f) * std::pow(u, 2.1f);
    }
    float bicorne(P h) const
    {
        const float x = std::fabs(h.x) / 18, u = std::min(x, 1.f);
        const float wide = 9.3f * std::sqrt(std::max(0.f, 1 - u * u)) * (.62f + .38f * (1 - u * u)) *
                               (1 - (s.across != 0 ? .074f : .052f) * std::clamp(h.y, 0.f, 13.f)) +
                           .5f; // the flaps lean together
        const float shell = std::fabs(std::fabs(h.z) - wide) - .4f;
        const float d = std::max({shell, h.y - rim(h, u), -.6f + 1.2f * u * u - h.y, std::fabs(h.x) - 18.2f}) * .62f;
        return std::min(d, dome(h, 8.6f));
    }
    static float dome(P h, float wide)
    {
        return std::max(egg(h, {0, 0, 0}, {wide, 7, wide + .5f}) * .9f, -.5f - h.y); // ends above the ears
    }
    static float flaps(P h) // from the outer edge of three flaps inwards
    {
        const float a = std::atan2(h.x, h.z);
        return std::hypot(h.x, h.z) - 11.0f - 3.4f * std::cos(3 * a) - .16f * h.y;
    }
    static float tricorneRim(float a) { return 6.6f - 2.6f * std::cos(3 * a); } // low at the corners
    static float tricorne(P h)
    {
        const float a = std::atan2(h.x, h.z), top = tricorneRim(a);
        const float d = std::max({std::fabs(flaps(h)) - .35f, h.y - top, -.4f - h.y}) * .6f;
        return std::min({d, dome(h, 8.7f), std::max(flaps(h), std::fabs(h.y) - .35f) * .6f});
    }
    float height() const
    {
        int n = 0;
        while (n < Rings - 1 && crown[2 * n + 3] > 0) ++n;
        return crown[2 * n];
    }
    float radius(float y) const
    {
        int n = 0;
        while (n < Rings - 2 && crown[2 * n + 5] > 0 && y > crown[2 * n + 2]) ++n;
        const float* r = crown + 2 * n;
        return r[1] + (r[3] - r[1]) * step(r[0], r[2], y);
    }
    float around(P h) const // how far from its middle, as the hat is turned
    {
        const float r = std::hypot(h.x, h.z * .88f);
        if (s.square == 0) return r;
        const float corner = std::max(std::fabs(h.x * .8f + h.z * .6f), std::fabs(h.z * .8f - h.x * .6f)) * 1.12f;
        return r + (corner - r) * step(4, 8, h.y);
    }
    float turned(P h, float low, float high) const
    {
        const float fold = s.wrap > 0 ? .9f * std::fabs(std::sin(h.y * .62f + 2 * std::atan2(h.x, h.z))) - .4f : 0; // wound round the head
        return -join(-(around(h) - radius(h.y) + fold), -(std::fabs(h.y - (low + high) / 2) - (high - low) / 2), .8f) * .72f;
    }
    static float peak(P h)
    {
        const float y = h.y + .2f + .34f * std::max(0.f, h.z - 7);
        return std::max({std::hypot(h.x, h.z * .74f) - 9.6f, std::fabs(y) - .2f, 5 - h.z}) * .8f;
    }
    float brim(P h) const
    {
        const float r = std::hypot(h.x, h.z * .88f), out = std::max(0.f, r - 8) / s.brim;
        const float y = h.y - s.lift * out * out * (h.x * h.x / (r * r + 1) * 2 - .5f);
        return std::max(r - 8.6f - s.brim, std::fabs(y) - .28f) * .7f;
    }
    float hat(P p) const
    {
        const P h = hatted(p);
        if (s.hat == 1) return bicorne(h);
        if (s.hat == 3) return tricorne(h);
        const float high = height();
        float d = s.furry > 0 ? high > s.band + .1f ? turned(h, s.band - 2, high) : 99 : turned(h, s.peak > 0 ? -1.2f : -.6f, high);
        if (s.peak > 0) d = std::min(d, peak(h));
        if (s.brim > 0) d = std::min(d, brim(h));
        return d;
    }
    // What is fur or feather on it.
    float fibres(P p, Fibre& kind) const
    {
        float best = 99;
        const auto take = [&](float d, Fibre k) {
            if (d < best) best = d, kind = k;
        };
        const P h = hatted(p);
        if (s.furry > 0)
            take(turned(h, -.6f, s.band) - .12f * std::sin(h.x * 2.1f + h.y) * std::sin(h.y * 2.3f) * std::sin(h.z * 2.2f + 1), Fur);
        if (s.crested > 0)
            take(std::max({std::fabs(std::hypot(h.y - 1, h.z + .5f) - 11.2f) - 2.2f, std::fabs(h.x) - 1.1f,
                           1.5f - h.y - .25f * std::max(0.f, -h.z)}) *
                         .8f -
                     .3f,
                 Crest);
        if (s.plumed > 0) {
            const float foot = s.hat == 1 ? 8.5f : height() - 2.5f, x = s.px * 8, z = s.hat == 1 ? 4.5f : 8.2f * std::sqrt(1 - s.px * s.px);
            take(rod(h, {x, foot, z}, {x * 1.08f, foot + 7.5f * s.plumed, z + .4f}, 1.0f, 1.7f), Plume);
        }
        return best;
    }

    // ------------------------------------------------------------ all of it
    float solid(P p, int* kind = nullptr) const
    {
        float best = 1e9f;
        const auto take = [&](float d, int k) {
            if (d < best) best = d, kind ? void(*kind = k) : void();
        };
        const P h = inHead(p), b = inBody(p);
        const float away = std::max(egg(h, {0, -.5f, 1}, {9.2f, 13.5f, 13}), -99.f);
        if (away > 2)
            take(away, Skin);
        else {
            take(join(join(face(h), neck(h), 1.5f), ear(h), .5f), Skin);
            take(ball(side(h), {3.2f, 0, eyeZ}, eyeR), Eye);
            if (s.spectacles > 0) take(glasses(side(h)), Lace);
            if (s.earring > 0) take(std::fabs(ball(side(h), {7.1f, -4.7f, -.7f}, .5f)) - .12f, Lace);
            if (s.headband > 0) take(std::max(skull(h) - .3f, std::fabs(h.y - 5.4f + .08f * h.z) - 1.0f), Cloth);
        }
        if (s.pipe > 0) {
            const float far = ball(h, {-3.5f, -8.5f, 11.5f}, 7.5f);
            take(far > 1 ? far : smoked(h), Cloth);
        }
        if (s.hat > 0) {
            const float far = ball(h, {0, 11 + s.high, 0}, 20);
            take(far > 2 ? far : hat(h), Hat);
        }
        if (const float far = b.y + 11; far > 2)
            take(far, Coat);
        else {
            take(torso(b), Coat);
            if (const float near = ball(b, {0, -17.5f, -1.5f}, 11.5f); near < 1) {
                if (s.stock > 0) take(band(b), Collar), take(cravat(b), Linen);
            } else
                take(near, Collar);
            if (s.epaulette > 0) take(shoulder(b), Lace);
        }
        return best;
    }
    float only(P p, int kind) const // the same for what has been met there
    {
        switch (kind) {
        case Skin: {
            const P h = inHead(p);
            return join(join(face(h), neck(h), 1.5f), ear(h), .5f);
        }
        case Eye: return ball(side(inHead(p)), {3.2f, 0, eyeZ}, eyeR);
        case Hat: return hat(inHead(p));
        case Coat: return torso(inBody(p));
        case Collar: return band(inBody(p));
        case Linen: return cravat(inBody(p));
        default: return solid(p);
        }
    }
    template<typename F> static P normal(F f, P p, float e)
    {
        const P a{e, -e, -e}, b{-e, -e, e}, c{-e, e, -e}, d{e, e, e};
        return unit(a * f(p + a) + b * f(p + b) + c * f(p + c) + d * f(p + d));
    }

    // ------------------------------------------------------------ colours
    struct Paint {
        P colour, n, flow{0, 1, 0}; // n: where the surface faces; flow: the way of the brush
        float soft = .12f, shine = .02f;
    };
    void skin(P h, Paint& paint) const
    {
        auto& [colour, n, flow, soft, shine] = paint;
        const P q = side(h);
        soft = .32f, shine = .08f;
        const float cheek = std::exp(-dot(q - P{4.4f, -3.2f, 6.6f}, q - P{4.4f, -3.2f, 6.6f}) / 5.f);
        const float tip = std::exp(-dot(q - P{0, -3.9f, 10.6f}, q - P{0, -3.9f, 10.6f}) / 2.4f);
        const float ears = step(6.6f, 7.4f, q.x);
        colour = mix(colour, colour * P{1.0f, .76f, .69f}, std::min(1.f, (.55f + .4f * s.blush) * (cheek + .8f * tip) + .5f * ears));
        const float shaved = step(-3.8f, -6.5f, h.y);
        const float dark = step(.35f, .03f, c.hair.x) * step(4.6f, 6.4f, h.z + .5f * (-3.8f - h.y)); // the hair: his chin shows it, too
        colour = mix(colour, colour * P{.84f - .16f * dark, .86f - .09f * dark, .86f - .02f * dark}, .55f * shaved * (1 - s.smooth));
        colour = mix(colour, colour * P{1.03f, 1.0f, .88f}, step(2, 5, h.y));
        const float socket = (1 - .4f * s.smooth) * std::exp(-(std::pow((q.x - 3) / 2.2f, 2.f) + std::pow((h.y + .2f) / 1.3f, 2.f)));
        colour = mix(colour, colour * P{.82f, .68f, .66f}, .55f * socket);
        if (s.age > 0) {
            const float lines =
                std::sin(h.y * 4.6f + .5f * std::cos(q.x * 1.1f)) * step(2.6f, 3.6f, h.y) * step(7.4f, 5.5f, h.y) * step(5.2f, 3, q.x) +
                1.2f * std::sin((q.y + .2f) * 5 + q.x) * step(4.6f, 5.3f, q.x) * step(6.6f, 5.8f, q.x) * step(1.6f, .6f, std::fabs(q.y));
            n = unit(n + head.out({0, lines * .20f * s.age, 0}));
            colour = colour * (1 + .05f * s.age * lines);
        }
        // lips
        const float half = .85f + .35f * s.lips + .15f * s.smooth, end = corner(), m = q.x / end, edge = std::max(0.f, 1 - m * m),
                    bent = h.y - .48f * smile(h.x) * m * m;
        const float upper = -7.0f + (.80f * half - .18f * std::exp(-q.x * q.x * 5)) * edge + .02f, lower = -7.02f - .88f * half * edge;
        if (h.z > 6) {
            const float lip = step(.12f, -.12f, std::max(bent - upper, lower - bent)) * step(end + .05f, end - .3f, q.x);
            colour = mix(colour, colour * P{.80f - .04f * s.smooth, .48f - .12f * s.smooth, .46f - .08f * s.smooth}, .85f * lip);
            colour =
                mix(colour, colour * P{.34f, .2f, .2f},
                    .8f * std::exp(-std::pow((bent + 7.02f - .1f * std::cos(q.x * 1.6f)) / .13f, 2.f)) * step(end + .25f, end - .2f, q.x));
        }
        if (s.scar > 0)
            colour = mix(colour, colour * P{.9f, .55f, .5f},
                         .9f * step(.24f, .1f, rod({h.x, h.y, 0}, {2.6f, 4.6f, 0}, {5.3f, -3.6f, 0}, 0, 0)) * step(3, 4, h.z));
        // lashes
        if (ball(q, {3.2f, 0, eyeZ}, eyeR + .2f) < .12f && std::fabs(q.x - 3.2f) < 1.5f) {
            const float o = opening(q, s.blind > 0 && h.x < 0), lash = step(.24f, .03f, o) * (q.y > -.05f ? 1.f : .3f);
            colour = mix(colour, P{.10f, .06f, .05f}, .85f * lash);
        }
        // brows, hair by hair
        const float r = brows(h);
        const float hatched = std::sin(13 * q.y - 9 * q.x + 2 * std::sin(3 * q.x));
        colour = mix(colour, c.brows * (.8f + .25f * hatched), (.9f + .1f * hatched) * step(.14f, -.2f, r + .08f * hatched));
        if (s.patch > 0 && h.z > -2) {
            const float cover =
                std::min(egg({h.x, h.y, 0}, {3.2f, -.2f, 0}, {2.3f, 1.9f, 9}),
                         std::fabs(h.y - 3.1f - .42f * (h.x - 3.2f) * (h.x > 3.2f ? -.5f : -1)) - .2f + 9 * (h.x > 3.2f && h.y < 1));
            colour = mix(colour, P{.015f, .012f, .014f}, step(.1f, -.05f, cover));
        }
        flow = head.out(unit(P{h.x > 0 ? 1.f : -1.f, -.6f, -.2f}));
    }
    void eye(P h, Paint& paint) const
    {
        auto& [colour, n, flow, soft, shine] = paint;
        const P q = side(h);
        const P e = unit(q - P{3.2f, 0, eyeZ});
        const P towards = unit(mix({0, -.02f, 1}, head.in({0, 0, 1}), s.gaze)); // at who looks at him, as far as eyes turn
        const P mid = unit({std::clamp(h.x > 0 ? towards.x : -towards.x, -.55f, .55f), towards.y, towards.z});
        const float a = std::acos(std::clamp(dot(e, mid), -1.f, 1.f)) * eyeR;
        colour = P{.74f, .70f, .64f};
        colour = mix(colour, c.eye * .45f, step(.68f, .60f, a));
        colour = mix(colour, c.eye * 1.15f, step(.56f, .42f, a));
        colour = mix(colour, P{.02f, .015f, .015f}, step(.33f, .25f, a));
        const float lid = opening(q);
        colour = colour * (q.y > 0 ? .35f + .65f * step(-.02f, -.34f, lid) : 1.f);
        if (s.patch > 0 && h.x > 0) colour = P{.015f, .012f, .014f};
        soft = .5f, shine = 0;
    }
    void coat(P g, bool collar, Paint& paint) const
    {
        auto& [colour, n, flow, soft, shine] = paint;
        colour = c.coat;
        const float u = !collar ? (g.x + 26) / 52 : .5f + std::atan2(g.x, g.z + 2.4f) / 6.2832f;
        const float v = !collar ? (-16 - g.y) / 32 * .75f : .75f + .25f * std::clamp((-12.0f - g.y) / 8.6f, 0.f, 1.f);
        const auto at = [&](float u2, float v2) {
            const int px = std::clamp(int(u2 * float(sheetWide)), 0, sheetWide - 1),
                      py = std::clamp(int(v2 * float(sheetHigh)), 0, sheetHigh - 1);
            return sheet + 4 * (std::ptrdiff_t(py) * sheetWide + px);
        };
        if (collar || g.z > -3) {
            const float* t = at(u, v);
            colour = {t[0], t[1], t[2]};
            const float e = 1.5f / float(sheetWide), gx = at(u + e, v)[3] - at(u - e, v)[3], gy = at(u, v + e)[3] - at(u, v - e)[3];
            n = unit(n + body.out(P{-gx, gy, 0}) * .55f);
            shine = .02f + .5f * t[3];
        }
        if (!collar) folds(g, paint);
        flow = body.out({.15f, 1, 0});
    }
    // They run out from below the arms, and round the sleeves, which a seam joins to the coat.
    void folds(P g, Paint& paint) const
    {
        const float sideways = g.x > 0 ? 1.f : -1.f, x = std::fabs(g.x) - s.bulk;
        const P arm{13.5f * sideways, -30, 0};
        const float a = std::atan2(g.y - arm.y, g.x - arm.x), far = std::hypot(g.x - arm.x, g.y - arm.y);
        const float f =
            std::sin(a * 9 + 1.5f * std::sin(far * .35f)) * step(1, 5, far) * step(15, 6, far) + .4f * std::sin(g.y * .5f + g.x * .3f);
        const float seam = x - 12.6f + .035f * (g.y + 25) * (g.y + 25) * (g.y > -25 ? -1.f : .3f), sleeve = step(.2f, 2, seam);
        const float round = std::sin(1.25f * g.y + .55f * x + 1.3f * std::sin(.45f * g.y + .2f * x)) * sleeve;
        const float ridge = seam * std::exp(-seam * seam * 3);
        paint.n = unit(paint.n + body.out(P{-std::sin(a), std::cos(a), 0} * (.42f * f * (1 - sleeve))) + body.out({0, .34f * round, 0}) +
                       body.out({1.5f * sideways * ridge, 0, 0}));
        paint.colour =
            paint.colour * ((1 - .14f * step(.3f, 1.2f, -f)) * (1 - .4f * std::exp(-seam * seam * 30)) * (1 - .1f * step(.2f, 1, -round)));
    }
    void linen(P g, Paint& paint) const
    {
        paint.colour = c.linen;
        const float f = std::sin(g.y * 2.6f + std::sin(g.x * .7f) * 1.6f);
        paint.n = unit(paint.n + body.out({0, .35f * f, 0}));
        paint.flow = body.out({1, .1f, 0});
    }
    void lace(P g, Paint& paint) const
    {
        auto& [colour, n, flow, soft, shine] = paint;
        colour = c.lace;
        shine = .55f;
        const float f = g.y < -21.3f ? 0 : std::sin(std::hypot(std::fabs(g.x) - 16.5f - s.bulk, (g.z + 3.2f) * .8f) * 4);
        n = unit(n + body.out({0, 0, .55f * f}) + body.out({.3f * f, 0, 0}));
        colour = colour * (.85f + .2f * f);
        flow = {0, 1, 0};
    }
    void felt(P h, Paint& paint) const
    {
        auto& [colour, n, flow, soft, shine] = paint;
        colour = c.felt, shine = .015f;
        const P t = hatted(h);
        if (s.hat == 1) {
            const float u = std::min(std::fabs(t.x) / 18, 1.f), edge = rim(t, u) - t.y;
            if (edge < 1.3f) colour = c.trim, shine = .25f * c.trim.x;
            const float d = std::hypot(t.x - 5.5f, t.y - 7.4f);
            if (t.z > 5 && t.y > .2f && std::fabs(t.x - 5.5f + (t.y - 7.4f) * .12f) < .45f && t.y < 7.4f) colour = c.lace, shine = .3f;
            if (t.z > 0 && d < 1.7f) colour = d < .6f ? c.core : d < 1.15f ? c.ring : c.cockade;
        } else if (s.hat == 3) {
            if (std::fabs(t.y - tricorneRim(std::atan2(t.x, t.z))) < .9f && flaps(t) > -1) colour = c.trim, shine = .25f * c.trim.x;
        } else if (s.peak > 0 && peak(t) < .06f)
            colour = P{.012f, .010f, .012f}, shine = .5f;
        else if (s.furry == 0) { // a band below, lace along its edge, a plate
            if (t.y < s.band) colour = c.trim;
            if (s.laced > 0 && (std::fabs(t.y - s.band) < .28f || (s.laced > 1 && height() - t.y < 1.3f))) colour = c.lace, shine = .3f;
            if (s.plate > 0 && t.z > 0 && std::hypot(t.x, (t.y - s.band - 1.4f) * .8f) < 2.3f * s.plate) colour = c.lace, shine = .5f;
        }
        flow = head.out({.3f, 1, 0});
    }
    Paint strand(P h, Fibre fibre) const
    {
        const P q = side(h);
        const bool grown = fibre == Hair, beard = grown && h.y > -11 && region(q) < .6f; // a beard lies flat on the skin
        const P m = beard   ? normal([&](P v) { return face(v); }, h, .3f)
                    : grown ? normal([&](P v) { return hairs(v); }, h, .12f)
                            : normal(
                                  [&](P v) {
                                      Fibre any = Hair;
                                      return fibres(v, any);
                                  },
                                  h, .2f);
        P f = h - P{0, 12.5f, -4}; // hair falls from the crown
        if (fibre == Fur)
            f = P{.5f * std::sin(h.y * 1.3f + h.x), 1, .4f * std::sin(h.x * 1.7f)};
        else if (fibre == Crest)
            f = h - P{h.x, 5, -1};
        else if (fibre == Plume)
            f = P{h.x > s.px * 8.3f ? .6f : -.6f, 1, 0};
        else if (h.y < -8)
            f = P{.12f * h.x, -1, 0};
        else if (beard)
            f = q.x < 4.6f && h.y > -7 ? P{h.x > 0 ? 1.f : -1.f, -.4f - .8f * s.droop, -.3f} : P{0, -1, .35f};
        f = unit(f - m * dot(f, m));
        if (s.curl > 0 && grown) { // it winds to and fro
            const P across{m.y * f.z - m.z * f.y, m.z * f.x - m.x * f.z, m.x * f.y - m.y * f.x};
            const float a =
                s.curl * (std::sin(h.y * 1.5f + 1.7f * std::sin(h.x * .9f + h.z * .7f)) + .5f * std::sin(h.z * 2.1f + h.x * 1.6f));
            f = f * std::cos(a) + across * std::sin(a);
        }
        return {grown            ? c.hair
                : fibre == Fur   ? c.fur
                : fibre == Crest ? c.crest
                                 : c.plume,
                head.out(m), head.out(f), .25f, beard ? .15f : .5f};
    }
    Paint paint(P p, int kind) const
    {
        Paint paint{c.skin, normal([&](P v) { return only(v, kind); }, p, .05f)};
        switch (kind) {
        case Skin: skin(inHead(p), paint); break;
        case Eye: eye(inHead(p), paint); break;
        case Coat:
        case Collar: coat(inBody(p), kind == Collar, paint); break;
        case Linen: linen(inBody(p), paint); break;
        case Lace: lace(inBody(p), paint); break;
        case Hat: felt(inHead(p), paint); break;
        case Cloth: paint.colour = c.felt; break;
        }
        return paint;
    }
};
}

extern "C" {
const char* values()
{
#define V(name, value) #name " "
    return VALUES(V);
#undef V
}

// Writes three sheets: the colours of the bust, those of hair, fur and feathers, and the way of the brush: x and y for the bust, then for
// the hair. Where the way is short, a fine brush is wanted. left and top are where the picture begins.
void bust(const float* numbers, const float* colours, const float* blobs, const float* crown, const float* coat, int coatHigh, int coatWide,
          float* out, float* hair, float* ways, int high, int wide, float zoom, float left, float top)
{
    Sitter s;
    std::copy_n(numbers, sizeof(Sitter) / sizeof(float), reinterpret_cast<float*>(&s));
    Colours c;
    std::copy_n(colours, sizeof(Colours) / sizeof(float), reinterpret_cast<float*>(&c));
    const Bust b{s, c, blobs, crown, coat, coatHigh, coatWide, Turn(s.yaw, s.pitch, s.roll), Turn(s.turn, 0, s.lean)};
    const P key = unit({.87f * std::sin(s.sun), .52f + s.noon, .87f * std::cos(s.sun)});

    const auto shadow = [&](P p, P n) {
        float light = 1, t = .5f;
        const P from = p + n * .12f;
        for (int i = 0; i < 14 && t < 22; ++i) {
            const float d = b.solid(from + key * t);
            light = std::min(light, .5f + 3.5f * d / t);
            if (light <= 0) return 0.f;
            t += std::clamp(d, .4f, 4.f);
        }
        return step(0, 1, light);
    };
    const auto open = [&](P p, P n) { // how much of the room it sees
        float shut = 0, share = 1;
        for (const float t : {.5f, 1.3f, 2.8f}) shut += (t - b.solid(p + n * t)) * share / t, share *= .6f;
        return std::clamp(1 - .62f * shut, 0.f, 1.f);
    };
    const auto lit = [&](P albedo, P n, float light, float room, float soft, float shine) {
        const float l = dot(n, key);
        const auto wrap = [&](float w) { return std::max(0.f, (l + w) / (1 + w)); };
        const float glow = soft > .3f ? .22f : 0; // skin lets some light through
        const P direct{wrap(soft) * (light + (1 - light) * glow), wrap(soft * .6f) * (light + (1 - light) * glow * .6f),
                       wrap(soft * .42f) * (light + (1 - light) * glow * .45f)};
        const float up = .5f + .5f * n.y, back = std::max(0.f, n.x * .8f - n.z * .2f);
        P sum = c.key * direct + (c.sky * up + c.bounce * (1 - up)) * room + c.bounce * (back * room * .5f);
        const float gloss = std::pow(std::max(0.f, dot(n, unit(key + P{0, 0, 1}))), 24.f) * shine * light;
        return albedo * sum + c.key * gloss;
    };

    // Light and shadow are soft: four pixels that lie together share them.
    struct Seen {
        float z = 99, light = 0, room = 0;
    };
    std::vector<Seen> skins(std::size_t(wide) + 2), locks(std::size_t(wide) + 2);
    const auto shared = [&](std::vector<Seen>& row, int i, float z, auto&& look) {
        Seen& seen = row[std::size_t(i / 2)];
        if (std::fabs(seen.z - z) > .4f) seen = look(), seen.z = z;
        return seen;
    };

    for (int j = 0; j < high; ++j) {
        if (j % 2 == 0) std::fill(skins.begin(), skins.end(), Seen{}), std::fill(locks.begin(), locks.end(), Seen{});
        for (int i = 0; i < wide; ++i) {
            const std::ptrdiff_t k = std::ptrdiff_t(j) * wide + i;
            const float x = (float(i) + .5f) / zoom + left, y = top - (float(j) + .5f) / zoom;
            float *to = out + 4 * k, *strands = hair + 4 * k, *way = ways + 4 * k;
            float z = 26;
            bool hit = false;
            for (int n = 0; n < 300 && z > -16; ++n) {
                const float d = b.solid({x, y, z});
                if (d < .02f) {
                    hit = true;
                    break;
                }
                z -= d * .92f;
            }
            const float front = hit ? z : -16;
            if (hit) {
                const P p{x, y, z};
                int kind = None;
                b.solid(p, &kind);
                const auto [colour, n, flow, soft, shine] = b.paint(p, kind);
                const P h = b.inHead(p), q = side(h);
                const Seen there = shared(skins, i, z, [&, n = n] { return Seen{0, shadow(p, n), open(p, n)}; });
                const float lips = egg(q, {0, -6.9f, 8}, {2.8f, 1.2f, 3});
                const float pale = .65f * step(2, 0, lips) * step(0, .5f, b.nose(q)); // the nose's shadow there is no moustache
                const float low = .42f + .58f * step(-34, -9, y), light = std::max(there.light, pale) * low,
                            room = (kind == Skin ? std::max(there.room, .6f) : there.room) * low;
                const P seen = lit(colour, n, light, room, soft, shine);
                to[0] = seen.x, to[1] = seen.y, to[2] = seen.z, to[3] = 1;
                if (kind == Eye && !(s.patch > 0 && h.x > 0)) { // the window in it
                    const P want = unit(b.head.in(unit(key + P{0, 0, 1.5f})));
                    const P mine = unit(h - P{h.x > 0 ? 3.2f : -3.2f, 0, b.eyeZ});
                    const float a = std::acos(std::clamp(dot(mine, want), -1.f, 1.f)) * b.eyeR;
                    const float glint = step(.26f, .12f, a);
                    to[0] += (1 - to[0]) * glint * .9f, to[1] += (.97f - to[1]) * glint * .9f, to[2] += (.9f - to[2]) * glint * .9f;
                }
                const P along = unit(flow - n * dot(flow, n));
                const float eye = egg(q, {3.2f, .3f, 7.5f}, {2.2f, 1.6f, 3}), nostrils = egg(q, {0, -4.4f, 10}, {2.2f, .9f, 3});
                const float coarse = std::max(.05f, step(0, 1, std::min({eye, lips, nostrils}))); // a finer brush for eyes and mouth
                way[0] = along.x * coarse, way[1] = -along.y * coarse;
            } else
                to[3] = 0;

            // hair lies over it
            z = 16;
            strands[3] = 0;
            const bool feathered = s.furry + s.crested + s.plumed > 0;
            if (std::hypot(x, y) < 20 || (feathered && std::hypot(x, y - 14) < 17))
                for (int n = 0; n < 200 && z > std::max(front, -14.f); ++n) {
                    const P h = b.inHead({x, y, z});
                    const float far = ball(h, {0, -2, 0}, 17);
                    float d = far > 1.5f ? far : b.hairs(h) * .85f;
                    Fibre fibre = Hair;
                    if (feathered) {
                        Fibre other = Hair;
                        if (const float e = b.fibres(h, other); e < d) d = e, fibre = other;
                    }
                    if (d < .03f) {
                        const P p{x, y, z};
                        const auto [colour, n, flow, soft, shine] = b.strand(h, fibre);
                        const Seen there = shared(locks, i, z, [&, n = n] { return Seen{0, shadow(p, n), open(p + n * .4f, n)}; });
                        // a gloss across the strands
                        const float tilt = dot(flow, unit(key + P{0, 0, 1})),
                                    gloss = shine * std::pow(std::max(0.f, 1 - tilt * tilt), 9.f) * std::max(0.f, dot(n, key));
                        const P seen =
                            lit(colour, n, there.light, there.room, soft, 0) + c.key * (colour * 1.5f + P{.03f, .03f, .03f}) * gloss;
                        strands[0] = seen.x, strands[1] = seen.y, strands[2] = seen.z, strands[3] = 1;
                        way[2] = flow.x, way[3] = -flow.y;
                        break;
                    }
                    z -= d * .9f;
                }
        }
    }
}

// Each pixel becomes the mean of those that lie up to `reach` before and behind it on its way. A way has x and y in the first two of
// `apart` values.
void along(const float* from, const float* ways, int apart, float* to, int high, int wide, int channels, int reach)
{
    for (int j = 0; j < high; ++j)
        for (int i = 0; i < wide; ++i, to += channels) {
            std::fill_n(to, channels, 0.f);
            float total = 0;
            for (const float sense : {1.f, -1.f}) {
                float x = float(i) + .5f, y = float(j) + .5f, dx = 0, dy = 0;
                for (int n = 0; n <= reach; ++n) {
                    const int px = int(x), py = int(y);
                    if (x < 0 || y < 0 || px >= wide || py >= high) break;
                    const std::ptrdiff_t k = std::ptrdiff_t(py) * wide + px;
                    const float share = (n || sense > 0) ? 1 - float(n) / float(reach + 1) : 0;
                    for (int c = 0; c < channels; ++c) to[c] += share * from[k * channels + c];
                    total += share;
                    float vx = ways[k * apart], vy = ways[k * apart + 1];
                    const float turn = n ? (vx * dx + vy * dy < 0 ? -1.f : 1.f) : sense;
                    dx = vx * turn, dy = vy * turn;
                    x += dx, y += dy;
                }
            }
            for (int c = 0; c < channels; ++c) to[c] /= total;
        }
}
}
