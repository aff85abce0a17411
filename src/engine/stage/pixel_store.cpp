#include "pixel_store.h"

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

const PixelsRef& PixelStore::get(std::uint64_t key, const std::function<std::shared_ptr<Pixels>()>& make)
{
    auto found = kept_.find(key);
    if (found == kept_.end()) {
        put(key, make()); // may keep other pictures on the way
        found = kept_.find(key);
    }
    found->second.used = frame_;
    return found->second.pixels;
}

void PixelStore::put(std::uint64_t key, std::shared_ptr<Pixels> pixels)
{
    drop(key);
    if (pixels) {
        pixels->look();
        bytes_ += pixels->bytes();
    }
    kept_[key] = {std::move(pixels), frame_};
}

void PixelStore::drop(std::uint64_t key)
{
    const auto found = kept_.find(key);
    if (found == kept_.end()) return;
    if (found->second.pixels) bytes_ -= found->second.pixels->bytes();
    kept_.erase(found);
}

void PixelStore::dropOlderThan(std::uint64_t frame)
{
    std::erase_if(kept_, [&](const auto& entry) {
        if (entry.second.used >= frame) return false;
        if (entry.second.pixels) bytes_ -= entry.second.pixels->bytes();
        return true;
    });
}

void PixelStore::nextFrame()
{
    ++frame_;
    if (bytes_ <= limit_) return;
    std::vector<std::pair<std::uint64_t, std::size_t>> ages; // down to three quarters, so that this is rare
    for (const auto& [key, entry] : kept_)
        if (entry.pixels && entry.used + 2 < frame_) ages.emplace_back(entry.used, entry.pixels->bytes());
    std::ranges::sort(ages);
    std::size_t left = bytes_;
    std::uint64_t oldest = 0;
    for (const auto& [used, bytes] : ages) {
        if (left <= limit_ / 4 * 3) break;
        left -= bytes;
        oldest = used + 1;
    }
    dropOlderThan(oldest);
}

void PixelStore::dropUnused() { dropOlderThan(std::exchange(lastDrop_, frame_)); }

}
