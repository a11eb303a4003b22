#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <thread>

namespace engine {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;

using ClockTest = support::OwnContentTest;
using ClockThreads = support::OwnContentTest;

TEST_F(ClockTest, KeepsFourClocksApart) {
    Clock::SetWall(SystemTime(1000s));
    const unsigned ticks = Clock::TickCount();
    Step(0.5f);
    Clock::scale = 0.5f;
    Step(2);
    Clock::Advance(10);

    EXPECT_EQ(Clock::Frame(), 2);
    EXPECT_EQ(Clock::Delta(), 1);
    EXPECT_EQ(Clock::UnscaledDelta(), 2);
    EXPECT_FLOAT_EQ(Clock::SmoothDelta(), 0.6f);
    EXPECT_EQ(Clock::Now(), 1.5);
    EXPECT_EQ(Clock::UnscaledNow(), 2.5);
    EXPECT_EQ(Clock::RealNow(), 12.5);
    EXPECT_EQ(Clock::Wall(), SystemTime(1012500ms));
    EXPECT_EQ(Clock::TickCount() - ticks, 12500u);
}

TEST_F(ClockTest, RunsByItselfOnlyWhenNotSteppedByHand) {
    Step(100);
    Clock::SetPace(Clock::Pace::ByItself);
    while (Clock::RealNow() == 100) std::this_thread::yield();
    EXPECT_GT(Clock::RealNow(), 100);

    Step(0);
    const double held = Clock::RealNow();
    EXPECT_EQ(Clock::RealNow(), held);
}

TEST_F(ClockTest, TellsTheZoneThatTheDeviceIsInWithDaylightSaving) {
    setenv("TZ", "CCC+5", 1);
    EXPECT_EQ(Clock::ZoneOffset({}), -5h);
    setenv("TZ", "AAA-1BBB,M3.5.0,M10.5.0/3", 1);
    const SystemTime july = std::chrono::sys_days(2020y / 7 / 1);
    EXPECT_EQ(Clock::ZoneOffset(std::chrono::sys_days(2020y / 1 / 1)), 1h);
    EXPECT_EQ(Clock::ZoneOffset(july), 2h);
    Clock::SetZone(-90min);
    EXPECT_EQ(Clock::ZoneOffset(july), -90min);
}

TEST_F(ClockThreads, RealTimeNeverGoesBackForAnotherThread) {
    const std::jthread reader([](std::stop_token stop) {
        for (double last = 0; !stop.stop_requested();) {
            const double now = Clock::RealNow();
            ASSERT_GE(now, std::exchange(last, now));
        }
    });
    StepFrames(200);
}

struct TimerTest : support::OwnContentTest {
    std::function<void()> Note(char letter) {
        return [this, letter] { calls += letter; };
    }

    std::string calls;
    TimerHandle handle;
};

TEST_F(TimerTest, CallsByDueTimeThenByOrderAndEachGuardedAlone) {
    const support::LogCapture log;
    Timer::Schedule(0.2f, Note('c'));
    Timer::Schedule(0.1f, Note('a'));
    Timer::Schedule(0.1f, [] { throw std::runtime_error("broken"); });
    Timer::Schedule(0.1f, Note('b'));
    Timer::Schedule(1, Note('d'));
    Step(0.5f);
    EXPECT_EQ(calls, "abc");
    EXPECT_THAT(log.Lines(), ElementsAre(testing::HasSubstr("broken")));

    StepFrames(25, 0.02f);  // as floats they add up to a little less than 0.5
    EXPECT_EQ(calls, "abcd");
}

TEST_F(TimerTest, AOneShotIsIdleInItsCallbackAndRearmsForTheNextFrame) {
    Timer::Schedule(handle, 0, [this] {
        EXPECT_FALSE(handle.Active());
        Timer::Schedule(handle, 0, Note('b'));
        calls += 'a';
    });
    EXPECT_EQ(calls, "");
    Step();
    EXPECT_EQ(calls, "a");
    Step();
    EXPECT_EQ(calls, "ab");
}

TEST_F(TimerTest, RepeatsAtMostOnceAFrameAndWithoutDrift) {
    Timer::Schedule(handle, 0, Note('a'), 3, 0.1f);
    Step(10);
    EXPECT_EQ(calls, "a");
    StepSeconds(1);
    EXPECT_EQ(calls, "aaa");
    EXPECT_FALSE(handle.Active());

    calls.clear();
    Timer::Schedule(handle, 1, Note('b'), 0, 1);
    StepSeconds(20, 0.3f);
    EXPECT_EQ(calls.size(), 20u);
}

TEST_F(TimerTest, ACallbackMayEndItsOwnHandleAndOthers) {
    auto own = std::make_unique<TimerHandle>();
    const auto endBoth = [&, letters = std::string(40, 'a')] {
        own.reset();
        handle.Cancel();
        calls += letters[0];
    };
    Timer::Schedule(*own, 0, endBoth, 0);
    Timer::Schedule(handle, 0, Note('b'));
    StepFrames(3);
    EXPECT_EQ(calls, "a");
}

TEST_F(TimerTest, PauseAndATimeScaleOfZeroHoldCalls) {
    Timer::Schedule(handle, 1, Note('x'));
    handle.Pause();
    Timer::Schedule(handle, 2, Note('a'));
    Step(5);
    handle.Resume();
    Step(1.5f);
    handle.Pause();
    Step(5);
    handle.Resume();

    Clock::scale = 0;
    Timer::Schedule(0, Note('b'));
    Step(5);
    EXPECT_EQ(calls, "");
    Clock::scale = 1;
    Step(0.5f);
    EXPECT_EQ(calls, "ba");
}

}  // namespace
}  // namespace engine
