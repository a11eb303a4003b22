#include "engine/scene/Probe.h"
#include "engine/time/Clock.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct RoutineTest : ProbeTest {
    SceneObject* object = Make<Component>("host");
    Component* host = object->Components()[1].Get();
};

struct Finally {
    ~Finally() { Probe::Write("finally"); }
};

Routine Await(Wait wait) {
    const Finally finally;
    Probe::Write("before");
    co_await wait;
    Probe::Write("after");
}

Routine Do(std::function<void()> action) {
    const Finally finally;
    co_await NextFrame();
    action();
    Probe::Write("on");
    co_await NextFrame();
    Probe::Write("end");
}

TEST_F(RoutineTest, EachWaitEndsInItsFrame) {
    struct Case {
        Wait wait;
        float scale;
        int frames;  // of 0.25 s; 10 is never
    };
    const Case cases[] = {
        {NextFrame(), 0, 1},
        {Seconds(0), 1, 1},
        {Seconds(1), 1, 4},
        {Seconds(1), 2, 2},
        {Seconds(0), 0, 10},
        {RealSeconds(1), 0, 4},
        {EndOfFrame(), 1, 1},
        {Until([] { return true; }), 1, 1},
        {Until([] { return false; }), 1, 10},
    };
    for (const auto& [wait, scale, expected] : cases) {
        Clock::scale = scale;
        Journal();
        const RoutineHandle routine = host->StartRoutine(Await(wait));
        EXPECT_EQ(Journal(), "before");
        int frames = 0;
        for (; routine.Running() && frames < 10; ++frames) Step(0.25f);
        EXPECT_EQ(frames, expected);
        routine.Stop();
    }
}

TEST_F(RoutineTest, EndsForGoodWithInactivityButNotWithDisabling) {
    const RoutineHandle routine = host->StartRoutine(Await(Seconds(1)));
    host->SetEnabled(false);
    EXPECT_TRUE(routine.Running());
    object->SetActive(false);
    EXPECT_FALSE(routine.Running());
    EXPECT_FALSE(host->StartRoutine(Await(NextFrame())).Running());
    object->SetActive(true);
    Step(2);
    EXPECT_EQ(Journal(), "before finally");
}

TEST_F(RoutineTest, MayEndItselfInAnyWay) {
    RoutineHandle routine;
    const std::function<void()> endings[] = {[&] { routine.Stop(); }, [&] { host->StopRoutines(); },
                                             [&] { World::DestroyNow(object); }};
    for (const auto& ending : endings) {
        routine = host->StartRoutine(Do(ending));
        StepFrames(2);
        EXPECT_EQ(Journal(), "on finally");
    }
}

Routine Both(Routine first, Routine second) {
    co_await first;
    co_await second;
}

Routine Nothing() {
    co_return;
}

TEST_F(RoutineTest, AwaitsOthersAndEndsByTheirException) {
    const auto fail = [] { throw std::runtime_error("broken"); };
    const RoutineHandle routine = host->StartRoutine(Both(Nothing(), Both(Await(NextFrame()), Do(fail))));
    EXPECT_EQ(Journal(), "");
    Step();
    EXPECT_EQ(Journal(), "before");
    Step();
    EXPECT_EQ(Journal(), "after finally");
    Step();
    EXPECT_EQ(Journal(), "finally");
    EXPECT_FALSE(routine.Running());
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("broken")));
}

Routine AwaitGone(Weak<SceneObject> other, std::string word) {
    co_await Until([&] { return !other; });
    const auto named = [word] { return !word.empty(); };
    co_await Until(named);
    Probe::Write(word);
}

TEST_F(RoutineTest, APredicateSeesTheRoutinesVariables) {
    SceneObject* other = World::Create();
    host->StartRoutine(AwaitGone(other, "gone"));
    World::Destroy(other);
    StepFrames(3);
    EXPECT_EQ(Journal(), "gone");
}

TEST_F(RoutineTest, RunsStepsAndDisposesOfThem) {
    struct Gate : WaitCondition {
        bool KeepWaiting() override { return ++asked < 3; }
        int asked = 0;
    };
    struct Listed : Steps {
        explicit Listed(std::vector<Value> waits) : waits(std::move(waits)) {}
        bool Advance() override { return ++at < std::ssize(waits); }
        Value Current() override { return waits[at]; }
        void Dispose() override { Probe::Write(std::to_string(Clock::Frame())); }
        std::vector<Value> waits;
        int at = -1;
    };
    const auto inner = MakeRef<Listed>(std::vector<Value>{Value(), MakeRef<Gate>()});
    host->StartRoutine(MakeRef<Listed>(std::vector<Value>{inner, Wait::ForSeconds(2), Wait::ForSeconds(99)}));
    StepFrames(10, 1);
    host->StopRoutines();
    EXPECT_EQ(Journal(), "4 10");
}

}  // namespace
}  // namespace engine
