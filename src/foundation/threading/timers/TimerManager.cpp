#include "foundation/threading/timers/TimerManager.h"

#include "engine/core/Callee.h"
#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "foundation/log/OutputLogger.h"

namespace game::Pylon::CM {

using engine::Clock;

Timer::Timer() : _startFrame(Clock::Frame()) {}

void Timer::InitData(float delay, OnCallBackFloat callback, bool oneTime, bool isFrame, bool scaledTime, int index) {
    _delay = delay;
    _callback = callback ? std::make_shared<OnCallBackFloat>(engine::Throwing(std::move(callback))) : nullptr;
    _oneTime = oneTime;
    _countsFrames = isFrame;
    _scaled = scaledTime;
    timerIndex = index;
}

void Timer::OnStart() {
    if (IsRunning()) return;
    _over = false;
    _started = true;
    OnReset();
}

void Timer::OnReset() {
    _secondsLeft = _delay;
    _startFrame = Clock::Frame();
}

void Timer::OnStop() {
    ID = noGroup;
    _over = true;
    _started = false;
    _callback = nullptr;
}

void Timer::OnUpdate(bool isFixedUpdate) {
    if (!IsRunning()) return;
    const float delta = _scaled ? Clock::Delta() : Clock::UnscaledDelta();
    if (_countsFrames) {
        if (static_cast<float>(Clock::Frame() - _startFrame) >= _delay) OnTimeUp(delta);
        return;
    }
    const float step = isFixedUpdate ? Clock::fixedStep : delta;
    _secondsLeft -= step;
    if (_secondsLeft <= 0) OnTimeUp(step);
}

void Timer::OnTimeUp(float time) {
    if (_callback && engine::HasLostObject(*_callback)) return OnStop();
    if (_oneTime || !_callback) {
        _over = true;
    } else {
        if (!_countsFrames) _secondsLeft += _delay;  // the overshoot counts for the next period
        _startFrame = Clock::Frame();
    }

    const auto callback = _callback;  // it may stop this timer
    try {
        if (callback) (*callback)(time);
    } catch (...) {
        engine::Log::Error("error: timer callBack" + CurrentFailureText());
    }
}

int TimerManager::GetUpdateTimer(float delay, OnCallBackFloat callback, bool oneTime, bool isFrame, bool scaledTime) {
    return Make(perFrame, delay, std::move(callback), oneTime, isFrame, scaledTime);
}

int TimerManager::GetLateUpdateTimer(float delay, OnCallBackFloat callback, bool oneTime, bool isFrame,
                                     bool scaledTime) {
    return Make(late, delay, std::move(callback), oneTime, isFrame, scaledTime);
}

int TimerManager::GetFixedUpdateTimer(float delay, OnCallBackFloat callback, bool oneTime, bool isFrame,
                                      bool scaledTime) {
    return Make(fixed, delay, std::move(callback), oneTime, isFrame, scaledTime);
}

bool TimerManager::IsTimerRunning(int timerIndex) {
    const Timer* timer = Find(timerIndex);
    return timer && timer->IsRunning();
}

void TimerManager::SetTimerID(int timerIndex, int id) {
    if (Timer* timer = Find(timerIndex)) timer->ID = id;
}

int TimerManager::Make(Kind kind, float delay, OnCallBackFloat callback, bool oneTime, bool isFrame, bool scaledTime) {
    const int id = ++_lastId;
    _timers[kind][id].InitData(delay, std::move(callback), oneTime, isFrame, scaledTime, id);
    return id;
}

void TimerManager::Tick(Kind kind) {
    std::erase_if(_timers[kind], [](const auto& entry) { return entry.second.IsOver(); });
    const int lastId = _lastId;  // those that callbacks make wait for the next tick
    for (auto& [id, timer] : _timers[kind]) {
        if (id > lastId) break;
        timer.OnUpdate(kind == fixed);
    }
}

Timer* TimerManager::Find(int timerIndex) {
    for (std::map<int, Timer>& timers : _timers) {
        if (const auto found = timers.find(timerIndex); found != timers.end()) return &found->second;
    }
    return nullptr;
}

void TimerManager::ForTimer(int timerIndex, void (Timer::*action)()) {
    if (Timer* timer = Find(timerIndex)) (timer->*action)();
}

void TimerManager::ForGroup(int id, void (Timer::*action)()) {
    for (std::map<int, Timer>& timers : _timers) {
        for (auto& [index, timer] : timers) {
            if (id == Timer::noGroup || timer.ID == id) (timer.*action)();
        }
    }
}

}  // namespace game::Pylon::CM
