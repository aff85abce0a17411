#pragma once
// Room for large pictures. They come and go all the time, and to get their memory anew from the system takes longer than much of the drawing:
// what one gives back the next one takes.
#include <cstddef>
#include <cstdint>
#include <memory>

namespace engine {

struct RoomEnd {
    std::size_t bytes = 0;
    void operator()(std::uint32_t* room) const;
};
using Room = std::unique_ptr<std::uint32_t[], RoomEnd>;

// Clear. Any thread may call it; when there is no memory, std::bad_alloc is thrown.
[[nodiscard]] Room takeRoom(std::size_t bytes);

// The system finds memory only when it is first written to, which takes most of the time where much is drawn at once. This has it find a little
// beforehand, for pictures as large as one; true when as much as all of them need lies ready.
bool prepareRoom(std::size_t one, std::size_t all);

}
