#include "stamp_painter.h"

#include "engine/scene/log.h"
#include "mesh.h"
#include "pictures.h"
#include "writing.h"

#include <algorithm>
#include <tuple>

namespace engine {

namespace {
constexpr int pieceSize = 512; // pixels, at most: larger pictures are made at the same time and kept in pieces, those that are seen

Vec2 turned(const Matrix& m, Vec2 way) { return {m.a * way.x + m.c * way.y, m.b * way.x + m.d * way.y}; }
Matrix shift(float x, float y) { return {1, 0, 0, 1, x, y}; }
bool isMirrored(const Matrix& m) { return m.a * m.d - m.b * m.c > 0; } // y counts down here
bool isUpright(const Matrix& m) { return std::abs(m.b) < 1e-4f * std::abs(m.a) + 1e-6f && std::abs(m.c) < 1e-4f * std::abs(m.d) + 1e-6f; }

// To a sixty-fourth of a pixel. What is computed at different places of the world comes out the same.
float steady(float place) { return std::floor(place * 64 + .5f + 1 / 64.f) / 64; }

// Calls f with each piece of a large picture that is seen; a small one is a single piece.
template<class F> void inPieces(const Box& whole, const Box& seen, bool undivided, F f)
{
    const Box part = whole.with(seen).moved(-whole.x, -whole.y);
    if (part.empty()) return;
    if (undivided) return f(whole);
    const auto pieceOf = [](int length) { return length / ((length + pieceSize - 1) / pieceSize) + 1; };
    const int w = pieceOf(whole.w), h = pieceOf(whole.h);
    for (int y = part.y / h * h; y < part.y + part.h; y += h)
        for (int x = part.x / w * w; x < part.x + part.w; x += w)
            f(Box{whole.x + x, whole.y + y, std::min(w, whole.w - x), std::min(h, whole.h - y)});
}
}

// ---------------------------------------------------------------- places
namespace {
struct Bounds {
    float left, top, right, bottom;
    Bounds(const Matrix& m, float x, float y, float w, float h)
    {
        const Vec2 c[] = {m({x, y}), m({x + w, y}), m({x, y + h}), m({x + w, y + h})};
        std::tie(left, right) = std::minmax({c[0].x, c[1].x, c[2].x, c[3].x});
        std::tie(top, bottom) = std::minmax({c[0].y, c[1].y, c[2].y, c[3].y});
    }
    [[nodiscard]] Box rounded() const
    {
        const int x = wholePixel(left), y = wholePixel(top);
        return {x, y, wholePixel(right) - x, wholePixel(bottom) - y};
    }
    [[nodiscard]] Box around() const // with the soft edges of what lies between pixels
    {
        const int x = int(std::floor(left)) - 1, y = int(std::floor(top)) - 1;
        return {x, y, int(std::ceil(right)) + 1 - x, int(std::ceil(bottom)) + 1 - y};
    }
};
Box boxOf(const Matrix& m, Area a) { return Bounds(m, a.x, a.y, a.w, a.h).rounded(); }
Bounds boundsOf(const Matrix& m, const Box& b) { return {m, float(b.x), float(b.y), float(b.w), float(b.h)}; }
}

void StampPainter::enter(const Matrix& place, float alpha)
{
    Level level = now();
    level.place = level.place * place;
    level.alpha *= alpha;
    stack_.push_back(level);
}

void StampPainter::enter(const Matrix& place, float alpha, const Motion& motion)
{
    constexpr float slow = 1.5f; // pixels a frame
    constexpr float steps = 8;   // of a pixel: nobody sees smaller ones, and what hasn't moved isn't painted again
    enter(place, alpha);
    if (!motion.moves) return;
    Level& level = stack_.back();
    const Matrix around = stack_[stack_.size() - 2].place;
    Matrix exact = level.place;
    if (motion.scales) {
        const float x = place.a < 0 ? -motion.size.x : motion.size.x,
                    y = std::copysign(motion.size.y, (place.a * place.d - place.b * place.c) * x);
        level.place = {around.a * x, around.b * x, around.c * y, around.d * y, exact.e, exact.f};
    }
    level.place.e = float(wholePixel(exact.e));
    level.place.f = float(wholePixel(exact.f));
    if (!motion.scales) {
        if (turned(around, motion.shift).length() > slow) return;
        exact.e = std::round(exact.e * steps) / steps;
        exact.f = std::round(exact.f * steps) / steps;
    }
    level.after = level.after * exact * level.place.inverse();
    level.stretched = true;
}

void StampPainter::clip(Area area)
{
    Level& level = stack_.back();
    level.clip = level.clip.with(boxOf(level.stretched ? level.after * level.place : level.place, area));
}

void StampPainter::enter(const Matrix& place, float alpha, Area clip)
{
    enter(place, alpha);
    this->clip(clip);
}

Box StampPainter::seen() const
{
    if (!now().stretched) return now().clip;
    const Matrix& m = now().after;
    if (std::abs(m.a * m.d - m.b * m.c) < 1e-5f) return {}; // nothing of it is seen yet
    return boundsOf(m.inverse(), now().clip).around();
}

bool StampPainter::sees(Area area) const
{
    const Bounds b(now().place, area.x, area.y, area.w, area.h);
    const int x = int(std::floor(b.left)), y = int(std::floor(b.top));
    return now().alpha > 0 && !Box{x, y, int(std::ceil(b.right)) + 1 - x, int(std::ceil(b.bottom)) + 1 - y}.with(seen()).empty();
}

void StampPainter::add(PixelsRef pixels, const Matrix& place, float alpha, std::uint64_t looks)
{
    if (!pixels) return;
    const Box all{0, 0, pixels->width(), pixels->height()};
    Stamp probe;
    probe.place = place;
    const Box part = probe.straight() ? all.moved(int(place.e), int(place.f)) : boundsOf(place, all).around();
    add(std::move(pixels), place, alpha, looks, part);
}

// The part is that of the painted space which may be covered.
void StampPainter::add(PixelsRef pixels, const Matrix& place, float alpha, std::uint64_t looks, const Box& part)
{
    if (!pixels || pixels->clear() || alpha * now().alpha <= 0) return;
    Stamp stamp;
    stamp.place = now().stretched ? now().after * place : place;
    stamp.where = (now().stretched ? boundsOf(now().after, part).around() : part).with(now().clip);
    if (stamp.where.empty()) return;
    stamp.pixels = std::move(pixels);
    stamp.alpha = std::round(std::min(1.f, alpha * now().alpha) * 255) / 255; // what fades slowly isn't painted in every frame
    const Matrix& m = stamp.place;
    stamp.looks = Key() << looks << m.a << m.b << m.c << m.d << m.e << m.f << stamp.alpha;
    stamps.push_back(std::move(stamp));
}

// ---------------------------------------------------------------- pictures
namespace {
// False when the picture has no such part, which is logged once.
bool findPart(const Picture& picture, const PictureStyle& style, Area& part)
{
    const PictureInfo& info = picture.info;
    const Vec2 size = info.size + Vec2{.5f, .5f};
    if (style.cut) {
        part = *style.cut;
        if (part.x >= 0 && part.y >= 0 && part.x + part.w <= size.x && part.y + part.h <= size.y) return true;
        const auto text = fmt::format("{}: there is nothing at {},{},{},{}", picture.path, part.x, part.y, part.w, part.h);
        return logOnce(LogLevel::error, text), false;
    }
    part = {0, 0, info.size.x, info.size.y};
    if (info.frames.empty()) return true;
    const bool there = style.frame >= 0 && style.frame < int(info.frames.size());
    if (there)
        part = info.frames[std::size_t(style.frame)];
    else
        logOnce(LogLevel::error, fmt::format("{}: there is no frame {}", picture.path, style.frame));
    return there;
}
}

void StampPainter::picture(std::string_view path, Area where, const PictureStyle& style)
{
    if (style.tint.a <= 0 || now().alpha <= 0 || now().clip.empty() || style.share <= 0) return;
    if (!style.mirrored.empty() && isMirrored(now().place)) {
        PictureStyle other = style;
        other.mirrored = {};
        enter(Matrix{-1, 0, 0, 1, 0, 0});
        this->picture(style.mirrored, {-where.x - where.w, where.y, where.w, where.h}, other);
        return leave();
    }
    const Picture* picture = findPicture(path);
    if (!picture) return;
    PictureCopy copy;
    if (!findPart(*picture, style, copy.part)) return;
    if (!style.mask.empty()) {
        copy.mask = findPicture(style.mask);
        if (!copy.mask || !findPart(*copy.mask, {.frame = style.maskFrame}, copy.maskPart)) return;
    }
    copy.grey = style.grey;
    copy.tint = style.tint;
    copy.light = style.light;
    if (style.fill == PictureStyle::Fill::radial) {
        copy.from = style.from;
        copy.share = std::round(style.share * 720) / 2;
    }
    const Vec2 right = turned(now().place, {where.w, 0}), up = turned(now().place, {0, where.h});
    if (right.length() < .1f || up.length() < .1f) return;
    if (const PictureInfo& info = picture->info; style.stretchParts && info.border != Edges()) {
        const float x = right.length() / where.w, y = up.length() / where.h;
        copy.border = {info.border.left * x, info.border.top * y, info.border.right * x, info.border.bottom * y};
    }
    isUpright(now().place) ? pictureUpright(*picture, where, style, copy) : pictureTurned(*picture, where, style, copy);
}

namespace {
Box cutShare(Box box, const PictureStyle& style)
{
    using Fill = PictureStyle::Fill;
    if (style.share >= 1) return box;
    const int w = int(std::lround(float(box.w) * style.share)), h = int(std::lround(float(box.h) * style.share));
    switch (style.fill) {
    case Fill::left: return {box.x, box.y, w, box.h};
    case Fill::right: return {box.x + box.w - w, box.y, w, box.h};
    case Fill::top: return {box.x, box.y, box.w, h};
    case Fill::bottom: return {box.x, box.y + box.h - h, box.w, h};
    default: return box;
    }
}

// Still things lie on whole pixels. The frames of a figure keep their exact places around its origin, which lies on one.
Box placeOnPixels(const Matrix& m, Area where, bool frame, Area& to)
{
    Box box = boxOf(m, where);
    to = {0, 0, float(std::max(1, box.w)), float(std::max(1, box.h))};
    if (frame) {
        const Vec2 one = turned(m, {where.x, where.y}), two = turned(m, {where.x + where.w, where.y + where.h});
        const float left = steady(std::min(one.x, two.x)), top = steady(std::min(one.y, two.y));
        box.x = wholePixel(m.e) + int(std::floor(left));
        box.y = wholePixel(m.f) + int(std::floor(top));
        to = {left - std::floor(left), top - std::floor(top), steady(std::abs(two.x - one.x)), steady(std::abs(two.y - one.y))};
    }
    box.w = int(std::ceil(to.x + to.w));
    box.h = int(std::ceil(to.y + to.h));
    return box;
}
}

void StampPainter::pictureUpright(const Picture& picture, Area where, const PictureStyle& style, PictureCopy& copy)
{
    const Box box = placeOnPixels(now().place, where, style.cut.has_value(), copy.to), shown = cutShare(box, style);
    const Area to = copy.to;
    copy.mirrorX = now().place.a < 0;
    copy.mirrorY = now().place.d > 0;
    copy.repeats = !style.cut && !now().stretched;
    const bool undivided = copy.share < 360 || now().stretched; // pieces that are stretched would leave a gap between them
    inPieces(box, shown.with(seen()), undivided, [&](const Box& piece) {
        copy.width = piece.w;
        copy.height = piece.h;
        copy.to = {to.x + float(box.x - piece.x), to.y + float(box.y - piece.y), to.w, to.h};
        const std::uint64_t key = copy.key(picture);
        add(copy.of(picture, key), shift(float(piece.x), float(piece.y)), style.tint.a, key, piece.with(shown));
    });
}

void StampPainter::pictureTurned(const Picture& picture, Area where, const PictureStyle& style, PictureCopy& copy)
{
    const Matrix& m = now().place;
    const Vec2 right = turned(m, {where.w, 0}), down = turned(m, {0, -where.h});
    const Box whole{0, 0, std::clamp(int(std::ceil(right.length())), 1, 4 * pieceSize),
                    std::clamp(int(std::ceil(down.length())), 1, 4 * pieceSize)};
    const Box shown = cutShare(whole, style);
    copy.width = shown.w;
    copy.height = shown.h;
    copy.to = {float(-shown.x), float(-shown.y), float(whole.w), float(whole.h)};
    const Vec2 x = right / float(whole.w), y = down / float(whole.h), corner = m({where.x, where.y + where.h});
    const std::uint64_t key = copy.key(picture);
    if (!shown.empty())
        add(copy.of(picture, key), Matrix{x.x, x.y, y.x, y.y, corner.x, corner.y} * shift(float(shown.x), float(shown.y)), style.tint.a,
            key);
}

// ---------------------------------------------------------------- texts, areas, triangles
void StampPainter::text(std::string_view text, Area where, const TextStyle& style, float vertical)
{
    if (style.color.a <= 0 || now().alpha <= 0 || now().clip.empty()) return;
    if (isMirrored(now().place)) { // nobody reads mirrored letters
        enter(Matrix{-1, 0, 0, 1, 0, 0});
        this->text(text, {-where.x - where.w, where.y, where.w, where.h}, style, vertical);
        return leave();
    }
    const Matrix& m = now().place;
    const float scale = steady(std::sqrt(std::abs(m.a * m.d - m.b * m.c)));
    const float width = style.wrap ? where.w : 0;
    const Vec2 size = measureText(style, text, width);
    constexpr float shares[] = {0, .5f, 1};
    const Vec2 at{where.x + (where.w - size.x) * shares[int(style.align)], where.y + (where.h - size.y) * vertical};
    const float air = style.size; // letters and their shadows reach beyond their lines
    if (boxOf(m, {at.x - air, at.y - air, size.x + 2 * air, size.y + 2 * air}).with(seen()).empty()) return;
    if (!isWritten(style, text, width, scale) && --newTexts < 0) return;
    const TextPicture picture = textPicture(style, text, width, scale);
    const Vec2 corner = m({at.x, at.y + size.y});
    Matrix place{m.a / scale, m.b / scale, -m.c / scale, -m.d / scale, corner.x, corner.y};
    if (isUpright(m) && m.a > 0) place = shift(float(wholePixel(corner.x)), float(wholePixel(corner.y)));
    add(picture.pixels, place * shift(float(picture.left), float(picture.top)), style.color.a, picture.looks);
}

void StampPainter::fill(Area where, Color color)
{
    if (!isUpright(now().place)) {
        const float left = where.x, right = where.x + where.w, low = where.y, high = where.y + where.h;
        const Corner corners[] = {
            {{left, low}, {}, color}, {{right, low}, {}, color}, {{right, high}, {}, color}, {{left, high}, {}, color}};
        constexpr int indices[] = {0, 1, 2, 0, 2, 3};
        return triangles(corners, indices, {});
    }
    if (where.w <= 0 || where.h <= 0) return;
    Box box = boxOf(now().stretched ? now().after * now().place : now().place, where);
    box = Box{box.x, box.y, std::max(1, box.w), std::max(1, box.h)}.with(now().clip); // a thin line is seen, too
    Stamp stamp = Stamp::area(box, color.withAlpha(color.a * now().alpha));
    if (!box.empty() && stamp.color >> 24 != 0) stamps.push_back(std::move(stamp));
}

void StampPainter::triangles(std::span<const Corner> corners, std::span<const int> indices, std::string_view picture)
{
    if (now().alpha <= 0 || indices.size() < 3) return;
    const Picture* cover = findPicture(picture);
    if (!picture.empty() && (!cover || !cover->pixels())) return;
    const Matrix& m = now().place;
    const Vec2 origin{std::floor(steady(m.e)), std::floor(steady(m.f))}, rest{steady(m.e) - origin.x, steady(m.f) - origin.y};
    // Around the origin, so that it is the same mesh wherever it lies.
    const auto mesh = std::make_shared<Triangles>(Triangles{{corners.begin(), corners.end()}, {indices.begin(), indices.end()}, cover});
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (Corner& c : mesh->corners) {
        const Vec2 way = turned(m, c.at);
        c.at = Vec2{steady(way.x), steady(way.y)} + rest;
        low = {std::min(low.x, c.at.x), std::min(low.y, c.at.y)};
        high = {std::max(high.x, c.at.x), std::max(high.y, c.at.y)};
    }
    const int left = int(std::floor(low.x)), top = int(std::floor(low.y)), x = int(origin.x), y = int(origin.y);
    const Box whole{x + left, y + top, int(std::ceil(high.x)) - left, int(std::ceil(high.y)) - top};
    if (whole.with(seen()).empty()) return; // most of a map does
    Key key;
    key << "mesh" << (cover ? cover->key : 0);
    for (const Corner& c : mesh->corners) key << c.at.x << c.at.y << c.on.x << c.on.y << c.color;
    for (const int i : indices) key << i;
    inPieces(whole, seen(), false, [&](const Box& piece) {
        const Box part = piece.moved(-x, -y);
        Key own = key;
        own << part.x << part.y;
        PixelStore& store = PixelStore::the();
        add(store.has(own) ? store.get(own, {}) : store.plan(own, part.w, part.h, drawerOf(mesh, part)),
            shift(float(piece.x), float(piece.y)), 1, own);
    });
}

}
