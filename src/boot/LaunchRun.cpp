#include "boot/LaunchRun.h"

#include "boot/ErrorManager.h"
#include "boot/PreLoadView.h"
#include "engine/core/Log.h"
#include "foundation/threading/RoutineHosts.h"
#include "foundation/threading/Scheduler.h"

namespace game {

void LaunchRun::GoOn() {
    if (!_ended && _next < _chain.size()) _chain[_next++](*this);
}

void LaunchRun::Get(std::string_view url, WWWRequest::Completion onComplete) {
    if (!_ended) Keep(WWWRequest::Get(url, std::move(onComplete)));
}

void LaunchRun::Request(std::string_view url, WWWRequest::Completion onComplete, WWWRequest::Progress onProgress,
                        int tryCount) {
    if (!_ended) Keep(WWWRequest::Request(url, std::move(onComplete), std::move(onProgress), tryCount));
}

void LaunchRun::Start(engine::Routine routine) {
    if (!_ended) Keep(RoutineProvider::Instance().StartRoutine(std::move(routine)));
}

void LaunchRun::Keep(engine::RoutineHandle routine) {
    std::erase_if(_routines, [](const engine::RoutineHandle& one) { return !one.Running(); });
    _routines.push_back(std::move(routine));
}

void LaunchRun::Queue(std::function<void()> task, Priority priority) {
    // The main loop notes a task's exception in passing. One that has cut the launch deserves the engine's report too.
    auto reported = [self = Ref(this), task = std::move(task)] {
        if (self->_ended) return;
        try {
            task();
        } catch (const std::exception& failure) {
            engine::Log::Unhandled(failure);
            throw;
        }
    };
    if (priority == Priority::High) {
        TaskScheduler::instance().ScheduleHigh(std::move(reported));
    } else {
        TaskScheduler::instance().Schedule(std::move(reported));
    }
}

void LaunchRun::ShowErrorCode(std::string_view text, std::function<void()> retry) {
    if (_ended) return;
    _box = text;
    ErrorManager::instance().ShowErrorCode(text, std::move(retry));
}

void LaunchRun::ShowTip(std::string_view text, std::function<void()> action, bool hide) {
    if (_ended) return;
    _box = text;
    ErrorManager::instance().ShowTip(text, std::move(action), hide);
}

void LaunchRun::Settle() {
    for (const engine::RoutineHandle& routine : std::exchange(_routines, {})) routine.Stop();
    if (!_box.empty()) PreLoadView::CloseTip(std::exchange(_box, {}));
}

void LaunchRun::End() {
    _ended = true;
    Settle();
}

}  // namespace game
