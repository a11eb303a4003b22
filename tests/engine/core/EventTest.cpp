#include "engine/core/Event.h"

#include "engine/core/EngineObject.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <thread>

namespace engine {
namespace {

struct Listener : EngineObject {
    explicit Listener(std::string& heard) : heard(heard) {}
    void A() { heard += 'a'; }
    void B() { heard += 'b'; }
    std::string& heard;
};

class EventTest : public testing::Test {
protected:
    std::string Raised(const Event<>& raised) {
        heard.clear();
        raised.Raise();
        return heard;
    }
    std::function<void()> Says(char letter) {
        return [this, letter] { heard += letter; };
    }

    std::string heard;
    Listener listener{heard};
    Event<> event;
};

TEST_F(EventTest, RemoveTakesOutTheLastEqualPair) {
    Listener other(heard);
    event.Add(&listener, &Listener::A);
    event.Add(&listener, &Listener::B);
    event.Add(&listener, &Listener::A);
    event.Remove(&other, &Listener::A);
    EXPECT_EQ(Raised(event), "aba");
    event.Remove(&listener, &Listener::A);
    EXPECT_EQ(Raised(event), "ab");
}

TEST_F(EventTest, DuringARaiseAddedHandlersWaitAndRemovedOnesAreSkipped) {
    Subscription first, last;
    first = event.Add([&] {
        first.End();
        last.End();
        event.Remove(&listener, &Listener::A);
        event.Add(Says('n')).Keep();
        heard += '1';
    });
    event.Add(&listener, &Listener::A);
    event.Add(&listener, &Listener::B);
    last = event.Add(Says('z'));
    EXPECT_EQ(Raised(event), "1b");
    EXPECT_EQ(Raised(event), "bn");
}

TEST_F(EventTest, TheFirstExceptionLeavesAfterTheLastHandlerUnlessItIsToSkipTheRest) {
    const support::LogCapture log;
    event.Add(Says('1')).Keep();
    for (const char* text : {"no", "neither"}) event.Add([text] { throw std::runtime_error(text); }).Keep();
    event.Add(Says('2')).Keep();
    EXPECT_THAT([&] { event.Raise(); }, testing::ThrowsMessage<std::runtime_error>("no"));
    EXPECT_EQ(std::exchange(heard, {}), "12");
    EXPECT_THAT(log.Lines(), testing::ElementsAre("neither"));
    EXPECT_THROW(event.RaiseUntilFailure(), std::runtime_error);
    EXPECT_EQ(heard, "1");
}

TEST_F(EventTest, ACopyKeepsItsHandlersUntilTheirOwnersEnd) {
    Subscription subscription = event.Add(Says('1'));
    event.Add(&listener, &Listener::A);
    const Event<> copy = event;
    event.Clear();
    event.Add(Says('2')).Keep();
    EXPECT_EQ(Raised(copy), "1a");

    subscription.End();
    listener.MarkDestroyed();
    EXPECT_EQ(Raised(copy), "");
    EXPECT_TRUE(copy.Empty());
}

TEST_F(EventTest, SubscriptionsFollowAMovedEventAndOutliveIt) {
    const auto captured = std::make_shared<int>();
    Subscription holding = event.Add([captured] {});
    auto moved = std::make_unique<Event<>>(std::move(event));
    holding.End();
    EXPECT_EQ(captured.use_count(), 1);

    const Subscription destroyer = moved->Add([&] { moved.reset(); });
    const Subscription later = moved->Add(Says('1'));
    EXPECT_EQ(Raised(*moved), "1");
}

TEST(EventThreads, HandlersComeAndGoWhileItIsRaised) {
    Event<int> event;
    std::atomic<int> sum = 0;
    const Subscription steady = event.Add([&](int step) { sum += step; });
    const auto work = [&] {
        for (int i = 0; i < 2000; ++i) {
            const Subscription passing = event.Add([](int) {});
            event.Raise(1);
        }
    };
    { const std::jthread one(work), two(work); }
    EXPECT_EQ(sum, 4000);
}

}  // namespace
}  // namespace engine
