#pragma once
// Reads picture files: how large they are at once, their pixels also on threads of its own, so that no frame waits for them. A copy of the
// program (::fork) has no such threads, and reads them itself.
#include "pixels.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <string>
#include <thread>
#include <unordered_set>

namespace engine {

// Both throw BadResource, which names the picture.
[[nodiscard]] Vec2 pictureSize(const std::string& path, const std::string& file); // in pixels
[[nodiscard]] std::shared_ptr<Pixels> readPixels(const std::string& path, const std::string& file);

class PictureReader {
public:
    PictureReader();
    ~PictureReader(); // waits for what is just being read

    struct Order {
        std::uint64_t key = 0;
        std::string path, file;
    };
    // Once, however often it is asked for. What is needed at once goes before what will be needed.
    void ask(const Order& order, bool atOnce);
    struct Answer {
        std::uint64_t key = 0;
        std::shared_ptr<Pixels> pixels; // none when it can't be read
        std::string error;
    };
    [[nodiscard]] std::vector<Answer> take(); // since the last call

private:
    void work();
    const int program_;
    std::mutex mutex_; // for all that follows but the threads
    std::condition_variable changed_;
    std::deque<Order> orders_;
    std::unordered_set<std::uint64_t> asked_;
    std::vector<Answer> answers_;
    bool ending_ = false;
    std::vector<std::thread> threads_;
};

}
