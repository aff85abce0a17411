/*
 * Draws the sprites, texts, lines, meshes and figures of the world with the painter that widgets
 * use. The public paint() asks a drawable for its form and hands it to the function for that type,
 * which turns world units into the painter's units. Lines and meshes are first tested against what
 * the painter sees, then become triangles whose common alpha is given to the painter apart from
 * their colours.
 */
#include "engine/scene/drawable.h"
#include "scene_view.h"

#include <algorithm>

namespace engine {

namespace {
void paint(Painter& painter, const Sprite& sprite)
{
    const PictureInfo* info = pictureInfo(sprite.picture());
    if (!info) return;
    const bool sheet = sprite.frame() >= 0 && sprite.frame() < int(info->frames.size());
    Vec2 size = sprite.size() * unitsAWorldUnit;
    // A sprite without a size takes that of its frame, or of the whole picture when the frame
    // number is out of range.
    if (size == Vec2())
        size = sheet ? Vec2{info->frames[std::size_t(sprite.frame())].w, info->frames[std::size_t(sprite.frame())].h} : info->size;
    PictureStyle style{.tint = sprite.color(), .frame = sprite.frame(), .mask = sprite.mask(), .maskFrame = sprite.maskFrame()};
    // A sector from 90 to 180 degrees starts at 90 and fills a share of .25; 0 to 360 is the whole
    // picture and needs no fill.
    if (const Vec2 sector = sprite.sector(); sector != Vec2{0, 360}) {
        style.fill = PictureStyle::Fill::radial;
        style.from = sector.x;
        style.share = (sector.y - sector.x) / 360;
    }
    painter.picture(sprite.picture(), {-size.x * sprite.pivot().x, -size.y * sprite.pivot().y, size.x, size.y}, style);
}

void paint(Painter& painter, const WorldText& text)
{
    TextStyle style{.font = text.font, .size = text.size, .bold = text.bold, .color = text.color(), .outline = text.outline};
    style.align = TextStyle::Align::center;
    style.wrap = false;
    painter.text(text.text(), {0, 0, 0, 0}, style);
}

// Around points of the world, in units.
template<class Points, class At> Area around(const Points& points, float more, At at)
{
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const auto& point : points) {
        const Vec2 p = at(point);
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    const Vec2 size = high - low;
    return {(low.x - more) * unitsAWorldUnit, (low.y - more) * unitsAWorldUnit, (size.x + 2 * more) * unitsAWorldUnit,
            (size.y + 2 * more) * unitsAWorldUnit};
}

// Two corners at each point of the line, where the edges of its two sides meet.
void paint(Painter& painter, const Line& line)
{
    // Corners reach at most 1.25 widths from the line, since share below is never under .4, so two
    // widths around the points are enough.
    if (!painter.sees(around(line.points(), line.width() * 2, [](Vec2 p) { return p; }))) return;
    std::vector<Vec2> points;
    // Points that all but coincide are dropped, because way() divides by the distance between
    // neighbours.
    for (const Vec2 p : line.points())
        if (points.empty() || (p - points.back()).length() > 1e-5f) points.push_back(p);
    if (line.closed() && points.size() > 2) {
        // The first point is appended to close the ring, so a line that already ends there must
        // lose its last point first.
        if ((points.front() - points.back()).length() <= 1e-5f) points.pop_back();
        points.push_back(points.front());
    }
    const std::size_t n = points.size();
    if (n < 2) return;
    const auto way = [&](std::size_t i) { return (points[i + 1] - points[i]) / (points[i + 1] - points[i]).length(); };
    const PictureInfo* info = line.picture.empty() ? nullptr : pictureInfo(line.picture);
    // Keeps the picture's proportions: 64 x 32 on a line .5 wide repeats after 1 world unit.
    const float repeat = line.pictureLength > 0     ? line.pictureLength
                         : info && info->size.y > 0 ? line.width() * info->size.x / info->size.y
                                                    : 1;
    std::vector<Painter::Corner> corners;
    std::vector<int> indices;
    const Color color = line.color().withAlpha(1);
    float length = 0;
    for (std::size_t i = 0; i < n; ++i) {
        const bool first = i == 0, last = i == n - 1;
        // On a closed line both ends take the last and the first stretch as neighbours, so their
        // corners coincide and no seam shows.
        const Vec2 before = first ? (line.closed() ? way(n - 2) : way(0)) : way(i - 1),
                   after = last ? (line.closed() ? way(0) : way(n - 2)) : way(i);
        const Vec2 middle = before + after;
        // Where the line turns straight back the two ways cancel out, and the side of the next
        // stretch is used.
        const Vec2 across = middle.length() > .01f ? Vec2{-middle.y, middle.x} / middle.length() : Vec2{-after.y, after.x};
        // The cosine of half the turn, by which the side is lengthened: at a right angle it is
        // .71, so corners lie .71 instead of .5 widths away.
        const float share = std::max(.4f, across.x * -after.y + across.y * after.x); // very sharp corners are blunted
        const Vec2 side = across * (line.width() / 2 / share);
        if (!first) length += (points[i] - points[i - 1]).length();
        corners.push_back({(points[i] + side) * unitsAWorldUnit, {length / repeat - line.shift(), 0}, color});
        corners.push_back({(points[i] - side) * unitsAWorldUnit, {length / repeat - line.shift(), 1}, color});
        const int c = int(2 * i);
        if (!last) indices.insert(indices.end(), {c, c + 1, c + 2, c + 1, c + 3, c + 2});
    }
    painter.enter(Matrix(), line.color().a); // so that it isn't drawn anew while it fades
    painter.triangles(corners, indices, line.picture);
    painter.leave();
}

void paint(Painter& painter, const Mesh& mesh)
{
    if (!painter.sees(around(mesh.corners(), 0, [](const Mesh::Corner& c) { return c.at; }))) return;
    std::vector<Painter::Corner> corners;
    corners.reserve(mesh.corners().size());
    // One for one and in the same order, as the triangles refer to corners by number.
    for (const Mesh::Corner& c : mesh.corners()) corners.push_back({c.at * unitsAWorldUnit, c.on, c.color * mesh.color().withAlpha(1)});
    painter.enter(Matrix(), mesh.color().a); // so that it isn't drawn anew while it fades
    painter.triangles(corners, mesh.triangles(), mesh.picture);
    painter.leave();
}

}

// The casts trust form() to name the true type. A new form needs its own overload above: without
// one the call would choose this function again and never end.
void paint(Painter& painter, const WorldDrawable& drawable)
{
    using Form = WorldDrawable::Form;
    switch (drawable.form()) {
    case Form::sprite: return paint(painter, static_cast<const Sprite&>(drawable));
    case Form::text: return paint(painter, static_cast<const WorldText&>(drawable));
    case Form::line: return paint(painter, static_cast<const Line&>(drawable));
    case Form::mesh: return paint(painter, static_cast<const Mesh&>(drawable));
    case Form::figure: return paintAnimation(painter, static_cast<const Figure&>(drawable), drawable.color());
    }
}

}
