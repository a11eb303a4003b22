#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Object.h"

#include <atomic>
#include <condition_variable>
#include <map>
#include <mutex>
#include <stdexcept>
#include <stop_token>
#include <string>

namespace game::ZIV::Framework::Threading {

// Something that waits in a ticketed queue.
class IAsynchronousRequest : public virtual engine::Object {
public:
    virtual int Ticket() const = 0;
    virtual void SetTicket(int ticket) = 0;

    BOOST_DESCRIBE_CLASS(IAsynchronousRequest, (), (Ticket, SetTicket), (), ())
};

// What the two queues share: items come out by ascending ticket, and nothing is held back for a ticket that is
// missing. Any thread. No item is called or released under the lock, so it may use the queue.
template <class T>
class TicketedQueue : public engine::Object {
public:
    // Null when the queue is empty.
    engine::Ref<T> Dequeue() {
        const std::lock_guard lock(_mutex);
        return TakeFirst();
    }

    // Returns whether the ticket was there.
    bool Remove(int ticket) {
        typename Items::node_type removed;
        const std::lock_guard lock(_mutex);
        removed = _items.extract(ticket);
        return !removed.empty();
    }

    void Clear() {
        Items removed;
        const std::lock_guard lock(_mutex);
        removed.swap(_items);
    }

    int Count() const {
        const std::lock_guard lock(_mutex);
        return static_cast<int>(_items.size());
    }

protected:
    using Items = std::map<int, engine::Ref<T>>;

    static T& Required(const engine::Ref<T>& item) {
        if (!item) throw std::invalid_argument("A ticketed queue takes no null item.");
        return *item;
    }

    // These two with the lock held.
    void File(int ticket, engine::Ref<T>&& item) {
        if (_items.contains(ticket)) {
            throw std::invalid_argument("Ticket " + std::to_string(ticket) + " is already queued.");
        }
        if (_spare.empty()) return void(_items.emplace(ticket, std::move(item)));
        _spare.key() = ticket;
        _spare.mapped() = std::move(item);
        _items.insert(std::exchange(_spare, {}));
    }
    engine::Ref<T> TakeFirst() {
        if (_items.empty()) return nullptr;
        _spare = _items.extract(_items.begin());
        return std::move(_spare.mapped());
    }

    mutable std::mutex _mutex;  // guards the two below
    Items _items;
    typename Items::node_type _spare;  // so that one item a frame costs no allocation

    BOOST_DESCRIBE_CLASS(TicketedQueue, (), (Dequeue, Remove, Clear, Count), (), ())
};

// The way to a worker: numbers its requests from 0 in the order of their arrival.
template <class T>
class AsynchronousRequestQueue : public TicketedQueue<T> {
public:
    // Overwrites the request's ticket, and returns the new one.
    int Enqueue(engine::Ref<T> request) {
        T& numbered = this->Required(request);
        const std::lock_guard turn(_numbering);
        const int ticket = static_cast<int>(_nextTicket++);
        numbered.SetTicket(ticket);
        std::unique_lock lock(this->_mutex);
        this->File(ticket, std::move(request));
        lock.unlock();
        _filled.notify_one();
        return ticket;
    }

    // Waits for a request. Null only once `stop` is requested, which is how a worker's std::jthread ends.
    engine::Ref<T> TryDequeue(std::stop_token stop = {}) {
        std::unique_lock lock(this->_mutex);
        return WaitLocked(lock, stop) ? this->TakeFirst() : nullptr;
    }

    // Waits likewise, but leaves the request there.
    bool Wait(std::stop_token stop) {
        std::unique_lock lock(this->_mutex);
        return WaitLocked(lock, stop);
    }

private:
    bool WaitLocked(std::unique_lock<std::mutex>& lock, const std::stop_token& stop) {
        _filled.wait(lock, stop, [this] { return !this->_items.empty(); });
        return !stop.stop_requested();
    }

    std::condition_variable_any _filled;
    std::recursive_mutex _numbering;  // guards _nextTicket, until the request is there: a later one mustn't pass it
    uint32_t _nextTicket = 0;

    BOOST_DESCRIBE_CLASS(AsynchronousRequestQueue, (TicketedQueue<T>), (Enqueue), (), ())
};

// The way back: keeps items under the tickets that they carry, so one worker's results arrive in request order.
template <class T>
class AsynchronousNotificationQueue : public TicketedQueue<T> {
public:
    // Throws std::invalid_argument when that ticket is already here.
    void Enqueue(engine::Ref<T> item) {
        const int ticket = this->Required(item).Ticket();
        const std::lock_guard lock(this->_mutex);
        this->File(ticket, std::move(item));
    }
};

}  // namespace game::ZIV::Framework::Threading
