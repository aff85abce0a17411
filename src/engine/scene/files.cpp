#include "files.h"

#include "log.h"
#include "saving.h"

#include <algorithm>
#include <condition_variable>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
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
// Writes one file after the other in a thread that ends when there is nothing left. What the disk doesn't take is kept here, and counts as
// the file's contents until it does.
class Scribe {
public:
    ~Scribe() { finish(); }

    void save(std::string path, Bytes bytes)
    {
        std::unique_lock lock(mutex_);
        const auto same = waiting(path);
        same == waiting_.end() ? void(waiting_.emplace_back(std::move(path), std::move(bytes))) : void(same->second = std::move(bytes));
        start(lock);
    }
    void saveAgain()
    {
        std::unique_lock lock(mutex_);
        for (const auto& [path, bytes] : unwritten_)
            if (under_ != path && waiting(path) == waiting_.end()) waiting_.emplace_back(path, bytes);
        if (!waiting_.empty()) start(lock);
    }
    void finish()
    {
        saveAgain();
        wait([this] { return !writes_; });
        const std::lock_guard lock(mutex_);
        unwritten_.clear();
        fails_ = untold_ = false;
    }
    bool finish(const std::string& path) // true when it lies on the disk
    {
        wait([&] { return under_ != path && waiting(path) == waiting_.end(); });
        return !unwritten(path);
    }

    void wrote(const std::string& path)
    {
        const std::lock_guard lock(mutex_);
        if (unwritten_.erase(path) > 0) fails_ = untold_ = false;
    }
    void keep(const std::string& path, Bytes bytes, const std::system_error& error)
    {
        const std::lock_guard lock(mutex_);
        if (!unwritten_.contains(path)) errors_.emplace_back(error.what()); // once, however often it is tried again
        unwritten_[path] = std::move(bytes);
        untold_ |= !std::exchange(fails_, true);
    }
    [[nodiscard]] std::optional<Bytes> unwritten(const std::string& path)
    {
        const std::lock_guard lock(mutex_);
        const auto found = unwritten_.find(path);
        return found == unwritten_.end() ? std::nullopt : std::optional(found->second);
    }
    [[nodiscard]] bool keepsAny()
    {
        const std::lock_guard lock(mutex_);
        return !unwritten_.empty();
    }
    void forget(const std::string& path)
    {
        const std::lock_guard lock(mutex_);
        unwritten_.erase(path);
    }
    [[nodiscard]] std::vector<std::string> takeErrors()
    {
        const std::lock_guard lock(mutex_);
        return std::exchange(errors_, {});
    }
    [[nodiscard]] bool beganToFail()
    {
        const std::lock_guard lock(mutex_);
        return std::exchange(untold_, false);
    }

private:
    using Waiting = std::pair<std::string, Bytes>;
    std::vector<Waiting>::iterator waiting(const std::string& path) { return std::ranges::find(waiting_, path, &Waiting::first); }
    template<class Condition> void wait(const Condition& condition)
    {
        std::unique_lock lock(mutex_);
        done_.wait(lock, condition);
    }
    void start(std::unique_lock<std::mutex>& lock)
    {
        if (std::exchange(writes_, true)) return;
        try {
            std::thread([this] {
                std::unique_lock own(mutex_);
                write(own);
            }).detach();
        } catch (const std::system_error&) { // the machine has no thread left: the game waits for the disk
            write(lock);
        }
    }
    void write(std::unique_lock<std::mutex>& lock);

    std::mutex mutex_;
    std::condition_variable done_;
    std::vector<Waiting> waiting_;
    std::map<std::string, Bytes> unwritten_;
    std::vector<std::string> errors_;
    std::optional<std::string> under_; // the file under way
    bool writes_ = false, fails_ = false, untold_ = false;
};

Scribe& scribe()
{
    static Scribe one;
    return one;
}

void replace(const std::string& path, std::span<const std::uint8_t> bytes)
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

void Scribe::write(std::unique_lock<std::mutex>& lock)
{
    while (!waiting_.empty()) {
        auto [path, bytes] = std::move(waiting_.front());
        waiting_.erase(waiting_.begin());
        under_ = path;
        lock.unlock();
        try {
            replace(path, bytes);
            wrote(path);
        } catch (const std::system_error& error) {
            keep(path, std::move(bytes), error);
        }
        lock.lock();
        under_.reset();
        done_.notify_all();
    }
    writes_ = false;
    done_.notify_all();
}
}

void saveFileSoon(std::string path, Bytes bytes) { scribe().save(std::move(path), std::move(bytes)); }
void saveAgain() { scribe().saveAgain(); }
bool isUnsaved() { return scribe().keepsAny(); }
bool finishSaving(const std::string& path) { return scribe().finish(path); }
void finishSaving() { scribe().finish(); }

bool savingBeganToFail()
{
    for (const std::string& error : scribe().takeErrors()) logError("it was not saved: {}", error);
    return scribe().beganToFail();
}

// ---------------------------------------------------------------- at once
std::optional<Bytes> readFile(const std::string& path)
{
    finishSaving(path);
    if (auto kept = scribe().unwritten(path)) return kept;
    std::ifstream in(path, std::ios::binary);
    if (!in || std::filesystem::is_directory(path)) return {};
    return Bytes(std::istreambuf_iterator<char>(in), {});
}

void writeFile(const std::string& path, std::span<const std::uint8_t> bytes)
{
    finishSaving(path);
    replace(path, bytes);
    scribe().wrote(path);
}

bool saveFile(const std::string& path, std::span<const std::uint8_t> bytes)
{
    try {
        writeFile(path, bytes);
        return true;
    } catch (const std::system_error& error) {
        scribe().keep(path, {bytes.begin(), bytes.end()}, error);
        return false;
    }
}

static std::span<const std::uint8_t> bytesOf(std::string_view text)
{
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
void writeFile(const std::string& path, std::string_view text) { writeFile(path, bytesOf(text)); }
bool saveFile(const std::string& path, std::string_view text) { return saveFile(path, bytesOf(text)); }

bool fileExists(const std::string& path)
{
    finishSaving(path);
    std::error_code error; // where nobody may look, it may be there: nothing is begun in its place
    return scribe().unwritten(path) || std::filesystem::is_regular_file(path, error) || error == std::errc::permission_denied;
}

void removeFile(const std::string& path)
{
    finishSaving(path);
    scribe().forget(path);
    std::error_code error;
    std::filesystem::remove(path, error);
    if (error) logError("{} stays: {}", path, error.message());
}

std::string newFolder()
{
    std::string path = std::filesystem::temp_directory_path() / "marshal-XXXXXX";
    if (!::mkdtemp(path.data())) throw std::system_error(errno, std::generic_category(), path);
    return path;
}

bool holdFile(const std::string& path)
{
    const int fd = ::open(path.c_str(), O_RDONLY | O_CREAT | O_CLOEXEC, 0600); // also one that can't be written; the system closes it
    if (::flock(fd, LOCK_EX | LOCK_NB) == 0) return true;
    if (errno == EWOULDBLOCK) return false;
    logWarning("{} can't be held: {}", path, std::generic_category().message(errno)); // some disks know no locks
    return true;
}

std::string setAside(const std::string& path)
{
    finishSaving(path);
    scribe().forget(path);
    std::string free = path + ".broken";
    for (int i = 2; std::filesystem::exists(free); ++i) free = path + ".broken" + std::to_string(i);
    std::error_code error;
    std::filesystem::rename(path, free, error);
    if (error) logError("{} stays: {}", path, error.message());
    return error ? path : free;
}

}
