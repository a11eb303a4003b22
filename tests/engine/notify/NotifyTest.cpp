#include "engine/core/MainThread.h"
#include "engine/notify/Dispatcher.h"
#include "engine/notify/Facade.h"
#include "engine/time/Clock.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

namespace engine {
namespace {

std::string heard;

struct FacadeTest : testing::Test {
    FacadeTest() { heard.clear(); }
    Facade facade;
};

struct View : Mediator {
    using Mediator::Mediator;
    std::vector<std::string> ListNotificationInterests() override { return {"always", "visible"}; }
    std::vector<std::string> ListNotificationIgnorWhenInactive() override { return {"visible"}; }
    void UpdateMediatorActiveState() override { active = shown; }
    void HandleNotification(Notification& notification) override { heard += notification.name + " "; }
    void OnRegister() override { heard += "+ "; }
    void OnRemove() override { heard += "- "; }
    bool shown = false;
};

TEST_F(FacadeTest, AnInactiveMediatorMissesOnlyWhatItListed) {
    const auto view = MakeRef<View>("view");
    facade.RegisterMediator(view);
    facade.RegisterMediator(MakeRef<View>("view"));
    facade.SendNotification("visible");
    facade.SendNotification("always");
    view->shown = true;
    facade.SendNotification("visible");
    EXPECT_EQ(facade.RemoveMediator("view"), view);
    facade.SendNotification("always");
    EXPECT_EQ(heard, "+ always visible - ");
}

TEST_F(FacadeTest, DeliversOverASnapshotAndDisposesOnce) {
    struct Noted : Notification {
        using Notification::Notification;
        void Dispose() override { heard += "."; }
    };
    const int first = 0, second = 0;
    facade.RegisterObserver("n", &first, [&](Notification&) {
        facade.RemoveObserver("n", &first);
        facade.RemoveObserver("n", &second);
        facade.RegisterObserver("n", nullptr, [](Notification&) { throw std::runtime_error("broken"); });
        facade.RegisterObserver("n", nullptr, [](Notification&) { heard += "3"; });
        heard += "1";
    });
    facade.RegisterObserver("n", &second, [](Notification&) { heard += "2"; });

    const auto cancelled = MakeRef<Noted>("n");
    cancelled->cancelled = true;
    facade.NotifyObservers(cancelled);
    facade.NotifyObservers(MakeRef<Noted>("n"));
    facade.NotifyObservers(MakeRef<Noted>("n"));
    EXPECT_EQ(heard, ".12.3.");
}

TEST_F(FacadeTest, CommandsAreMadeAnewAndReachedThroughTheGlobalFacade) {
    struct Counting : Command {
        void Execute(Notification& notification) override { heard += notification.body.ToText() + char('0' + ++runs); }
        int runs = 0;
    };
    Facade::SetGlobal(&facade);
    facade.RegisterCommand("go", MakeRef<Command>);
    facade.RegisterCommand("go", MakeRef<Counting>);
    Facade::Global().SendNotification("go", "a");
    Facade::Global().SendNotification("go", "b");
    facade.RemoveCommand("go");
    Facade::Global().SendNotification("go", "c");
    EXPECT_EQ(heard, "a1b1");
}

struct DispatcherTest : support::OwnContentTest {
    DispatcherTest() { heard.clear(); }
    void Hear(const Message& message) { heard += message.data.ToText(); }
};

TEST_F(DispatcherTest, TheSenderChoosesWhenAMessageArrives) {
    const support::LogCapture log;
    Clock::scale = 0;
    Dispatcher::Add("m", this, &DispatcherTest::Hear);
    const Subscription failing = Dispatcher::Add("bad", [](const Message&) { throw std::runtime_error("broken"); });
    Dispatcher::PostAfter(2.5f, "m", "d");
    Dispatcher::Post("bad");
    Dispatcher::Post("m", "b");
    MainThread::Post([] { Dispatcher::Post("m", "c"); });
    Dispatcher::SendNow("m", "a");
    for (const char* expected : {"a", "ab", "abc", "abcd"}) {
        EXPECT_EQ(heard, expected);
        Step(1);
    }
    EXPECT_EQ(log.Lines().size(), 1u);

    Dispatcher::Post("m", "e");
    Dispatcher::Remove("m", this, &DispatcherTest::Hear);
    Step();
    EXPECT_EQ(heard, "abcd");
}

}  // namespace
}  // namespace engine
