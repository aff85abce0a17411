#include "files.h"

#include "log.h"
#include "saving.h"

#include <algorithm>
#include <condition_variable>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <set>
#include <sys/file.h>
#include <system_error>
#include <thread>
#include <unistd.h>
#include <utility>
#include <vector>

namespace engine {

namespace {
std::string unfinished(const std::string& path) { return path + ".new"; }

[[noreturn]] void fail(const std::string& path)
{
    const int why = errno;
    ::unlink(unfinished(path).c_str()); // a full disk needs the room
    throw std::system_error(why, std::generic_category(), path);
}

struct Descriptor {
    int fd;
    ~Descriptor()
    {
        if (fd >= 0) ::close(fd);
    }
};
}

// ---------------------------------------------------------------- beside the game
namespace {
// Writes one file after the other in a thread that ends when there is nothing left.
class Scribe {
public:
    struct Saved {
        std::string path;
        std::optional<std::system_error> error;
    };
    ~Scribe() { finish(); }

    void save(std::string path, Bytes bytes)
    {
        const std::lock_guard lock(mutex_);
        const auto same = std::ranges::find(waiting_, path, &Waiting::first);
        same == waiting_.end() ? void(waiting_.emplace_back(std::move(path), std::move(bytes))) : void(same->second = std::move(bytes));
        if (!std::exchange(writes_, true)) std::thread([this] { write(); }).detach();
    }
    void finish()
    {
        wait([this] { return !writes_; });
    }
    void finish(const std::string& path)
    {
        wait([&] { return under_ != path && std::ranges::find(waiting_, path, &Waiting::first) == waiting_.end(); });
    }
    [[nodiscard]] std::vector<Saved> takeSaved()
    {
        const std::lock_guard lock(mutex_);
        return std::exchange(saved_, {});
    }

private:
    using Waiting = std::pair<std::string, Bytes>;
    template<class Condition> void wait(const Condition& condition)
    {
        std::unique_lock lock(mutex_);
        done_.wait(lock, condition);
    }
    void write();
    std::mutex mutex_;
    std::condition_variable done_;
    std::vector<Waiting> waiting_;
    std::vector<Saved> saved_;
    std::optional<std::string> under_; // the file under way
    bool writes_ = false;
};

Scribe& scribe()
{
    static Scribe one;
    return one;
}
}

std::optional<Bytes> readFile(const std::string& path)
{
    finishSaving(path);
    std::ifstream in(path, std::ios::binary);
    if (!in || std::filesystem::is_directory(path)) return {};
    return Bytes(std::istreambuf_iterator<char>(in), {});
}

static void replace(const std::string& path, std::span<const std::uint8_t> bytes)
{
    const std::string fresh = unfinished(path);
    {
        const Descriptor out{::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600)};
        if (out.fd < 0) fail(path);
        for (std::size_t done = 0; done < bytes.size();) {
            const ssize_t n = ::write(out.fd, bytes.data() + done, bytes.size() - done);
            if (n < 0 && errno == EINTR) continue;
            if (n < 0) fail(path);
            done += std::size_t(n);
        }
        if (::fsync(out.fd) != 0) fail(path);
    }
    if (std::rename(fresh.c_str(), path.c_str()) != 0) fail(path);
    // The folder is not flushed, which takes longer than all the rest: should the power fail now, the old file is there, whole.
}

void writeFile(const std::string& path, std::span<const std::uint8_t> bytes)
{
    finishSaving(path);
    replace(path, bytes);
}

namespace {
void Scribe::write()
{
    std::unique_lock lock(mutex_);
    while (!waiting_.empty()) {
        const auto [path, bytes] = std::move(waiting_.front());
        waiting_.erase(waiting_.begin());
        under_ = path;
        lock.unlock();
        Saved saved{path, {}};
        try {
            replace(path, bytes);
        } catch (const std::system_error& error) {
            saved.error = error;
        }
        lock.lock();
        under_.reset();
        saved_.push_back(std::move(saved));
        done_.notify_all();
    }
    writes_ = false;
    done_.notify_all();
}

std::span<const std::uint8_t> bytesOf(std::string_view text) { return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()}; }

std::set<std::string> notWritten; // the last time
bool untold = false;
}

void writeFile(const std::string& path, std::string_view text) { writeFile(path, bytesOf(text)); }
bool saveFile(const std::string& path, std::string_view text) { return saveFile(path, bytesOf(text)); }

static bool noteSaved(const std::string& path, const std::system_error* error)
{
    if (error) {
        logError("it was not saved: {}", error->what());
        untold |= notWritten.empty();
        notWritten.insert(path);
    } else if (notWritten.erase(path) > 0) {
        notWritten.clear();
        untold = false;
    }
    return !error;
}

bool saveFile(const std::string& path, std::span<const std::uint8_t> bytes)
{
    try {
        writeFile(path, bytes);
        return noteSaved(path, nullptr);
    } catch (const std::system_error& error) {
        return noteSaved(path, &error);
    }
}

void saveFileSoon(std::string path, Bytes bytes) { scribe().save(std::move(path), std::move(bytes)); }
void finishSaving(const std::string& path) { scribe().finish(path); }
void finishSaving() { scribe().finish(); }

bool savingBeganToFail()
{
    for (const Scribe::Saved& saved : scribe().takeSaved()) noteSaved(saved.path, saved.error ? &*saved.error : nullptr);
    return std::exchange(untold, false);
}

bool holdFile(const std::string& path)
{
    const int fd = ::open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600); // the system closes it
    if (::flock(fd, LOCK_EX | LOCK_NB) == 0) return true;
    if (errno == EWOULDBLOCK) return false;
    logWarning("{} can't be held: {}", path, std::generic_category().message(errno)); // some disks know no locks
    return true;
}

std::string setAside(const std::string& path)
{
    std::string free = path + ".broken";
    for (int i = 2; std::filesystem::exists(free); ++i) free = path + ".broken" + std::to_string(i);
    std::filesystem::rename(path, free);
    return free;
}

}
