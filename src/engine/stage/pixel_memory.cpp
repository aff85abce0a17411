#include "pixel_memory.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <map>
#include <mutex>
#include <new>
#include <sys/mman.h>

namespace engine {

namespace {
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
constexpr std::size_t small = SIZE_MAX; // so that they see who reads beyond a picture
#else
constexpr std::size_t small = 1 << 16; // bytes: malloc does it well
#endif
constexpr std::size_t page = 1 << 12, large = 1 << 21; // a large page takes the place of 512 small ones, which would come one by one
constexpr std::size_t slabSize = 16 << 20,
                      huge = slabSize / 2; // what is huge has slabs of its own: pieces would keep them from becoming free

std::size_t roundUp(std::size_t bytes, std::size_t to) { return (bytes + to - 1) / to * to; }

class Slabs {
public:
    explicit Slabs(std::size_t keptFree) : keptFree_(keptFree) {}
    char* take(std::size_t bytes, std::size_t& used) // used: so many of them aren't clear
    {
        const std::lock_guard lock(mutex_);
        auto found = free_.end(); // the smallest that will do
        for (auto f = free_.begin(); f != free_.end(); ++f)
            if (f->second >= bytes && (found == free_.end() || f->second < found->second)) found = f;
        if (found == free_.end()) found = addSlab(std::max(slabSize, roundUp(bytes, large)));
        const auto [room, length] = *found;
        free_.erase(found);
        if (length > bytes) free_[room + bytes] = length - bytes;
        freeBytes_ -= bytes;
        Slab& slab = std::prev(slabs_.upper_bound(room))->second;
        used = std::size_t(std::clamp<std::ptrdiff_t>(slab.used - room, 0, std::ptrdiff_t(bytes)));
        slab.used = std::max(slab.used, room + bytes);
        slab.ready = std::max(slab.ready, slab.used);
        return room;
    }
    bool prepare(std::size_t bytes, std::size_t atOnce)
    {
        const std::lock_guard lock(mutex_);
        bytes = std::min(bytes, keptFree_);
        std::size_t ready = freeBytes_;
        auto next = slabs_.end();
        for (auto s = slabs_.begin(); s != slabs_.end(); ++s) {
            const auto left = std::size_t(s->first + s->second.size - s->second.ready);
            ready -= left;
            if (left > 0) next = s;
        }
        if (ready >= bytes) return true;
        if (next == slabs_.end()) next = slabs_.find(addSlab(roundUp(std::min(atOnce, keptFree_), large))->first);
        char*& place = next->second.ready;
        for (char* end = std::min(next->first + next->second.size, place + large); place < end; place += page) *place = 0;
        return false;
    }
    void giveBack(char* room, std::size_t bytes)
    {
        const std::lock_guard lock(mutex_);
        freeBytes_ += bytes;
        const auto slab = std::prev(slabs_.upper_bound(room));
        auto next = free_.lower_bound(room);
        if (next != free_.end() && next->first == room + bytes && !slabs_.contains(next->first))
            bytes += next->second, next = free_.erase(next);
        if (next != free_.begin() && !slabs_.contains(room))
            if (const auto before = std::prev(next); before->first + before->second == room) {
                room = before->first;
                bytes += before->second;
            }
        free_[room] = bytes;
        if (bytes < slab->second.size || freeBytes_ <= keptFree_) return;
        ::munmap(room, bytes);
        freeBytes_ -= bytes;
        free_.erase(room);
        slabs_.erase(slab);
    }

private:
    struct Slab {
        std::size_t size;
        char* used;  // nothing behind it has ever been used
        char* ready; // nothing behind it has ever been written to
    };
    std::map<char*, std::size_t>::iterator addSlab(std::size_t size)
    {
        void* all = ::mmap(nullptr, size + large, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
        if (all == MAP_FAILED) throw std::bad_alloc();
        char* start = static_cast<char*>(all);
        char* slab = start + (large - std::uintptr_t(start) % large) % large; // where large pages may begin
        if (slab > start) ::munmap(start, std::size_t(slab - start));
        ::munmap(slab + size, std::size_t(start + large - slab));
        ::madvise(slab, size, MADV_HUGEPAGE);
        slabs_[slab] = {size, slab, slab};
        freeBytes_ += size;
        return free_.emplace(slab, size).first;
    }

    const std::size_t keptFree_;
    std::mutex mutex_; // for all that follows
    std::map<char*, Slab> slabs_;
    std::map<char*, std::size_t> free_; // their lengths; none reaches over the end of a slab
    std::size_t freeBytes_ = 0;
};

Slabs& slabs(std::size_t bytes)
{
    static Slabs &pieces = *new Slabs(96 << 20), &whole = *new Slabs(48 << 20); // pictures may be gone later than these
    return bytes > huge ? whole : pieces;
}
}

bool prepareRoom(std::size_t one, std::size_t all)
{
    try {
        return one <= small || slabs(one).prepare(all, one > huge ? std::max(one, all) : slabSize);
    } catch (const std::bad_alloc&) {
        return true; // what is left may be needed elsewhere
    }
}

Room takeRoom(std::size_t bytes)
{
    void* room = nullptr;
    if (bytes <= small)
        room = std::calloc(bytes, 1);
    else {
        std::size_t used = 0;
        room = slabs(bytes).take(roundUp(bytes, page), used);
        std::memset(room, 0, used);
    }
    if (!room) throw std::bad_alloc();
    return Room(static_cast<std::uint32_t*>(room), RoomEnd{bytes});
}

void RoomEnd::operator()(std::uint32_t* room) const
{
    if (bytes <= small)
        std::free(room);
    else
        slabs(bytes).giveBack(reinterpret_cast<char*>(room), roundUp(bytes, page));
}

}
