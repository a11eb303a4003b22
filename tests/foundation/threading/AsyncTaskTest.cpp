#include "foundation/threading/AsyncTask.h"

#include "engine/core/MainThread.h"
#include "foundation/threading/ThreadPool.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <latch>
#include <thread>

namespace game {
namespace {

using namespace testing;
using Args = AsyncTask::Args;

class AsyncTaskThreads : public support::EngineTest {
protected:
    AsyncTaskThreads() {
        task->_OnCallBackInMainThread = [this](AsyncTask&, const AsyncTaskResult& result, Args) {
            Note((result.Error ? "failed " : "done ") + std::to_string(result.Result));
        };
    }

    void Note(std::string step) {
        EXPECT_TRUE(engine::MainThread::IsCurrent());
        _steps.push_back(std::move(step));
    }
    std::vector<std::string> Noted() { return std::exchange(_steps, {}); }
    std::vector<std::string> Frame() {
        Step();
        return Noted();
    }
    std::vector<std::string> RunToTheEnd() {
        EXPECT_TRUE(task->execute());
        Step();
        ThreadPool::Close();
        return Frame();
    }

    engine::Ref<AsyncTask> task = engine::MakeRef<AsyncTask>();
    support::LogCapture log;

private:
    std::vector<std::string> _steps;
};

TEST_F(AsyncTaskThreads, ServesStartLatestProgressAndCompletionInFramesOfTheirOwn) {
    std::latch reported(1);
    std::latch mayEnd(1);
    int startedWith = 0;
    task->_OnStartInMainThread = [&](AsyncTask&, Args args) { startedWith = args[0].As<int>(); };
    task->_OnProgressUpdate = [&](AsyncTask&, int progress, Args) { Note(std::to_string(progress)); };
    task->_OnRunInThread = [&](AsyncTask& self, Args) {
        self.SetResult(startedWith);
        for (const int progress : {10, 20, 30}) self.publishProgress(progress);
        reported.count_down();
        mayEnd.wait();
        self.publishProgress(99);
    };
    EXPECT_TRUE(task->execute({7}));
    EXPECT_FALSE(task->execute({8}));
    const engine::Weak<AsyncTask> running = std::exchange(task, nullptr);

    EXPECT_THAT(Frame(), IsEmpty());
    reported.wait();
    EXPECT_THAT(Frame(), ElementsAre("30"));
    EXPECT_THAT(Frame(), IsEmpty());
    mayEnd.count_down();
    ThreadPool::Close();
    EXPECT_THAT(Frame(), ElementsAre("done 7"));
    EXPECT_FALSE(running);
}

TEST_F(AsyncTaskThreads, ASecondRunKeepsTheResultButNotTheFailure) {
    task->_OnRunInThread = [](AsyncTask& self, Args) {
        self.SetResult(3);
        throw std::runtime_error("work");
    };
    EXPECT_THAT(RunToTheEnd(), ElementsAre("failed 3"));
    EXPECT_THAT(log.Lines(), ElementsAre("xxx asynctask eeeee===std::runtime_error: work"));

    task->_OnRunInThread = nullptr;
    EXPECT_THAT(RunToTheEnd(), ElementsAre("done 3"));
}

TEST_F(AsyncTaskThreads, FailingCallbacksNeitherStopTheWorkNorLeaveTheTaskBusy) {
    task->_OnStartInMainThread = [](auto&&...) { throw std::runtime_error("start"); };
    task->_OnRunInThread = [](AsyncTask& self, Args) { self.SetResult(self.Result() + 1); };
    task->_OnCallBackInMainThread = [](auto&&...) { throw std::runtime_error("completion"); };
    RunToTheEnd();
    RunToTheEnd();
    EXPECT_EQ(task->Result(), 2);
    EXPECT_THAT(log.Lines(), AllOf(SizeIs(4), Each(StartsWith("e=="))));

    AsyncTask::runInUIThread([] { throw std::runtime_error("action"); });
    AsyncTask::runInUIThread([&] { Note("delayed"); });
    EXPECT_THAT(Frame(), IsEmpty());
    EXPECT_THAT(Frame(), ElementsAre("delayed"));
}

TEST_F(AsyncTaskThreads, ACallbackMayClearItself) {
    const auto once = [this, text = std::string(40, 'x')](auto& callback) {
        callback = nullptr;
        Note(text);
    };
    task->_OnStartInMainThread = [once](AsyncTask& self, Args) { once(self._OnStartInMainThread); };
    task->_OnCallBackInMainThread = [once](AsyncTask& self, auto&&...) { once(self._OnCallBackInMainThread); };
    EXPECT_TRUE(task->execute());
    EXPECT_THAT(Frame(), ElementsAre(std::string(40, 'x')));
    ThreadPool::Close();
    EXPECT_THAT(Frame(), ElementsAre(std::string(40, 'x')));
}

TEST_F(AsyncTaskThreads, ACallbackMayWaitForAThreadThatRegisters) {
    AsyncTask::runInUIThread([&] {
        std::jthread([&] { AsyncTask::runInUIThread([&] { Note("from a thread"); }); }).join();
        AsyncTask::runInUIThread([&] { Note("from a callback"); });
    });
    AsyncTask::runInUIThread([&] { Note("not delayed"); });
    EXPECT_THAT(Frame(), ElementsAre("not delayed"));
    EXPECT_THAT(Frame(), ElementsAre("from a thread", "from a callback"));
    EXPECT_THAT(Frame(), IsEmpty());
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(AsyncTaskThreads, QuittingPumpsOnceMoreAndLeavesNothingForTheNextRun) {
    task->execute();
    AsyncTask::runInUIThread([&] { Note("last"); });
    RestartEngine();
    ThreadPool::Close();
    EXPECT_THAT(Noted(), ElementsAre("last"));

    std::jthread([&] { AsyncTask::runInUIThread([&] { Note("next run"); }); }).join();
    EXPECT_THAT(Frame(), ElementsAre("next run"));
}

}  // namespace
}  // namespace game
