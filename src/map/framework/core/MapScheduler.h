#pragma once

#include "collections/Singleton.h"
#include "foundation/threading/TicketedWorker.h"
#include "map/framework/Names.h"

namespace game::ZIV::Framework::Map {

// Map work that must not hold up a frame. Copy into it what scripts may change meanwhile, such as MapUtils::Origin.
class MapAsynRequest : public Threading::TicketedWork {
    BOOST_DESCRIBE_CLASS(MapAsynRequest, (Threading::TicketedWork), (), (), ())
};

// The map's worker; TicketedWorker says what it promises. MapManager::Update calls Notify first, which logs what a
// request throws and goes on.
class MapScheduler : public Object, public Singleton<MapScheduler> {
public:
    static MapScheduler& instance() { return Instance(); }
    static void DestroyInstance();

    void Request(MapAsynRequest& request) { _worker.Request(&request); }
    bool Unrequest(const MapAsynRequest& request) { return _worker.Unrequest(request); }
    void Notify();
    bool Idle() const { return _worker.Idle(); }
    void Stop() { _worker.Stop(); }

private:
    friend Singleton;

    MapScheduler() = default;

    Threading::TicketedWorker _worker;

    BOOST_DESCRIBE_CLASS(MapScheduler, (), (instance, Request, Unrequest, Notify, Idle, Stop), (), ())
};

}  // namespace game::ZIV::Framework::Map
