#include "foundation/threading/TicketedWorker.h"

#include "engine/core/MainThread.h"
#include "foundation/log/OutputLogger.h"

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
    try {
        while (!_finishing && _requests.Wait(stop)) {
            _working = true;
            _current = _requests.Dequeue();
            if (_current) {
                _current->Process();
                _notifications.Remove(_current->Ticket());  // handed in twice, it would meet itself there
                _notifications.Enqueue(std::move(_current));
                engine::MainThread::Wake();
            }
            _working = false;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    } catch (...) {
        OutputLogger::Error(CurrentFailureText());
    }
}

}  // namespace game::ZIV::Framework::Threading
