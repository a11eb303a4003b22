#include "net/game/socket/ConnectData.h"

#include "config/NetSettings.h"
#include "engine/core/MainThread.h"
#include "foundation/threading/timers/RealTimer.h"

namespace game::Communication {
namespace {

constexpr net::TcpOptions socketOptions{.receiveBufferSize = ConnectData::DEFAULT_RECEIVE_SIZE,
                                        .sendBufferSize = ConnectData::DEFAULT_SEND_SIZE,
                                        .sendTimeout = std::chrono::seconds(60)};

}  // namespace

ConnectData::ConnectData(std::string ip, int port, bool isProxy)
    : ip(std::move(ip)),
      port(port),
      serverId(NetSettings::serverId),
      isProxy(isProxy),
      socket(std::make_unique<net::TcpLink>(this->ip, port, socketOptions)) {}

void ConnectData::Connect(std::function<void(ConnectData&)> done) {
    _done = std::move(done);
    socket->Connect([attempt = Weak(this)](std::error_code) {
        engine::MainThread::Post([attempt, time = RealTimer::elapsedMilliseconds()] {
            const Ref<ConnectData> self = attempt.Lock();
            if (!self) return;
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

}  // namespace game::Communication
