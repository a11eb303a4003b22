#include "foundation/text/DateTime.h"

#include "engine/time/Clock.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <stdexcept>

namespace game {
namespace {

namespace chrono = std::chrono;

constexpr int64_t ticksPerSecond = 1000 * DateTime::ticksPerMillisecond;
constexpr int64_t ticksPerDay = 86'400 * ticksPerSecond;
constexpr int64_t epochDay = 719'162;
constexpr int64_t epochTicks = epochDay * ticksPerDay;
constexpr int64_t lastTick = 3'652'059 * ticksPerDay - 1;

using TickCount = chrono::duration<int64_t, std::ratio<1, ticksPerSecond>>;

[[noreturn]] void ThrowOutsideCalendar() {
    throw std::out_of_range("a date outside the years 1 to 9999");
}

chrono::year_month_day CalendarDate(int64_t ticks) {
    return chrono::sys_days(chrono::days(ticks / ticksPerDay - epochDay));
}

int64_t ZoneOffset(int64_t utcTicks) {
    // The system's time points span some 290 years to either side of 1970; beyond, the nearest rule has to do.
    constexpr int64_t reach = 9'000'000'000;
    const chrono::seconds time(std::clamp((utcTicks - epochTicks) / ticksPerSecond, -reach, reach));
    return engine::Clock::ZoneOffset(engine::SystemTime(time)).count() * ticksPerSecond;
}

// What a run of `count` equal characters in a pattern stands for.
std::string Field(const DateTime& time, char letter, size_t count) {
    const auto padded = [](int64_t number, size_t width) { return fmt::format("{:0{}}", number, width); };
    const size_t upToTwo = std::min<size_t>(count, 2);
    switch (letter) {
        case 'y': return padded(count <= 2 ? time.Year() % 100 : time.Year(), count);
        case 'M': return padded(time.Month(), upToTwo);
        case 'd': return padded(time.Day(), upToTwo);
        case 'H': return padded(time.Hour(), upToTwo);
        case 'h': return padded((time.Hour() + 11) % 12 + 1, upToTwo);
        case 'm': return padded(time.Minute(), upToTwo);
        case 's': return padded(time.Second(), upToTwo);
        case 'f': return padded(time.Ticks() % ticksPerSecond, 7).substr(0, count);
        case 't': return std::string(time.Hour() < 12 ? "AM" : "PM", upToTwo);
        default: return std::string(count, letter);
    }
}

}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind) : _kind(kind) {
    const auto within = [](int value, int least, int most) { return value >= least && value <= most; };
    const chrono::year_month_day date = chrono::year(year) / month / day;
    if (!within(year, 1, 9999) || !within(month, 1, 12) || !within(day, 1, 31) || !date.ok() || !within(hour, 0, 23) ||
        !within(minute, 0, 59) || !within(second, 0, 59)) {
        throw std::out_of_range(fmt::format("{}-{}-{} {}:{}:{} is no date", year, month, day, hour, minute, second));
    }
    const int64_t days = chrono::sys_days(date).time_since_epoch().count() + epochDay;
    _ticks = days * ticksPerDay + (hour * 3600 + minute * 60 + second) * ticksPerSecond;
}

DateTime DateTime::FromTicks(int64_t ticks, DateTimeKind kind) {
    if (ticks < 0 || ticks > lastTick) ThrowOutsideCalendar();
    DateTime time;
    time._ticks = ticks;
    time._kind = kind;
    return time;
}

DateTime DateTime::FromEpochMilliseconds(int64_t milliseconds, DateTimeKind kind) {
    return FromTicks(epochTicks, kind).AddMilliseconds(milliseconds);
}

DateTime DateTime::FromEpochSeconds(int64_t seconds, DateTimeKind kind) {
    return FromTicks(epochTicks, kind).AddSeconds(seconds);
}

DateTime DateTime::UtcNow() {
    const auto sinceEpoch = chrono::floor<TickCount>(engine::Clock::Wall().time_since_epoch());
    return FromTicks(epochTicks + sinceEpoch.count(), DateTimeKind::Utc);
}

DateTime DateTime::Now() {
    return UtcNow().ToLocal();
}

int DateTime::Year() const {
    return static_cast<int>(CalendarDate(_ticks).year());
}

int DateTime::Month() const {
    return static_cast<int>(static_cast<unsigned>(CalendarDate(_ticks).month()));
}

int DateTime::Day() const {
    return static_cast<int>(static_cast<unsigned>(CalendarDate(_ticks).day()));
}

int DateTime::DayOfYear() const {
    return static_cast<int>((_ticks - DateTime(Year(), 1, 1)._ticks) / ticksPerDay) + 1;
}

int DateTime::DayOfWeek() const {
    return static_cast<int>((_ticks / ticksPerDay + 1) % 7);
}

int DateTime::Hour() const {
    return static_cast<int>(_ticks / ticksPerSecond / 3600 % 24);
}

int DateTime::Minute() const {
    return static_cast<int>(_ticks / ticksPerSecond / 60 % 60);
}

int DateTime::Second() const {
    return static_cast<int>(_ticks / ticksPerSecond % 60);
}

int DateTime::Millisecond() const {
    return static_cast<int>(_ticks / ticksPerMillisecond % 1000);
}

int64_t DateTime::EpochMilliseconds() const {
    return (_ticks - epochTicks) / ticksPerMillisecond;
}

DateTime DateTime::Date() const {
    return FromTicks(_ticks - _ticks % ticksPerDay, _kind);
}

DateTime DateTime::Add(int64_t count, int64_t millisecondsEach) const {
    const int64_t ticksEach = millisecondsEach * ticksPerMillisecond;
    if (count > lastTick / ticksEach || count < -lastTick / ticksEach) ThrowOutsideCalendar();
    return FromTicks(_ticks + count * ticksEach, _kind);
}

DateTime DateTime::ToLocal() const {
    if (_kind == DateTimeKind::Local) return *this;
    return FromTicks(std::clamp<int64_t>(_ticks + ZoneOffset(_ticks), 0, lastTick), DateTimeKind::Local);
}

DateTime DateTime::ToUtc() const {
    if (_kind == DateTimeKind::Utc) return *this;
    // The offset depends on the very time that is sought; a first guess finds the right side of a change of clocks.
    const int64_t guess = _ticks - ZoneOffset(_ticks);
    return FromTicks(std::clamp<int64_t>(_ticks - ZoneOffset(guess), 0, lastTick), DateTimeKind::Utc);
}

std::string DateTime::ToText(std::string_view pattern) const {
    if (pattern.empty()) pattern = "MM/dd/yyyy HH:mm:ss";
    std::string text;
    while (!pattern.empty()) {
        const char first = pattern.front();
        size_t length = 0;
        if (first == '\\') {
            text += pattern.substr(1, 1);
            length = 2;
        } else if (first == '\'') {
            length = std::min(pattern.find(first, 1), pattern.size()) + 1;
            text += pattern.substr(1, length - 2);
        } else {
            length = std::min(pattern.find_first_not_of(first), pattern.size());
            text += Field(*this, first, length);
        }
        pattern.remove_prefix(std::min(length, pattern.size()));
    }
    return text;
}

}  // namespace game
