#include "log.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <memory>
#include <unordered_set>

namespace engine {

namespace {
LogLevel least = LogLevel::info;
LogCapture* capture = nullptr;
std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(nullptr, &std::fclose);
std::unordered_set<std::string> said;
}

void log(LogLevel level, std::string_view text)
{
    static constexpr const char* names[] = {"", "warning: ", "error: "};
    std::string line = fmt::format("{}{}\n", names[int(level)], text);
    const auto isOrder = [](unsigned char c) { return std::iscntrl(c) && c != '\n' && c != '\t'; };
    std::ranges::replace_if(line, isOrder, '?'); // a terminal would obey what a server or a file says
    if (capture)
        capture->lines.emplace_back(text);
    else if (level >= least)
        std::fputs(line.c_str(), stderr);
    if (file) {
        std::fputs(line.c_str(), file.get());
        std::fflush(file.get());
    }
}

void logOnce(LogLevel level, std::string_view text)
{
    if (said.emplace(text).second) log(level, text);
}

void setLogLevel(LogLevel level) { least = level; }
void openLogFile(const std::string& path)
{
    file.reset(path.empty() ? nullptr : std::fopen(path.c_str(), "w"));
    if (!file && !path.empty()) logWarning("{}: the log can't be written there", path);
}

LogCapture::LogCapture() : outer_(capture)
{
    capture = this;
    said.clear();
}
LogCapture::~LogCapture() { capture = outer_; }
int LogCapture::count(std::string_view text) const
{
    return int(std::ranges::count_if(lines, [&](const std::string& line) { return line.find(text) != line.npos; }));
}
bool LogCapture::has(std::string_view text) const { return count(text) > 0; }

}
