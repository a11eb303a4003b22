/*
 * Checks the order of work within a frame, the timing of frames and fixed steps, and what remains
 * when an engine ends. Probes write "name.event" lines into a shared journal, and functions put
 * into Probe::actions run when the named event happens. Most tests step time by hand; two hand
 * control to Run, so their probe must call Application::Quit or the loop won't return.
 */
#include "engine/core/MainThread.h"
#include "engine/device/Application.h"
#include "engine/notify/Dispatcher.h"
#include "engine/notify/Facade.h"
#include "engine/scene/Probe.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "engine/tween/Tween.h"

namespace engine {
namespace {

using EngineLoopTest = ProbeTest;

class FullProbe : public Probe {
    void OnFixedStep() override { Note("fixed"); }
    void OnAfterFrame() override { Note("after"); }
    void OnGui() override { Note("gui"); }
    void OnFocused(bool focused) override { Note(focused ? "focused" : "unfocused"); }
    void OnPaused(bool paused) override { Note(paused ? "paused" : "resumed"); }
    void OnQuit() override { Note("quit"); }
};

// The line is taken by value, since the coroutine outlives the call that starts it and a reference
// could dangle by the time it resumes.
Routine WriteAfter(Wait wait, std::string line) {
    co_await wait;
    Probe::Write(line);
}

TEST_F(EngineLoopTest, RunsAFrameInOrder) {
    Probe* probe = Make<FullProbe>("a")->Get<Probe>();
    SceneObject* doomed = Make("doomed");
    doomed->SetActive(false);
    World::Destroy(doomed);
    probe->StartRoutine(WriteAfter(EndOfFrame(), "end"));
    probe->StartRoutine(WriteAfter(NextFrame(), "routine"));
    Dispatcher::Add("message", [](const Message& message) { Probe::Write(message.name); }).Keep();
    Dispatcher::Post("message");
    MainThread::Post([] { Probe::Write("posted"); });
    Probe::actions["a.frame"] = [](Probe& self) {
        Timer::Schedule(0, [] { Probe::Write("timer"); });
        Tween::Call(0, [] { Probe::Write("tween"); });
        // A routine started during the frame isn't resumed in that same frame, even with a wait of
        // zero, so "not yet" must be absent below.
        self.StartRoutine(WriteAfter(Seconds(0), "not yet"));
        Make<FullProbe>("new");
    };
    // Throws away the notes from the setup, so that the comparison covers one frame.
    Journal();

    Step(0.04f);
    // 0.04 s hold two fixed steps of 0.02. The object made during the frame is created and enabled
    // at once, then started in time for the after and gui passes, but has no frame of its own yet.
    // The doomed one goes between those two passes.
    EXPECT_EQ(Journal(),
              "posted message a.started a.fixed a.fixed a.frame new.created new.enabled routine tween timer "
              "new.started a.after new.after doomed.destroyed a.gui new.gui end");
}

TEST_F(EngineLoopTest, CountsFixedStepsWithoutLosingAny) {
    struct Counter : Component {
        void OnFixedStep() override { ++steps; }
        int steps = 0;
    };
    const Counter* counter = Make<Counter>("a")->Get<Counter>();
    for (int frame = 1; frame <= 500; ++frame) {
        // The frame is exactly as long as a fixed step, so a rounding error that builds up would
        // show as a frame with no step or with two.
        Step(0.02f);
        ASSERT_EQ(counter->steps, frame);
    }
    StepFrames(600);
    // 600 default frames add 500 steps, which is 10 s at 0.02 each, or 1/60 s a frame.
    EXPECT_EQ(counter->steps, 1000);

    Clock::scale = 0;
    StepFrames(10);
    EXPECT_EQ(counter->steps, 1000);
}

TEST_F(EngineLoopTest, RunKeepsToTheFrameRateUntilQuit) {
    Application::targetFrameRate = 200;
    Make("a");
    Probe::actions["a.frame"] = [](Probe&) {
        EXPECT_LE(Clock::Delta(), 0.33f);
        if (Clock::Frame() == 10) {
            // At 200 frames a second, ten frames need about 0.05 s of real time; the bound leaves
            // a little room.
            EXPECT_GE(Clock::RealNow(), 0.049);
            // Feigns a minute's standstill; the next frame must report 0.33 s rather than 60.
            Clock::Advance(60);
        }
        if (Clock::Frame() == 11) Application::Quit();
    };
    TheEngine().Run();
    EXPECT_EQ(Clock::Frame(), 11);
    EXPECT_EQ(Clock::Delta(), 0.33f);
}

TEST_F(EngineLoopTest, AnEagerFrameBeginsAsSoonAsSomethingIsPosted) {
    Application::targetFrameRate = 1;  // without the posts, this would outlast the test's time limit
    Application::eagerFrames = true;
    Make("a");
    Probe::actions["a.frame"] = [](Probe&) { Clock::Frame() < 1000 ? MainThread::Wake() : Application::Quit(); };
    // Starts the chain: this call lets the first frame begin early, and each frame then wakes the
    // next.
    MainThread::Wake();
    TheEngine().Run();
    EXPECT_EQ(Clock::Frame(), 1000);
}

TEST_F(EngineLoopTest, TellsOfPauseAndQuitAndLeavesNothingForTheNext) {
    // A second engine is refused while the fixture's own is alive.
    EXPECT_THROW(Engine(temporaryContent.Path()), std::logic_error);
    SceneObject* kept = Make<FullProbe>("a");
    World::KeepAcrossScenes(*kept);
    const int32_t id = kept->Id();
    Step();
    // Leaves something behind in the timer, the posted calls, the dispatcher, the facade and the
    // clock. If any of it outlived the restart, "left over" would appear in the journal or the
    // checks at the end would fail.
    const auto left = [] { Probe::Write("left over"); };
    Timer::Schedule(0, left);
    MainThread::Post(left);
    Dispatcher::Add("m", [=](const Message&) { left(); }).Keep();
    Facade::Global().RegisterProxy(MakeRef<Proxy>());
    Clock::scale = 2;
    Journal();

    Application::Focus(false);
    Application::Pause(true);
    RestartEngine();
    Dispatcher::SendNow("m");
    Step(1);
    EXPECT_EQ(Journal(), "a.unfocused a.paused a.quit a.disabled a.destroyed");
    // One second stepped gives exactly 1, so both the time and the doubled scale were reset.
    EXPECT_EQ(Clock::Now(), 1);
    EXPECT_FALSE(Facade::Global().HasProxy("Proxy") || Application::IsPaused());
    EXPECT_TRUE(World::Roots().empty());
    // Ids carry on across engines, so an old id can't come to mean a new object.
    EXPECT_GT(World::Create()->Id(), id);
}

TEST_F(EngineLoopTest, EndsThoughAnObjectKeepsMakingItselfAgain) {
    // Each destruction makes a successor whose own destruction makes another, so shutting down
    // must stop at some point instead of waiting for an empty world.
    Probe::actions["a.destroyed"] = [](Probe&) { Make("a"); };
    Make("a");
    EndEngine();
    EXPECT_TRUE(World::Roots().empty());
}

}  // namespace
}  // namespace engine
