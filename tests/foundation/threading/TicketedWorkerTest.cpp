#include "foundation/threading/TicketedWorker.h"

#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <semaphore>

namespace game::ZIV::Framework::Threading {
namespace {

using testing::ElementsAre;

class TicketedWorkerThreads : public support::EngineTest {
protected:
    struct Piece : TicketedWork {
        void Process() override { process(); }
        void Notify() override { notify(); }

        std::function<void()> process, notify;
    };

    engine::Ref<Piece> Ask(
        int number, std::function<void()> process = [] {}) {
        const auto piece = engine::MakeRef<Piece>();
        piece->process = std::move(process);
        piece->notify = [this, number] { notified.push_back(number); };
        worker.Request(piece);
        return piece;
    }

    std::binary_semaphore reached{0}, goOn{0};
    std::vector<int> notified;
    TicketedWorker worker;
};

TEST_F(TicketedWorkerThreads, AllButThePieceInHandCanBeWithdrawn) {
    Ask(1);
    const auto finished = Ask(2);
    const auto inHand = Ask(3, [&] { reached.release(), goOn.acquire(); });
    const auto waiting = Ask(4, [] { FAIL(); });
    Ask(5);
    reached.acquire();
    EXPECT_TRUE(worker.Unrequest(*finished));
    EXPECT_FALSE(worker.Unrequest(*inHand));
    EXPECT_TRUE(worker.Unrequest(*waiting));
    goOn.release();
    ASSERT_TRUE(StepUntil([&] { return worker.Notify(), worker.Idle(); }));
    EXPECT_THAT(notified, ElementsAre(1, 3, 5));
}

TEST_F(TicketedWorkerThreads, APieceThatIsHandedInTwiceDoesNotEndTheWorker) {
    Ask(1, [&] { goOn.acquire(); });
    worker.Request(Ask(2));
    Ask(3, [&] { reached.release(); });
    goOn.release();
    ASSERT_TRUE(StepUntil([&] { return reached.try_acquire(); }));
    ASSERT_TRUE(StepUntil([&] { return worker.Notify(), worker.Idle(); }));
    EXPECT_THAT(notified, ElementsAre(1, 2, 3));
}

TEST_F(TicketedWorkerThreads, AFailureIsLoggedAndCostsNoOtherPiece) {
    const support::LogCapture log;
    Ask(1, [] { throw std::runtime_error("broken"); });
    Ask(2, [&] { reached.release(); });
    ASSERT_TRUE(StepUntil([&] { return reached.try_acquire(); }));
    ASSERT_TRUE(StepUntil([&] { return worker.Notify(), worker.Idle(); }));
    EXPECT_THAT(notified, ElementsAre(1, 2));
    EXPECT_THAT(log.Lines(), ElementsAre("broken"));
}

}  // namespace
}  // namespace game::ZIV::Framework::Threading
