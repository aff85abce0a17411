/*
 * Plays a stage frame by frame and measures the processor time of the calling thread, split into
 * game and drawing. frame() keeps the longest cost, apart for frames in which the scene changes,
 * and tells of frames above the limit and of stretches in which the picture stood still. costs()
 * adds the peak memory of the process; limitMemory() stands apart from all this.
 */
#include "watch.h"

#include "engine/scene/world.h"
#include "engine/stage/pictures.h"

#include <chrono>
#include <ctime>
#include <fmt/format.h>
#include <ostream>
#include <sys/resource.h>
#include <thread>
#include <utility>

namespace engine {

namespace {
double busy() // this thread, in milliseconds
{
    timespec t{};
    ::clock_gettime(CLOCK_THREAD_CPUTIME_ID, &t);
    return double(t.tv_sec) * 1e3 + double(t.tv_nsec) / 1e6;
}
}

Watch::Watch(double milliseconds, Pace pace, std::ostream& out) : most_(milliseconds), pace_(pace), out_(out), scene_(activeScene())
{
    readPicturesBeside(true); // as in play
}

void Watch::frame(Stage& stage, double seconds)
{
    const auto begin = std::chrono::steady_clock::now();
    const double start = busy();
    length_ = seconds;
    stage.frame(seconds);
    const double game = busy() - start;
    if (!World::keepsPicture()) stage.draw();
    const double all = busy() - start;
    ++costs_.frames;
    const bool change = changesScene(stage);
    double& longest = change ? costs_.longestChange : costs_.longest;
    longest = std::max(longest, all);
    if (all > most_)
        tell(fmt::format("a frame of {:.0f} ms, {:.0f} of them for drawing{}", all, all - game, change ? ", while the scene changes" : ""));
    if (stage.waits())
        ++late_;
    else if (const int late = std::exchange(late_, 0))
        tell(fmt::format("the picture stood still for {} frames", late));
    // What the work left of the frame: 0.016 s less 10 ms gives 0.006, and a frame that took too
    // long gives a negative number.
    stage.useTime(seconds - all / 1000);
    if (pace_ == Pace::asPlayed) std::this_thread::sleep_until(begin + std::chrono::duration<double>(seconds));
}

bool Watch::changesScene(const Stage& stage)
{
    if (std::exchange(scene_, activeScene()) != activeScene()) return arrives_ = true;
    // The state before the update is returned, so the frame that first shows the new scene still
    // counts as part of the change.
    const bool before = arrives_;
    arrives_ &= World::keepsPicture() || stage.waits();
    return before;
}

void Watch::tell(const std::string& what) const { out_ << fmt::format("{:.2f} s: {}\n", costs_.frames * length_, what); }

Costs Watch::costs() const
{
    rusage used{};
    ::getrusage(RUSAGE_SELF, &used);
    Costs all = costs_;
    // Linux gives kilobytes: 204800 become 200 MB.
    all.memory = double(used.ru_maxrss) / 1024;
    return all;
}

void limitMemory(double megabytes)
{
    const auto bytes = rlim_t(megabytes * 1024 * 1024);
    // The hard limit falls too, so an unprivileged process can't raise it again.
    const rlimit limit{bytes, bytes};
    if (::setrlimit(RLIMIT_DATA, &limit) != 0) throw std::runtime_error("the memory can't be limited");
}

}
