#pragma once

#include "engine/core/Value.h"

#include <atomic>
#include <exception>
#include <functional>
#include <span>
#include <vector>

namespace game {

class AsyncTaskInterfaceDelegate;

struct AsyncTaskResult {
    int Result = 0;
    std::exception_ptr Error;  // what the work threw
    bool Cancel = false;
};

// One piece of work on the thread pool, with its callbacks on the main thread, at most one a frame: the start, then
// the latest progress while there is some, then the completion. Made by MakeRef; it keeps itself alive while it runs.
class AsyncTask : public engine::Object {
public:
    using Args = std::span<const engine::Value>;

    // Any thread. The action runs once, on the main thread, in the next pump.
    static void runInUIThread(std::function<void()> method);

    AsyncTask();
    explicit AsyncTask(std::function<void()> method);  // for executeToUIThread
    ~AsyncTask() override;

    // Filled before execute; each may stay empty.
    std::function<void(AsyncTask&, Args)> _OnStartInMainThread;
    std::function<void(AsyncTask&, Args)> _OnRunInThread;
    std::function<void(AsyncTask&, int progress, Args)> _OnProgressUpdate;
    std::function<void(AsyncTask&, const AsyncTaskResult&, Args)> _OnCallBackInMainThread;

    // Any thread. False, and nothing changes, until the completion of the run before has returned.
    bool execute(std::vector<engine::Value> args = {});
    void executeToUIThread();

    // For the work. A result stays from one run to the next.
    void publishProgress(int progress);
    void SetResult(int value) { _result = value; }
    int Result() const { return _result; }

    // The steps of a run, which the pump and the pool take.
    void onPreExecute();
    void doInBackground();
    void onProgressUpdate();
    void onPostExecute();

private:
    void StartWork();
    void ThreadFunc();

    engine::Ref<AsyncTaskInterfaceDelegate> _delegate;
    std::atomic<bool> _busy = false;
    std::atomic<int> _progress = 0;
    std::atomic<int> _result = 0;

    // These two go from thread to thread with the delegate's state.
    std::vector<engine::Value> _args;
    std::exception_ptr _error;
};

}  // namespace game
