#include "map/framework/core/MapScheduler.h"

#include "engine/core/MainThread.h"

namespace game::ZIV::Framework::Map {

// A script may hold the scheduler beyond its end; the thread and the requests don't wait for that.
void MapScheduler::DestroyInstance() {
    if (!HasInstance()) return;
    Instance().Stop();
    Instance()._worker.Clear();
    Singleton::DestroyInstance();
}

void MapScheduler::Notify() {
    if (!engine::MainThread::IsCurrent()) throw std::logic_error("map requests are notified on the main thread");
    _worker.Notify();
}

}  // namespace game::ZIV::Framework::Map
