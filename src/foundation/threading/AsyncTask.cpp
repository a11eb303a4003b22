#include "foundation/threading/AsyncTask.h"

#include "engine/core/Log.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/threading/AsyncTaskManager.h"
#include "foundation/threading/ThreadPool.h"

namespace game {
namespace {

template <class Step, class Last>
void ThenInAnyCase(Step step, Last last) {
    try {
        step();
    } catch (...) {
        last();
        throw;
    }
    last();
}

}  // namespace

void AsyncTask::runInUIThread(std::function<void()> method) {
    engine::MakeRef<AsyncTask>(std::move(method))->executeToUIThread();
}

AsyncTask::AsyncTask() : AsyncTask(nullptr) {
    _delegate->onPreExecute = [this] { ThenInAnyCase([this] { onPreExecute(); }, [this] { StartWork(); }); };
    _delegate->onProgressUpdate = [this] { onProgressUpdate(); };
    _delegate->onPostExecute = [this] { onPostExecute(); };
}

AsyncTask::AsyncTask(std::function<void()> method) : _delegate(engine::MakeRef<AsyncTaskInterfaceDelegate>()) {
    _delegate->runInUIThread = std::move(method);
    AsyncTaskManager::Setup();
}

AsyncTask::~AsyncTask() = default;

bool AsyncTask::execute(std::vector<engine::Value> args) {
    if (_busy.exchange(true)) return false;
    _args = std::move(args);
    _error = nullptr;
    _delegate->State = AsyncTaskStates::Initial;
    AsyncTaskManager::AddTaskDelegate(_delegate, this);
    return true;
}

void AsyncTask::executeToUIThread() {
    _delegate->State = AsyncTaskStates::RunInUIThread;
    AsyncTaskManager::AddTaskDelegate(_delegate, this);
}

void AsyncTask::publishProgress(int progress) {
    _progress = progress;
    auto idle = AsyncTaskStates::None;
    _delegate->State.compare_exchange_strong(idle, AsyncTaskStates::Progress);  // never in place of a completion
}

void AsyncTask::onPreExecute() {
    CallIfSet(_OnStartInMainThread, std::ref(*this), _args);
}

void AsyncTask::doInBackground() {
    CallIfSet(_OnRunInThread, std::ref(*this), _args);
}

void AsyncTask::onProgressUpdate() {
    CallIfSet(_OnProgressUpdate, std::ref(*this), _progress.load(), _args);
}

void AsyncTask::onPostExecute() {
    const auto report = [this] {
        CallIfSet(_OnCallBackInMainThread, std::ref(*this), AsyncTaskResult{_result, _error}, _args);
    };
    ThenInAnyCase(report, [this] { _busy = false; });
}

// Queued only after the start callback, so no thread of the pool waits for a frame.
void AsyncTask::StartWork() {
    ThreadPool::Queue([task = engine::Ref(this)] {
        task->ThreadFunc();
        task->_delegate->State = AsyncTaskStates::Complete;
    });
}

void AsyncTask::ThreadFunc() {
    try {
        doInBackground();
    } catch (...) {
        _error = std::current_exception();
        engine::Log::Info("xxx asynctask eeeee===" + CurrentFailureText());
    }
}

}  // namespace game
