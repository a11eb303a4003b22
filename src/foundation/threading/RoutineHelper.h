#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

#include <functional>
#include <unordered_map>

namespace game {

using OnCallBack = std::function<void()>;

// One-shot waits that end in a callback, and can be stopped by their key. Keys start at 1 and are never used again.
// The application's entry has one. Main thread only.
class RoutineHelper : public Component {
public:
    // Null before one is created.
    static RoutineHelper* Instance() { return _instance; }

    int StartWaitForSecond(OnCallBack callBack, float second);  // scaled
    int StartWaitForNextFrame(OnCallBack callBack) { return StartWaitForFrame(std::move(callBack), 1); }
    int StartWaitForFrame(OnCallBack callBack, int count);  // for 0 or fewer it calls back before it returns
    int WaitForEndOfFrame(OnCallBack callBack);

    // An unknown key is ignored.
    void StopRoutine(int key);

    // Both stop every routine of this component, also those that others started here.
    void Clear();
    void OnStopAllRoutines() { Clear(); }

private:
    void OnCreated() override { _instance = this; }

    int Start(OnCallBack callBack, engine::Wait wait, int times);
    engine::Routine WaitAndCall(int key, OnCallBack callBack, engine::Wait wait, int times);

    static inline Weak<RoutineHelper> _instance;
    int _lastKey = 0;
    std::unordered_map<int, engine::RoutineHandle> _pending;

    BOOST_DESCRIBE_CLASS(RoutineHelper, (Component),
                         (Instance, StartWaitForSecond, StartWaitForNextFrame, StartWaitForFrame, WaitForEndOfFrame,
                          StopRoutine, Clear, OnStopAllRoutines),
                         (), ())
};

}  // namespace game
