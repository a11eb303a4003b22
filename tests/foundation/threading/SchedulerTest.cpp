#include "foundation/threading/Scheduler.h"

#include "collections/Singleton.h"
#include "engine/core/MainThread.h"
#include "foundation/threading/AsynchronousTask.h"
#include "foundation/threading/AtomicCounter.h"
#include "foundation/threading/ThreadPool.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <latch>
#include <thread>

namespace game::ZIV::Framework::Threading {
namespace {

using engine::MakeRef;
using testing::ElementsAre;

class SchedulerTest : public testing::Test {
protected:
    std::function<void()> Note(char letter) {
        return [this, letter] { _ran += letter; };
    }
    std::string Ran() { return std::exchange(_ran, ""); }
    std::string Update(int count) {
        scheduler.Update(count);
        return Ran();
    }

    TaskScheduler scheduler;

private:
    std::string _ran;
};
using SchedulerThreads = SchedulerTest;

TEST_F(SchedulerTest, RunsHighTasksFirstWithinTheLimit) {
    EXPECT_EQ(scheduler.Schedule(Note('a')), 0);
    const int removed = scheduler.Schedule(Note('x'));
    scheduler.Schedule([&] {
        scheduler.ScheduleHigh(Note('L'));
        scheduler.Schedule(Note('c'));
    });
    scheduler.Schedule(Note('b'));
    EXPECT_EQ(scheduler.ScheduleHigh(Note('H')), 4);
    scheduler.Remove(removed);

    EXPECT_EQ(Update(0), "");
    EXPECT_EQ(Update(1), "H");
    EXPECT_EQ(Update(4), "abc");
    EXPECT_EQ(Update(4), "L");

    scheduler.Remove(scheduler.Schedule(Note('r')));
    scheduler.Update();
    EXPECT_EQ(Ran(), "r");
}

TEST_F(SchedulerTest, ATaskCanEndTheUpdate) {
    scheduler.Schedule([] { throw std::runtime_error("failed"); });
    scheduler.Schedule(Note('a'));
    scheduler.Schedule([&] { scheduler.UpdateCountReset(); });
    scheduler.Schedule(Note('b'));
    scheduler.Schedule([&] { scheduler.Clear(); });
    scheduler.Schedule(Note('x'));

    EXPECT_THROW(Update(20), std::runtime_error);
    EXPECT_EQ(Update(20), "a");
    EXPECT_EQ(Update(20), "b");
    EXPECT_EQ(Update(20), "");
}

TEST_F(SchedulerTest, OrdersTasksByTheTicketsTheyCarry) {
    const auto schedule = [&](int ticket) {
        const auto task = MakeRef<AsynchronousTask>(Note(static_cast<char>('0' + ticket)));
        task->SetTicket(ticket);
        scheduler.Schedule(task);
        return task;
    };
    for (const int ticket : {7, 3, 5}) schedule(ticket);
    schedule(4)->Cancel();
    EXPECT_THROW(schedule(3), std::invalid_argument);
    EXPECT_EQ(Update(3), "35");
}

TEST_F(SchedulerTest, TheMainLoopsTasksEndWithTheRunEvenThoseOfItsLastMoment) {
    Singletons::AtEnd([] { TaskScheduler::instance().Schedule([] { ADD_FAILURE(); }); });
    TaskScheduler::instance().Schedule(Note('x'));
    Singletons::EndAll();

    TaskScheduler::instance().Schedule(Note('a'));
    TaskScheduler::instance().Update();
    EXPECT_EQ(Ran(), "a");
}

TEST_F(SchedulerThreads, TasksOfManyThreadsRunOnceEachAndOneAtATime) {
    Scheduler background(Scheduler::Type::BackgroundThread);
    int onMain = 0;
    int inBackground = 0;
    std::vector<std::jthread> threads;
    for (int thread = 0; thread < 4; ++thread) {
        threads.emplace_back([&] {
            for (int task = 0; task < 200; ++task) {
                scheduler.Schedule([&] { ++onMain; });
                background.ScheduleHigh([&] { ++inBackground; });
            }
            background.Stop();
        });
    }
    while (onMain < 800) scheduler.Update(20);
    threads.clear();
    EXPECT_EQ(inBackground, 800);
}

TEST_F(SchedulerThreads, StopsClearsAndStartsAgain) {
    Scheduler background(Scheduler::Type::BackgroundThread);
    EXPECT_THROW(background.Update(1), std::logic_error);
    for (int run = 0; run < 3; ++run) {
        std::latch served(1);
        background.Schedule([] { throw std::runtime_error("survived"); });
        background.Schedule([&] {
            background.Stop();
            served.count_down();
        });
        served.wait();

        background.Schedule(Note('x'));
        background.Clear();
        std::thread::id runner;
        background.Schedule([&] { runner = std::this_thread::get_id(); });
        background.Schedule(Note('a'));
        background.Dispose();
        EXPECT_EQ(Ran(), "a");
        EXPECT_EQ(runner, std::this_thread::get_id());
        background.Restart();
    }
}

TEST(QueuesThreads, AWorkersResultsComeBackInRequestOrder) {
    AsynchronousRequestQueue<AsynchronousTask> requests;
    AsynchronousNotificationQueue<AsynchronousTask> results;
    const auto request = [&] { return requests.Enqueue(MakeRef<AsynchronousTask>(nullptr)); };
    EXPECT_TRUE(requests.Remove(request()));
    EXPECT_FALSE(requests.Remove(0));

    std::latch served(3);
    const std::jthread worker([&](std::stop_token stop) {
        while (auto next = requests.TryDequeue(stop)) {
            results.Enqueue(std::move(next));
            served.count_down();
        }
    });
    for (int i = 0; i < 3; ++i) request();
    served.wait();

    std::vector<int> tickets;
    while (const auto result = results.Dequeue()) tickets.push_back(result->Ticket());
    EXPECT_THAT(tickets, ElementsAre(1, 2, 3));
}

TEST(QueuesThreads, RequestsOfSeveralThreadsComeOutInTheOrderOfTheirTickets) {
    constexpr int each = 5'000;
    AsynchronousRequestQueue<AsynchronousTask> requests;
    const auto ask = [&] {
        for (int i = 0; i < each; ++i) requests.Enqueue(MakeRef<AsynchronousTask>(nullptr));
    };
    const std::jthread one(ask), other(ask);
    for (int next = 0; next < 2 * each; ++next) ASSERT_EQ(requests.TryDequeue()->Ticket(), next);
}

TEST(ThreadPoolThreads, GrowsForWorkThatBlocksAndFinishesAllWhenClosed) {
    const support::LogCapture log;
    AtomicCounter done;
    for (int run = 0; run < 2; ++run) {
        constexpr int together = 12;
        std::latch meeting(together);
        ThreadPool::Queue([run] { throw std::runtime_error(run == 0 ? "first" : "second"); });
        for (int i = 0; i < together; ++i) {
            ThreadPool::Queue([&] {
                meeting.arrive_and_wait();
                for (int more = 0; more < 10; ++more) ThreadPool::Queue([&] { done.Increment(); });
            });
        }
        ThreadPool::Close();
        EXPECT_EQ(done.Reset(), together * 10);
    }
    EXPECT_THAT(log.Lines(), ElementsAre("first", "second"));
}

TEST(ThreadPoolThreads, WhatTheWorkHoldsEndsOnTheMainThread) {
    struct Held : engine::Object {
        explicit Held(int& ended) : ended(ended) {}
        ~Held() override { ended += engine::MainThread::IsCurrent(); }
        int& ended;
    };
    int ended = 0;
    ThreadPool::Queue([held = MakeRef<Held>(ended)] { throw std::runtime_error("broken"); });
    ThreadPool::Queue([](const engine::Value&) {}, MakeRef<Held>(ended));
    ThreadPool::Close();
    engine::MainThread::RunPosted();
    EXPECT_EQ(ended, 2);
}

TEST(RequestQueue, ARequestMayUseTheQueueWhenItGetsItsTicket) {
    struct Curious : IAsynchronousRequest {
        int Ticket() const override { return 0; }
        void SetTicket(int) override { look(); }
        std::function<void()> look;
    };
    AsynchronousRequestQueue<IAsynchronousRequest> queue;
    const auto request = MakeRef<Curious>();
    request->look = [&] { EXPECT_EQ(queue.Count(), 0); };
    queue.Enqueue(request);
    EXPECT_EQ(queue.Count(), 1);
}

}  // namespace
}  // namespace game::ZIV::Framework::Threading
