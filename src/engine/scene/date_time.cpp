#include "date_time.h"

#include "parse.h"
#include "world.h"

#include <chrono>
#include <ctime>
#include <fmt/format.h>
#include <stdexcept>

namespace engine {

namespace {
using Days = std::chrono::days;
constexpr std::chrono::sys_days firstDay = std::chrono::year{1} / 1 / 1;

std::chrono::year_month_day calendar(std::int64_t ticks) { return firstDay + Days(ticks / DateTime::ticksPerDay); }

struct Fixed {
    DateTime start;
    double offset, begun;
};
std::optional<Fixed> fixed;
}

std::optional<DateTime> DateTime::of(int year, int month, int day)
{
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)), std::chrono::day(unsigned(day))};
    if (year < 1 || year > 9999 || month < 1 || month > 12 || day < 1 || day > 31 || !date.ok()) return {}; // a month wraps at 256
    return DateTime((std::chrono::sys_days(date) - firstDay).count() * ticksPerDay);
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second)
{
    const auto date = of(year, month, day);
    if (!date || hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59)
        throw std::invalid_argument(fmt::format("no such date: {}-{}-{} {}:{}:{}", year, month, day, hour, minute, second));
    ticks_ = date->ticks_ + (hour * 3600LL + minute * 60 + second) * ticksPerSecond;
}

DateTime DateTime::utcNow()
{
    if (fixed) return now().plusSeconds(-fixed->offset);
    const auto since = std::chrono::system_clock::now().time_since_epoch();
    return DateTime(DateTime(1970, 1, 1).ticks_ + std::chrono::duration_cast<std::chrono::nanoseconds>(since).count() / 100);
}

namespace {
double offsetAt(std::time_t moment)
{
    if (fixed) return fixed->offset;
    std::tm local{};
    localtime_r(&moment, &local);
    return double(local.tm_gmtoff);
}
}

double DateTime::utcOffset() { return offsetAt(std::time(nullptr)); }
DateTime DateTime::toLocal() const { return plusSeconds(offsetAt(std::time_t(unixSeconds()))); }

DateTime DateTime::now()
{
    if (fixed) return fixed->start.plusSeconds(realTime() - fixed->begun);
    return utcNow().plusSeconds(utcOffset());
}

void DateTime::setNow(std::optional<DateTime> local, double utcOffsetSeconds)
{
    if (local)
        fixed = Fixed{*local, utcOffsetSeconds, realTime()};
    else
        fixed.reset();
}

int DateTime::year() const { return int(calendar(ticks_).year()); }
int DateTime::month() const { return int(unsigned(calendar(ticks_).month())); }
int DateTime::day() const { return int(unsigned(calendar(ticks_).day())); }
int DateTime::hour() const { return int(ticks_ / (3600 * ticksPerSecond) % 24); }
int DateTime::minute() const { return int(ticks_ / (60 * ticksPerSecond) % 60); }
int DateTime::second() const { return int(ticks_ / ticksPerSecond % 60); }
int DateTime::dayOfWeek() const { return int((ticks_ / ticksPerDay + 1) % 7); }

std::string DateTime::text() const
{
    return fmt::format("{}/{}/{:04} {}:{:02}:{:02} {}", month(), day(), year(), (hour() + 11) % 12 + 1, minute(), second(),
                       hour() < 12 ? "AM" : "PM");
}

std::optional<DateTime> DateTime::parse(std::string_view text)
{
    const auto words = split(text, ' ');
    const auto numbers = [](std::string_view word, char separator, int(&n)[3]) {
        const auto parts = split(word, separator);
        for (std::size_t i = 0; i < 3; ++i)
            if (parts.size() != 3 || !engine::parse(parts[i], n[i])) return false;
        return true;
    };
    int d[3], t[3]{};
    if (words.size() > 3 || !numbers(words[0], '/', d)) return {};
    const auto date = of(d[2], d[0], d[1]);
    if (!date || (words.size() > 1 && !numbers(words[1], ':', t))) return {};
    if (words.size() == 3) {
        if ((words[2] != "AM" && words[2] != "PM") || t[0] < 1 || t[0] > 12) return {};
        t[0] = t[0] % 12 + (words[2] == "PM" ? 12 : 0);
    }
    if (t[0] < 0 || t[0] > 23 || t[1] < 0 || t[1] > 59 || t[2] < 0 || t[2] > 59) return {};
    return DateTime(date->ticks_ + (t[0] * 3600LL + t[1] * 60 + t[2]) * ticksPerSecond);
}

}
