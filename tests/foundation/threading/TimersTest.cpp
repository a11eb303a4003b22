#include "engine/device/Application.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "foundation/threading/RoutineHelper.h"
#include "foundation/threading/RoutineHosts.h"
#include "foundation/threading/timers/TimerManager.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using engine::Clock;
using engine::World;
using Pylon::CM::TimerManager;
using testing::ElementsAre;

struct Timers : support::EngineTest {
    ~Timers() override { EndEngine(); }

    // Notes its name with the number of the frame.
    auto Note(std::string name) {
        return [=, this](auto...) { notes += name + std::to_string(Clock::Frame()) + " "; };
    }

    int Started(int id) {
        timers.OnStartTimer(id);
        return id;
    }

    TimerManager& timers = *World::Create()->Add<TimerManager>();
    RoutineHelper& waits = *World::Create()->Add<RoutineHelper>();
    std::string notes;
};

TEST_F(Timers, EachComesDueByItsOwnClock) {
    struct Case {
        float delay;
        bool once, frames, scaled;
        const char* expected;
    };
    const Case cases[] = {
        {2, true, false, true, "8 "},           {2, true, false, false, "4 "},
        {1.25f, false, false, false, "3 5 8 "}, {0.1f, false, false, true, "1 2 3 4 5 6 7 8 "},
        {3, false, true, true, "3 6 "},         {0, true, true, true, "1 "},
    };
    for (const Case& c : cases) {
        RestartEngine();
        Clock::scale = 0.5f;
        auto* manager = World::Create()->Add<TimerManager>();
        const auto callback = [&](float step) {
            EXPECT_EQ(step, c.scaled ? 0.25f : 0.5f);
            Note("")();
        };
        manager->OnStartTimer(manager->GetUpdateTimer(c.delay, callback, c.once, c.frames, c.scaled));
        StepFrames(8, 0.5f);
        EXPECT_EQ(std::exchange(notes, {}), c.expected);
    }
}

TEST_F(Timers, TheThreeKindsShareTheirIdsAndTickInTheirPhases) {
    EXPECT_EQ(Started(timers.GetLateUpdateTimer(0, Note("late"), true, false, true)), 1);
    EXPECT_EQ(Started(timers.GetUpdateTimer(0, Note("frame"), true, false, true)), 2);
    Started(timers.GetFixedUpdateTimer(0.03f, Note("fixed"), false, false, true));
    timers.GetUpdateTimer(0, Note("never started"), true, false, true);
    Step(0.04f);
    EXPECT_EQ(notes, "fixed1 frame1 late1 ");
}

TEST_F(Timers, APauseHoldsSecondsButNotFrames) {
    timers.SetTimerID(Started(timers.GetUpdateTimer(3, Note("s"), true, false, true)), 7);
    timers.SetTimerID(Started(timers.GetUpdateTimer(3, Note("f"), true, true, true)), 7);
    const int other = Started(timers.GetUpdateTimer(4, Note("o"), false, false, true));
    Step(1);
    timers.PauseAllTimer(7);
    timers.OnStartTimer(other);
    StepFrames(3, 1);
    timers.ResumeAllTimer(7);
    StepFrames(2, 1);
    timers.StopAllTimmer(-1);
    EXPECT_FALSE(timers.IsTimerRunning(other));
    StepFrames(4, 1);
    EXPECT_EQ(notes, "o4 f5 s6 ");
}

TEST_F(Timers, AOneShotThatRestartsItselfWaitsItsWholeDelay) {
    const auto again = [this](float) {
        Note("")();
        timers.OnStartTimer(1);
    };
    Started(timers.GetUpdateTimer(3, again, true, false, true));
    StepFrames(7, 1);
    EXPECT_EQ(notes, "3 6 ");
}

TEST_F(Timers, ARepeatingCallbackKeepsItsOwnState) {
    const auto count = [this, calls = 0](float) mutable { notes += std::to_string(++calls); };
    Started(timers.GetUpdateTimer(1, count, false, true, true));
    StepFrames(3);
    EXPECT_EQ(notes, "123");
}

TEST_F(Timers, ACallbackMayFailStopItselfAndMakeOthers) {
    const support::LogCapture log;
    Started(timers.GetUpdateTimer(
        1, [](float) { throw std::runtime_error("broken"); }, false, false, true));
    const auto handOver = [this, name = std::string(40, 'x')](float) {
        timers.OnStopTimer(2);
        Started(timers.GetUpdateTimer(0, Note(name.substr(39)), true, false, true));
    };
    Started(timers.GetUpdateTimer(1, handOver, false, false, true));
    StepFrames(3, 1);
    EXPECT_EQ(notes, "x2 ");
    EXPECT_THAT(log.Lines(),
                testing::AllOf(testing::SizeIs(3), testing::Each(testing::StartsWith("error: timer callBack"))));
}

TEST_F(Timers, KeyedWaitsEndInTheirCallbackUnlessStopped) {
    EXPECT_EQ(RoutineHelper::Instance()->StartWaitForNextFrame(Note("stopped")), 1);
    EXPECT_EQ(waits.WaitForEndOfFrame(Note("end")), 2);
    waits.StartWaitForFrame(Note("three"), 3);
    waits.StartWaitForSecond(Note("second"), 1);
    waits.StartWaitForNextFrame(Note("next"));
    waits.StartWaitForFrame(Note("cleared"), 5);
    waits.StartWaitForFrame(Note("now"), 0);
    waits.StopRoutine(1);
    waits.StopRoutine(99);
    StepFrames(4, 0.5f);
    waits.Clear();
    Step();
    EXPECT_EQ(notes, "now0 next1 end1 second2 three3 ");
}

TEST_F(Timers, TheHostsPassTheEnginesNoticesOn) {
    EXPECT_EQ(RunTimer::Instance(), nullptr);
    World::Create()->Add<RunTimer>();
    RunTimer::Instance()->OnUpdate.Add(Note("update")).Keep();
    RunTimer::Instance()->OnFixedUpdate.Add(Note("fixed")).Keep();
    RunTimer::Instance()->OnLateUpdate.Add(Note("late")).Keep();
    UpdateFacadeRoutine& facade = UpdateFacadeRoutine::Instance();
    facade.OnLateUpdate = Note("facade");
    facade.OnPause = Note("pause");
    facade.QuitAction::OnQuit = Note("quit");
    EXPECT_EQ(&RoutineProvider::Instance(), &RoutineProvider::Instance());

    Step(0.02f);
    engine::Application::Pause(true);
    EndEngine();
    EXPECT_EQ(notes, "fixed1 update1 late1 facade1 pause1 quit1 ");
}

}  // namespace
}  // namespace game
