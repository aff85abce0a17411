#include "sheet.h"

#include "crew.h"
#include "pixel_store.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <pixman.h>
#include <span>
#include <unordered_map>

namespace engine {

namespace {
// The places of stamps that are only in one of two lists, or behind others than before.
std::vector<Box> differences(std::span<const Stamp> before, std::span<const Stamp> now)
{
    const auto same = [](const Stamp& a, const Stamp& b) { return a.looks == b.looks && a.where == b.where; };
    const auto head = std::size_t(std::ranges::mismatch(before, now, same).in1 - before.begin());
    before = before.subspan(head);
    now = now.subspan(head);
    while (!before.empty() && !now.empty() && same(before.back(), now.back())) {
        before = before.first(before.size() - 1);
        now = now.first(now.size() - 1);
    }
    std::vector<Box> boxes;
    std::unordered_multimap<std::uint64_t, std::size_t> places;
    places.reserve(before.size());
    for (std::size_t i = 0; i < before.size(); ++i) places.emplace(before[i].looks, i);
    std::vector<bool> kept(before.size());
    std::size_t last = 0;
    for (const Stamp& stamp : now) {
        const auto [begin, end] = places.equal_range(stamp.looks);
        const auto found = std::find_if(
            begin, end, [&](const auto& p) { return p.second >= last && !kept[p.second] && before[p.second].where == stamp.where; });
        if (found == end) {
            boxes.push_back(stamp.where);
            continue;
        }
        last = found->second;
        kept[last] = true;
    }
    for (std::size_t i = 0; i < before.size(); ++i)
        if (!kept[i]) boxes.push_back(before[i].where);
    return boxes;
}

struct Region {
    pixman_region32_t region;
    explicit Region(const std::vector<Box>& boxes)
    {
        std::vector<pixman_box32_t> rectangles;
        rectangles.reserve(boxes.size());
        for (const Box& b : boxes)
            if (!b.empty()) rectangles.push_back({b.x, b.y, b.x + b.w, b.y + b.h});
        pixman_region32_init_rects(&region, rectangles.data(), int(rectangles.size()));
    }
    Region(const std::vector<Box>& boxes, const Box& whole) : Region(boxes)
    {
        if (area() > std::int64_t(whole.w) * whole.h * 3 / 4) // many small pieces are slower than one
            pixman_region32_reset(&region, std::array{pixman_box32_t{whole.x, whole.y, whole.x + whole.w, whole.y + whole.h}}.data());
    }
    Region(const Region& whole, const Box& part)
    {
        pixman_region32_init(&region);
        pixman_region32_intersect_rect(&region, &whole.region, part.x, part.y, unsigned(part.w), unsigned(part.h));
    }
    ~Region() { pixman_region32_fini(&region); }
    Region(const Region&) = delete;
    Region& operator=(const Region&) = delete;
    [[nodiscard]] std::int64_t area()
    {
        int count = 0;
        const pixman_box32_t* boxes = pixman_region32_rectangles(&region, &count);
        return std::accumulate(boxes, boxes + count, std::int64_t(0),
                               [](std::int64_t sum, const pixman_box32_t& b) { return sum + std::int64_t(b.x2 - b.x1) * (b.y2 - b.y1); });
    }
    [[nodiscard]] Box bounds()
    {
        const pixman_box32_t& e = *pixman_region32_extents(&region);
        return {e.x1, e.y1, e.x2 - e.x1, e.y2 - e.y1};
    }
    [[nodiscard]] bool touches(const Box& b) { return overlap(b) != PIXMAN_REGION_OUT; }
    [[nodiscard]] bool holds(const Box& b) { return overlap(b) == PIXMAN_REGION_IN; }
    void add(const Region& other) { pixman_region32_union(&region, &region, &other.region); }

private:
    pixman_region_overlap_t overlap(const Box& b)
    {
        pixman_box32_t box{b.x, b.y, b.x + b.w, b.y + b.h};
        return pixman_region32_contains_rectangle(&region, &box);
    }
};

// Paints a band of the picture; other threads paint the others.
void paintBand(const Region& changed, const Box& band, std::span<const Stamp> stamps, const Pixels& pixels)
{
    Region own(changed, band);
    const Box bounds = own.bounds();
    if (bounds.empty()) return;
    const PixelView view(pixels);
    pixman_image_set_clip_region32(view.image, &own.region);
    // What lies below something that hides all of it needs no painting.
    const auto cover = std::find_if(stamps.rbegin(), stamps.rend(), [&](const Stamp& s) { return s.hides(bounds); });
    if (cover == stamps.rend()) {
        const pixman_box32_t area{bounds.x, bounds.y, bounds.x + bounds.w, bounds.y + bounds.h};
        const pixman_color_t none{};
        pixman_image_fill_boxes(PIXMAN_OP_SRC, view.image, &none, 1, &area);
    }
    for (auto stamp = cover == stamps.rend() ? stamps.begin() : cover.base() - 1; stamp != stamps.end(); ++stamp)
        if (own.touches(stamp->where)) put(*stamp, view, bounds);
}
}

std::vector<PixelsRef> missing(std::vector<Stamp>& stamps)
{
    const auto isMissing = [](const Stamp& s) { return s.pixels && !s.pixels->hasRoom(); };
    std::vector<PixelsRef> needed;
    if (std::ranges::none_of(stamps, isMissing)) return needed;
    Region hidden({}); // by what lies in front
    std::vector<Box> covers;
    for (auto stamp = stamps.rbegin(); stamp != stamps.rend(); ++stamp) {
        if (isMissing(*stamp)) {
            if (!covers.empty()) hidden.add(Region(std::exchange(covers, {})));
            if (hidden.holds(stamp->where)) {
                stamp->where = {};
                continue;
            }
            needed.push_back(stamp->pixels);
        }
        if (stamp->hides(stamp->where)) covers.push_back(stamp->where);
    }
    std::erase_if(stamps, [](const Stamp& s) { return s.where.empty(); });
    return needed;
}

Box Sheet::show(std::vector<Stamp> stamps)
{
    PixelStore::the().finish(missing(stamps));
    auto boxes = differences(stamps_, stamps);
    stamps_ = std::move(stamps);
    for (Box& b : boxes) b = b.with(all());
    Region changed(boxes, all());
    const Box bounds = changed.bounds();
    if (bounds.empty()) return {};
    ++version_;
    constexpr int bandsAtMost = 16, worthBand = 1 << 16; // pixels: less is done before others have woken up
    const int bands = std::clamp(int(changed.area() / worthBand), 1, std::min(bandsAtMost, bounds.h));
    const auto paint = [&](int i) {
        const int top = bounds.h * i / bands, bottom = bounds.h * (i + 1) / bands;
        paintBand(changed, {bounds.x, bounds.y + top, bounds.w, bottom - top}, stamps_, *pixels_);
    };
    try {
        shareOut(bands, paint);
    } catch (...) {
        stamps_.clear(); // nobody knows what of them is there: the next frame paints all
        throw;
    }
    return bounds;
}

}
