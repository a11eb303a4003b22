#pragma once

#include "city/paths/MapCell.h"
#include "collections/Singleton.h"
#include "foundation/threading/TicketedWorker.h"

namespace game {

// One search. Its callback gets nothing when a cell was missing or the search has failed, which is logged.
class PathAsyncRequest final : public ZIV::Framework::Threading::TicketedWork {
public:
    using Cell = std::optional<MapCell>;
    using Callback = std::function<void(const std::optional<CellPath>&)>;

    PathAsyncRequest(Cell src, Cell dest, Callback callback, bool crossWall);
    static Ref<PathAsyncRequest> Make(Cell src, Cell dest, Callback callback, bool crossWall = false);

    void Process() override;
    void Notify() override;

private:
    const Cell _src, _dest;
    const Callback _callback;
    const bool _crossWall;

    std::mutex _mutex;  // guards _result: a script may hand a request in again before it is answered
    std::optional<CellPath> _result;

    BOOST_DESCRIBE_CLASS(PathAsyncRequest, (ZIV::Framework::Threading::TicketedWork), (Make), (), ())
};

// The thread that runs all searches; TicketedWorker says what it promises. Scripts call Update once a frame.
class PathFinderProcessor : public Object, public Singleton<PathFinderProcessor> {
public:
    static PathFinderProcessor& instance() { return Instance(); }
    static void DestroyInstance();

    void Request(PathAsyncRequest& request) { _worker.Request(&request); }

    // False for the one that is being searched, whose callback still comes.
    bool Unrequest(const PathAsyncRequest& request) { return _worker.Unrequest(request); }

    void Update() { _worker.Notify(); }
    bool Idle() const { return _worker.Idle(); }
    void Stop() { _worker.Stop(); }

private:
    friend Singleton;

    PathFinderProcessor();

    ZIV::Framework::Threading::TicketedWorker _worker;

    BOOST_DESCRIBE_CLASS(PathFinderProcessor, (), (instance, Request, Unrequest, Update, Idle, Stop), (), ())
};

}  // namespace game
