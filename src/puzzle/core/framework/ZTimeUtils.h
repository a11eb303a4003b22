#pragma once

#include "foundation/text/DateTime.h"

namespace game {

// The puzzle's clock, for display and bookkeeping. Times are seconds since 1970. The stable time follows the system's
// up-time by an offset that the preferences keep from run to run. Main thread only.
class ZTimeUtils {
public:
    static constexpr int One_Hour_Second = 3600;
    static constexpr int One_Day_Second = 86400;
    static constexpr int REFRESH_HOUR_UTC = 5;  // when the game's day turns
    static constexpr std::string_view Key_SystemUpTime = "tu.suptime2";
    static constexpr std::string_view Key_LocalTimeOffset = "tu.ltoffset2";
    static constexpr std::string_view Key_LastServerLocalOffset = "tu.lastsloffset";
    static constexpr std::string_view KEY_NORMAL_TIME_OFFSET_DAY = "normalTimeOffsetDay";
    static constexpr std::string_view KEY_NORMAL_TIME_OFFSET_SEC = "normalTimeOffsetSec";

    static DateTime epochStart() { return DateTime::FromEpochSeconds(0); }
    static DateTime localStart() { return epochStart().ToLocal(); }

    static int GetSystemUpTime();
    static int GetLocalNowTime() { return LocalTimeToTimeStamp(DateTime::Now()); }
    static int GetLocalStableTime();
    static DateTime GetLocalStableDateTime();
    static DateTime GetLocalStableDateTime(int localStableTime) { return TimeStampToLocalTime(localStableTime); }

    // The device's time until the first SyncServerTime, plus the days and seconds stored for testing.
    static int StableServerTime();
    static DateTime GetServerUTCTime() { return TimeStampToUtcDateTime(StableServerTime()); }
    static DateTime GetServerStableDateTime() { return GetServerUTCTime(); }
    static DateTime GetNormalRefreshTime() { return GetServerUTCTime().AddHours(-REFRESH_HOUR_UTC); }
    static void SyncServerTime(int time);
    static void SetDebugServerLocalTimeOffset(int offset);

    // They only ever move the stable time forward: to where it stood against the server at the last check, or to a
    // remembered time that is more than an hour ahead.
    static void CheckLocalStableTimeByServerTime(int time);
    static void CheckLocalStableTimeByStorage(int time);
    static void ReadLocalTimeOffset();
    static void ResetLocalStableTime();
    static void ClearLocalTimeOffsetCache();

    static DateTime TimeStampToUtcDateTime(int timeStamp) { return epochStart().AddSeconds(timeStamp); }
    static DateTime TimeStampToLocalTime(int timeStamp) { return localStart().AddSeconds(timeStamp); }
    static int LocalTimeToTimeStamp(DateTime time) { return int(localStart().MillisecondsUntil(time) / 1000); }
    static double LocalTimeToTimeStampMs(DateTime time);
    static int UtcDateTimeToTimeStamp(DateTime time) { return int(time.EpochSeconds()); }
    static int GetLocalHour(int hour);
    static int TimeToDateInt(DateTime time) { return time.Year() * 10000 + time.Month() * 100 + time.Day(); }
    static int GetMonthDaysCount(DateTime time);
    static int GetDayOfWeek(int day) { return day >= 1 && day <= 6 ? day : 0; }
    static int GetDayFromMonday(int day) { return day == 0 ? 6 : std::max(GetDayOfWeek(day) - 1, 0); }

    // As a preference. What can't be read gives the default.
    static void SaveDateTime(std::string_view key, DateTime time);
    static DateTime LoadDateTime(std::string_view key, DateTime defaultVal);

    BOOST_DESCRIBE_CLASS(ZTimeUtils, (),
                         (One_Hour_Second, One_Day_Second, REFRESH_HOUR_UTC, Key_SystemUpTime, Key_LocalTimeOffset,
                          Key_LastServerLocalOffset, KEY_NORMAL_TIME_OFFSET_DAY, KEY_NORMAL_TIME_OFFSET_SEC, epochStart,
                          localStart, GetSystemUpTime, GetLocalNowTime, GetLocalStableTime,
                          (DateTime())GetLocalStableDateTime, (DateTime(int))GetLocalStableDateTime, StableServerTime,
                          GetServerUTCTime, GetServerStableDateTime, GetNormalRefreshTime, SyncServerTime,
                          SetDebugServerLocalTimeOffset, CheckLocalStableTimeByServerTime,
                          CheckLocalStableTimeByStorage, ReadLocalTimeOffset, ResetLocalStableTime,
                          ClearLocalTimeOffsetCache, TimeStampToUtcDateTime, TimeStampToLocalTime, LocalTimeToTimeStamp,
                          LocalTimeToTimeStampMs, UtcDateTimeToTimeStamp, GetLocalHour, TimeToDateInt,
                          GetMonthDaysCount, GetDayOfWeek, GetDayFromMonday, SaveDateTime, LoadDateTime),
                         (), ())
};

}  // namespace game
