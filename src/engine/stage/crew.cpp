#include "crew.h"

#include <algorithm>
#include <condition_variable>
#include <exception>
#include <mutex>
#include <thread>
#include <utility>

namespace engine {

namespace {
class Crew {
public:
    Crew()
    {
        for (int i = 1; i < size_; ++i) std::thread(&Crew::work, this).detach();
    }
    void share(int parts, const std::function<void(int)>& work)
    {
        std::unique_lock lock(mutex_);
        work_ = &work;
        next_ = 0;
        parts_ = left_ = parts;
        for (int i = 1; i < std::min(parts, size_); ++i) changed_.notify_one();
        takeParts(lock);
        done_.wait(lock, [this] { return left_ == 0; });
        if (const auto error = std::exchange(error_, {})) std::rethrow_exception(error);
    }

private:
    void work()
    {
        std::unique_lock lock(mutex_);
        for (;;) {
            changed_.wait(lock, [this] { return next_ < parts_; });
            takeParts(lock);
        }
    }
    void takeParts(std::unique_lock<std::mutex>& lock)
    {
        while (next_ < parts_) {
            const int part = next_++;
            const auto& work = *work_;
            lock.unlock();
            std::exception_ptr error;
            try {
                work(part);
            } catch (...) {
                error = std::current_exception();
            }
            lock.lock();
            if (error) error_ = std::move(error);
            if (--left_ == 0) done_.notify_one();
        }
    }

    const int size_ = std::clamp(int(std::thread::hardware_concurrency()), 1, 8); // with the one who shares
    std::mutex mutex_;                                                            // for all that follows
    std::condition_variable changed_, done_;
    const std::function<void(int)>* work_ = nullptr;
    int parts_ = 0, next_ = 0, left_ = 0;
    std::exception_ptr error_; // of one part; the others are done all the same
};
}

void shareOut(int parts, const std::function<void(int)>& work)
{
    static Crew& crew = *new Crew; // its threads end with the program
    if (parts > 1)
        crew.share(parts, work);
    else if (parts == 1)
        work(0);
}

}
