#pragma once

#include "foundation/components/ZSingleton.h"

namespace game::QelSDK {

// Calls a function at every interval of real time, first one interval after its start, until that answers true or it is
// stopped. Then it destroys itself.
class LoopedCallback : public Component {
public:
    void ScheduleTimedCallback(float timeInterval, std::function<bool()> action);
    void Stop() { _stop = true; }
    bool IsRunning() const { return !_stop; }

private:
    void OnStarted() override { StartRoutine(Loop()); }
    engine::Routine Loop();

    float _timeInterval = 0;
    std::function<bool()> _action;
    bool _stop = false;

    BOOST_DESCRIBE_CLASS(LoopedCallback, (Component), (ScheduleTimedCallback, Stop, IsRunning), (), ())
};

// Delayed calls that end with the puzzle game.
class ZTimerManager : public ZSingleton::Singleton<ZTimerManager> {
public:
    static engine::RoutineHandle Schedule(float scaledSeconds, std::function<void()> task);
    void ScheduleCallback(std::function<void()> action);  // once, in a later frame

    LoopedCallback* ScheduleTimedCallback(float timeInterval, std::function<bool()> action) {
        return ScheduleTimedCallback(*sceneObject, timeInterval, std::move(action));
    }
    static LoopedCallback* ScheduleTimedCallback(SceneObject& host, float timeInterval, std::function<bool()> action);

    BOOST_DESCRIBE_CLASS(ZTimerManager, (ZSingleton::Singleton<ZTimerManager>),
                         (Schedule, ScheduleCallback,
                          (LoopedCallback * (float, std::function<bool()>)) ScheduleTimedCallback,
                          (LoopedCallback * (SceneObject&, float, std::function<bool()>)) ScheduleTimedCallback),
                         (), ())
};

}  // namespace game::QelSDK
