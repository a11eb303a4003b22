#include "city/paths/PathFinderProcessor.h"

#include "city/paths/PathFinderManager.h"
#include "foundation/log/OutputLogger.h"

namespace game {

PathAsyncRequest::PathAsyncRequest(Cell src, Cell dest, Callback callback, bool crossWall)
    : _src(src), _dest(dest), _callback(std::move(callback)), _crossWall(crossWall) {}

Ref<PathAsyncRequest> PathAsyncRequest::Make(Cell src, Cell dest, Callback callback, bool crossWall) {
    return MakeRef<PathAsyncRequest>(src, dest, std::move(callback), crossWall);
}

void PathAsyncRequest::Process() {
    if (!_src || !_dest) return;
    std::optional<CellPath> path;
    try {
        const PathFinderManager& finder = PathFinderManager::instance();
        path = _crossWall ? finder.FindPathCrossWall(*_src, *_dest) : finder.FindPath(*_src, *_dest);
    } catch (...) {
        OutputLogger::Error(CurrentFailureText());
    }
    const std::lock_guard lock(_mutex);
    _result = std::move(path);
}

void PathAsyncRequest::Notify() {
    std::unique_lock lock(_mutex);
    const std::optional<CellPath> path = _result;
    lock.unlock();
    if (_callback) _callback(path);
}

// Singletons end in reverse order, so the grid outlasts the thread that searches it.
PathFinderProcessor::PathFinderProcessor() {
    PathFinderManager::instance();
}

// A script may hold the processor beyond its end; the thread and the requests don't wait for that.
void PathFinderProcessor::DestroyInstance() {
    if (!HasInstance()) return;
    Instance().Stop();
    Instance()._worker.Clear();
    Singleton::DestroyInstance();
}

}  // namespace game
