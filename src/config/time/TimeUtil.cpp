#include "config/time/TimeUtil.h"

#include "config/ClientConfig.h"
#include "config/Language.h"
#include "foundation/components/UIStringBuilderNoWrapLabel.h"
#include "foundation/text/Format.h"

#include <algorithm>

namespace game {
namespace {

using enum TimeUtil::TimeStyle;
using TimeStyle = TimeUtil::TimeStyle;

// Servers send greater ones for "never".
constexpr int64_t longestDuration = INT64_MAX / DateTime::ticksPerMillisecond;
constexpr int64_t oneMinute = 60'000;
constexpr int64_t oneHour = 60 * oneMinute;

template <class... Numbers>
std::string Phrase(std::string_view key, Numbers... numbers) {
    return Format(Language::GetContent(key), numbers...);
}

// Unlike Phrase, it shows a translation that doesn't fit as it is.
std::string Counted(std::string_view key, int64_t count) {
    return Language::GetContent(key, FormatNumber(count));
}

std::string DurationText(int64_t millisecond, TimeStyle style) {
    const DurationParts d(millisecond);
    switch (style) {
        case DDHHMMSS:
            if (d.days > 0) return Phrase("keyItemcontent089", d.days, d.hours, d.minutes, d.seconds);
            [[fallthrough]];
        case HHMMSS: return Format("{0:00}:{1:00}:{2:00}", d.totalHours, d.minutes, d.seconds);
        case DDHHMM:
            if (d.days > 0) return Phrase("keyItemcontent090", d.days, d.hours, d.minutes);
            [[fallthrough]];
        case HHMM: return Format("{0:00}:{1:00}", d.totalHours, d.minutes);
        case MMSS: return Format("{0:00}:{1:00}", d.totalMinutes, d.seconds);
        case SS: return Format("{0:00}", d.totalSeconds);
        default: return Format("{0:00}.{1:0000}", d.totalSeconds, d.milliseconds);
    }
}

std::string StyleText(int64_t millisecond, TimeStyle style, bool utc) {
    if (millisecond > longestDuration) return Language::GetContent("public107");
    millisecond = std::max<int64_t>(millisecond, 0);
    const auto date = [=](std::string_view pattern) {
        const DateTime time = DateTime::FromEpochMilliseconds(millisecond);
        return (utc ? time : time.ToLocal()).ToText(pattern);
    };
    if (style == YYYYMMDD) return date("yyyy-M-d");
    if (style == YYYYMDDHHMMSS) return date("yyyy-M-d    HH:mm:ss");
    if (style == MMDDHHMM && utc) return date("MM/dd HH:mm");
    if (style == DDHHMMSS && !utc && millisecond < oneMinute) return Format("00:00:{0:00}", (millisecond + 999) / 1000);
    return DurationText(millisecond, style);
}

void AppendDuration(UIStringBuilderNoWrapLabel& label, const DurationParts& d, TimeStyle style) {
    if (style == DDHHMMSS || style == HHMMSS) {
        label.AppendIntNumber(d.totalHours, 2).AppendChar(':').AppendIntNumber(d.minutes, 2);
        label.AppendChar(':').AppendIntNumber(d.seconds, 2);
    } else if (style == DDHHMM || style == HHMM) {
        label.AppendIntNumber(d.totalHours, 2).AppendChar(':').AppendIntNumber(d.minutes, 2);
    } else if (style == MMSS) {
        label.AppendIntNumber(d.totalMinutes, 2).AppendChar(':').AppendIntNumber(d.seconds, 2);
    } else {
        label.AppendIntNumber(d.totalSeconds, 2);
        if (style != SS) label.AppendChar('.').AppendIntNumber(d.milliseconds, 4);
    }
}

int64_t UntilLocalSecond(int64_t now, DateTimeKind kind, int secondOfDay) {
    const DateTime time = TimeUtil::ConvertJavaMiliSecondToDateTime(now, kind);
    return time.MillisecondsUntil(time.Date()) + secondOfDay * int64_t{1000};
}

}  // namespace

std::string TimeUtil::ParseMillisecondToString(int64_t millisecond, TimeStyle style) {
    return StyleText(millisecond, style, false);
}

std::string TimeUtil::ParseMillisecondToStringUTC(int64_t millisecond, TimeStyle style) {
    return StyleText(millisecond, style, true);
}

std::string TimeUtil::ParseSecondToString(int64_t second, TimeStyle style) {
    return ParseMillisecondToString(std::clamp<int64_t>(second, 0, INT64_MAX / 1000) * 1000, style);
}

void TimeUtil::ParseMillisecondToStringBuilderLabel(UIStringBuilderNoWrapLabel& label, int64_t millisecond,
                                                    TimeStyle style) {
    const DurationParts d(std::max<int64_t>(millisecond, 0));
    const bool namesDays = d.days > 0 && (style == DDHHMMSS || style == DDHHMM);
    if (namesDays || style == YYYYMDDHHMMSS || millisecond > longestDuration) {
        label.AppendString(StyleText(millisecond, style, false));
    } else {
        AppendDuration(label, d, style);
    }
    label.ApplyTextChange();
}

std::string TimeUtil::ParseMillisecondInfoToMin(int64_t millisecond, TimeStyle style) {
    if (style != HHMM) return "0";
    const DurationParts d(std::max<int64_t>(millisecond, 0));
    if (d.totalHours > 0) return Phrase("keyItemcontent087", d.totalHours, d.minutes);
    return Phrase("keyItemcontent088", d.minutes);
}

std::string TimeUtil::ParseMillisecondToApproximateString(int64_t millisecond) {
    if (millisecond > longestDuration) return Language::GetContent("long long ago");
    const DurationParts d(millisecond);
    if (d.days != 0) return Phrase("keyItemName101", d.days);
    if (d.hours != 0) return Phrase("keyItemName100", d.hours);
    return Phrase("keyItemName102", d.minutes == 0 && d.seconds > 0 ? 1 : d.minutes);
}

std::string TimeUtil::ParseMillisecondToReadableString(int64_t millisecond) {
    if (millisecond > longestDuration) return Language::GetContent("long long ago");
    const auto piece = [](int64_t count, std::string_view unit) {
        return FormatNumber(count) + Language::GetContent(unit);
    };
    const DurationParts d(millisecond);
    std::string text;
    if (d.totalHours != 0) text += piece(d.totalHours, "public1100");
    if (d.totalMinutes != 0) text += piece(d.minutes, "public1101");
    return text + piece(d.seconds, "public1102");
}

std::string TimeUtil::ParseMillisecondToOffLineString(int64_t millisecond) {
    const DurationParts d(millisecond);
    if (millisecond < oneHour) return Counted("offline001", d.minutes);
    if (millisecond < ONE_DAY_MILLISECOND) return Counted("offline002", d.hours);
    if (millisecond <= 7 * ONE_DAY_MILLISECOND) return Counted("offline003", d.days);
    return Language::GetContent("offline004");
}

std::string TimeUtil::ParseMillisecondToLogString(int64_t millisecond) {
    const DurationParts d(millisecond);
    if (d.days > 0) return Counted("allianceBattleLogTime03", d.days);
    if (d.hours > 0) return Counted("allianceBattleLogTime02", d.hours);
    return Counted("allianceBattleLogTime01", std::max<int64_t>(d.minutes, 1));
}

std::string TimeUtil::ParseMinuteToHourMinute(int minute) {
    std::string text;
    if (minute >= 60) text += Phrase("keyItemName100", minute / 60);
    if (minute % 60 > 0) text += Phrase("alliance281", minute % 60);
    return text;
}

std::string TimeUtil::ParseSurviveTime(int64_t createTime) {
    const int64_t start = std::clamp(createTime, INT64_MIN / 2, INT64_MAX / 2);
    return ParseMillisecondToApproximateString(ClientConfig::serverTime() - start);
}

std::string TimeUtil::ParseMillisecondToShortString(int64_t millisecond) {
    const DurationParts d(millisecond);
    if (d.days != 0) return Format("{0}d", d.days);
    if (d.hours != 0) return Format("{0}h", d.hours);
    if (d.minutes != 0) return Format("{0}m", d.minutes);
    return Format("{0}s", d.seconds != 0 ? d.seconds : -1);
}

std::string TimeUtil::ParseMilliseondToDateFormat(int64_t millisecond, bool showZero) {
    const DurationParts d(std::max<int64_t>(millisecond, 0));
    if (d.days > 0) return Format(showZero || d.hours != 0 ? "{0}d{1}h" : "{0}d", d.days, d.hours);
    if (d.hours > 0) return Format(showZero || d.minutes != 0 ? "{0}h{1}m" : "{0}h", d.hours, d.minutes);
    if (d.minutes > 0) return Format(showZero || d.seconds != 0 ? "{0}m{1}s" : "{0}m", d.minutes, d.seconds);
    return Format("{0}s", d.seconds);
}

std::string TimeUtil::ParseMilliseondToDateFormat2(int64_t millisecond) {
    const DurationParts d(millisecond);
    if (d.days > 0) return Format("{0}d {1}:{2:00}:{3:00}", d.days, d.hours, d.minutes, d.seconds);
    if (d.hours > 0) return Format("{0}:{1:00}:{2:00}", d.hours, d.minutes, d.seconds);
    if (d.minutes > 0) return Format("{0}:{1:00}", d.minutes, d.seconds);
    return d.seconds > 0 ? FormatNumber(d.seconds) : "0s";
}

std::string TimeUtil::ParseTimeToString(DateTime time, TimeStyle style) {
    switch (style) {
        case YYYYMMDD: return time.ToText("yyyy-MM-dd");
        case DDHHMMSS: return Phrase("keyItemcontent089", time.Day(), time.Hour(), time.Minute(), time.Second());
        case DDHH: return Language::GetContent("public323", FormatNumber(time.Day()), FormatNumber(time.Hour()));
        case HHMMSS: return time.ToText("HH:mm:ss");
        case HHMM: return time.ToText("HH:mm");
        case MMSS: return time.ToText("mm:ss");
        case SS: return time.ToText("ss");
        case SSmmmm: return time.ToText("ss.0fff");  // as the duration of that style reads
        case YYYYMMDDWithPoint: return time.ToText("yyyy.MM.dd");
        case YYYYMMDDHHMM: return time.ToText("yyyy-MM-dd HH:mm");
        case MMDDHHMM: return time.ToText("MM/dd HH:mm");
        default: return time.ToText("yyyy.MM.dd HH:mm:ss");
    }
}

std::string TimeUtil::ParseTimeToString(int64_t time, TimeStyle style) {
    return ParseTimeToString(ConvertJavaMiliSecondToDateTime(time), style);
}

std::string TimeUtil::ParseTimeToString(DateTime start, DateTime end, TimeStyle style) {
    return ParseTimeToString(start, style) + "-" + ParseTimeToString(end, style);
}

std::string TimeUtil::ParseTimeToString(int64_t start, int64_t end, TimeStyle style) {
    return ParseTimeToString(ConvertJavaMiliSecondToDateTime(start), ConvertJavaMiliSecondToDateTime(end), style);
}

DateTime TimeUtil::ConvertJavaMiliSecondToDateTime(int64_t javaMS, DateTimeKind kind) {
    return DateTime::FromEpochMilliseconds(javaMS, kind).ToLocal();
}

DateTime TimeUtil::ConvertJavaMiliSecondToUTCDateTime(int64_t javaMS, DateTimeKind kind) {
    return DateTime::FromEpochMilliseconds(javaMS, kind).ToUtc();
}

int64_t TimeUtil::ConvertDateTimeToMiliSecond(DateTime time, DateTimeKind) {
    return time.EpochMilliseconds();
}

int64_t TimeUtil::GetTimeStamp() {
    return DateTime::UtcNow().EpochMilliseconds();
}

int64_t TimeUtil::ToNextDay(int64_t now, DateTimeKind) {
    return DateTime::FromEpochMilliseconds(now).Date().EpochMilliseconds() + ONE_DAY_MILLISECOND - 1000;
}

int64_t TimeUtil::GetNextDayTimeStamp(int64_t now, DateTimeKind kind) {
    return UntilLocalSecond(now, kind, 24 * 3600);
}

int64_t TimeUtil::GetNoonTimeStamp(int64_t now, DateTimeKind kind) {
    return UntilLocalSecond(now, kind, 12 * 3600 + 1);
}

int64_t TimeUtil::GetNoonOrNextDayTimeStamp(int64_t, DateTimeKind) {
    const int64_t now = ClientConfig::serverTime();
    const int64_t untilNoon = GetNoonTimeStamp(now);
    return untilNoon > 0 ? untilNoon : GetNextDayTimeStamp(now);
}

}  // namespace game
