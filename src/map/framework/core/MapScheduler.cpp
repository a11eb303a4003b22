#include "map/framework/core/MapScheduler.h"

#include "engine/core/Log.h"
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
    engine::MainThread::Require("notifies map requests");
    while (!engine::Guarded([this] { _worker.Notify(); })) {  // the next call goes on behind the one that threw
    }
}

}  // namespace game::ZIV::Framework::Map
