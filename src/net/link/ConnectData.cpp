#include "net/link/ConnectData.h"

#include "engine/core/MainThread.h"
#include "foundation/threading/timers/RealTimer.h"

#include <mutex>
#include <thread>

namespace game::net {

// Nothing can interrupt the system's resolver, which may take many seconds. So its thread is joined by nobody, and
// shares only this: once `done` is empty it touches nothing of the game, which may have ended by then.
struct ConnectData::Query {
    std::mutex mutex;  // guards the one below, which only the main thread changes
    std::function<void(const HostAnswer&)> done;
};

ConnectData::~ConnectData() {
    if (!_query) return;
    const std::lock_guard lock(_query->mutex);
    _query->done = nullptr;
}

void ConnectData::LookUp(const std::string& host, std::function<void(const HostAnswer&)> done) {
    _query = std::make_shared<Query>();
    _query->done = std::move(done);
    std::thread([query = _query, host] {
        const HostAnswer answer = ResolveHost(host);
        const std::lock_guard lock(query->mutex);
        if (!query->done) return;
        engine::MainThread::Post([query, answer] {
            if (const auto done = std::exchange(query->done, {})) done(answer);
        });
    }).detach();
}

void ConnectData::Connect(std::string address, int portNumber, const TcpOptions& options,
                          std::function<void(ConnectData&)> done) {
    socket = std::make_unique<TcpLink>(address, portNumber, options);
    ip = std::move(address);
    port = portNumber;
    _done = std::move(done);
    socket->Connect([attempt = Weak(this)](std::error_code outcome) {
        engine::MainThread::Post([attempt, outcome, time = RealTimer::elapsedMilliseconds()] {
            const Ref<ConnectData> self = attempt.Lock();
            if (!self) return;
            self->error = outcome;
            self->completionTime = time;
            std::exchange(self->_done, {})(*self);
        });
    });
}

std::string ConnectData::GetLocalEndPoint() const {
    return (socket ? socket->LocalEndPoint() : std::nullopt).value_or(noLocalEndPoint);
}

std::string ConnectData::GetRemoteEndPoint() const {
    return (socket ? socket->RemoteEndPoint() : std::nullopt).value_or(noRemoteEndPoint);
}

}  // namespace game::net
