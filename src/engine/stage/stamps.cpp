#include "stamps.h"

#include "pixel_store.h"

#include <new>
#include <pixman.h>

namespace engine {

namespace {
pixman_color_t toColor(std::uint32_t c)
{
    const auto wide = [](std::uint32_t v) { return std::uint16_t((v & 255) * 257); };
    return {wide(c >> 16), wide(c >> 8), wide(c), wide(c >> 24)};
}

struct Solid {
    pixman_image_t* image;
    ~Solid()
    {
        if (image) pixman_image_unref(image);
    }
};

// Pixman asks for the way back: from the screen to the picture.
void setPlace(pixman_image_t* image, const Matrix& place, const Box& where)
{
    const Matrix back = place.inverse() * Matrix{1, 0, 0, 1, float(where.x), float(where.y)};
    const auto fixed = [](float v) { return pixman_fixed_t(std::lround(v * 65536)); };
    const pixman_transform_t transform{
        {{fixed(back.a), fixed(back.c), fixed(back.e)}, {fixed(back.b), fixed(back.d), fixed(back.f)}, {0, 0, 65536}}};
    pixman_image_set_transform(image, &transform);
    pixman_image_set_filter(image, PIXMAN_FILTER_BILINEAR, nullptr, 0);
}
}

Stamp Stamp::area(const Box& where, Color color)
{
    Stamp stamp;
    stamp.where = where;
    stamp.color = premultiplied(color);
    stamp.looks = Key() << "area" << std::uint64_t(stamp.color);
    return stamp;
}

bool Stamp::straight() const
{
    return place.a == 1 && place.d == 1 && place.b == 0 && place.c == 0 && place.e == std::floor(place.e) && place.f == std::floor(place.f);
}

bool Stamp::hides(const Box& box) const
{
    if (where.with(box) != box) return false;
    return pixels ? pixels->opaque() && alpha >= 1 && straight() : color >> 24 == 255;
}

PixelView::PixelView(const Pixels& pixels) :
    image(pixman_image_create_bits(PIXMAN_a8r8g8b8, pixels.width(), pixels.height(), const_cast<std::uint32_t*>(pixels.row(0)),
                                   pixels.width() * 4))
{
    if (!image) throw std::bad_alloc();
    if (pixels.width() == 1 && pixels.height() == 1) pixman_image_set_repeat(image, PIXMAN_REPEAT_NORMAL);
}
PixelView::~PixelView() { pixman_image_unref(image); }

void put(const Stamp& stamp, const PixelView& screen, const Box& within)
{
    const Box box = stamp.where.with(within);
    if (box.empty() || stamp.alpha <= 0) return;
    if (!stamp.pixels) {
        const pixman_color_t color = toColor(stamp.color);
        const pixman_box32_t area{box.x, box.y, box.x + box.w, box.y + box.h};
        pixman_image_fill_boxes(stamp.color >> 24 == 255 ? PIXMAN_OP_SRC : PIXMAN_OP_OVER, screen.image, &color, 1, &area);
        return;
    }
    if (stamp.pixels->clear()) return;
    const auto alpha = std::uint16_t(std::min(1.f, stamp.alpha) * 65535);
    const pixman_color_t faded{alpha, alpha, alpha, alpha};
    const Solid mask{alpha < 65535 ? pixman_image_create_solid_fill(&faded) : nullptr};
    if (alpha < 65535 && !mask.image) throw std::bad_alloc();
    const PixelView picture(*stamp.pixels);
    if (stamp.straight()) {
        pixman_image_composite32(stamp.pixels->opaque() && !mask.image ? PIXMAN_OP_SRC : PIXMAN_OP_OVER, picture.image, mask.image,
                                 screen.image, box.x - int(stamp.place.e), box.y - int(stamp.place.f), 0, 0, box.x, box.y, box.w, box.h);
        return;
    }
    setPlace(picture.image, stamp.place, stamp.where); // not the box: each part must be exactly as in the whole
    pixman_image_composite32(PIXMAN_OP_OVER, picture.image, mask.image, screen.image, box.x - stamp.where.x, box.y - stamp.where.y, 0, 0,
                             box.x, box.y, box.w, box.h);
}

}
