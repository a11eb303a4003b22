#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/core/Describe.h"
#include "foundation/text/DateTime.h"

#include <cstdint>
#include <string>

namespace game {

// Time in whole seconds, as chat and scripts use it; TimeUtil has the milliseconds. Any thread, unless said otherwise.
class TimeUtils {
public:
    // ---- Clocks, counting from the epoch

    static int ServerTime();

    // The device's clock. The first is rounded, halves to even.
    static int64_t GetLocalTimeMilliseconds(bool inSeconds);
    static int UnixTimeStamp();
    static int GetLocalDate();  // 20240131

    // The device's clock less timeSub seconds.
    static inline int64_t timeSub = 0;
    static int64_t GetCurrentTimeMilliseconds();
    static int GetCurrentTimeSec();
    static DateTime CurTime();

    // The local time, read once for each frame number that is set. Main thread only.
    static void SetFrameCount(int frameCount);
    static DateTime CurDateTime();

    // ---- Dates of epoch seconds, in UTC unless the name says otherwise

    static std::string GetTimeSecondsDes(int endTime);  // "2024-01-31 18:00:00"
    static std::string GetTimeSeconds_LocalZone_Des(int endTime);
    static std::string GetTimeSecondsWithComma(int endTime);    // "2024.01.31"
    static std::string GetTimeSecondsWithXieGang(int endTime);  // "2024/01/31"

    // That hour of the server's day, passed or not; 0 is the midnight that ends it.
    static std::string GetDate(int hour);
    // The begin of the next such day after the server's today; 0 is Sunday.
    static std::string GetDateByDayofWeek(int week);
    static std::string GetWeekDay(DateTime time);

    // ---- Durations

    static std::string FormatSecondsToHhmmss(int seconds);  // "100:00:00"
    static std::string FormatNumberTo2BitNumber(int number);
    static std::string GetTimeTwoDesc(int seconds);  // "00:59", "01:00:00", days before that
    static std::string GetDDHHMMSS(int seconds) { return GetTimeTwoDesc(seconds); }
    static std::string GetTimeDesc(int seconds);           // translated hours, minutes and seconds
    static std::string FormatTimeWithDay(int64_t time);    // "1D 01:01:01"; "0" when negative
    static std::string FormatTimeWithNoDay(int64_t time);  // the same, whole days left out

    // How long ago it was by the server's clock: "just now" to "2 years ago".
    static std::string FormatTime(int64_t time, bool ignored = false);

    // Whether a maintenance that ends at that time is still on, by the device's clock.
    static bool isMaintance(int64_t time);

    // Intervals that only touch don't overlap.
    static bool HaveIntersectTime(int startTimeA, int endTimeA, int startTimeB, int endTimeB);

private:
    static inline DateTime curTime;
    static inline int curTimeFrameCount = 0;
    static inline int lastTimeFrameCount = -1;  // for which curTime was read
    static inline const ResetAtEnd _reset{timeSub, curTimeFrameCount, lastTimeFrameCount};

    BOOST_DESCRIBE_CLASS(TimeUtils, (),
                         (ServerTime, GetLocalTimeMilliseconds, UnixTimeStamp, GetLocalDate, GetCurrentTimeMilliseconds,
                          GetCurrentTimeSec, CurTime, SetFrameCount, CurDateTime, GetTimeSecondsDes,
                          GetTimeSeconds_LocalZone_Des, GetTimeSecondsWithComma, GetTimeSecondsWithXieGang, GetDate,
                          GetDateByDayofWeek, GetWeekDay, FormatSecondsToHhmmss, FormatNumberTo2BitNumber,
                          GetTimeTwoDesc, GetDDHHMMSS, GetTimeDesc, FormatTimeWithDay, FormatTimeWithNoDay, FormatTime,
                          isMaintance, HaveIntersectTime),
                         (), ())
};

}  // namespace game
