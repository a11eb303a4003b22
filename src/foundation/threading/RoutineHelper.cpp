/*
 * Runs each wait as a coroutine that awaits the same wait object a given number of times and then
 * calls back. Start files its handle under a fresh key, by which StopRoutine finds it.
 */
#include "foundation/threading/RoutineHelper.h"

namespace game {

int RoutineHelper::StartWaitForSecond(OnCallBack callBack, float second) {
    return Start(std::move(callBack), engine::Seconds(second), 1);
}

int RoutineHelper::StartWaitForFrame(OnCallBack callBack, int count) {
    return Start(std::move(callBack), engine::NextFrame(), count);
}

int RoutineHelper::WaitForEndOfFrame(OnCallBack callBack) {
    return Start(std::move(callBack), engine::EndOfFrame(), 1);
}

void RoutineHelper::StopRoutine(int key) {
    if (const auto pending = _pending.extract(key)) pending.mapped().Stop();
}

void RoutineHelper::Clear() {
    _pending.clear();
    StopRoutines();
}

int RoutineHelper::Start(OnCallBack callBack, engine::Wait wait, int times) {
    const int key = ++_lastKey;
    const engine::RoutineHandle handle = StartRoutine(WaitAndCall(key, std::move(callBack), std::move(wait), times));
    // With a count of 0 the callback has already run here, and an entry filed now would never be
    // erased.
    if (handle.Running()) _pending.emplace(key, handle);
    return key;
}

engine::Routine RoutineHelper::WaitAndCall(int key, OnCallBack callBack, engine::Wait wait, int times) {
    for (int i = 0; i < times; ++i) co_await wait;
    // Erased first, so a callback that stops its own key finds nothing.
    _pending.erase(key);
    if (callBack) callBack();
}

}  // namespace game
