#include "fuzz.h"

#include <chrono>
#include <csignal>
#include <fmt/format.h>
#include <fstream>
#include <random>
#include <sanitizer/common_interface_defs.h>
#include <sys/time.h>
#include <unistd.h>

namespace {
std::string input, reader; // what is being read
std::FILE* report = stderr;

void save()
{
    std::ofstream("damaged", std::ios::binary) << input;
    fmt::print(report, "{}: the bytes are in the file \"damaged\"\n", reader);
    std::fflush(nullptr);
}

// What libraries complain about is no news here. The sanitizers write to the descriptor itself.
void silenceLibraries()
{
    if (std::FILE* nobody = std::fopen("/dev/null", "w")) stderr = nobody;
}

class Damage {
public:
    explicit Damage(std::uint32_t seed) : source_(seed) {}

    std::size_t below(std::size_t end) { return end == 0 ? 0 : source_() % end; }

    std::string of(const std::vector<std::string>& good)
    {
        std::string bytes = good[below(good.size())];
        for (std::size_t n = 1 + below(6); n > 0; --n) once(bytes, good[below(good.size())]);
        return bytes;
    }

private:
    void once(std::string& bytes, const std::string& other)
    {
        static const std::vector<std::string> odd{
            "0",   "-1", "1e38", "99999999999", "nan", "", "\"", "<", "&#0;", "\xff\xff\xff\x7f", std::string(4, '\0'), "\xff\xff\xff\xff",
            "\x80"};
        const std::size_t at = below(bytes.size() + 1), length = below(std::min<std::size_t>(bytes.size() - at, 40) + 1),
                          from = below(other.size());
        switch (below(6)) {
        case 0: bytes.resize(at); break;
        case 1: bytes.erase(at, length); break;
        case 2: bytes.insert(at, other, from, below(40)); break;
        case 3: bytes.replace(at, length, other, from, below(40)); break;
        case 4: bytes.replace(at, std::min<std::size_t>(length, 4), odd[below(odd.size())]); break;
        default:
            if (at < bytes.size()) bytes[at] = char(source_());
        }
    }
    std::mt19937 source_;
};

void readAgain(const char* file, const std::vector<Reader>& readers, const std::string& name)
{
    std::ifstream in(file, std::ios::binary);
    const std::string bytes{std::istreambuf_iterator<char>(in), {}};
    for (const Reader& r : readers)
        if (r.name == name) r.read(bytes);
}
}

// This sanitizer tells nobody that it ends the program, unless it aborts.
extern "C" const char* __ubsan_default_options();
const char* __ubsan_default_options() { return "abort_on_error=1:print_stacktrace=1"; }

int fuzz(int count, char** arguments, const std::vector<Reader>& readers)
{
    if (count > 2 && arguments[1] == std::string("damaged")) return readAgain(arguments[1], readers, arguments[2]), 0;
    const double seconds = count > 1 ? std::stod(arguments[1]) : 60;
    const auto seed = count > 2 ? std::uint32_t(std::stoul(arguments[2])) : std::random_device()();
    fmt::print("seed {}\n", seed);
    silenceLibraries();
    __sanitizer_set_death_callback(save);
    for (const int end : {SIGPROF, SIGABRT}) std::signal(end, [](int) { save(), ::_exit(1); });
    constexpr itimerval patience{{}, {10, 0}}; // of the processor's time: the machine may have more to do
    using Clock = std::chrono::steady_clock;
    Damage damage(seed);
    for (const Reader& r : readers) {
        reader = r.name;
        for (const std::string& good : r.good) r.read(input = good);
        const auto end = Clock::now() + std::chrono::duration<double>(seconds / double(readers.size()));
        int files = 0;
        for (; Clock::now() < end; ++files) {
            input = damage.of(r.good);
            ::setitimer(ITIMER_PROF, &patience, nullptr);
            try {
                r.read(input);
            } catch (const std::exception& error) {
                save();
                return fmt::print(report, "{}\n", error.what()), 1;
            }
        }
        fmt::print("{}: {} damaged files\n", r.name, files);
        r.read(input = r.good.front()); // others may use the same file
    }
    return 0;
}
