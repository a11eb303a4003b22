#include "config/time/TimeUtils.h"

#include "config/ClientConfig.h"
#include "config/Language.h"
#include "foundation/helpers/CommonUtils.h"
#include "foundation/text/Format.h"

#include <algorithm>

namespace game {
namespace {

constexpr std::string_view dateAndTime = "yyyy-MM-dd HH:mm:ss";
constexpr int64_t day = 86'400;

DateTime ServerToday() {
    return DateTime::FromEpochSeconds(TimeUtils::ServerTime()).Date();
}

std::string Ago(std::string_view key, int64_t count) {
    return Language::GetContent(key, FormatNumber(count));
}

}  // namespace

int TimeUtils::ServerTime() {
    return static_cast<int>(ClientConfig::serverTime() / 1000);
}

int64_t TimeUtils::GetLocalTimeMilliseconds(bool inSeconds) {
    return CommonUtils::GetTimeStamp(inSeconds);
}

int TimeUtils::UnixTimeStamp() {
    return static_cast<int>(DateTime::UtcNow().EpochSeconds());
}

int TimeUtils::GetLocalDate() {
    const DateTime now = DateTime::Now();
    return now.Year() * 10000 + now.Month() * 100 + now.Day();
}

int64_t TimeUtils::GetCurrentTimeMilliseconds() {
    return GetLocalTimeMilliseconds(false) - timeSub * 1000;
}

int TimeUtils::GetCurrentTimeSec() {
    return static_cast<int>(GetCurrentTimeMilliseconds() / 1000);
}

DateTime TimeUtils::CurTime() {
    return DateTime::FromEpochSeconds(GetCurrentTimeSec());
}

void TimeUtils::SetFrameCount(int frameCount) {
    curTimeFrameCount = frameCount;
}

DateTime TimeUtils::CurDateTime() {
    if (std::exchange(lastTimeFrameCount, curTimeFrameCount) != curTimeFrameCount) curTime = DateTime::Now();
    return curTime;
}

std::string TimeUtils::GetTimeSecondsDes(int endTime) {
    return DateTime::FromEpochSeconds(endTime).ToText(dateAndTime);
}

std::string TimeUtils::GetTimeSeconds_LocalZone_Des(int endTime) {
    return DateTime::FromEpochSeconds(endTime).ToLocal().ToText(dateAndTime);
}

std::string TimeUtils::GetTimeSecondsWithComma(int endTime) {
    return DateTime::FromEpochSeconds(endTime).ToText("yyyy.MM.dd");
}

std::string TimeUtils::GetTimeSecondsWithXieGang(int endTime) {
    return DateTime::FromEpochSeconds(endTime).ToText("yyyy/MM/dd");
}

std::string TimeUtils::GetDate(int hour) {
    return ServerToday().AddHours(hour == 0 ? 24 : hour).ToText(dateAndTime);
}

std::string TimeUtils::GetDateByDayofWeek(int week) {
    const DateTime today = ServerToday();
    const int64_t ahead = int64_t{week} - today.DayOfWeek();
    return today.AddDays(ahead > 0 ? ahead : ahead + 7).ToText(dateAndTime);
}

std::string TimeUtils::GetWeekDay(DateTime time) {
    return Language::GetContent(Format("common.ago.date{0}", time.DayOfWeek()));
}

std::string TimeUtils::FormatSecondsToHhmmss(int seconds) {
    const DurationParts d(std::max(seconds, 0) * int64_t{1000});
    return Format("{0:00}:{1:00}:{2:00}", d.totalHours, d.minutes, d.seconds);
}

std::string TimeUtils::FormatNumberTo2BitNumber(int number) {
    return Format(number > 9 ? "{0}" : "0{0}", number);
}

std::string TimeUtils::GetTimeTwoDesc(int seconds) {
    const int64_t length = std::abs(int64_t{seconds});
    const std::string clock = FormatTimeWithNoDay(length);
    if (seconds >= day) return Format("{0}{1} {2}", seconds / day, Language::GetContent("time_display_day"), clock);
    return length >= 3600 ? clock : Format("{0:00}:{1:00}", length / 60, length % 60);
}

std::string TimeUtils::GetTimeDesc(int seconds) {
    const DurationParts d(seconds * int64_t{1000});
    if (d.totalHours > 0) return Format(Language::GetContent("time_hour"), d.totalHours, d.minutes, d.seconds);
    if (d.minutes > 0) return Format(Language::GetContent("time_min"), d.minutes, d.seconds);
    return Format(Language::GetContent("time_sec"), d.seconds);
}

std::string TimeUtils::FormatTimeWithDay(int64_t time) {
    return (time >= day ? Format("{0}D ", time / day) : "") + FormatTimeWithNoDay(time);
}

std::string TimeUtils::FormatTimeWithNoDay(int64_t time) {
    return time < 0 ? "0" : FormatSecondsToHhmmss(static_cast<int>(time % day));
}

std::string TimeUtils::FormatTime(int64_t time, bool) {
    const int64_t age = ServerTime() - std::clamp(time, INT64_MIN / 2, INT64_MAX / 2);
    const int64_t days = age / day;
    if (age <= 60) return Language::GetContent("common.ago.justnow");
    if (age <= 3600) return Ago("common.ago.minutes", age / 60);
    if (days == 0) return Ago("common.ago.hours", age / 3600);
    if (days == 1) return Language::GetContent("common.ago.yesterday");
    if (days < 30) return Ago("common.ago.days", days);
    if (days < 360) return Ago("common.ago.months", days / 30);
    return Ago("common.ago.years", std::max<int64_t>(days / 365, 1));
}

bool TimeUtils::isMaintance(int64_t time) {
    return time >= UnixTimeStamp();
}

bool TimeUtils::HaveIntersectTime(int startTimeA, int endTimeA, int startTimeB, int endTimeB) {
    const bool startsInside = startTimeB <= startTimeA && startTimeA < endTimeB;
    const bool endsInside = startTimeB < endTimeA && endTimeA <= endTimeB;
    const bool covers = startTimeA <= startTimeB && endTimeA >= endTimeB;
    return startsInside || endsInside || covers;
}

}  // namespace game
