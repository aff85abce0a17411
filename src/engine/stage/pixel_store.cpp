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

template<class Old> void PixelStore::dropIf(Old old)
{
    std::erase_if(kept_, [&](const auto& entry) {
        const Entry& e = entry.second;
        if (e.pixels.use_count() > 1 || !old(e.used)) return false; // on the screen
        if (e.pixels) bytes_ -= e.pixels->bytes();
        return true;
    });
}

void PixelStore::nextFrame()
{
    ++frame_;
    if (bytes_ <= limit_) return;
    std::vector<std::pair<std::uint64_t, std::size_t>> ages;
    for (const auto& [key, entry] : kept_)
        if (entry.pixels.use_count() == 1 && entry.used + 2 < frame_) ages.emplace_back(entry.used, entry.pixels->bytes());
    std::ranges::sort(ages);
    std::size_t left = bytes_;
    std::uint64_t oldest = 0;
    for (const auto& [used, bytes] : ages) {
        if (left <= limit_ / 4 * 3) break; // so that this is rare
        left -= bytes;
        oldest = used + 1;
    }
    dropIf([oldest](std::uint64_t used) { return used < oldest; });
}

void PixelStore::clear()
{
    kept_.clear();
    bytes_ = 0;
}

void PixelStore::dropUnused()
{
    dropIf([last = std::exchange(lastDrop_, frame_)](std::uint64_t used) { return used < last; });
}

}
