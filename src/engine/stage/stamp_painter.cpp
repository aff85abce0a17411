#include "stamp_painter.h"

#include "mesh.h"
#include "pictures.h"
#include "writing.h"

#include <algorithm>
#include <tuple>

namespace engine {

namespace {
constexpr int pieceSize = 512; // pixels: larger pictures are made and kept in pieces, those that are seen

Vec2 turned(const Matrix& m, Vec2 way) { return {m.a * way.x + m.c * way.y, m.b * way.x + m.d * way.y}; }
Matrix at(float x, float y) { return {1, 0, 0, 1, x, y}; }
bool isUpright(const Matrix& m) { return std::abs(m.b) < 1e-4f * std::abs(m.a) + 1e-6f && std::abs(m.c) < 1e-4f * std::abs(m.d) + 1e-6f; }

// Calls f with each piece of a large picture that is seen; a small one is a single piece.
template<class F> void inPieces(const Box& whole, const Box& seen, F f)
{
    if (whole.w <= 2 * pieceSize && whole.h <= 2 * pieceSize) {
        if (!whole.with(seen).empty()) f(whole);
        return;
    }
    const Box part = whole.with(seen).moved(-whole.x, -whole.y);
    for (int y = part.y / pieceSize * pieceSize; y < part.y + part.h; y += pieceSize)
        for (int x = part.x / pieceSize * pieceSize; x < part.x + part.w; x += pieceSize)
            f(Box{whole.x + x, whole.y + y, std::min(pieceSize, whole.w - x), std::min(pieceSize, whole.h - y)});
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
    enter(place, alpha);
    if (!motion.moves) return;
    Level& level = stack_.back();
    const Matrix exact = level.place, around = stack_[stack_.size() - 2].place;
    if (motion.scales) {
        const float x = place.a < 0 ? -1 : 1, y = place.a * place.d - place.b * place.c < 0 ? -x : x;
        level.place = {around.a * x, around.b * x, around.c * y, around.d * y, exact.e, exact.f};
    }
    level.place.e = float(wholePixel(exact.e));
    level.place.f = float(wholePixel(exact.f));
    if (!motion.scales && turned(around, motion.shift).length() > slow) return;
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

Box StampPainter::seen() const { return now().stretched ? boundsOf(now().after.inverse(), now().clip).around() : now().clip; }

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
    stamp.alpha = std::min(1.f, alpha * now().alpha);
    const Matrix& m = stamp.place;
    stamp.looks = Key() << looks << m.a << m.b << m.c << m.d << m.e << m.f << stamp.alpha;
    stamps.push_back(std::move(stamp));
}

// ---------------------------------------------------------------- pictures
struct StampPainter::Shown {
    const Picture& picture;
    const PictureStyle& style;
    Area part;                            // of the picture
    Area where;
    PictureCopy copy;                     // what all pieces share
};

void StampPainter::picture(std::string_view path, Area where, const PictureStyle& style)
{
    if (style.tint.a <= 0 || now().alpha <= 0 || now().clip.empty() || style.share <= 0) return;
    if (const Matrix& m = now().place; !style.mirrored.empty() && m.a * m.d - m.b * m.c > 0) { // y counts down here
        PictureStyle other = style;
        other.mirrored = {};
        enter(Matrix{-1, 0, 0, 1, 0, 0});
        this->picture(style.mirrored, {-where.x - where.w, where.y, where.w, where.h}, other);
        return leave();
    }
    const Picture* picture = findPicture(path);
    if (!picture) return;
    const bool sheet = style.frame >= 0 && style.frame < int(picture->info.frames.size());
    Shown p{*picture, style, style.cut ? *style.cut : sheet ? picture->info.frames[std::size_t(style.frame)] : Area{0, 0, picture->info.size.x, picture->info.size.y}, where, {}};
    p.copy.part = p.part;
    p.copy.grey = style.grey;
    p.copy.tint = style.tint;
    p.copy.light = style.light;
    if (style.fill == PictureStyle::Fill::radial) {
        p.copy.from = style.from;
        p.copy.share = std::round(style.share * 720) / 2;
    }
    isUpright(now().place) ? pictureUpright(p) : pictureTurned(p);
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
}

// Still things lie on whole pixels. The frames of a figure keep their exact places around its origin, which lies on one.
void StampPainter::pictureUpright(const Shown& p)
{
    const Matrix& m = now().place;
    Box box = boxOf(m, p.where);
    PictureCopy copy = p.copy;
    copy.to = {0, 0, float(std::max(1, box.w)), float(std::max(1, box.h))};
    if (p.style.cut) {
        const auto exact = [](float v) { return std::round(v * 64) / 64; };
        const Vec2 one = turned(m, {p.where.x, p.where.y}), two = turned(m, {p.where.x + p.where.w, p.where.y + p.where.h});
        const float left = exact(std::min(one.x, two.x)), top = exact(std::min(one.y, two.y));
        box = {wholePixel(m.e) + int(std::floor(left)), wholePixel(m.f) + int(std::floor(top)), 0, 0};
        copy.to = {left - std::floor(left), top - std::floor(top), exact(std::abs(two.x - one.x)), exact(std::abs(two.y - one.y))};
    }
    box.w = int(std::ceil(copy.to.x + copy.to.w - 1e-3f));
    box.h = int(std::ceil(copy.to.y + copy.to.h - 1e-3f));
    copy.mirrorX = m.a < 0;
    copy.mirrorY = m.d > 0;
    if (const Edges& b = p.picture.info.border; p.style.stretchParts && b != Edges()) {
        const float x = std::abs(m.a), y = std::abs(m.d);
        copy.border = {b.left * x, b.top * y, b.right * x, b.bottom * y};
    }
    const Box shown = cutShare(box, p.style);
    inPieces(box, shown.with(seen()), [&](const Box& piece) {
        PictureCopy part = copy;
        part.width = piece.w;
        part.height = piece.h;
        part.to.x += float(box.x - piece.x);
        part.to.y += float(box.y - piece.y);
        const PixelsRef pixels = part.of(p.picture);
        add(pixels, at(float(piece.x), float(piece.y)), p.style.tint.a, part.key(p.picture), piece.with(shown));
    });
}

void StampPainter::pictureTurned(const Shown& p)
{
    const Vec2 corner = now().place({p.where.x, p.where.y + p.where.h}), right = turned(now().place, {p.where.w, 0}), down = turned(now().place, {0, -p.where.h});
    PictureCopy copy = p.copy;
    copy.width = std::clamp(int(std::ceil(right.length())), 1, 4 * pieceSize);
    copy.height = std::clamp(int(std::ceil(down.length())), 1, 4 * pieceSize);
    copy.to = {0, 0, float(copy.width), float(copy.height)};
    if (const Edges& b = p.picture.info.border; p.style.stretchParts && b != Edges()) {
        const float x = float(copy.width) / p.where.w, y = float(copy.height) / p.where.h;
        copy.border = {b.left * x, b.top * y, b.right * x, b.bottom * y};
    }
    const Vec2 x = right / float(copy.width), y = down / float(copy.height);
    add(copy.of(p.picture), {x.x, x.y, y.x, y.y, corner.x, corner.y}, p.style.tint.a, copy.key(p.picture));
}

// ---------------------------------------------------------------- texts, areas, triangles
void StampPainter::text(std::string_view text, Area where, const TextStyle& style, float vertical)
{
    const Matrix& m = now().place;
    const float scale = std::sqrt(std::abs(m.a * m.d - m.b * m.c));
    if (now().alpha <= 0 || now().clip.empty() || scale <= 0) return;
    const TextPicture picture = textPicture(style, text, style.wrap ? where.w : 0, scale);
    if (!picture.pixels) return;
    const Vec2 size = picture.size / scale;
    constexpr float shares[] = {0, .5f, 1};
    const Vec2 corner = m({where.x + (where.w - size.x) * shares[int(style.align)], where.y + size.y + (where.h - size.y) * vertical});
    const bool upright = isUpright(m) && m.a > 0 && m.d < 0;
    const Matrix place = upright ? at(float(wholePixel(corner.x)), float(wholePixel(corner.y))) : Matrix{m.a / scale, m.b / scale, -m.c / scale, -m.d / scale, corner.x, corner.y};
    add(picture.pixels, place * at(float(picture.left), float(picture.top)), 1, picture.looks);
}

void StampPainter::fill(Area where, Color color)
{
    if (!isUpright(now().place)) {
        const Corner corners[] = {{{where.x, where.y}, {}, color}, {{where.x + where.w, where.y}, {}, color}, {{where.x + where.w, where.y + where.h}, {}, color}, {{where.x, where.y + where.h}, {}, color}};
        constexpr int indices[] = {0, 1, 2, 0, 2, 3};
        return triangles(corners, indices, {});
    }
    const Box box = boxOf(now().stretched ? now().after * now().place : now().place, where).with(now().clip);
    Stamp stamp = Stamp::area(box, color.withAlpha(color.a * now().alpha));
    if (!box.empty() && stamp.color >> 24 != 0) stamps.push_back(std::move(stamp));
}

void StampPainter::triangles(std::span<const Corner> corners, std::span<const int> indices, std::string_view picture)
{
    if (now().alpha <= 0 || indices.size() < 3) return;
    const Picture* cover = findPicture(picture);
    if (!picture.empty() && !cover) return;
    std::vector<Corner> placed(corners.begin(), corners.end());
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (Corner& c : placed) {
        c.at = now().place(c.at);
        low = {std::min(low.x, c.at.x), std::min(low.y, c.at.y)};
        high = {std::max(high.x, c.at.x), std::max(high.y, c.at.y)};
    }
    const Vec2 corner{std::floor(low.x), std::floor(low.y)};
    Key key;
    key << "mesh" << (cover ? cover->key : 0);
    for (Corner& c : placed) {
        c.at = c.at - corner;
        key << c.at.x << c.at.y << c.on.x << c.on.y << c.color;
    }
    for (const int i : indices) key << i;
    const Box whole{int(corner.x), int(corner.y), int(std::ceil(high.x - corner.x)), int(std::ceil(high.y - corner.y))};
    inPieces(whole, seen(), [&](const Box& piece) {
        const Box inside = piece.moved(-whole.x, -whole.y);
        Key own = key;
        own << inside.x << inside.y;
        const PixelsRef pixels = PixelStore::the().get(own, [&] { return drawMesh({placed, indices, cover}, inside); });
        add(pixels, at(float(piece.x), float(piece.y)), 1, own);
    });
}

}
