#include "net/game/socket/ConnectRace.h"

#include "foundation/device/BiUtil.h"
#include "foundation/threading/RoutineHosts.h"
#include "foundation/threading/timers/RealTimer.h"
#include "net/game/socket/SocketOptions.h"

namespace game::Communication {

int ConnectRace::ProxyPort(int serverId) {
    return static_cast<int>(std::clamp<int64_t>(serverId * int64_t{10} + 10001, INT32_MIN, INT32_MAX));
}

ConnectRace::ConnectRace(const std::string& directIp, int directPort, const std::string& proxyIp, int proxyPort,
                         std::function<void(net::ConnectData&)> decided)
    : _decided(std::move(decided)), _startTime(RealTimer::elapsedMilliseconds()) {
    _proxy->isProxy = true;
    Run(*_direct, directIp, directPort, &ConnectRace::DirectCompleted);
    Run(*_proxy, proxyIp, proxyPort, &ConnectRace::ProxyCompleted);
}

void ConnectRace::Run(net::ConnectData& attempt, const std::string& ip, int port, void (ConnectRace::*completed)()) {
    attempt.Connect(ip, port, socketOptions, [race = Weak(this), completed](net::ConnectData& done) {
        const Ref<ConnectRace> self = race.Lock();
        if (!self) return;
        BiUtil::SendMsg(done.isProxy ? "ConnectProxyCB" : "ConnectDirectlyCB",
                        {done.GetLocalEndPoint(), done.GetRemoteEndPoint()});
        ++self->_connectReturnCount;
        std::invoke(completed, *self);
    });
}

void ConnectRace::DirectCompleted() {
    if (_over) return Discard(*_direct, "ConnectDirectlyCB_NeedClose");
    if (!_direct->Connected()) {
        if (_connectReturnCount == maxConnectCount) return Choose(*_direct, "ConnectDirectlyCB_AllFail");
        return Discard(*_direct, "ConnectDirectlyCB_Fail");
    }

    _directConnectSucc = true;
    const int64_t elapsed = Elapsed();
    if (elapsed >= maxTime) return Choose(*_direct, "ConnectDirectlyCB_UseThis", {elapsed});
    BiUtil::SendMsg("ConnectDirectlyCB_StartTimer", {maxTime - elapsed});
    RoutineProvider::Instance().StartRoutine(AwaitEndOfWindow(this));
}

void ConnectRace::ProxyCompleted() {
    if (_over) return Discard(*_proxy, "ConnectProxyCB_NeedClose");
    if (_proxy->Connected()) return Choose(*_proxy, "ConnectProxyCB_UseThis");
    if (_connectReturnCount < maxConnectCount || _directConnectSucc) return Discard(*_proxy, "ConnectProxyCB_Fail");
    Choose(*_proxy, "ConnectProxyCB_AllFail");
}

engine::Routine ConnectRace::AwaitEndOfWindow(Weak<ConnectRace> race) {
    co_await engine::Until([&race] { return !race || race->Elapsed() >= maxTime; });
    const Ref<ConnectRace> self = race.Lock();
    if (!self) co_return;
    if (self->_over) co_return self->Discard(*self->_direct, "ConnectDirectlyTimer_NeedClose");
    self->Choose(*self->_direct, "ConnectDirectlyTimer_UseThis");
}

void ConnectRace::Choose(net::ConnectData& attempt, std::string_view event, std::initializer_list<Value> parameters) {
    _over = true;
    BiUtil::SendMsg(event, parameters);
    _decided(attempt);
}

void ConnectRace::Discard(net::ConnectData& attempt, std::string_view event) {
    attempt.Close();
    BiUtil::SendMsg(event);
}

int64_t ConnectRace::Elapsed() const {
    return RealTimer::elapsedMilliseconds() - _startTime;
}

}  // namespace game::Communication
