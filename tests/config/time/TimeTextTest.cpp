#include "config/ClientConfig.h"
#include "config/Language.h"
#include "config/time/TimeUtil.h"
#include "config/time/TimeUtils.h"
#include "engine/time/Clock.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/text/Parse.h"
#include "foundation/text/ParseDateTime.h"
#include "foundation/threading/timers/RealTimer.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using namespace std::chrono_literals;
using enum TimeUtil::TimeStyle;
using engine::Clock;

constexpr int64_t day = 86'400'000;
constexpr int64_t now = 1'706'732'100'000;  // Wednesday, 2024-01-31 20:15:00 UTC

// Both clocks stand at `now`; the device is eight hours ahead of UTC.
class TimeText : public testing::Test {
protected:
    TimeText() {
        Clock::Reset(Clock::Pace::ByHand);
        Clock::SetWall(engine::SystemTime(now * 1ms));
        Clock::SetZone(8h);
        RealTimer::Reset();
        ClientConfig::serverBaseTime = now;
        Language::SetTexts({{"keyItemcontent089", "{0}d {1:00}:{2}:{3}"},
                            {"keyItemcontent090", "{0}d {1}:{2}"},
                            {"keyItemName100", "{0}h"},
                            {"keyItemName101", "{0}d"},
                            {"keyItemName102", "{0}m"},
                            {"alliance281", "{0}min"},
                            {"public1100", "H"},
                            {"public1101", "M"},
                            {"public1102", "S"},
                            {"offline001", "{0}m off"},
                            {"offline003", "{0}d off"},
                            {"allianceBattleLogTime01", "{0}m old"},
                            {"allianceBattleLogTime02", "{0}h old"},
                            {"time_display_day", "d"},
                            {"time_min", "{0}'{1}"},
                            {"time_hour", "{0}h{1}'{2}"},
                            {"common.ago.minutes", "{0}m"},
                            {"common.ago.hours", "{0}h"},
                            {"common.ago.days", "{0}d"},
                            {"common.ago.months", "{0}mo"},
                            {"common.ago.years", "{0}y"}});
    }
    ~TimeText() override { Clock::Reset(); }
};

TEST_F(TimeText, DateTimeKnowsTheCalendarAndItsEnds) {
    const DateTime leap = DateTime(2024, 2, 28, 23, 59, 59).AddMilliseconds(1007);
    EXPECT_EQ(leap.ToText("yy-M-dd hh:mm:ss:fff tt 'day' \\d"), "24-2-29 12:00:00:007 AM day d");
    EXPECT_EQ(leap.DayOfYear(), 60);
    EXPECT_EQ(DateTime::FromEpochMilliseconds(-1).ToText(), "12/31/1969 23:59:59");
    EXPECT_EQ(DateTime(9999, 12, 31, 23).ToLocal().Year(), 9999);
    EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
    EXPECT_THROW(DateTime(9999, 12, 31).AddDays(1), std::out_of_range);
    EXPECT_THROW(DateTime::FromEpochSeconds(INT64_MIN), std::out_of_range);
}

TEST_F(TimeText, LocalTimeGoesBackToUtcOnBothSidesOfAChangeOfClocks) {
    Clock::SetZone([](engine::SystemTime when) { return when < engine::SystemTime(now * 1ms) ? 3600s : 7200s; });
    for (const int64_t time : {now - 1, now}) {
        EXPECT_EQ(DateTime::FromEpochMilliseconds(time).ToLocal().ToUtc().EpochMilliseconds(), time);
    }
}

TEST_F(TimeText, Styles) {
    const struct {
        int64_t millisecond;
        TimeUtil::TimeStyle style;
        std::string local;
        std::string utc = local;
    } cases[] = {
        {90'000'000, HHMMSS, "25:00:00"},
        {-5, HHMM, "00:00"},
        {3'723'000, MMSS, "62:03"},
        {125'000, SS, "125"},
        {5123, SSmmmm, "05.0123"},
        {500, DDHHMMSS, "00:00:01", "00:00:00"},
        {59'400, DDHHMMSS, "00:00:60", "00:00:59"},
        {61'900, DDHHMMSS, "00:01:01"},
        {90'123'000, DDHHMMSS, "1d 01:2:3"},
        {90'123'000, DDHHMM, "1d 1:2"},
        {now, YYYYMMDD, "2024-2-1", "2024-1-31"},
        {now, YYYYMDDHHMMSS, "2024-2-1    04:15:00", "2024-1-31    20:15:00"},
        {0, MMDDHHMM, "00.0000", "01/01 00:00"},
        {922'337'203'685'478, YYYYMMDD, "public107"},
    };
    for (const auto& [millisecond, style, local, utc] : cases) {
        EXPECT_EQ(TimeUtil::ParseMillisecondToString(millisecond, style), local);
        EXPECT_EQ(TimeUtil::ParseMillisecondToStringUTC(millisecond, style), utc);
    }
    EXPECT_EQ(TimeUtil::ParseSecondToString(INT64_MAX, SS), "public107");
    EXPECT_EQ(TimeUtil::ParseTimeToString(now, now + day, MMDDHHMM), "02/01 04:15-02/02 04:15");
}

TEST_F(TimeText, DurationsAtTheirBorders) {
    using T = TimeUtil;
    const std::pair<std::string, const char*> cases[] = {
        {T::ParseMillisecondToApproximateString(59'000), "1m"},
        {T::ParseMillisecondToApproximateString(500), "0m"},
        {T::ParseSurviveTime(now - 3 * day), "3d"},
        {T::ParseMillisecondToReadableString(day + 5000), "24H0M5S"},
        {T::ParseMillisecondToReadableString(5000), "5S"},
        {T::ParseMillisecondToShortString(90'000'000), "1d"},
        {T::ParseMillisecondToShortString(999), "-1s"},
        {T::ParseMilliseondToDateFormat(day, false), "1d"},
        {T::ParseMilliseondToDateFormat(day, true), "1d0h"},
        {T::ParseMilliseondToDateFormat(-day, true), "0s"},
        {T::ParseMilliseondToDateFormat2(90'061'000), "1d 1:01:01"},
        {T::ParseMilliseondToDateFormat2(65'000), "1:05"},
        {T::ParseMilliseondToDateFormat2(5000), "5"},
        {T::ParseMillisecondToOffLineString(3'599'999), "59m off"},
        {T::ParseMillisecondToOffLineString(7 * day), "7d off"},
        {T::ParseMillisecondToOffLineString(7 * day + 1), "offline004"},
        {T::ParseMillisecondToLogString(30'000), "1m old"},
        {T::ParseMillisecondToLogString(3'600'000), "1h old"},
        {T::ParseMinuteToHourMinute(60), "1h"},
        {T::ParseMinuteToHourMinute(61), "1h1min"},
        {CommonUtil::ParseTimeToString(86'399), "23:59:59"},
        {CommonUtil::ParseTechTimeToString(93'600), "1d2h"},
        {CommonUtil::ParseItemTimeToString(3599), "59min"},
        {CommonUtil::ParseItemTimeToString(86'400), "1d"},
        {TimeUtils::FormatSecondsToHhmmss(-5), "00:00:00"},
        {TimeUtils::FormatSecondsToHhmmss(360'000), "100:00:00"},
        {TimeUtils::FormatNumberTo2BitNumber(-3), "0-3"},
        {TimeUtils::GetTimeTwoDesc(59), "00:59"},
        {TimeUtils::GetTimeTwoDesc(90'061), "1d 01:01:01"},
        {TimeUtils::GetTimeDesc(62), "1'2"},
        {TimeUtils::GetTimeDesc(90'000), "25h0'0"},
        {TimeUtils::FormatTimeWithDay(-1), "0"},
        {TimeUtils::FormatTimeWithDay(90'061), "1D 01:01:01"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST_F(TimeText, Ago) {
    const std::pair<int64_t, const char*> cases[] = {{60, "common.ago.justnow"},
                                                     {61, "1m"},
                                                     {3600, "60m"},
                                                     {3601, "1h"},
                                                     {86'399, "23h"},
                                                     {172'799, "common.ago.yesterday"},
                                                     {172'800, "2d"},
                                                     {2'592'000, "1mo"},
                                                     {31'103'999, "11mo"},
                                                     {31'104'000, "1y"},
                                                     {63'072'000, "2y"}};
    for (const auto& [age, text] : cases) EXPECT_EQ(TimeUtils::FormatTime(now / 1000 - age), text);
}

TEST_F(TimeText, DayBorders) {
    EXPECT_EQ(TimeUtil::ToNextDay(5), 86'399'000);
    EXPECT_EQ(TimeUtil::GetNoonOrNextDayTimeStamp(), (7 * 60 + 45) * 60'000 + 1000);
    EXPECT_EQ(TimeUtils::GetLocalDate(), 20240201);
    EXPECT_EQ(TimeUtils::GetDate(18), "2024-01-31 18:00:00");
    EXPECT_EQ(TimeUtils::GetDate(0), "2024-02-01 00:00:00");
    EXPECT_EQ(TimeUtils::GetDateByDayofWeek(3), "2024-02-07 00:00:00");
    EXPECT_EQ(TimeUtils::GetDateByDayofWeek(5), "2024-02-02 00:00:00");

    Clock::Advance(8 * 3600);
    EXPECT_EQ(TimeUtil::GetNoonOrNextDayTimeStamp(), (11 * 60 + 45) * 60'000);
}

TEST_F(TimeText, DeviceClockReadings) {
    const DateTime first = TimeUtils::CurDateTime();
    Clock::Advance(0.5);
    EXPECT_EQ(TimeUtils::GetLocalTimeMilliseconds(true), now / 1000);
    Clock::Advance(1);
    EXPECT_EQ(TimeUtils::GetLocalTimeMilliseconds(true), now / 1000 + 2);
    EXPECT_TRUE(TimeUtils::isMaintance(now / 1000 + 1));
    EXPECT_FALSE(TimeUtils::isMaintance(now / 1000));

    EXPECT_EQ(TimeUtils::CurDateTime(), first);
    TimeUtils::SetFrameCount(1);
    EXPECT_EQ(TimeUtils::CurDateTime(), first.AddMilliseconds(1500));
}

TEST(TimeUtils, TouchingIntervalsDontOverlap) {
    EXPECT_FALSE(TimeUtils::HaveIntersectTime(10, 20, 20, 30));
    EXPECT_TRUE(TimeUtils::HaveIntersectTime(10, 21, 20, 30));
    EXPECT_TRUE(TimeUtils::HaveIntersectTime(10, 40, 20, 30));
}

TEST(ParseDateTime, ReadsTheFormsOfTablesAndNothingElse) {
    EXPECT_EQ(ParseDateTime(" 2024-02-29 08:30:05 "), DateTime(2024, 2, 29, 8, 30, 5));
    EXPECT_EQ(ParseDateTime("2024/3/1T8:30"), DateTime(2024, 3, 1, 8, 30));
    EXPECT_EQ(ParseDateTime("2024-03-01"), DateTime(2024, 3, 1));
    EXPECT_EQ(ParseDateTime("1/31/1970"), DateTime(1970, 1, 31));
    EXPECT_EQ(ParseDateTime("1/31/1970 12:00:05 AM"), DateTime(1970, 1, 31, 0, 0, 5));
    EXPECT_EQ(ParseDateTime("1/31/1970 1:30 PM"), DateTime(1970, 1, 31, 13, 30));
    EXPECT_EQ(ParseDateTime("1970-01-01T00:00:00Z"), DateTime(1970, 1, 1));
    EXPECT_EQ(ParseDateTime("1970-01-01T08:30:05.999Z"), DateTime(1970, 1, 1, 8, 30, 5));
    for (const char* none : {"0001-01-01T00:00:00", "1/1/0001 12:00:00 AM"}) EXPECT_EQ(ParseDateTime(none), DateTime());
    for (const char* text : {"", "2023-02-29", "2024-03", "2024-257-01", "2024-03-01 24:00", "2024-03-01 8",
                             "2024-03-01T", "31/1/1970", "1/31/70", "2024-03-01 13:00 PM", "2024-03-01T08:30+08:00"}) {
        EXPECT_THROW(ParseDateTime(text), FormatError) << text;
    }
}

}  // namespace
}  // namespace game
