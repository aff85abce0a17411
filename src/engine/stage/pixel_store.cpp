#include "pixel_store.h"

#include "crew.h"

#include <algorithm>
#include <bit>
#include <utility>
#include <vector>

namespace engine {

Key& Key::operator<<(float v) { return *this << std::uint64_t(std::bit_cast<std::uint32_t>(v + 0.f)); } // -0 is 0

namespace {
constexpr std::uint64_t aMinute = 3600; // frames
}

PixelStore& PixelStore::the()
{
    static PixelStore& store = *new PixelStore; // components may be gone later than this
    return store;
}

const PixelsRef& PixelStore::get(std::uint64_t key, const std::function<std::shared_ptr<Pixels>()>& make, From from)
{
    if (const auto found = kept_.find(key); found != kept_.end()) {
        found->second.used = std::max(found->second.used, frame_);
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

bool PixelStore::expect(std::uint64_t key)
{
    const auto found = kept_.find(key);
    if (found != kept_.end()) found->second.used = frame_ + aMinute;
    return found != kept_.end();
}

const PixelsRef& PixelStore::plan(std::uint64_t key, int width, int height, std::function<void(Pixels&)> draw)
{
    if (has(key)) return get(key, {});
    planned_.push_back({key, std::make_shared<Pixels>(width, height, Pixels::Later()), std::move(draw)});
    return put(key, planned_.back().pixels, From::memory);
}

void PixelStore::finish() { draw(std::exchange(planned_, {})); }

void PixelStore::draw(std::vector<Plan> planned)
{
    std::ranges::stable_sort(planned, std::greater(), [](const Plan& p) { return p.pixels->bytes(); }); // nobody waits for a late large one
    const auto finish = [&](int i) {
        const Plan& plan = planned[std::size_t(i)];
        plan.pixels->makeRoom();
        plan.draw(*plan.pixels);
        plan.pixels->look();
    };
    std::size_t bytes = 0;
    for (const Plan& p : planned) bytes += p.pixels->bytes();
    if (bytes > 1 << 17) return shareOut(int(planned.size()), finish);
    for (int i = 0; i < int(planned.size()); ++i) finish(i); // done before others would have woken up
}

void PixelStore::finishFor(std::span<const PixelsRef> needed)
{
    const auto first = std::ranges::stable_partition(
        planned_, [&](const PixelsRef& pixels) { return std::ranges::find(needed, pixels) == needed.end(); }, &Plan::pixels);
    if (first.empty()) return;
    std::vector<Plan> now(std::make_move_iterator(first.begin()), std::make_move_iterator(first.end()));
    planned_.erase(first.begin(), first.end());
    draw(std::move(now));
}

bool PixelStore::finish(std::size_t atMost)
{
    std::size_t bytes = 0;
    const auto rest = std::ranges::find_if(planned_, [&](const Plan& p) { return (bytes += p.pixels->bytes()) > atMost; });
    const bool all = rest == planned_.end();
    for (auto p = rest; p != planned_.end(); ++p) {
        bytes_ -= p->pixels->bytes();
        kept_.erase(p->key);
    }
    planned_.erase(rest, planned_.end());
    finish();
    return all;
}

void PixelStore::nextFrame()
{
    ++frame_;
    if (bytes_ <= limit_) return;
    constexpr std::size_t atOnce = 8u << 20;                   // to give more memory back takes too long for one frame
    std::vector<std::pair<std::uint64_t, std::uint64_t>> ages; // with the keys
    for (const auto& [key, entry] : kept_)
        if (entry.pixels.use_count() == 1 && entry.used + 2 < frame_)
            ages.emplace_back(entry.used + (entry.from == From::file ? aMinute : 0), key);
    std::ranges::sort(ages);
    const std::size_t enough = std::max(limit_ / 8 * 7, bytes_ - std::min(bytes_, atOnce)); // so that this is rare
    for (const auto& [age, key] : ages) {
        if (bytes_ <= enough) break;
        const auto oldest = kept_.find(key);
        bytes_ -= oldest->second.pixels->bytes();
        kept_.erase(oldest);
    }
}

void PixelStore::clear()
{
    kept_.clear();
    bytes_ = 0;
}

void PixelStore::dropUnused()
{
    const std::uint64_t last = std::exchange(lastDrop_, frame_);
    std::erase_if(kept_, [&](const auto& entry) {
        const auto& [pixels, used, from] = entry.second;
        if (pixels.use_count() > 1 || used >= last) return false;
        if (pixels) bytes_ -= pixels->bytes();
        return true;
    });
}

}
