#include "engine/time/Clock.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/threading/timers/GameTimeManager.h"
#include "foundation/threading/timers/RealTimer.h"

#include <gmock/gmock.h>

#include <thread>

namespace game {
namespace {

using engine::Clock;
using testing::ElementsAre;

struct Clocks : testing::Test {
    Clocks() {
        Clock::Reset(Clock::Pace::ByHand);
        Clock::SetWall(engine::SystemTime(std::chrono::seconds(100)));
        Clock::SetZone(std::chrono::hours(1));
    }
    ~Clocks() override {
        Singletons::EndAll();
        Clock::Reset();
    }

    std::vector<std::string> lines;
    engine::Subscription listening = OutputLogger::NewEntry.Add([this](const OutputLogger::LogEntry& entry) {
        if (entry.Target == LoggingTarget::Performance) lines.push_back(entry.Message);
    });
};
using ClocksThreads = Clocks;

TEST_F(Clocks, TheStopwatchRunsFromItsLastReset) {
    Clock::Advance(0.1);
    RealTimer::Reset();
    Clock::Advance(2.25);
    EXPECT_EQ(RealTimer::elapsedMilliseconds(), 2250);
    EXPECT_EQ(RealTimer::elapsedSeconds(), 2.25f);

    Clock::Reset(Clock::Pace::ByHand);
    EXPECT_EQ(RealTimer::elapsedMilliseconds(), 0);
}

TEST_F(ClocksThreads, TheStopwatchStartsWithItsFirstReading) {
    Clock::Advance(5);
    std::vector<std::jthread> readers;
    for (int i = 0; i < 4; ++i) readers.emplace_back([] { RealTimer::elapsedSeconds(); });
    readers.clear();
    const int64_t first = RealTimer::elapsedMilliseconds();
    Clock::Advance(1);
    EXPECT_EQ(RealTimer::elapsedMilliseconds() - first, 1000);
}

TEST_F(Clocks, TheStartIsLoggedOnceBeforeTheFirstRecord) {
    GameTimeManager& times = GameTimeManager::instance();
    times.Start();
    Clock::Advance(0.25);
    times.Record();
    times.Record("tables");
    times.End();
    EXPECT_THAT(lines, ElementsAre("[Count Game Time] Start Time:3700000ms", "[Count Game Time] Current Run Time:250ms",
                                   "[Count Game Time] Current Run Time:250ms -- tables",
                                   "[Count Game Time] Run Total Time:250ms", "[Count Game Time] End Time:3700250ms"));
}

TEST_F(Clocks, UpdateStatisticsComeWithTheThousandthCallThatTookTime) {
    GameTimeManager& times = GameTimeManager::instance();
    for (int call = 0; call < 1500; ++call) {
        EXPECT_TRUE(lines.empty());
        times.CallStart();
        Clock::Advance(call % 3 * 0.125);
        times.CallEnd();
        times.RecordUpdate(1);
    }
    EXPECT_THAT(lines, ElementsAre("Record GameMain Update Time! minTime:1000, maxTime:0, averageTime:0",
                                   "Record UpdateFacade Update Time! minTime:125, maxTime:250, averageTime:187"));
}

}  // namespace
}  // namespace game
