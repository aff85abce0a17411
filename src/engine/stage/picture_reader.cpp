#include "picture_reader.h"

#include "engine/scene/resources.h"

#include <SDL_image.h>
#include <algorithm>
#include <array>
#include <fmt/format.h>
#include <fstream>
#include <optional>
#include <unistd.h>
#include <utility>

namespace engine {

// ---------------------------------------------------------------- files
namespace {
std::uint32_t number(std::istream& in, int bytes) // the high byte first
{
    std::uint32_t value = 0;
    for (; bytes > 0; --bytes) value = value << 8 | std::uint8_t(in.get());
    return value;
}

std::optional<Vec2> pngSize(std::istream& in)
{
    in.seekg(12);
    if (number(in, 4) != 0x49484452) return {}; // "IHDR"
    const auto width = number(in, 4), height = number(in, 4);
    return Vec2{float(width), float(height)};
}

std::optional<Vec2> jpegSize(std::istream& in)
{
    in.seekg(2);
    while (in && number(in, 1) == 0xff) {
        const std::uint32_t kind = number(in, 1), length = number(in, 2);
        if (kind < 0xc0 || kind > 0xcf || kind == 0xc4 || kind == 0xc8 || kind == 0xcc) { // not the beginning of the picture
            in.seekg(int(length) - 2, std::ios::cur);
            continue;
        }
        in.get();
        const auto height = number(in, 2), width = number(in, 2);
        return Vec2{float(width), float(height)};
    }
    return {};
}

struct SurfaceEnd {
    void operator()(SDL_Surface* s) const { SDL_FreeSurface(s); }
};
using Loaded = std::unique_ptr<SDL_Surface, SurfaceEnd>;
}

Vec2 pictureSize(const std::string& path, const std::string& file)
{
    constexpr float most = 1 << 14;
    std::ifstream in(file, std::ios::binary);
    const auto size = file.ends_with(".png") ? pngSize(in) : jpegSize(in);
    if (in && size && size->x > 0 && size->y > 0 && size->x <= most && size->y <= most) return *size;
    throw BadResource(fmt::format("{}: this picture can't be read: it has no size", path));
}

std::shared_ptr<Pixels> readPixels(const std::string& path, const std::string& file)
{
    const Loaded read(IMG_Load(file.c_str()));
    if (!read) throw BadResource(fmt::format("{}: this picture can't be read: {}", path, SDL_GetError()));
    auto pixels = std::make_shared<Pixels>(read->w, read->h);
    const Loaded plain(SDL_CreateRGBSurfaceWithFormatFrom(pixels->row(0), read->w, read->h, 32, read->w * 4, SDL_PIXELFORMAT_ARGB8888));
    SDL_SetSurfaceBlendMode(read.get(), SDL_BLENDMODE_NONE);
    if (SDL_BlitSurface(read.get(), nullptr, plain.get(), nullptr) != 0)
        throw BadResource(fmt::format("{}: this picture can't be read: {}", path, SDL_GetError()));
    premultiply(*pixels);
    pixels->pack();
    pixels->look();
    return pixels;
}

// ---------------------------------------------------------------- threads
namespace {
PictureReader::Answer answerTo(const PictureReader::Order& order)
{
    PictureReader::Answer answer{order.key, {}, {}};
    try {
        answer.pixels = readPixels(order.path, order.file);
    } catch (const std::exception& error) {
        answer.error = error.what();
    }
    return answer;
}
}

PictureReader::PictureReader() : program_(::getpid())
{
    IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG); // not by two threads at the same time
    const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 4u) - 1;
    for (unsigned i = 0; i < count; ++i) threads_.emplace_back(&PictureReader::work, this);
}

PictureReader::~PictureReader()
{
    {
        const std::lock_guard lock(mutex_);
        ending_ = true;
    }
    changed_.notify_all();
    for (std::thread& t : threads_) t.join();
}

void PictureReader::ask(const Order& order, bool atOnce)
{
    const std::lock_guard lock(mutex_);
    if (!asked_.insert(order.key).second) {
        const auto waiting = atOnce ? std::ranges::find(orders_, order.key, &Order::key) : orders_.end();
        if (waiting != orders_.end()) std::rotate(orders_.begin(), waiting, waiting + 1);
        return;
    }
    orders_.insert(atOnce ? orders_.begin() : orders_.end(), order);
    changed_.notify_one();
}

std::vector<PictureReader::Answer> PictureReader::take()
{
    const std::lock_guard lock(mutex_);
    if (::getpid() != program_)
        for (; !orders_.empty(); orders_.pop_front()) answers_.push_back(answerTo(orders_.front()));
    for (const Answer& a : answers_) asked_.erase(a.key);
    return std::exchange(answers_, {});
}

void PictureReader::work()
{
    std::unique_lock lock(mutex_);
    for (;;) {
        changed_.wait(lock, [this] { return ending_ || !orders_.empty(); });
        if (ending_) return;
        const Order order = std::move(orders_.front());
        orders_.pop_front();
        lock.unlock();
        Answer answer = answerTo(order);
        lock.lock();
        answers_.push_back(std::move(answer));
    }
}

}
