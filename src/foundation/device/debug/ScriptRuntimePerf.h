#pragma once

#include "engine/core/Describe.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

// The samples of one name, in the caller's unit of time.
struct PerfItem {
    void AddTime(int64_t time);
    int64_t avgTime() const { return count == 0 ? 0 : totalTime / count; }

    std::string key;
    int64_t totalTime = 0;
    int64_t count = 0;
    int64_t maxTime = 0;
};
BOOST_DESCRIBE_STRUCT(PerfItem, (), (AddTime, avgTime, key, totalTime, count, maxTime))

// Collects how long timers, events and script methods take, by name. Any thread.
class ScriptRuntimePerf {
public:
    static void reset();
    static int64_t GetNanoseconds();

    static void AddTimerPerf(std::string_view key, int64_t time);
    static void AddEventPerf(std::string_view key, int64_t time);
    static void AddScriptMethodPerf(std::string_view key, int64_t time);

    // Copies, the largest maxTime first.
    static std::vector<PerfItem> GetTimerPerf();
    static std::vector<PerfItem> GetEventPerf();
    static std::vector<PerfItem> GetScriptMethodPerf();

    BOOST_DESCRIBE_CLASS(ScriptRuntimePerf, (),
                         (reset, GetNanoseconds, AddTimerPerf, AddEventPerf, AddScriptMethodPerf, GetTimerPerf,
                          GetEventPerf, GetScriptMethodPerf),
                         (), ())
};

// Marks for a profiler, of which the device build has none.
class ProfilerUtil {
public:
    static void BeginSample(std::string_view /*name*/) {}
    static void EndSample() {}

    BOOST_DESCRIBE_CLASS(ProfilerUtil, (), (BeginSample, EndSample), (), ())
};

}  // namespace game
