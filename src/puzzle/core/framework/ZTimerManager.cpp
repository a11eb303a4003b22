#include "puzzle/core/framework/ZTimerManager.h"

#include "engine/scene/World.h"
#include "foundation/components/BehaviourExt.h"

namespace game::QelSDK {

void LoopedCallback::ScheduleTimedCallback(float timeInterval, std::function<bool()> action) {
    _timeInterval = timeInterval;
    _action = std::move(action);
    _stop = false;
}

engine::Routine LoopedCallback::Loop() {
    const Ref<LoopedCallback> self = this;
    while (!_stop) {
        co_await engine::RealSeconds(_timeInterval);
        const std::function<bool()> action = _action;
        if (_stop || !action || action()) break;
    }
    engine::World::Destroy(this);
}

engine::RoutineHandle ZTimerManager::Schedule(float scaledSeconds, std::function<void()> task) {
    return Instance().StartRoutine(BehaviourExt::DoDelay(scaledSeconds, std::move(task)));
}

void ZTimerManager::ScheduleCallback(std::function<void()> action) {
    ScheduleTimedCallback(0, [action = std::move(action)] {
        if (action) action();
        return true;
    });
}

LoopedCallback* ZTimerManager::ScheduleTimedCallback(SceneObject& host, float timeInterval,
                                                     std::function<bool()> action) {
    LoopedCallback* loop = host.Add<LoopedCallback>();
    loop->ScheduleTimedCallback(timeInterval, std::move(action));
    return loop;
}

}  // namespace game::QelSDK
