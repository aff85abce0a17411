#pragma once
// A date and time without a zone, counted in ticks of 100 ns from 0001-01-01, and the en-US general text that the
// game's files hold: 3/7/2024 9:05:31 PM.
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class DateTime {
public:
    static constexpr std::int64_t ticksPerSecond = 10'000'000, ticksPerDay = 86'400 * ticksPerSecond;

    constexpr DateTime() = default; // 0001-01-01
    constexpr explicit DateTime(std::int64_t ticks) : ticks_(ticks) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0); // an impossible date is an error
    [[nodiscard]] static std::optional<DateTime> of(int year, int month, int day);        // none for an impossible date

    [[nodiscard]] static DateTime now(); // the machine's local clock, or the one that a test set
    [[nodiscard]] static DateTime utcNow();
    // From here on the local clock starts at this moment and goes on with the game's time; none goes back to the machine's.
    static void setNow(std::optional<DateTime> local, double utcOffsetSeconds = 0);
    [[nodiscard]] static double utcOffset(); // local minus UTC at this moment, in seconds
    [[nodiscard]] DateTime toLocal() const;  // of a moment in UTC, by the offset that holds then

    [[nodiscard]] std::int64_t ticks() const { return ticks_; }
    [[nodiscard]] int year() const;
    [[nodiscard]] int month() const;
    [[nodiscard]] int day() const;
    [[nodiscard]] int hour() const;
    [[nodiscard]] int minute() const;
    [[nodiscard]] int second() const;
    [[nodiscard]] int dayOfWeek() const; // 0 is Sunday
    [[nodiscard]] DateTime date() const { return DateTime(ticks_ - ticks_ % ticksPerDay); }
    [[nodiscard]] bool sameDay(DateTime other) const { return date() == other.date(); }
    [[nodiscard]] DateTime plusSeconds(double s) const { return DateTime(ticks_ + std::int64_t(s * ticksPerSecond)); }
    [[nodiscard]] DateTime plusDays(int days) const { return DateTime(ticks_ + days * ticksPerDay); }
    // Seconds from then to this.
    [[nodiscard]] double since(DateTime then) const { return double(ticks_ - then.ticks_) / ticksPerSecond; }
    [[nodiscard]] double unixSeconds() const { return since(DateTime(1970, 1, 1)); }

    [[nodiscard]] std::string text() const;
    // Reads text(); also without the time, and with one or two digits anywhere.
    [[nodiscard]] static std::optional<DateTime> parse(std::string_view text);

    auto operator<=>(const DateTime&) const = default;

private:
    std::int64_t ticks_ = 0;
};

}
