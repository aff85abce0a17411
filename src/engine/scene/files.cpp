#include "files.h"

#include "log.h"

#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <set>
#include <sys/file.h>
#include <system_error>
#include <unistd.h>
#include <utility>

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

std::optional<Bytes> readFile(const std::string& path)
{
    std::ifstream in(path, std::ios::binary);
    if (!in || std::filesystem::is_directory(path)) return {};
    return Bytes(std::istreambuf_iterator<char>(in), {});
}

void writeFile(const std::string& path, std::span<const std::uint8_t> bytes)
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

namespace {
std::span<const std::uint8_t> bytesOf(std::string_view text) { return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()}; }

std::set<std::string> notWritten; // the last time
bool untold = false;
}

void writeFile(const std::string& path, std::string_view text) { writeFile(path, bytesOf(text)); }
bool saveFile(const std::string& path, std::string_view text) { return saveFile(path, bytesOf(text)); }

bool saveFile(const std::string& path, std::span<const std::uint8_t> bytes)
{
    try {
        writeFile(path, bytes);
    } catch (const std::system_error& error) {
        logError("it was not saved: {}", error.what());
        untold |= notWritten.empty();
        notWritten.insert(path);
        return false;
    }
    if (notWritten.erase(path) > 0) {
        notWritten.clear();
        untold = false;
    }
    return true;
}

bool savingBeganToFail() { return std::exchange(untold, false); }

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
