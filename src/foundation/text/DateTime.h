#pragma once

#include "engine/core/Describe.h"

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace game {

enum class DateTimeKind { Unspecified, Utc, Local };
BOOST_DESCRIBE_ENUM(DateTimeKind, Unspecified, Utc, Local)

// A duration taken apart. Everything is cut toward zero, and negative for a negative duration.
struct DurationParts {
    constexpr explicit DurationParts(int64_t totalMilliseconds)
        : totalSeconds(totalMilliseconds / 1000), milliseconds(totalMilliseconds % 1000) {}

    int64_t totalSeconds;
    int64_t totalMinutes = totalSeconds / 60;
    int64_t totalHours = totalMinutes / 60;

    int64_t days = totalHours / 24;
    int64_t hours = totalHours % 24;
    int64_t minutes = totalMinutes % 60;
    int64_t seconds = totalSeconds % 60;
    int64_t milliseconds;
};

// A calendar date and time of day in the years 1 to 9999. Whatever would leave them throws std::out_of_range.
// Comparing and adding ignore the kind; only ToLocal and ToUtc look at it. Any thread.
class DateTime {
public:
    static constexpr int64_t ticksPerMillisecond = 10'000;

    // The first moment of the year 1.
    DateTime() = default;
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
             DateTimeKind kind = DateTimeKind::Unspecified);

    // 1970-01-01 00:00:00 of that kind plus the time given; no zone is applied.
    static DateTime FromEpochMilliseconds(int64_t milliseconds, DateTimeKind kind = DateTimeKind::Utc);
    static DateTime FromEpochSeconds(int64_t seconds, DateTimeKind kind = DateTimeKind::Utc);
    static DateTime FromTicks(int64_t ticks, DateTimeKind kind);

    static DateTime UtcNow();
    static DateTime Now();

    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfYear() const;  // from 1
    int DayOfWeek() const;  // 0 is Sunday
    int Hour() const;
    int Minute() const;
    int Second() const;
    int Millisecond() const;
    int64_t Ticks() const { return _ticks; }  // 100 ns each, since the year 1 began
    DateTimeKind Kind() const { return _kind; }

    // Since 1970-01-01 00:00:00 whatever the kind, cut toward zero.
    int64_t EpochMilliseconds() const;
    int64_t EpochSeconds() const { return EpochMilliseconds() / 1000; }

    // The midnight at which its day began.
    DateTime Date() const;
    DateTime AddMilliseconds(int64_t count) const { return Add(count, 1); }
    DateTime AddSeconds(int64_t count) const { return Add(count, 1000); }
    DateTime AddHours(int64_t count) const { return Add(count, 3'600'000); }
    DateTime AddDays(int64_t count) const { return Add(count, 86'400'000); }
    int64_t MillisecondsUntil(DateTime later) const { return (later._ticks - _ticks) / ticksPerMillisecond; }

    // By the device's zone. An unspecified kind is taken to be the other one. They stop at the calendar's ends.
    DateTime ToLocal() const;
    DateTime ToUtc() const;

    // y year (yy: its last two digits), M month, d day, H hour, h hour 1 to 12, m minute, s second, each with as many
    // digits as letters; f fractions of a second; t AM or PM. Other characters, '…' and \x stand for themselves.
    // No pattern means "MM/dd/yyyy HH:mm:ss".
    std::string ToText(std::string_view pattern = {}) const;

    bool operator==(const DateTime& other) const { return _ticks == other._ticks; }
    std::strong_ordering operator<=>(const DateTime& other) const { return _ticks <=> other._ticks; }

private:
    DateTime Add(int64_t count, int64_t millisecondsEach) const;

    int64_t _ticks = 0;
    DateTimeKind _kind = DateTimeKind::Unspecified;

    BOOST_DESCRIBE_CLASS(DateTime, (),
                         (FromEpochMilliseconds, FromEpochSeconds, UtcNow, Now, Year, Month, Day, DayOfYear, DayOfWeek,
                          Hour, Minute, Second, Millisecond, Ticks, Kind, EpochMilliseconds, EpochSeconds, Date,
                          AddMilliseconds, AddSeconds, AddHours, AddDays, MillisecondsUntil, ToLocal, ToUtc, ToText),
                         (), ())
};

}  // namespace game

template <>
struct std::hash<game::DateTime> {
    size_t operator()(game::DateTime time) const noexcept { return std::hash<int64_t>()(time.Ticks()); }
};
