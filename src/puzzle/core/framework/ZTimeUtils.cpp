#include "puzzle/core/framework/ZTimeUtils.h"

#include "collections/Singleton.h"
#include "engine/core/Log.h"
#include "engine/device/Prefs.h"
#include "engine/time/Clock.h"
#include "foundation/text/Parse.h"
#include "platform/ZPlatformUtils.h"

#include <fmt/format.h>

namespace game {
namespace {

using engine::Prefs;

// Sums are taken in 64 bits and wrap when they are handed out.
struct StableClock : Singleton<StableClock> {
    StableClock() { ReadOffset(); }

    static int64_t UpTime() { return ZTimeUtils::GetSystemUpTime(); }

    void ReadOffset() {
        const int storedUpTime = Prefs::GetInt(ZTimeUtils::Key_SystemUpTime);
        const int storedOffset = Prefs::GetInt(ZTimeUtils::Key_LocalTimeOffset);
        const bool stillHolds = storedUpTime > 0 && storedUpTime < UpTime() && storedOffset > 0;
        StoreOffset(stillHolds ? storedOffset : ZTimeUtils::GetLocalNowTime() - UpTime());
    }

    void StoreOffset(int64_t offset) {
        localOffset = offset;
        Prefs::Set(ZTimeUtils::Key_SystemUpTime, int(UpTime()));
        Prefs::Set(ZTimeUtils::Key_LocalTimeOffset, int(offset));
    }

    void CorrectTo(int64_t time, std::string_view source) {
        const int before = ZTimeUtils::GetLocalStableTime();
        StoreOffset(time - UpTime());
        engine::Log::Warning(
            fmt::format("[TIME] correct local time by {} {} --> {}", source, before, ZTimeUtils::GetLocalStableTime()));
    }

    int64_t localOffset = 0;  // from the up-time, as the next
    int64_t serverOffset = 0;
    bool isSynced = false;
};

// A stored date is its ticks, with its kind in the two bits above them; a local one has the ticks of UTC.
constexpr int dateKindShift = 62;

}  // namespace

int ZTimeUtils::GetSystemUpTime() {
    return int(ZPlatformUtils::Instance().GetSystemUpTime() / 1000);
}

int ZTimeUtils::GetLocalStableTime() {
    return std::max(0, int(StableClock::Instance().localOffset + GetSystemUpTime()));
}

DateTime ZTimeUtils::GetLocalStableDateTime() {
    return localStart().AddMilliseconds(ZPlatformUtils::Instance().GetSystemUpTime() +
                                        StableClock::Instance().localOffset * 1000);
}

int ZTimeUtils::StableServerTime() {
    const int64_t extra =
        int64_t(Prefs::GetInt(KEY_NORMAL_TIME_OFFSET_DAY)) * One_Day_Second + Prefs::GetInt(KEY_NORMAL_TIME_OFFSET_SEC);
    const StableClock& clock = StableClock::Instance();
    return int(extra + (clock.isSynced ? clock.serverOffset + GetSystemUpTime() : GetLocalNowTime()));
}

void ZTimeUtils::SyncServerTime(int time) {
    engine::Log::Info(
        fmt::format("ZPlatformUtils.Instance.GetSystemUpTime:{}", ZPlatformUtils::Instance().GetSystemUpTime()));
    StableClock::Instance().isSynced = time != 0;
    StableClock::Instance().serverOffset = time - StableClock::UpTime();
    CheckLocalStableTimeByServerTime(time);
}

void ZTimeUtils::SetDebugServerLocalTimeOffset(int offset) {
    StableClock::Instance().serverOffset = offset;
}

void ZTimeUtils::CheckLocalStableTimeByServerTime(int time) {
    if (time < 1) return;
    const int64_t due = int64_t(time) + Prefs::GetInt(Key_LastServerLocalOffset);
    if (Prefs::Has(Key_LastServerLocalOffset) && due > GetLocalStableTime())
        StableClock::Instance().CorrectTo(due, "server");
    Prefs::Set(Key_LastServerLocalOffset, GetLocalStableTime() - time);
}

void ZTimeUtils::CheckLocalStableTimeByStorage(int time) {
    if (time >= 1 && time - GetLocalStableTime() > One_Hour_Second) StableClock::Instance().CorrectTo(time, "storage");
}

void ZTimeUtils::ReadLocalTimeOffset() {
    if (StableClock::HasInstance()) return StableClock::Instance().ReadOffset();
    StableClock::Instance();
}

void ZTimeUtils::ResetLocalStableTime() {
    for (const std::string_view key : {Key_SystemUpTime, Key_LocalTimeOffset, Key_LastServerLocalOffset})
        Prefs::Set(key, 0);
    ReadLocalTimeOffset();
}

void ZTimeUtils::ClearLocalTimeOffsetCache() {
    Prefs::Delete(Key_SystemUpTime);
    Prefs::Delete(Key_LocalTimeOffset);
}

double ZTimeUtils::LocalTimeToTimeStampMs(DateTime time) {
    return double(time.Ticks() - localStart().Ticks()) / DateTime::ticksPerMillisecond;
}

int ZTimeUtils::GetLocalHour(int hour) {
    const int64_t zone = engine::Clock::ZoneOffset(engine::Clock::Wall()).count() / One_Hour_Second;
    return int((hour + (24 - zone)) % 24);
}

int ZTimeUtils::GetMonthDaysCount(DateTime time) {
    using namespace std::chrono;
    return int(unsigned((year(time.Year()) / time.Month() / last).day()));
}

void ZTimeUtils::SaveDateTime(std::string_view key, DateTime time) {
    const uint64_t ticks = (time.Kind() == DateTimeKind::Local ? time.ToUtc() : time).Ticks();
    Prefs::Set(key, std::to_string(int64_t(ticks | uint64_t(time.Kind()) << dateKindShift)));
}

DateTime ZTimeUtils::LoadDateTime(std::string_view key, DateTime defaultVal) {
    const std::optional<int64_t> stored = TryParse<int64_t>(Prefs::GetText(key));
    if (!stored) return defaultVal;
    const int64_t ticks = *stored & ((int64_t(1) << dateKindShift) - 1);
    const auto kind = DateTimeKind(uint64_t(*stored) >> dateKindShift);
    try {
        if (kind >= DateTimeKind::Local) return DateTime::FromTicks(ticks, DateTimeKind::Utc).ToLocal();
        return DateTime::FromTicks(ticks, kind);
    } catch (const std::out_of_range&) {
        return defaultVal;
    }
}

}  // namespace game
