#pragma once

#include "foundation/threading/AsynchronousQueues.h"

#include <thread>

namespace game::ZIV::Framework::Threading {

// A piece of work in two halves. It carries all that Process needs, and what comes of it: nothing else is shared.
class TicketedWork : public IAsynchronousRequest {
public:
    int Ticket() const final { return _ticket; }
    void SetTicket(int ticket) final { _ticket = ticket; }

    virtual void Process() = 0;  // on the worker: no scene objects, and no waiting for the main thread
    virtual void Notify() = 0;   // afterwards, on the main thread

private:
    std::atomic<int> _ticket = 0;

    BOOST_DESCRIBE_CLASS(TicketedWork, (IAsynchronousRequest), (Process, Notify), (), ())
};

// One thread that processes work in the order of asking, with a millisecond's pause after each, and hands it back in
// the same order. It never lets go of a piece itself, so what a piece holds ends on the owner's thread.
//
// What Process throws is logged, and ends that piece alone: it is notified all the same.
class TicketedWorker {
public:
    TicketedWorker();

    // Any thread. A piece may be handed in again once it was notified or withdrawn.
    void Request(engine::Ref<TicketedWork> work);

    // By its ticket alone. False when it is being processed, and will still be notified, or when that has happened.
    bool Unrequest(const TicketedWork& work);

    // Notifies all that is finished, also meanwhile, and returns whether there was any. An exception leaves the rest
    // for the next call.
    bool Notify();

    // Withdraws all but the piece that is being processed.
    void Clear();

    // Whether all that was handed in has been notified or withdrawn.
    bool Idle() const;

    // Waits for the piece that is being processed. Later ones are accepted, and never answered.
    void Stop();

    // Any thread. Doesn't wake a worker that waits: that one still processes its next piece.
    void StopWhenFinished() { _finishing = true; }

private:
    void Work(const std::stop_token& stop);

    AsynchronousRequestQueue<TicketedWork> _requests;
    AsynchronousNotificationQueue<TicketedWork> _notifications;
    std::atomic<bool> _working = false;
    std::atomic<bool> _finishing = false;
    std::jthread _thread;  // last, since it uses the others
};

}  // namespace game::ZIV::Framework::Threading
