#include "files.h"

#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <system_error>
#include <unistd.h>

namespace engine {

namespace {
[[noreturn]] void fail(const std::string& path) { throw std::system_error(errno, std::generic_category(), path); }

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
    const std::string fresh = path + ".new";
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

void writeFile(const std::string& path, std::string_view text)
{
    writeFile(path, std::span(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()));
}

std::string setAside(const std::string& path)
{
    std::string free = path + ".broken";
    for (int i = 2; std::filesystem::exists(free); ++i) free = path + ".broken" + std::to_string(i);
    std::filesystem::rename(path, free);
    return free;
}

}
