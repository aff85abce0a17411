#pragma once
// The engine's log: to standard error and, once it is open, to a file. Tests read back what was logged.
#include <fmt/format.h>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class LogLevel { info, warning, error };

void log(LogLevel level, std::string_view text);
template<class... A> void logInfo(fmt::format_string<A...> f, A&&... a) { log(LogLevel::info, fmt::format(f, std::forward<A>(a)...)); }
template<class... A> void logWarning(fmt::format_string<A...> f, A&&... a)
{
    log(LogLevel::warning, fmt::format(f, std::forward<A>(a)...));
}
template<class... A> void logError(fmt::format_string<A...> f, A&&... a) { log(LogLevel::error, fmt::format(f, std::forward<A>(a)...)); }
// Once for each text, however often it is called: for what would repeat every frame.
void logOnce(LogLevel level, std::string_view text);

void setLogLevel(LogLevel least);          // for standard error; the file gets everything
void openLogFile(const std::string& path); // "": none

// While it lives, keeps the lines that are logged. What was said once before may be said again.
class LogCapture {
public:
    LogCapture();
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;
    [[nodiscard]] bool has(std::string_view text) const;
    [[nodiscard]] int count(std::string_view text) const;
    std::vector<std::string> lines;

private:
    LogCapture* outer_;
};

}
