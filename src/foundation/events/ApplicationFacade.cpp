/*
 * Delivers notifications through reused objects, and can hold them back while caching is on. A
 * send takes an object from the free list and passes it to NotifyObservers, which delivers it at
 * once or queues it in _cached, with _cachedByName pointing at each name's place. Switching
 * caching off moves the queue to _flushing and delivers from there.
 */
#include "foundation/events/ApplicationFacade.h"

#include <mutex>
#include <vector>

namespace game {

namespace {

using PooledNotification = ApplicationFacade::PooledNotification;

std::mutex freeMutex;  // guards freeList, and the _free of each notification
std::vector<Ref<PooledNotification>> freeList;

}  // namespace

Ref<PooledNotification> PooledNotification::Allocate(const std::string& name, const Value& body,
                                                     const std::string& type) {
    Ref<PooledNotification> notification;
    if (const std::lock_guard lock(freeMutex); !freeList.empty()) {
        notification = std::move(freeList.back());
        freeList.pop_back();
        notification->_free = false;
    }
    if (!notification) notification = MakeRef<PooledNotification>();
    notification->name = name;
    notification->body = body;
    notification->type = type;
    notification->cancelled = false;
    return notification;
}

// The fields are emptied before the lock is taken: a body may send a notification as it ends, and
// Allocate would then wait for the same mutex.
void PooledNotification::Dispose() {
    name.clear();
    body = {};
    type.clear();
    const std::lock_guard lock(freeMutex);
    if (!std::exchange(_free, true)) freeList.emplace_back(this);
}

// Bodies, mediators and observers may use the facade as they end, so they go while it is whole.
ApplicationFacade::~ApplicationFacade() {
    ResetCache();
    Clear();
}

void ApplicationFacade::SendNotification(const std::string& name, const Value& body, const std::string& type) {
    NotifyObservers(PooledNotification::Allocate(name, body, type));
}

void ApplicationFacade::NotifyObservers(Ref<engine::Notification> notification) {
    if (!_caching || !notification) return Facade::NotifyObservers(std::move(notification));

    const auto [place, isNew] = _cachedByName.try_emplace(notification->name);
    if (isNew) {
        place->second = _cached.insert(_cached.end(), std::move(notification));
    } else {
        // Splicing moves the node and keeps its iterator valid, so the index stays right. Sending
        // A 1, B 2, A 3 leaves B 2, A 3.
        _cached.splice(_cached.end(), _cached, place->second);
        _cached.back()->body = notification->body;
    }
}

void ApplicationFacade::SetCachedNotification(bool caching) {
    _caching = caching;
    if (caching) return;

    const Ref self(this);
    _cachedByName.clear();
    _flushing.splice(_flushing.end(), _cached);
    // The queue is looked at afresh each time, since an observer may call ResetCache or switch
    // caching off again, which empties it from within.
    while (!_flushing.empty()) {
        const Ref<engine::Notification> next = std::move(_flushing.front());
        _flushing.pop_front();
        Facade::NotifyObservers(next);
    }
}

void ApplicationFacade::ResetCache() {
    _caching = false;
    _cachedByName.clear();
    // Both members are empty before the old queues end, so a body that uses the facade then finds
    // it in order.
    const Queue dropped[] = {std::exchange(_cached, {}), std::exchange(_flushing, {})};
}

}  // namespace game
