#include "mesh.h"

#include <algorithm>
#include <new>
#include <pixman.h>
#include <utility>

namespace engine {

namespace {
using Quad = float __attribute__((vector_size(16)));

Quad toQuad(Color c) { return Quad{c.b * c.a, c.g * c.a, c.r * c.a, c.a} * 255; }

// A value that changes evenly over a triangle.
template<class T> struct Slope {
    T start{}, x{}, y{};
    Slope(const Vec2 (&p)[3], T a, T b, T c)
    {
        const Vec2 u = p[1] - p[0], v = p[2] - p[0];
        const float area = u.x * v.y - u.y * v.x;
        start = a;
        if (area == 0) return;
        x = ((b - a) * v.y - (c - a) * u.y) * (1 / area);
        y = ((c - a) * u.x - (b - a) * v.x) * (1 / area);
        start = a - x * p[0].x - y * p[0].y;
    }
    T operator()(float px, float py) const { return start + x * px + y * py; }
};

// The picture at about the size in which a triangle shows it.
PixelsRef coverOf(const Triangles& mesh, std::size_t triangle)
{
    Vec2 p[3], on[3];
    for (std::size_t i = 0; i < 3; ++i) {
        const Painter::Corner& c = mesh.corners[std::size_t(mesh.indices[triangle + i])];
        p[i] = c.at;
        on[i] = c.on;
    }
    const Vec2 across = Slope<Vec2>(p, on[0], on[1], on[2]).x;
    const float pixelsAcross = 1 / std::max(1e-4f, std::hypot(across.x, across.y));
    Vec2 size = mesh.picture->info.size * mesh.picture->density;
    while (size.x > 2 && size.y > 2 && size.x > pixelsAcross * 1.5f) size = size / 2;
    PictureCopy copy;
    copy.width = std::max(1, int(size.x));
    copy.height = std::max(1, int(size.y));
    copy.part = {0, 0, mesh.picture->info.size.x, mesh.picture->info.size.y};
    copy.to = {0, 0, float(copy.width), float(copy.height)};
    return copy.of(*mesh.picture, copy.key(*mesh.picture));
}

// Read between its pixels.
Quad read(const Pixels& cover, Vec2 on)
{
    const int w = cover.width(), h = cover.height();
    const auto pixel = [&](int x, int y) {
        const std::uint32_t p = cover.row((y % h + h) % h)[(x % w + w) % w];
        return Quad{float(p & 255), float(p >> 8 & 255), float(p >> 16 & 255), float(p >> 24)};
    };
    const float x = on.x * float(w) - .5f, y = on.y * float(h) - .5f;
    const float left = std::floor(x), top = std::floor(y), fx = x - left, fy = y - top;
    const int ix = int(left), iy = int(top);
    return ((pixel(ix, iy) * (1 - fx) + pixel(ix + 1, iy) * fx) * (1 - fy) +
            (pixel(ix, iy + 1) * (1 - fx) + pixel(ix + 1, iy + 1) * fx) * fy) *
           (1.f / 255);
}

// How much of each pixel a triangle covers.
class Coverage {
public:
    Coverage(int width, int height) :
        stride_((width + 3) & ~3), bytes_(std::size_t(stride_) * std::size_t(height)),
        image_(pixman_image_create_bits(PIXMAN_a8, width, height, reinterpret_cast<std::uint32_t*>(bytes_.data()), stride_))
    {
        if (!image_) throw std::bad_alloc();
    }
    ~Coverage() { pixman_image_unref(image_); }
    Coverage(const Coverage&) = delete;
    Coverage& operator=(const Coverage&) = delete;
    void add(const Vec2 (&p)[3])
    {
        const auto fixed = [](Vec2 v) { return pixman_point_fixed_t{pixman_fixed_t(v.x * 65536), pixman_fixed_t(v.y * 65536)}; };
        const pixman_triangle_t triangle{fixed(p[0]), fixed(p[1]), fixed(p[2])};
        pixman_add_triangles(image_, 0, 0, 1, &triangle);
    }
    [[nodiscard]] std::uint8_t* row(int y) { return bytes_.data() + std::size_t(y) * std::size_t(stride_); }

private:
    int stride_;
    std::vector<std::uint8_t> bytes_;
    pixman_image_t* image_;
};

class Drawing {
public:
    explicit Drawing(const Box& box) : box_(box), coverage_(box.w, box.h) {}

    [[nodiscard]] bool place(const Triangles& mesh, std::size_t triangle, Vec2 (&p)[3]) const
    {
        for (std::size_t i = 0; i < 3; ++i)
            p[i] = mesh.corners[std::size_t(mesh.indices[triangle + i])].at - Vec2{float(box_.x), float(box_.y)};
        const auto [low, high] = std::minmax({p[0].x, p[1].x, p[2].x});
        const auto [top, bottom] = std::minmax({p[0].y, p[1].y, p[2].y});
        return high > 0 && bottom > 0 && low < float(box_.w) && top < float(box_.h) && high - low < 30000 && bottom - top < 30000;
    }

    void plain(const Triangles& mesh, Color color, Pixels& pixels)
    {
        Vec2 p[3];
        for (std::size_t t = 0; t + 2 < mesh.indices.size(); t += 3)
            if (place(mesh, t, p)) coverage_.add(p);
        const Quad full = toQuad(color);
        for (int y = 0; y < box_.h; ++y)
            for (int x = 0; x < box_.w; ++x)
                if (const std::uint8_t c = coverage_.row(y)[x]) pixels.row(y)[x] = toPixel(full * (float(c) / 255));
    }

    void shaded(const Triangles& mesh, std::span<const PixelsRef> covers, Pixels& pixels)
    {
        const std::size_t size = std::size_t(box_.w) * std::size_t(box_.h);
        sums_ = takeRoom(size * sizeof(Quad));
        weights_ = takeRoom(size * sizeof(float));
        const Quad* sums = values<Quad>(sums_);
        const float* weights = values<float>(weights_);
        Vec2 p[3];
        for (std::size_t t = 0; t + 2 < mesh.indices.size(); t += 3)
            if (place(mesh, t, p)) add(mesh, t, p, covers.empty() ? nullptr : covers[t / 3].get());
        for (std::size_t i = 0; i < size; ++i)
            if (weights[i] > 0) pixels.row(0)[i] = toPixel(sums[i] * (1 / std::max(1.f, weights[i])));
    }

private:
    template<class T> static T* values(const Room& room) { return reinterpret_cast<T*>(room.get()); }
    static std::uint32_t toPixel(Quad q)
    {
        return std::uint32_t(q[3] + .5f) << 24 | std::uint32_t(q[2] + .5f) << 16 | std::uint32_t(q[1] + .5f) << 8 |
               std::uint32_t(q[0] + .5f);
    }

    void add(const Triangles& mesh, std::size_t triangle, const Vec2 (&p)[3], const Pixels* cover)
    {
        const Painter::Corner* c[3];
        for (std::size_t i = 0; i < 3; ++i) c[i] = &mesh.corners[std::size_t(mesh.indices[triangle + i])];
        const Slope<Quad> color(p, toQuad(c[0]->color), toQuad(c[1]->color), toQuad(c[2]->color));
        const Slope<Vec2> on(p, c[0]->on, c[1]->on, c[2]->on);
        const Box box = boundsOf(p);
        coverage_.add(p);
        for (int y = box.y; y < box.y + box.h; ++y)
            for (int x = box.x; x < box.x + box.w; ++x) {
                std::uint8_t& covered = coverage_.row(y)[x];
                if (covered == 0) continue;
                const float share = float(std::exchange(covered, std::uint8_t(0))) / 255, px = float(x) + .5f, py = float(y) + .5f;
                Quad q = color(px, py);
                for (int i = 0; i < 4; ++i) q[i] = std::clamp(q[i], 0.f, 255.f); // the middle may lie outside
                if (cover) q *= read(*cover, on(px, py));
                const std::size_t at = std::size_t(y) * std::size_t(box_.w) + std::size_t(x);
                values<Quad>(sums_)[at] += q * share;
                values<float>(weights_)[at] += share;
            }
    }
    [[nodiscard]] Box boundsOf(const Vec2 (&p)[3]) const
    {
        const auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x});
        const auto [top, bottom] = std::minmax({p[0].y, p[1].y, p[2].y});
        const Box all{int(std::floor(left)), int(std::floor(top)), int(std::ceil(right)) - int(std::floor(left)) + 1,
                      int(std::ceil(bottom)) - int(std::floor(top)) + 1};
        return all.with({0, 0, box_.w, box_.h});
    }

    Box box_;
    Coverage coverage_;
    Room sums_, weights_; // a Quad and a float for each pixel
};
}

std::function<void(Pixels&)> drawerOf(std::shared_ptr<const Triangles> mesh, const Box& box)
{
    std::vector<PixelsRef> covers; // one for each triangle
    for (std::size_t t = 0; mesh->picture && t + 2 < mesh->indices.size(); t += 3) covers.push_back(coverOf(*mesh, t));
    PixelStore::the().finish(covers);
    return [mesh = std::move(mesh), covers = std::move(covers), box](Pixels& pixels) {
        const auto colorOf = [&](int i) { return mesh->corners[std::size_t(i)].color; };
        const Color first = colorOf(mesh->indices[0]);
        const bool plain = covers.empty() && std::ranges::all_of(mesh->indices, [&](int i) { return colorOf(i) == first; });
        Drawing drawing(box);
        plain ? drawing.plain(*mesh, first, pixels) : drawing.shaded(*mesh, covers, pixels);
    };
}

}
