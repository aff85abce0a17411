#pragma once
// Keeps pictures that took time to make: read from a file, brought to a size, written with a font, drawn from many parts.
// Those that nobody has used for longest go first when it is full, but never what the present screen shows.
#include "pixels.h"

#include <functional>
#include <span>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

// Names what went into a picture in 64 bits. Two different things with one key are as good as impossible.
class Key {
public:
    Key& operator<<(std::uint64_t v)
    {
        value_ = (value_ ^ v) * 0x9e3779b97f4a7c15u;
        value_ ^= value_ >> 32;
        return *this;
    }
    Key& operator<<(int v) { return *this << std::uint64_t(std::uint32_t(v)); }
    Key& operator<<(bool v) { return *this << std::uint64_t(v); }
    Key& operator<<(float v);
    Key& operator<<(Color c) { return *this << c.r << c.g << c.b << c.a; }
    Key& operator<<(Area a) { return *this << a.x << a.y << a.w << a.h; }
    Key& operator<<(std::string_view text) { return *this << std::uint64_t(std::hash<std::string_view>()(text)); }
    operator std::uint64_t() const { return value_; }

private:
    std::uint64_t value_ = 0x2545f4914f6cdd1du;
};

class PixelStore {
public:
    [[nodiscard]] static PixelStore& the();

    // What is kept under the key, made now when there is nothing. May be none when the maker has none. What comes from a file
    // stays longer than what is made in no time.
    enum class From { memory, file };
    const PixelsRef& get(std::uint64_t key, const std::function<std::shared_ptr<Pixels>()>& make, From from = From::memory);
    // The same for what can be drawn beside other things: it has no rows until somebody needs it. What nobody has needed, as nobody would
    // have seen it, costs nothing.
    const PixelsRef& plan(std::uint64_t key, int width, int height, std::function<void(Pixels&)> draw, bool opaque = false);
    // Draws those of them that are only planned, together. With a time, in milliseconds, it begins none later; true when there are none left.
    // What there was no memory for stays planned.
    static constexpr double always = 1e9;
    bool finish(std::span<const PixelsRef> needed, double atMost = always);
    [[nodiscard]] bool has(std::uint64_t key) const { return kept_.contains(key); }
    bool expect(std::uint64_t key); // it stays for a minute at least, as it will be needed; false when it isn't there
    const PixelsRef& put(std::uint64_t key, PixelsRef pixels, From from);

    void nextFrame();  // makes room
    void dropUnused(); // what nobody has used since the last call
    void clear();
    void setLimit(std::size_t bytes) { limit_ = bytes; }
    [[nodiscard]] std::size_t bytes() const { return bytes_; }
    [[nodiscard]] std::size_t left() const { return limit_ - std::min(limit_, bytes_); }

private:
    struct Entry {
        PixelsRef pixels;
        std::uint64_t used = 0; // the last frame
        From from = From::memory;
    };
    std::unordered_map<std::uint64_t, Entry> kept_;
    std::size_t bytes_ = 0, limit_ = 48u << 20;
    struct Plan {
        std::uint64_t key = 0;
        std::shared_ptr<Pixels> pixels;
        std::function<void(Pixels&)> draw;
    };
    static void draw(const Plan& plan);
    void forgetPlans(); // of what nobody holds any more
    std::unordered_map<const Pixels*, Plan> planned_;
    std::uint64_t frame_ = 2, lastDrop_ = 0;
};

}
