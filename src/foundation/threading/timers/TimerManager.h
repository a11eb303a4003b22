#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

#include <array>
#include <functional>
#include <map>
#include <memory>

namespace game::Pylon::CM {

// Gets the time step of the tick in which the timer came due.
using OnCallBackFloat = std::function<void(float)>;

// Counts down seconds or frames, once or again and again; its owner ticks it. It fires once per tick at most.
class Timer {
public:
    static constexpr int noGroup = -1;

    Timer();

    void InitData(float delay, OnCallBackFloat callback, bool oneTime, bool isFrame, bool scaledTime, int index);

    // Begins the whole delay, unless it is running already.
    void OnStart();

    // A pause holds the seconds that are left; frames are counted through it.
    void OnPause() { _started = false; }
    void OnResume() { _started = true; }

    // Begins the delay again without starting or pausing.
    void OnReset();

    // Drops the callback and leaves the group.
    void OnStop();

    void OnUpdate(bool isFixedUpdate);

    // What the callback throws is logged.
    void OnTimeUp(float time);

    bool IsRunning() const { return _started && !_over; }
    bool IsOver() const { return _over; }

    // For an owner that reuses timers.
    bool CanBeUse() const { return _over && !_started; }
    void SetUse() { _over = false; }

    int timerIndex = 0;
    int ID = noGroup;

private:
    std::shared_ptr<OnCallBackFloat> _callback;  // shared with its running call: a copy would lose what that changes
    float _delay = 0;
    float _secondsLeft = 0;
    int _startFrame;
    bool _oneTime = false;
    bool _countsFrames = false;
    bool _scaled = false;
    bool _started = false;
    bool _over = false;
};

// Numbered timers that tick with the frame, after it, or with the fixed step. The application's entry has one.
// Main thread only.
//
// Ids start at 1 and are never used again; an unknown one is ignored. Timers of one kind fire in the order of their
// ids. A callback may make, start, pause and stop any timer, its own too. One that is over is forgotten at the next
// tick.
class TimerManager : public Component {
public:
    // Null before one is created.
    static TimerManager* Instance() { return _instance; }

    // Each makes a timer that waits for OnStartTimer. The delay counts frames with `isFrame`, else seconds.
    int GetUpdateTimer(float delay, OnCallBackFloat callback, bool oneTime, bool isFrame, bool scaledTime);
    int GetLateUpdateTimer(float delay, OnCallBackFloat callback, bool oneTime, bool isFrame, bool scaledTime);
    int GetFixedUpdateTimer(float delay, OnCallBackFloat callback, bool oneTime, bool isFrame, bool scaledTime);

    void OnStartTimer(int timerIndex) { ForTimer(timerIndex, &Timer::OnStart); }
    void OnPauseTimer(int timerIndex) { ForTimer(timerIndex, &Timer::OnPause); }
    void OnResumeTimer(int timerIndex) { ForTimer(timerIndex, &Timer::OnResume); }
    void OnStopTimer(int timerIndex) { ForTimer(timerIndex, &Timer::OnStop); }
    bool IsTimerRunning(int timerIndex);

    // Puts a timer into a group. As a selection, the group -1 means every timer.
    void SetTimerID(int timerIndex, int id);
    void PauseAllTimer(int id) { ForGroup(id, &Timer::OnPause); }
    void ResumeAllTimer(int id) { ForGroup(id, &Timer::OnResume); }
    void StopAllTimmer(int id) { ForGroup(id, &Timer::OnStop); }

private:
    enum Kind { perFrame, late, fixed };

    void OnCreated() override { _instance = this; }
    void OnFrame() override { Tick(perFrame); }
    void OnAfterFrame() override { Tick(late); }
    void OnFixedStep() override { Tick(fixed); }

    int Make(Kind kind, float delay, OnCallBackFloat callback, bool oneTime, bool isFrame, bool scaledTime);
    void Tick(Kind kind);
    Timer* Find(int timerIndex);
    void ForTimer(int timerIndex, void (Timer::*action)());
    void ForGroup(int id, void (Timer::*action)());

    static inline Weak<TimerManager> _instance;
    std::array<std::map<int, Timer>, 3> _timers;  // by kind and id
    int _lastId = 0;

    BOOST_DESCRIBE_CLASS(TimerManager, (Component),
                         (Instance, GetUpdateTimer, GetLateUpdateTimer, GetFixedUpdateTimer, OnStartTimer, OnPauseTimer,
                          OnResumeTimer, OnStopTimer, IsTimerRunning, SetTimerID, PauseAllTimer, ResumeAllTimer,
                          StopAllTimmer),
                         (), ())
};

}  // namespace game::Pylon::CM
