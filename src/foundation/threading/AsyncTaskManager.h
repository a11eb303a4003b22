#pragma once

#include "engine/scene/Component.h"

#include <atomic>
#include <functional>

namespace game {

enum class AsyncTaskStates { None, Initial, Progress, Complete, RunInUIThread };

// The side of a task that the main thread sees: its state says which callback is due.
class AsyncTaskInterfaceDelegate : public engine::Object {
public:
    std::atomic<AsyncTaskStates> State = AsyncTaskStates::None;

    std::function<void()> onPreExecute;
    std::function<void()> onProgressUpdate;
    std::function<void()> onPostExecute;
    std::function<void()> runInUIThread;
};

// Serves the callbacks of async tasks on the main thread.
class AsyncTaskManager {
public:
    // Any thread. Sees to it that the host exists; from another thread, early in the next frame.
    static void Setup();

    // Any thread. Both are held until the delegate's last callback has returned. A null delegate is ignored.
    static void AddTaskDelegate(engine::Ref<AsyncTaskInterfaceDelegate> delegate,
                                engine::Ref<engine::Object> owner = nullptr);

    // The pump: one callback for each delegate that has one due, in the order of their registration. No lock is held
    // meanwhile, and what a callback registers waits for the next pump. A failure is logged and ends this one.
    static void OnUpdate();
    static void OnQuit() { OnUpdate(); }

    // Forgets all tasks, so that none reaches into another run of the game. Running work ends unheard.
    static void Clear();
};

// The host that pumps once a frame, and a last time when it is disabled or the application quits.
class AsyncTaskDelegator : public engine::Component {
public:
    // Finds or makes the host. A failure is logged, and the next call tries again.
    static void CheckInstance();

    static inline std::atomic<bool> IsCreated = false;
    static inline engine::Weak<AsyncTaskDelegator> Instance;
    static inline int ThreadFrequencyInMS = 100;
    static inline std::function<void(bool paused)> OnApplicationForegroundStateChanged;

protected:
    void OnFrame() override;
    void OnPaused(bool paused) override;
    void OnDisabled() override;
    void OnQuit() override;
    void OnDestroyed() override;

private:
    bool _quitting = false;

    BOOST_DESCRIBE_CLASS(AsyncTaskDelegator, (engine::Component), (), (), ())
};

}  // namespace game
