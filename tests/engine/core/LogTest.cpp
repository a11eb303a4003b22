#include "engine/core/Log.h"

#include "engine/core/MainThread.h"
#include "engine/time/Clock.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <thread>

namespace engine {
namespace {

using testing::ElementsAre;

TEST(LogThreads, ALineReachesOneEventAndNotTheHandlerThatWroteIt) {
    std::vector<std::string> heard;
    const auto listen = [&](Event<const LogLine&>& event, std::string name) {
        return event.Add([&heard, name](const LogLine& line) {
            heard.push_back(name + line.condition + line.stackTrace);
            Log::Info("echo");
            throw std::runtime_error("a broken handler");
        });
    };
    const Subscription main = listen(Log::onMainThread, "main "), other = listen(Log::onOtherThreads, "other ");
    Log::Exception(TracedError("one", " at line 3"));
    std::jthread([] { Log::Warning("two"); }).join();
    EXPECT_THAT(heard, ElementsAre("main one at line 3", "other two"));
}

TEST(Log, AnExceptionThatKeepsComingIsWrittenOnceUntilItPauses) {
    Clock::SetPace(Clock::Pace::ByHand);
    const support::LogCapture log;
    const auto fail = [](double seconds, const char* place) {
        Clock::Advance(seconds);
        Log::Unhandled(TracedError("no", place));
    };
    for (int frame = 0; frame < 100; ++frame) fail(0.02, "at line 1");
    EXPECT_EQ(log.Lines().size(), 1);
    fail(0, "at line 2");
    EXPECT_EQ(log.Lines().size(), 2);
    fail(1.5, "at line 1");
    EXPECT_EQ(log.Lines().size(), 3);
}

TEST(MainThreadThreads, PostedWorkRunsInOrderAndGuarded) {
    const support::LogCapture log;
    std::jthread([] {
        MainThread::Post([] { MainThread::Post([] { Log::Info("next time"); }); });
        MainThread::Post([] { throw std::runtime_error("failed"); });
        MainThread::Post([] { Log::Info(MainThread::IsCurrent() ? "on main" : "elsewhere"); });
    }).join();
    MainThread::RunPosted();
    EXPECT_THAT(log.Lines(), ElementsAre("failed", "on main"));
    MainThread::RunPosted();
    EXPECT_EQ(log.Lines().back(), "next time");
}

}  // namespace
}  // namespace engine
