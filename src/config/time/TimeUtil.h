#pragma once

#include "engine/core/Describe.h"
#include "foundation/text/DateTime.h"

#include <cstdint>
#include <string>

namespace game {

class UIStringBuilderNoWrapLabel;

// Durations and points in time, both in milliseconds, as the game's fixed formats and translated phrases. Any thread.
//
// A translation whose placeholders don't fit throws FormatError; a date outside the calendar std::out_of_range.
class TimeUtil {
public:
    enum class TimeStyle {
        YYYYMMDD,
        DDHHMMSS,
        DDHHMM,
        DDHH,
        HHMMSS,
        HHMM,
        MMSS,
        SS,
        SSmmmm,
        YYYYMDDHHMMSS,
        YYYYMMDDWithPoint,
        YYYYMMDDHHMM,
        MMDDHHMM
    };
    BOOST_DESCRIBE_NESTED_ENUM(TimeStyle, YYYYMMDD, DDHHMMSS, DDHHMM, DDHH, HHMMSS, HHMM, MMSS, SS, SSmmmm,
                               YYYYMDDHHMMSS, YYYYMMDDWithPoint, YYYYMMDDHHMM, MMDDHHMM)

    static inline int64_t oneWeek = 604'800'000;
    static constexpr int64_t ONE_DAY_MILLISECOND = 86'400'000;

    // ---- Durations

    // The leading unit of a style carries the larger ones: 30 hours under HHMM are "30:00". Negative counts as 0. The
    // styles with a year read the number as a point in time. The first form shows that in the device's zone, and
    // rounds the last minute of DDHHMMSS up, so that a countdown shows zero only at its end.
    static std::string ParseMillisecondToString(int64_t millisecond, TimeStyle style);
    static std::string ParseMillisecondToStringUTC(int64_t millisecond, TimeStyle style);
    static std::string ParseSecondToString(int64_t second, TimeStyle style);

    // Appends to the label's text and applies it; main thread. A countdown below a day allocates nothing. Nothing is
    // rounded up here, and YYYYMMDD is no date.
    static void ParseMillisecondToStringBuilderLabel(UIStringBuilderNoWrapLabel& label, int64_t millisecond,
                                                     TimeStyle style);

    // Translated phrases.
    static std::string ParseMillisecondInfoToMin(int64_t millisecond, TimeStyle style);  // "0" unless HHMM
    static std::string ParseMillisecondToApproximateString(int64_t millisecond);         // the largest unit only
    static std::string ParseMillisecondToReadableString(int64_t millisecond);            // hours, minutes, seconds
    static std::string ParseMillisecondToOffLineString(int64_t millisecond);             // since the last login
    static std::string ParseMillisecondToLogString(int64_t millisecond);                 // the age of a log entry
    static std::string ParseMinuteToHourMinute(int minute);
    static std::string ParseSurviveTime(int64_t createTime);  // approximate, up to the server's now

    static std::string ParseMillisecondToShortString(int64_t millisecond);               // "1d"; "-1s" below a second
    static std::string ParseMilliseondToDateFormat(int64_t millisecond, bool showZero);  // "1d1h", "5m"
    static std::string ParseMilliseondToDateFormat2(int64_t millisecond);                // "1d 1:01:01", "1:05"

    static int64_t ParseMinuteToMillisecond(int minute) { return minute * int64_t{60'000}; }
    static int64_t ParseDayToMillisecond(int days) { return days * ONE_DAY_MILLISECOND; }

    // ---- Points in time

    // Epoch milliseconds are shown in the device's zone. Two are joined by "-".
    static std::string ParseTimeToString(DateTime time, TimeStyle style);
    static std::string ParseTimeToString(int64_t time, TimeStyle style);
    static std::string ParseTimeToString(DateTime start, DateTime end, TimeStyle style);
    static std::string ParseTimeToString(int64_t start, int64_t end, TimeStyle style);

    // `kind` is that of the epoch from which the number counts.
    static DateTime ConvertJavaMiliSecondToDateTime(int64_t javaMS, DateTimeKind kind = DateTimeKind::Utc);
    static DateTime ConvertJavaMiliSecondToUTCDateTime(int64_t javaMS, DateTimeKind kind = DateTimeKind::Utc);
    static int64_t ConvertDateTimeToMiliSecond(DateTime time, DateTimeKind ignored = DateTimeKind::Utc);

    static int64_t GetTimeStamp();  // by the device's clock

    // The point in time at which the UTC day of `now` reads 23:59:59.
    static int64_t ToNextDay(int64_t now, DateTimeKind ignored = DateTimeKind::Utc);

    // How long it is until the device's next midnight, and until 12:00:01 of its day (negative afterwards).
    static int64_t GetNextDayTimeStamp(int64_t now, DateTimeKind kind = DateTimeKind::Utc);
    static int64_t GetNoonTimeStamp(int64_t now, DateTimeKind kind = DateTimeKind::Utc);
    // Until whichever comes first, always from the server's now.
    static int64_t GetNoonOrNextDayTimeStamp(int64_t ignored = 0, DateTimeKind = DateTimeKind::Utc);

private:
    BOOST_DESCRIBE_CLASS(TimeUtil, (),
                         (oneWeek, ParseMillisecondToString, ParseMillisecondToStringUTC, ParseSecondToString,
                          ParseMillisecondToStringBuilderLabel, ParseMillisecondInfoToMin,
                          ParseMillisecondToApproximateString, ParseMillisecondToReadableString,
                          ParseMillisecondToOffLineString, ParseMillisecondToLogString, ParseMinuteToHourMinute,
                          ParseSurviveTime, ParseMillisecondToShortString, ParseMilliseondToDateFormat,
                          ParseMilliseondToDateFormat2, ParseMinuteToMillisecond, ParseDayToMillisecond,
                          (std::string(DateTime, TimeStyle))ParseTimeToString,
                          (std::string(int64_t, TimeStyle))ParseTimeToString,
                          (std::string(DateTime, DateTime, TimeStyle))ParseTimeToString,
                          (std::string(int64_t, int64_t, TimeStyle))ParseTimeToString, ConvertJavaMiliSecondToDateTime,
                          ConvertJavaMiliSecondToUTCDateTime, ConvertDateTimeToMiliSecond, GetTimeStamp, ToNextDay,
                          GetNextDayTimeStamp, GetNoonTimeStamp, GetNoonOrNextDayTimeStamp),
                         (), ())
};

}  // namespace game
