#include "puzzle/core/framework/PluzleConfLoadFacade.h"

#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "foundation/threading/Scheduler.h"

#include <thread>

namespace game {

void PluzleConfLoadFacade::AddTask(Action action) {
    TaskScheduler::instance().Schedule(std::move(action));
}

void PluzleConfLoadFacade::Init() {
    std::deque<Action> dropped;  // outlasts the lock: an action's end may run script code
    const std::lock_guard lock(_mutex);
    dropped.swap(_threadProcessList);
}

void PluzleConfLoadFacade::Enqueue(Action action) {
    const std::lock_guard lock(_mutex);
    if (action) _threadProcessList.push_back(std::move(action));
}

void PluzleConfLoadFacade::Run() {
    const std::jthread worker([this] {
        while (RunNext()) {
        }
    });
}

void PluzleConfLoadFacade::ConfLoad() {
    for (int done = 0; done < 999 && RunNext();) ++done;
}

bool PluzleConfLoadFacade::RunNext() {
    std::unique_lock lock(_mutex);
    if (_threadProcessList.empty()) return false;
    Action action = std::move(_threadProcessList.front());
    _threadProcessList.pop_front();
    lock.unlock();
    try {
        action();
    } catch (const std::exception& failure) {
        engine::Log::Exception(failure);
    }
    engine::MainThread::Post([done = std::move(action)] {});  // what it holds may be that thread's
    return true;
}

}  // namespace game
