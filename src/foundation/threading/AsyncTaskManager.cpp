#include "foundation/threading/AsyncTaskManager.h"

#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/log/OutputLogger.h"

#include <deque>
#include <mutex>

namespace game {
namespace {

struct Registration {
    engine::Ref<AsyncTaskInterfaceDelegate> delegate;
    engine::Ref<engine::Object> owner;

    bool operator==(const Registration& other) const { return delegate == other.delegate; }
};

// Nothing is called or released under its lock.
class ActiveTasks {
public:
    static ActiveTasks& Get() {
        static ActiveTasks& tasks = *new ActiveTasks;  // never freed: other threads may register until the end
        return tasks;
    }

    void Add(Registration registration) {
        const std::lock_guard lock(_mutex);
        _list.push_back(std::move(registration));
    }

    std::vector<Registration> Current() const {
        const std::lock_guard lock(_mutex);
        return {_list.begin(), _list.end()};
    }

    // Returns whether it was there: a callback may have run a pump of its own.
    bool Remove(const Registration& held) {
        const std::lock_guard lock(_mutex);
        const auto found = std::find(_list.begin(), _list.end(), held);
        if (found == _list.end()) return false;
        _list.erase(found);
        return true;
    }

    void Clear() {
        std::deque<Registration> dropped;
        const std::lock_guard lock(_mutex);
        dropped.swap(_list);
    }

private:
    mutable std::mutex _mutex;  // guards _list
    std::deque<Registration> _list;
};

// The state moves on before the callback: so it does when that fails, and what the worker reports meanwhile stays.
void Serve(const Registration& registration) {
    using enum AsyncTaskStates;
    AsyncTaskInterfaceDelegate& delegate = *registration.delegate;

    AsyncTaskStates due = delegate.State;
    while (due != None && due != RunInUIThread && !delegate.State.compare_exchange_weak(due, None)) {
    }
    if ((due == Complete || due == RunInUIThread) && !ActiveTasks::Get().Remove(registration)) return;

    switch (due) {
        case None: return;
        case Initial: return CallIfSet(delegate.onPreExecute);
        case Progress: return CallIfSet(delegate.onProgressUpdate);
        case Complete: return CallIfSet(delegate.onPostExecute);
        case RunInUIThread: return CallIfSet(delegate.runInUIThread);
    }
}

}  // namespace

void AsyncTaskManager::Setup() {
    if (engine::MainThread::IsCurrent()) {
        AsyncTaskDelegator::CheckInstance();
    } else if (!AsyncTaskDelegator::IsCreated) {
        engine::MainThread::Post(AsyncTaskDelegator::CheckInstance);
    }
}

void AsyncTaskManager::AddTaskDelegate(engine::Ref<AsyncTaskInterfaceDelegate> delegate,
                                       engine::Ref<engine::Object> owner) {
    if (delegate) ActiveTasks::Get().Add({std::move(delegate), std::move(owner)});
}

void AsyncTaskManager::OnUpdate() {
    try {
        for (const Registration& registration : ActiveTasks::Get().Current()) Serve(registration);
    } catch (...) {
        engine::Log::Info("e==" + CurrentFailureText());
    }
}

void AsyncTaskManager::Clear() {
    ActiveTasks::Get().Clear();
}

void AsyncTaskDelegator::CheckInstance() {
    constexpr const char* hostName = "AsyncTaskDelegator";
    if (IsCreated && Instance) return;
    try {
        const engine::SceneObject* found = engine::World::Find(hostName);
        Instance = found ? found->Get<AsyncTaskDelegator>() : nullptr;
        if (!Instance) {
            engine::SceneObject* host = engine::World::Create(hostName);
            engine::World::KeepAcrossScenes(*host);
            Instance = host->Add<AsyncTaskDelegator>();
        }
        IsCreated = true;
    } catch (const std::exception& failure) {
        engine::Log::Info("AsyncTaskDelegator : Please call the AsyncTaskDelegator before it create!" +
                          FailureText(failure));
    }
}

void AsyncTaskDelegator::OnFrame() {
    AsyncTaskManager::OnUpdate();
}

void AsyncTaskDelegator::OnPaused(bool paused) {
    if (const auto callback = OnApplicationForegroundStateChanged) callback(paused);
}

// The flag is cleared last, so that a task which the last pump starts makes no new host.
void AsyncTaskDelegator::OnDisabled() {
    if (IsCreated) AsyncTaskManager::OnQuit();
    IsCreated = false;
}

void AsyncTaskDelegator::OnQuit() {
    _quitting = true;
    OnDisabled();
}

// Later than OnQuit, where other components may still start tasks.
void AsyncTaskDelegator::OnDestroyed() {
    if (_quitting) AsyncTaskManager::Clear();
}

}  // namespace game
