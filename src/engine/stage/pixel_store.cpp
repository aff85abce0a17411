#include "pixel_store.h"

#include "crew.h"

#include <algorithm>
#include <bit>
#include <chrono>
#include <exception>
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
    if (pixels && from == From::memory) pixels->look();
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

const PixelsRef& PixelStore::plan(std::uint64_t key, int width, int height, std::function<void(Pixels&)> draw, bool opaque)
{
    if (has(key)) return get(key, {});
    auto pixels = std::make_shared<Pixels>(width, height, Pixels::Later{opaque});
    planned_[pixels.get()] = {key, pixels, std::move(draw)};
    return kept_.emplace(key, Entry{std::move(pixels), frame_, From::memory}).first->second.pixels;
}

void PixelStore::draw(const Plan& plan)
{
    try {
        plan.pixels->makeRoom();
        plan.draw(*plan.pixels);
        plan.pixels->look();
    } catch (...) {
        plan.pixels->giveRoomBack();
        throw;
    }
}

bool PixelStore::finish(std::span<const PixelsRef> needed, double atMost)
{
    using Clock = std::chrono::steady_clock;
    const auto start = Clock::now();
    std::vector<Plan> plans;
    std::size_t bytes = 0;
    for (const PixelsRef& pixels : needed) {
        const auto plan = !pixels || pixels->hasRoom() ? planned_.end() : planned_.find(pixels.get());
        if (plan == planned_.end()) continue;
        bytes += pixels->bytes();
        plans.push_back(std::move(plan->second));
        planned_.erase(plan);
    }
    std::ranges::stable_sort(plans, std::greater(), [](const Plan& p) { return p.pixels->bytes(); }); // nobody waits for a late large one
    const auto drawOne = [&](int i) {
        if (i == 0 || std::chrono::duration<double, std::milli>(Clock::now() - start).count() <= atMost) draw(plans[std::size_t(i)]);
    };
    constexpr std::size_t few = 1 << 17; // done before others would have woken up
    std::exception_ptr error;
    try {
        if (bytes > few)
            shareOut(int(plans.size()), drawOne);
        else
            for (int i = 0; i < int(plans.size()); ++i) drawOne(i);
    } catch (...) {
        error = std::current_exception();
    }
    bool all = true;
    for (Plan& plan : plans) {
        const auto kept = kept_.find(plan.key);
        if (!plan.pixels->hasRoom()) {
            all = false;
            planned_[plan.pixels.get()] = std::move(plan);
        } else if (kept != kept_.end() && kept->second.pixels == plan.pixels)
            bytes_ += plan.pixels->bytes();
    }
    if (error) std::rethrow_exception(error);
    return all;
}

void PixelStore::forgetPlans()
{
    std::erase_if(planned_, [this](const auto& p) {
        const Plan& plan = p.second;
        const auto kept = kept_.find(plan.key);
        const bool ours = kept != kept_.end() && kept->second.pixels == plan.pixels;
        if (plan.pixels.use_count() > (ours ? 2 : 1) || (ours && kept->second.used + 2 >= frame_)) return false;
        if (ours) kept_.erase(kept);
        return true;
    });
}

void PixelStore::nextFrame()
{
    ++frame_;
    forgetPlans();
    if (bytes_ <= limit_) return;
    constexpr std::size_t atOnce = 32u << 20;                  // to give more memory back takes too long for one frame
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
