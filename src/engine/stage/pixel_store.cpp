#include "pixel_store.h"

#include "crew.h"

#include <algorithm>
#include <bit>
#include <utility>
#include <vector>

namespace engine {

Key& Key::operator<<(float v) { return *this << std::uint64_t(std::bit_cast<std::uint32_t>(v + 0.f)); } // -0 is 0

PixelStore& PixelStore::the()
{
    static PixelStore& store = *new PixelStore; // components may be gone later than this
    return store;
}

const PixelsRef& PixelStore::get(std::uint64_t key, const std::function<std::shared_ptr<Pixels>()>& make, From from)
{
    if (const auto found = kept_.find(key); found != kept_.end()) {
        found->second.used = frame_;
        return found->second.pixels;
    }
    auto pixels = make(); // may keep other pictures on the way
    if (pixels) pixels->look();
    return put(key, std::move(pixels), from);
}

const PixelsRef& PixelStore::put(std::uint64_t key, PixelsRef pixels, From from)
{
    const auto [place, fresh] = kept_.try_emplace(key, Entry{std::move(pixels), frame_, from});
    if (fresh && place->second.pixels) bytes_ += place->second.pixels->bytes();
    return place->second.pixels;
}

const PixelsRef& PixelStore::plan(std::uint64_t key, int width, int height, std::function<void(Pixels&)> draw)
{
    if (has(key)) return get(key, {});
    return put(key, planned_.emplace_back(std::make_shared<Pixels>(width, height), std::move(draw)).first, From::memory);
}

void PixelStore::finish()
{
    const auto planned = std::exchange(planned_, {});
    shareOut(int(planned.size()), [&](int i) {
        const auto& [pixels, draw] = planned[std::size_t(i)];
        draw(*pixels);
        pixels->look();
    });
}

template<class Old> void PixelStore::dropIf(Old old)
{
    std::erase_if(kept_, [&](const auto& entry) {
        const Entry& e = entry.second;
        if (e.pixels.use_count() > 1 || !old(e)) return false;
        if (e.pixels) bytes_ -= e.pixels->bytes();
        return true;
    });
}

void PixelStore::nextFrame()
{
    ++frame_;
    if (bytes_ <= limit_) return;
    constexpr std::uint64_t longer = 3600; // frames
    const auto age = [](const Entry& e) { return e.used + (e.from == From::file ? longer : 0); };
    std::vector<std::pair<std::uint64_t, std::size_t>> ages;
    for (const auto& [key, entry] : kept_)
        if (entry.pixels.use_count() == 1 && entry.used + 2 < frame_) ages.emplace_back(age(entry), entry.pixels->bytes());
    std::ranges::sort(ages);
    std::size_t left = bytes_;
    std::uint64_t oldest = 0;
    if (std::getenv("DBG")) { //DBG
        std::size_t f = 0, m = 0, held = 0, recent = 0; //DBG
        for (const auto& [key, e] : kept_) { //DBG
            if (!e.pixels) continue; //DBG
            (e.from == From::file ? f : m) += e.pixels->bytes(); //DBG
            if (e.pixels.use_count() > 1) held += e.pixels->bytes(); //DBG
            else if (e.used + 2 >= frame_) recent += e.pixels->bytes(); //DBG
            if (e.pixels->bytes() > (4u << 20)) printf("big %d x %d %d age %d\n", e.pixels->width(), e.pixels->height(), int(e.from), int(frame_ - e.used)); //DBG
        } //DBG
        printf("full: %zu of %zu MB, files %zu, made %zu, on the screen %zu, recent %zu\n", bytes_ >> 20, limit_ >> 20, f >> 20, m >> 20, held >> 20, recent >> 20); //DBG
    } //DBG
    for (const auto& [used, bytes] : ages) {
        if (left <= limit_ / 8 * 7) break; // so that this is rare
        left -= bytes;
        oldest = used + 1;
    }
    dropIf([&](const Entry& e) { return age(e) < oldest && e.used + 2 < frame_; });
}

void PixelStore::clear()
{
    kept_.clear();
    bytes_ = 0;
}

void PixelStore::dropUnused()
{
    dropIf([last = std::exchange(lastDrop_, frame_)](const Entry& e) { return e.used < last; });
}

}
