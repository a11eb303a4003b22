#include "foundation/threading/TicketedWorker.h"

#include "engine/core/Log.h"
#include "engine/core/MainThread.h"

namespace game::ZIV::Framework::Threading {

TicketedWorker::TicketedWorker() : _thread([this](const std::stop_token& stop) { Work(stop); }) {}

void TicketedWorker::Request(engine::Ref<TicketedWork> work) {
    _requests.Enqueue(std::move(work));
}

bool TicketedWorker::Unrequest(const TicketedWork& work) {
    const int ticket = work.Ticket();
    return _requests.Remove(ticket) || _notifications.Remove(ticket);
}

bool TicketedWorker::Notify() {
    bool any = false;
    while (const engine::Ref<TicketedWork> work = _notifications.Dequeue()) {
        any = true;
        work->Notify();
    }
    return any;
}

void TicketedWorker::Clear() {
    _requests.Clear();
    _notifications.Clear();
}

bool TicketedWorker::Idle() const {
    // In the order in which a piece travels, so that none slips between two looks.
    return _requests.Count() == 0 && !_working && _notifications.Count() == 0;
}

void TicketedWorker::Stop() {
    _thread.request_stop();
    if (engine::MainThread::IsCurrent() && _thread.joinable()) _thread.join();
}

void TicketedWorker::Work(const std::stop_token& stop) {
    while (!_finishing && _requests.Wait(stop)) {
        _working = true;
        if (engine::Ref<TicketedWork> work = _requests.Dequeue()) {
            engine::Guarded([&] { work->Process(); });
            _notifications.Remove(work->Ticket());  // handed in twice, it would meet itself there
            _notifications.Enqueue(std::move(work));
            engine::MainThread::Wake();
        }
        _working = false;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

}  // namespace game::ZIV::Framework::Threading
